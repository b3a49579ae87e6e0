using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A rack slot for one gun.</summary>
public sealed class GunRackSlot : Component
{
    /// <summary>Width and height in metres: room for the longest rifle, and for the longest magazine.</summary>
    public static readonly Vector2 Size = new(1.385f, 0.42f);
    /// <summary>Offsets of the pegs and the board from the slot's centre, towards the wall.</summary>
    private const float Pegs = -0.045f, Board = -0.055f;
    /// <summary>Metres from the board to the upturned tip of an unscaled hook.</summary>
    public const float HookReach = 0.08f;
    /// <summary>Candidate positions of the rear and the front hook, in gun lengths from the centre.</summary>
    private static readonly float[][] HookCandidates = [[-0.44f, -0.36f, -0.28f, -0.2f], [0.12f, 0.21f, 0.3f]];

    public GunRack myGunRack = null!;
    /// <summary>Index in the rack and in its record.</summary>
    public int slotIndex = -1;
    /// <summary>The rear and the front hook; empty when running headless.</summary>
    public List<Transform> hooks = [];
    public GunDisplay? gunDisplay { get; private set; }
    /// <summary>Its markers and buttons, while its rack is on screen.</summary>
    public GunSlotOverlay? overlay;

    /// <summary>The saved build; null if the slot is empty. A damaged build occupies its slot until the player deletes or replaces it.</summary>
    public GunSlotData? build
    {
        get => myGunRack.gunRackData.gunSlotDatas[slotIndex] is { } saved && (GunSlotData.HoldsGun(saved) || saved.damagedText is not null) ? saved : null;
        set => myGunRack.gunRackData.gunSlotDatas[slotIndex] = value;
    }

    public string gunName => build is null ? "" : SavedBuild.GunOf(build) is { } gun ? GunManager.instance.GetGunData(gun)!.displayName : "damaged build";

    [MemberNotNullWhen(true, nameof(gunDisplay))]
    public bool HasGunDisplay() => gunDisplay is not null;

    public void Initalize(int index, GunRack rack) => (slotIndex, myGunRack) = (index, rack);

    /// <summary>Hangs a gun on the pegs, its muzzle to the right. A gun that already hangs here goes back to the pool.</summary>
    public void OnGunRackLoad(GunDisplay display)
    {
        if (gunDisplay != display) Detach()?.Release();
        gunDisplay = display;
        display.transform.SetParent(transform, keepWorldPose: false);
        // A crossbow lies flat against the wall.
        Quaternion rotation = display.gunItemID == GunID.CROSSBOW ? Angles.ToRotation(0, 0, -90) : Quaternion.Identity;
        Bounds gun = display.bounds.Transform(Matrix4x4.CreateFromQuaternion(rotation));
        display.transform.SetLocalPose(new Vector3(MathF.Max(0, Pegs - gun.Min.X), -gun.Center.Y, -gun.Center.Z), rotation);
        display.sceneObject.SetActive(true);
        if (hooks.Count > 0) PlaceHooks(display, gun.Size.Z);
    }

    private void PlaceHooks(GunDisplay display, float length)
    {
        MeshRenderer[] pieces = [.. display.gunDisplayParts.Where(static part => CarriesWeight(part.partCategory))
            .SelectMany(static part => part.activePart?.model.OwnRenderers() ?? [])];
        for (int i = 0; i < hooks.Count; i++)
        {
            // Put the hook where the underside is highest: at the wrist of the stock, and under the fore-end.
            Vector3? rest = HookCandidates[i].Select(fraction => Underside(pieces, fraction * length)).MaxBy(static point => point?.Y);
            hooks[i].SetActive(rest is not null);
            if (rest is not { } point) continue;
            (hooks[i].localPosition, hooks[i].localScale) = (point with { X = Board }, new((point.X - Board) / HookReach, 1, 1));
        }
    }

    /// <summary>A crossbow rests on its stock, not on its string or arrows.</summary>
    private static bool CarriesWeight(PART_CATEGORY part) =>
        part is not (PART_CATEGORY.LIMB or PART_CATEGORY.GEAR or PART_CATEGORY.QUIVER or PART_CATEGORY.ARROW);

    /// <summary>The cross-section of the gun at a point along it: its outermost x and its lowest y. Null where there is nothing.</summary>
    private Vector3? Underside(MeshRenderer[] pieces, float z)
    {
        Vector3 found = new(float.MinValue, float.MaxValue, z);
        foreach (MeshRenderer piece in pieces)
        {
            Matrix4x4 toSlot = piece.transform.localToWorld * transform.worldToLocal;
            if (piece.mesh is not { } mesh || mesh.bounds.Transform(toSlot) is var box && (z < box.Min.Z || z > box.Max.Z)) continue;
            ReadOnlySpan<int> indices = mesh.Indices;
            for (int i = 0; i < indices.Length; i++)
            {
                Vector3 from = Vector3.Transform(mesh.Vertices[indices[i]].Position, toSlot),
                    to = Vector3.Transform(mesh.Vertices[indices[i % 3 == 2 ? i - 2 : i + 1]].Position, toSlot);
                if (from.Z >= z || to.Z < z) continue;
                Vector3 crossing = Vector3.Lerp(from, to, (z - from.Z) / (to.Z - from.Z));
                (found.X, found.Y) = (MathF.Max(found.X, crossing.X), MathF.Min(found.Y, crossing.Y));
            }
        }
        return found.Y < float.MaxValue ? found : null;
    }

    /// <summary>The player clicks the gun to use it.</summary>
    public void OnGunRackHighlight() { if (HasGunDisplay()) GunRackManager.instance.ShowHighlight(this); }

    /// <summary>Asks before the workshop's gun is saved here.</summary>
    public void OnGunRackSave(GunObject gun)
    {
        GunRackManager racks = GunRackManager.instance;
        (PopupData question, string text) = build is null
            ? (racks.saveGunPopUpData, $"Your {gun.displayName} will be saved here and shown in the main menu.")
            : (racks.overwritePopUpData, $"Your {gun.displayName} will replace the {gunName} saved here.");
        GunRackManager.Confirm(question, text, () =>
        {
            GunDisplay display = racks.GetPooledDisplayGun(gun.itemID)!;
            display.OnSaveToRack(gun, this);
            OnGunRackLoad(display);
            racks.OnGunSaved(this);
        });
    }

    /// <summary>Exchanges builds and display guns with another slot.</summary>
    public void SwapSlot(GunRackSlot target)
    {
        (build, target.build) = (target.build, build);
        (GunDisplay? moved, GunDisplay? other) = (Detach(), target.Detach());
        if (moved is not null) target.OnGunRackLoad(moved);
        if (other is not null) OnGunRackLoad(other);
    }

    /// <summary>Empties the slot.</summary>
    public void DeleteGun()
    {
        build = null;
        Detach()?.Release();
    }

    /// <summary>Destroys the display gun of a rack that is out of view.</summary>
    public void ClearGunDisplay()
    {
        if (Detach() is not { } display) return;
        GunRackManager.instance.spawnedGunDisplayList.Remove(display);
        SceneObject.Destroy(display.sceneObject);
    }

    private GunDisplay? Detach()
    {
        GunDisplay? display = gunDisplay;
        gunDisplay = null;
        foreach (Transform hook in hooks) hook.SetActive(false);
        return display;
    }

    public void OnGunSaving() => overlay?.saveSlot.SetActive(true);
    public void OnGunSavingDone() => overlay?.saveSlot.SetActive(false);
    public void SetHighlightSpriteState(bool state) => overlay?.highlightGunRack.SetActive(state);

    /// <summary>Only a gun can be moved or deleted; an empty slot has neither marker.</summary>
    public void ShowCustomizeUI() => ToggleCustomizeUI(build is not null);
    public void HideCustomizeUI() => ToggleCustomizeUI(false);

    private void ToggleCustomizeUI(bool shown)
    {
        overlay?.moveGunRack.SetActive(shown);
        overlay?.deleteGunRack.SetActive(shown);
    }

    /// <summary>While a gun is carried, none can be deleted.</summary>
    public void Swapping() => overlay?.deleteGunRack.SetActive(false);

    /// <summary>The carried gun returns to its place.</summary>
    public void ResetMovingPos() { if (HasGunDisplay()) OnGunRackLoad(gunDisplay); }
}
