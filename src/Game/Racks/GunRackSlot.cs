using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A place on a rack for one gun.</summary>
public sealed class GunRackSlot : Component
{
    /// <summary>Width and height in metres that a gun may take here. Larger ones hang a little smaller, so that none covers its neighbour.</summary>
    public static readonly Vector2 Room = new(1.1f, 0.335f);
    /// <summary>The pegs hold a gun so far from the middle of the slot, towards the wall.</summary>
    private const float Pegs = -0.045f;

    public GunRack myGunRack = null!;
    /// <summary>Its place in the rack, and in the rack's record.</summary>
    public int slotIndex = -1;
    public GunDisplay? gunDisplay { get; private set; }

    /// <summary>The saved build; null where the slot is free. One that can't be read takes the slot as well, until the player gives it up.</summary>
    public GunSlotData? build
    {
        get => myGunRack.gunRackData.gunSlotDatas[slotIndex] is { } saved && (GunSlotData.HoldsGun(saved) || saved.damagedText is not null) ? saved : null;
        set
        {
            myGunRack.gunRackData.gunSlotDatas[slotIndex] = value;
            if (value?.gunSaveData is { } gun) gun.slotIndex = slotIndex;
        }
    }

    public string gunName => build is null ? "" : SavedBuild.GunOf(build) is { } gun ? GunManager.instance.GetGunData(gun)!.displayName : "damaged build";

    /// <summary>Hangs a gun on the pegs, its muzzle to the right.</summary>
    public void OnGunRackLoad(GunDisplay display)
    {
        gunDisplay = display;
        display.transform.SetParent(transform, keepWorldPose: false);
        // A crossbow lies flat against the wall.
        Quaternion turn = display.gunItemID == GunID.CROSSBOW ? Angles.ToRotation(0, 0, -90) : Quaternion.Identity;
        Bounds gun = display.bounds.Transform(Matrix4x4.CreateFromQuaternion(turn));
        float scale = MathF.Min(1, MathF.Min(Room.X / gun.Size.Z, Room.Y / gun.Size.Y));
        display.transform.SetLocalPose(new Vector3(MathF.Max(0, Pegs - gun.Min.X * scale), -gun.Center.Y * scale, -gun.Center.Z * scale), turn);
        display.transform.localScale = new(scale);
        display.sceneObject.SetActive(true);
    }

    /// <summary>Gives the gun away; the slot is empty then.</summary>
    public GunDisplay? ClearGunDisplay()
    {
        GunDisplay? display = gunDisplay;
        gunDisplay = null;
        return display;
    }
}
