namespace Tolerance.Game;

/// <summary>One rack on the wall of the room.</summary>
public sealed class GunRack : Component
{
    public int rackIndex = -1;
    /// <summary>The rack's save data.</summary>
    public GunRackData gunRackData = new();
    public RackStyle currentRackStyle = null!;
    /// <summary>Camera position that frames the whole rack.</summary>
    public Transform goToGunRangeCamPos = null!;
    /// <summary>Null when running headless.</summary>
    public RackLamp? lamp;

    public bool unlocked => gunRackData.unlocked;

    /// <summary>Binds a saved record and pads its list to the slot count.</summary>
    public void Initialize(int index, GunRackData data)
    {
        (rackIndex, gunRackData) = (index, data);
        while (data.gunSlotDatas.Count < currentRackStyle.GetSlotSize()) data.gunSlotDatas.Add(new());
        for (int i = 0; i < currentRackStyle.GetSlotSize(); i++) currentRackStyle.gunSlots[i].Initalize(i, this);
        if (lamp is not null) lamp.isLit = unlocked;
    }
}

/// <summary>A rack's board with its slots.</summary>
public sealed class RackStyle : Component
{
    public List<GunRackSlot> gunSlots = [];

    public int GetSlotSize() => gunSlots.Count;
    /// <summary>Marks the slots while a gun is to be saved.</summary>
    public void OnGunSaving() { foreach (GunRackSlot slot in gunSlots) slot.OnGunSaving(); }
    public void OnGunSavingDone() { foreach (GunRackSlot slot in gunSlots) slot.OnGunSavingDone(); }
}

/// <summary>The light over one rack. The board darkens with it.</summary>
public sealed class RackLamp : Component
{
    private static readonly Color Dark = new(0.3f, 0.31f, 0.33f);

    public MeshRenderer board = null!, tube = null!;

    public bool isLit
    {
        get => tube.enabled;
        set
        {
            tube.enabled = value;
            board.material.color = value ? Color.white : Dark;
        }
    }
}
