using System.Globalization;
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>
/// Client-side cache of the player's balances and inventory. The service is authoritative and each refresh replaces the cache; the UI listens to the events.
/// </summary>
public sealed partial class PlayerDataManager : Singleton<PlayerDataManager>
{
    private Dictionary<string, int> balances = [];
    private Task? reading;
    private bool reticleMigrated, startingGunsAsked;

    public int lastUpdatedCashAmt => Balance(CurrencyCodes.Cash);
    public int lastUpdatedGoldAmt => Balance(CurrencyCodes.Gold);
    public int lastUpdatedFreeEntryAmt => Balance(CurrencyCodes.FreeEvents);
    public int lastUpdatedFreePVPEntryAmt => Balance(CurrencyCodes.FreeDuels);
    public int lastUpdatedTicketAmt => Balance(CurrencyCodes.Tickets);
    public int lastUpdatedMedalAmt => Balance(CurrencyCodes.Medals);
    public int lastUpdatedVoteCurrencyAmt => Balance(CurrencyCodes.Votes);

    public readonly List<ItemInstance> gunOwnedList = [];
    public readonly List<ItemInstance> camoOwnedList = [];
    public readonly List<ItemInstance> reticleOwnedList = [];
    public readonly List<ItemInstance> avatarOwnedList = [];
    public readonly List<ItemInstance> frameOwnedList = [];

    /// <summary>When a recharging currency gains its next unit.</summary>
    public IReadOnlyDictionary<string, VirtualCurrencyRechargeTime> rechargeTimes { get; private set; } = new Dictionary<string, VirtualCurrencyRechargeTime>();

    /// <summary>Raised when the owned guns, finishes and reticles have been refreshed.</summary>
    public event Action? InventoryChanged;
    /// <summary>Raised when the balances have been refreshed.</summary>
    public event Action? BalancesChanged;

    /// <summary>The last known balance of any currency.</summary>
    public int Balance(string currencyCode) => balances.GetValueOrDefault(currencyCode);

    public bool HasGunOfLevel(int level) => gunOwnedList.Exists(gun => LevelOf(gun) >= level);

    /// <summary>A gun's level, clamped to at least 1.</summary>
    public static int LevelOf(ItemInstance gun) => Math.Max(1, Number(gun, "level"));

    /// <summary>The spare cards of a gun.</summary>
    public static int CardsOf(ItemInstance gun) => Math.Max(0, Number(gun, "itemCount"));

    /// <summary>
    /// Reads balances and inventory, and requests missing starter items. False on failure; except at login, the read is then retried in the background.
    /// </summary>
    public async Task<bool> UpdatePlayerInventory(bool start = false)
    {
        if (await ReadInventory(start)) return true;
        if (!start) ReadLater();
        return false;
    }

    /// <summary>Reads balances and inventory, retrying until it succeeds. Used after a purchase or a claim.</summary>
    public Task Refresh() => PlayFabManager.instance.outbox.Retry(Pending.Read, _ => ReadInventory(start: false), static read => read);

    private async Task<bool> ReadInventory(bool start)
    {
        Log.Info("Update Inventory");
        if (await Read(start) is not { } items) return false;
        if (items.Exists(static item => IsOldReticle(item) && item.DisplayName == "SVD_Reticle") && !reticleMigrated)
        {
            reticleMigrated = true; // one attempt per login
            Log.Warning("Old SVD detected! Requesting migration to DRAGUNOV.");
            CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.MigrateReticle, playStreamEvent: true);
            if (answer.Succeeded)
            {
                Log.Info("MigrateReticle script executed successfully. Restarting inventory update...");
                return await ReadInventory(start);
            }
            Log.Warning($"Failed to execute MigrateReticle script: {answer.Error}");
        }
        ShowBalances();
        Sort(items);
        Log.Info($"gun list size {gunOwnedList.Count}");
        if (items.Count > 0) RequestStarterItems();
        InventoryChanged?.Invoke();
        CountCollections();
        return true;
    }

    /// <summary>Reads the balances and updates the UI. False on failure; except at login, the read is then retried in the background.</summary>
    public async Task<bool> UpdateCurrencyUI(bool start = false)
    {
        if (await ReadBalances(start)) return true;
        if (!start) ReadLater();
        return false;
    }

    /// <summary>Reads the balances, retrying until it succeeds.</summary>
    public Task RefreshBalances() => PlayFabManager.instance.outbox.Retry(Pending.Read, _ => ReadBalances(start: false), static read => read);

    private async Task<bool> ReadBalances(bool start)
    {
        if (await Read(start) is null) return false;
        ShowBalances();
        return true;
    }

    private void ReadLater()
    {
        if (reading is null or { IsCompleted: true }) (reading = Refresh()).Forget("Reading the inventory");
    }

    private void ShowBalances()
    {
        IOnlineScreen screen = PlayFabManager.instance.screen;
        screen.UpdatePlayerCashUI(Text(lastUpdatedCashAmt));
        screen.UpdatePlayerGoldUI(Text(lastUpdatedGoldAmt));
        screen.UpdatePlayerEventMedalsUI(Text(lastUpdatedMedalAmt));
        screen.UpdatePlayerTicketUI(Text(lastUpdatedTicketAmt));
        BalancesChanged?.Invoke();
    }

    /// <summary>Clears all player state, so that none leaks to the next player.</summary>
    internal void Clear()
    {
        balances = [];
        rechargeTimes = new Dictionary<string, VirtualCurrencyRechargeTime>();
        reticleMigrated = startingGunsAsked = false;
        Sort([]);
    }

    private async Task<List<ItemInstance>?> Read(bool start)
    {
        if (PlayFabManager.instance.session is not { } login) return null;
        Reply<GetUserInventoryResult> reply = await login.GetUserInventory();
        if (login != PlayFabManager.instance.session) return null; // another player has signed in meanwhile
        if (!reply.Succeeded)
        {
            if (start) PlayFabManager.instance.OnFailedLoginAPICall(reply.Error);
            else Log.Warning(reply.Error.Report());
            return null;
        }
        balances = reply.Result.VirtualCurrency;
        rechargeTimes = reply.Result.VirtualCurrencyRechargeTimes;
        // Counted by this computer's clock, which may differ from the service's.
        foreach (VirtualCurrencyRechargeTime token in rechargeTimes.Values) token.RechargeTime = Clock.UtcNow.AddSeconds(token.SecondsToRecharge);
        return reply.Result.Inventory;
    }

    private void Sort(List<ItemInstance> items)
    {
        foreach ((string itemClass, List<ItemInstance> owned) in new[]
        {
            (ItemClasses.Gun, gunOwnedList), (ItemClasses.Camo, camoOwnedList), (ItemClasses.Reticle, reticleOwnedList),
            (ItemClasses.Avatar, avatarOwnedList), (ItemClasses.Frame, frameOwnedList),
        })
        {
            owned.Clear();
            owned.AddRange(items.Where(item => item.ItemClass == itemClass && !IsOldReticle(item)));
        }
    }

    /// <summary>One reticle used to share its id with a gun.</summary>
    private static bool IsOldReticle(ItemInstance item) => item is { ItemClass: ItemClasses.Reticle, ItemId: nameof(GunID.SVD) };

    private void RequestStarterItems()
    {
        PlayFabManager backend = PlayFabManager.instance;
        if (gunOwnedList.Count == 0 && !startingGunsAsked)
        {
            startingGunsAsked = true;
            Log.Error("Gun list is empty, granting m1911");
            PlayFabRequestQueue.Instance.Enqueue(() => backend.GrantStartingGun().Forget("Granting the first guns"));
        }
        PlayFabRequestQueue.Instance.Enqueue(() => backend.GrantDefaultCamos().Forget("Granting the default finishes"));
        if (reticleOwnedList.Count == 0) PlayFabRequestQueue.Instance.Enqueue(() => backend.GrantDefaultReticle().Forget("Granting the default reticles"));
    }

    private static int Number(ItemInstance item, string key) =>
        int.TryParse(item.CustomData?.GetValueOrDefault(key), CultureInfo.InvariantCulture, out int number) ? number : -1;

    private static string Text(int balance) => balance.ToString(CultureInfo.InvariantCulture);

    // The game does not call these: it reads the properties above.
    public int GetLastCash() => lastUpdatedCashAmt;
    public int GetLastGold() => lastUpdatedGoldAmt;
    public int GetLastFreeEntryCount() => lastUpdatedFreeEntryAmt;
    public int GetLastPVPFreeEntryCount() => lastUpdatedFreePVPEntryAmt;
    public int GetLastTicket() => lastUpdatedTicketAmt;
    public int GetLastMedal() => lastUpdatedMedalAmt;
    public int GetLastVoteCurrency() => lastUpdatedVoteCurrencyAmt;
}
