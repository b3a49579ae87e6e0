using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The saved racks of the player who is logged in.</summary>
public sealed partial class GunRackManager
{
    /// <summary>One record for each rack of the room.</summary>
    public readonly List<GunRackData> activeGunData = [];
    /// <summary>The stored text of racks that can't be read. Nothing is saved to them until the player resets them.</summary>
    private readonly Dictionary<int, string> damagedRacks = [];
    public GunRoomStyleID currentLoadedRoomStyle { get; private set; }

    private void SubscribeToOnline()
    {
        ForgetPlayer();
        PlayFabManager online = PlayFabManager.instance;
        online.RackRead += OnUpdateInventory;
        online.RoomStyleChanged += OnLoadGunRoomStyle;
        online.LoggedOut += ForgetPlayer;
    }

    private void UnsubscribeFromOnline()
    {
        if (!PlayFabManager.Exists) return;
        PlayFabManager online = PlayFabManager.instance;
        online.RackRead -= OnUpdateInventory;
        online.RoomStyleChanged -= OnLoadGunRoomStyle;
        online.LoggedOut -= ForgetPlayer;
    }

    /// <summary>Resets to locked, empty racks, so that no data carries over to the next player.</summary>
    private void ForgetPlayer()
    {
        damagedRacks.Clear();
        activeGunData.Clear();
        activeGunData.AddRange(RackTable.Select(rack => new GunRackData(rack.CustomData.SlotAmt)));
        currentLoadedRoomStyle = GunRoomStyleID.NOT_ASSIGNED;
        (gunToSave, pendingMode, editGun, gunRoomChange, menuGunMoved) = (null, RackMode.Closed, false, false, false);
    }

    /// <summary>Loads a rack from its stored JSON.</summary>
    public Task OnUpdateInventory(int rackIndex, string record)
    {
        Log.Info("start onupdateinventory task");
        if (rackIndex < 0 || rackIndex >= activeGunData.Count) { Log.Warning($"Rack index {rackIndex} is out of range"); return Task.CompletedTask; }
        if (GunRackData.FromJson(record, out string problem) is not { } rack)
        {
            Log.Warning($"The saved rack {rackIndex} can't be read and is left unchanged: {problem}");
            damagedRacks[rackIndex] = record;
            return Task.CompletedTask;
        }
        damagedRacks.Remove(rackIndex);
        activeGunData[rackIndex] = rack;
        if (room.IsAlive() && rackIndex < room.activeGunRack.Count) room.activeGunRack[rackIndex].Initialize(rackIndex, rack);
        return Task.CompletedTask;
    }

    /// <summary>The build in a slot; null if the slot is empty or doesn't exist.</summary>
    public GunSlotData? BuildAt(int rackIndex, int slotIndex) =>
        activeGunData.ElementAtOrDefault(rackIndex)?.gunSlotDatas.ElementAtOrDefault(slotIndex) is { } saved && GunSlotData.HoldsGun(saved) ? saved : null;

    private static bool HoldsGuns(GunRackData rack) => rack.gunSlotDatas.Exists(static slot => slot is not null && GunSlotData.HoldsGun(slot));

    public void OnLoadGunRoomStyle(int style)
    {
        if (Enum.IsDefined((GunRoomStyleID)style)) currentLoadedRoomStyle = (GunRoomStyleID)style;
    }

    private void Save(GunRack rack) => PlayFabManager.instance.SaveGunRackData(rack.rackIndex, rack.gunRackData).Forget("Saving a rack");
}
