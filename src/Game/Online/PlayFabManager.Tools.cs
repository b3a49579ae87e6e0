using Tolerance.Backend;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>Operations for tools and operators. The game does not call them; each names what it uses instead. The service checks them as usual.</summary>
public sealed partial class PlayFabManager
{
    public readonly List<CatalogItem> rackStyleCatelogItems = [], roomStyleCatelogItems = [];

    /// <summary>Signs in as this machine's guest for this run only; <see cref="GuestLogin"/> also remembers it for the next start.</summary>
    public Task LoginWithGuest() => SignIn(() => client.LoginWithCustomID(GuestIdentifier, createAccount: true), platform: null);

    /// <summary>The game reads the styles from its own tables.</summary>
    public Task<bool> GetRackStyleCatelog() => ReadCatalog(CatalogNames.RackStyles, rackStyleCatelogItems);
    public Task<bool> GetRoomStyleCatelog() => ReadCatalog(CatalogNames.RoomStyles, roomStyleCatelogItems);

    /// <summary>The balance of free event entries, 0 if it cannot be read. The weekly page counts entries per event, in its own record.</summary>
    public async Task<int> CheckForEventFreeEntries() =>
        await PlayerDataManager.instance.UpdateCurrencyUI() ? PlayerDataManager.instance.lastUpdatedFreeEntryAmt : 0;

    /// <summary>Asks for a supply drop token. In play they recharge with time.</summary>
    public async Task<bool> GrantSD(CurrencyReason reason)
    {
        bool added = await PlayerDataManager.instance.AddPlayerSD(1, reason) == ClaimResult.Paid;
        Log.Info(added ? "Sucess added SD" : "Error adding SD");
        return added;
    }

    /// <summary>Puts a build into a rack and saves that as the record of event guns. Events keep their gun in their own records.</summary>
    public async Task<bool> SaveEventGunData(GunRackData rack, GunSlotData slot, int displayIndex)
    {
        if (displayIndex < 0) return false;
        Log.Info($"_displayIndex {displayIndex}");
        PutInSlot(rack, slot, displayIndex);
        return await SaveRecord(OnlineKeys.EventGunData, rack.ToJson());
    }

    /// <summary>Stores an owned gun's rack position on its item. The game reads the rack records instead.</summary>
    public async Task<bool> AddCustomDataToGunSlot(string itemInstanceID, int slotIndex, int rackIndex)
    {
        CloudResult answer = await ExecuteCloudScriptAsync(FunctionNames.SetItemCustomData, new()
        {
            ["itemInstanceID"] = itemInstanceID, ["RackIndex"] = rackIndex, ["SlotIndex"] = slotIndex,
        });
        if (answer.Succeeded) Log.Info($"{FunctionNames.SetItemCustomData}: {itemInstanceID} hangs on rack {rackIndex}, slot {slotIndex}");
        return answer.Succeeded;
    }

    /// <summary>One attempt with the platform's own device token; the login registers the messaging service's token.</summary>
    public async Task<bool> RegisterForPushNotifications()
    {
        NotificationManager.instance.RequestAuthorization();
        if (session is not { } login) return false;
        if (NotificationManager.instance.deviceToken is not { } token)
        {
            Log.Info("Push Token was null!");
            return false;
        }
        Reply<EmptyResult> reply = await login.AndroidDevicePushNotificationRegistration(new() { DeviceToken = token });
        if (reply.Succeeded) Log.Info("Push Registration Successful");
        else Log.Warning($"Push Registration Failed {reply.Error.Message}");
        return reply.Succeeded;
    }
}
