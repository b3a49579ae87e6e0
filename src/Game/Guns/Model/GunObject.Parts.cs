using System.Numerics;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game.Guns;

/// <summary>The gun's build: changing parts, and everything that moves with them.</summary>
public sealed partial class GunObject
{
    /// <summary>How the gun is built now.</summary>
    public GunBuild build { get => field ??= GunBuild.AsNew(itemID); private set; }

    /// <summary>Carries all parts.</summary>
    public Transform body = null!;
    /// <summary>The box around the present build, in the gun's own space.</summary>
    public Bounds bounds { get; private set; }
    /// <summary>Where shots start, and where muzzle devices sit.</summary>
    public Transform firingPoint = null!, muzzlePoint = null!;
    /// <summary>Where shots start on guns whose parts name no place for it.</summary>
    public Transform throwPoint = null!;
    public Transform? secondaryFiringPoint;
    /// <summary>Where cases leave, directly below the gun.</summary>
    public Transform ejectPoint = null!;

    /// <summary>The template of the flash, as the fitted parts let it out; the gun's own without them.</summary>
    public ParticleGroupObject? muzzleParticle, ownMuzzleParticle;
    public AnimationClip? reloadClip, secondaryReloadClip;
    /// <summary>The cartridges to be seen on the fitted magazine.</summary>
    public BulletChainController? bulletChainController;
    /// <summary>The template of what it fires.</summary>
    public PhysicsBullet? bullet;
    /// <summary>The template of what a launcher below the barrel fires.</summary>
    public PhysicsProjectile? secondaryBullet;
    /// <summary>A cartridge thrown out unfired, and what a shot throws out.</summary>
    public BulletShell? shellUnused;
    public List<ShellEjectData> shellUsed = [];

    public GunMechanism mechanism = null!;
    /// <summary>What it does in whosever hands it is.</summary>
    public GunSimulator simulator = null!;
    [NotCloned] private PartPlacement? placement;

    /// <summary>A point of the fitted parts, such as "laser" or "hand".</summary>
    public Transform? GetPoint(string socket) => placement?[socket];

    /// <summary>The workshop's way to change a part.</summary>
    /// <param name="categoryIndex">The category's place in the gun's list.</param>
    /// <param name="partIndex">-1 takes the part off.</param>
    public void ActiveGunPart(int categoryIndex, int partIndex) => Change(GetGunPartCategoryData(categoryIndex), partIndex, nameof(ActiveGunPart));

    /// <summary>The same for the first category of a kind. Nothing happens on guns without it.</summary>
    public void ToggleActiveGunPart(PART_CATEGORY category, int partIndex) => Change(GetGunPartCategoryData(category), partIndex, nameof(ToggleActiveGunPart));

    /// <summary>Builds the gun anew. A build of another gun gives the default one.</summary>
    public void Show(GunBuild wanted)
    {
        build = wanted.Gun == itemID ? wanted : GunBuild.AsNew(itemID);
        foreach (GunPartCategoryData category in partsCategories)
        {
            category.workshopSettings.savedRailConfig = category.built.Rail;
            Choose(category);
            foreach (GunPartData part in category.gunParts) part.model.Wear(category.built.Finishes);
        }
        PlaceParts();
        ReCalculateGunStats();
    }

    /// <summary>Pushes a part along its rail.</summary>
    /// <param name="value">1 at the rail's start, 0 at its end.</param>
    public void SlidePart(int categoryIndex, float value)
    {
        if (GetGunPartCategoryData(categoryIndex) is not { } category) return;
        Note(category.partCategory, category.built with { Rail = Math.Clamp(value, 0, 1) });
        PlaceParts();
    }

    internal void Note(PART_CATEGORY category, PartBuild part) => build = build.With(category, part);

    private void Change(GunPartCategoryData? category, int partIndex, string operation)
    {
        if (category is null || partIndex >= category.gunParts.Count) return;
        Note(category.partCategory, category.built with { Index = Math.Max(partIndex, -1) });
        Choose(category);
        PlaceParts();
        if (partIndex < 0 || category.partCategory is not (PART_CATEGORY.BARREL or PART_CATEGORY.SLIDE or PART_CATEGORY.MUZZLE)) return;
        string kind = category.partCategory.ToString();
        Log.Info($"$$$ [{operation}][{kind[0]}{kind[1..].ToLowerInvariant()}] firingPoint = {firingPoint.name}");
    }

    private static void Choose(GunPartCategoryData category)
    {
        foreach (GunPartData part in category.gunParts) part.model.Select(part == category.activePart);
    }

    /// <summary>Puts every fitted part in its place, and takes from the parts what they bring along.</summary>
    public void PlaceParts()
    {
        gunAnim.Rebind();
        placement = new PartPlacement(body);
        foreach (GunPartCategoryData category in partsCategories)
            if (category.activePart is { } part) placement.Add(category.partCategory, part.model, category.built.Rail);
        mechanism.Take(placement.Fitted.SelectMany(part => part.moving));
        ClearChamber();
        if (placement["chamber"] is { } boltFace) chamber?.SetParent(boltFace, keepWorldPose: false);
        bounds = placement.JoinPatterns();

        firingPoint = placement["fire"] ?? throwPoint;
        muzzlePoint = placement["MUZZLE"] ?? firingPoint;
        secondaryFiringPoint = firingPoint;
        if (placement["eject"] is { } port) PlaceEjection(port);
        reloadClip = secondaryReloadClip = null;
        muzzleParticle = ownMuzzleParticle;
        bulletChainController = null;
        foreach (GunPartCategoryData category in partsCategories)
            if (category.activePart is { } part) TakeFrom(category.partCategory, part);
        NoteRails();
        PlaceInHands();
        PlaceSights();
        FrameViews();
        mechanism.Resume();
    }

    private void TakeFrom(PART_CATEGORY category, GunPartData part)
    {
        muzzleParticle = part.partMuzzleParticle ?? muzzleParticle;
        reloadClip = part.magReloadClipRef ?? reloadClip;
        secondaryReloadClip = part.secondaryReloadClipRef ?? secondaryReloadClip;
        secondaryFiringPoint = part.secondaryFiringPoint ?? secondaryFiringPoint;
        // A revolver's cartridges belong to its cylinder, which turns them away one by one.
        if (category != PART_CATEGORY.CYLINDER) bulletChainController = part.bulletChainController ?? bulletChainController;
    }

    /// <summary>Tells each part which rails it carries, for those who slide things along them.</summary>
    private void NoteRails()
    {
        foreach (GunPartCategoryData category in partsCategories) category.activePart?.railDatas.Clear();
        foreach (GunPartCategoryData rider in partsCategories)
        {
            if (!rider.isRail || rider.activePart is not { } part || GetPoint(rider.partCategory.ToString()) is not { } start) continue;
            GunPartData? host = partsCategories.Select(category => category.activePart).FirstOrDefault(p => p?.model.Socket(start.name)?.transform == start);
            if (start.sceneObject.GetComponent<PartSocket>()?.end is { } end)
                host?.railDatas.Add(new() { partObject = part.mainObj, startPos = start, endPos = end, currentSliderValue = part.railSliderValue });
        }
    }

    // Cases are thrown from a point in the gun's own space to the right, upwards and a little back.
    private void PlaceEjection(Transform port)
    {
        ejectPoint.localPosition = transform.InverseTransformPoint(port.position);
        foreach (ShellEjectData shell in shellUsed) shell.ejectDir = ejectPoint.localPosition + new Vector3(0.3f, 0.14f, -0.06f);
    }

    /// <summary>Shows again what quick build has moved away, but for one category.</summary>
    public void ActiveAllGunDetachableExcept(int index)
    {
        for (int i = 0; i < partsCategories.Count; i++)
            if (i != index) partsCategories[i].workshopSettings.quickBuildDetachableObj?.SetActive(true);
    }
}
