using System.Numerics;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game.Guns;

/// <summary>The gun's build: swapping parts and updating everything that depends on them.</summary>
public sealed partial class GunObject
{
    /// <summary>The current build.</summary>
    public GunBuild build { get => field ??= GunBuild.Default(itemID); private set; }

    /// <summary>Parent of all parts.</summary>
    public Transform body = null!;
    /// <summary>Bounds of the current build, in gun space.</summary>
    public Bounds bounds { get; private set; }
    /// <summary>Where shots start, and where muzzle devices sit.</summary>
    public Transform firingPoint = null!, muzzlePoint = null!;
    /// <summary>Fallback firing point for guns without a "fire" socket.</summary>
    public Transform throwPoint = null!;
    /// <summary>Where cases are ejected. A direct child of the gun.</summary>
    public Transform ejectPoint = null!;

    /// <summary>Muzzle flash templates: the one in use, which parts may override, and the gun's default.</summary>
    public ParticleGroupObject? muzzleParticle, ownMuzzleParticle;
    public AnimationClip? reloadClip, secondaryReloadClip;
    /// <summary>The visible cartridges of the equipped magazine.</summary>
    public BulletChainController? bulletChainController;
    /// <summary>Projectile template.</summary>
    public PhysicsBullet? bullet;
    /// <summary>Projectile template of an underbarrel launcher.</summary>
    public PhysicsProjectile? secondaryBullet;
    /// <summary>Templates of an ejected live round and of what each shot ejects.</summary>
    public BulletShell? shellUnused;
    public List<ShellEjectData> shellUsed = [];

    public GunMechanism mechanism = null!;
    /// <summary>The gun's rig, which the simulator's touch parts and the gun's own clips drive.</summary>
    public GunSimulator simulator = null!;
    [NotCloned] private PartPlacement? placement;

    /// <summary>Finds a socket on the equipped parts, such as "laser" or "hand".</summary>
    public Transform? GetPoint(string socket) => placement?[socket];

    /// <summary>Equips a part by category index.</summary>
    /// <param name="categoryIndex">Index into <see cref="partsCategories"/>.</param>
    /// <param name="partIndex">-1 removes the part.</param>
    public void ActiveGunPart(int categoryIndex, int partIndex) => Change(GetGunPartCategoryData(categoryIndex), partIndex, nameof(ActiveGunPart));

    /// <summary>Equips a part by category. Does nothing if the gun lacks that category.</summary>
    public void ToggleActiveGunPart(PART_CATEGORY category, int partIndex) => Change(GetGunPartCategoryData(category), partIndex, nameof(ToggleActiveGunPart));

    /// <summary>Applies a whole build. Another gun's build falls back to the default one.</summary>
    public void Show(GunBuild wanted)
    {
        if (wanted.Gun != itemID) { ResetDefaultGunParts(); return; }
        build = wanted;
        foreach (GunPartCategoryData category in partsCategories)
        {
            category.workshopSettings.savedRailConfig = category.built.Rail;
            SelectActivePart(category);
            foreach (GunPartData part in category.gunParts) part.model.ApplyFinishes(category.built.Finishes);
        }
        PlaceParts();
        ReCalculateGunStats();
    }

    /// <summary>Slides a part along its rail.</summary>
    /// <param name="value">1 at the rail's start, 0 at its end.</param>
    public void SlidePart(int categoryIndex, float value)
    {
        if (GetGunPartCategoryData(categoryIndex) is not { } category) return;
        SetPartBuild(category.partCategory, category.built with { Rail = Math.Clamp(value, 0, 1) });
        PlaceParts();
    }

    internal void SetPartBuild(PART_CATEGORY category, PartBuild part) => build = build.With(category, part);

    private void Change(GunPartCategoryData? category, int partIndex, string operation)
    {
        if (category is null || partIndex >= category.gunParts.Count) return;
        SetPartBuild(category.partCategory, category.built with { Index = Math.Max(partIndex, -1) });
        SelectActivePart(category);
        PlaceParts();
        if (partIndex < 0 || category.partCategory is not (PART_CATEGORY.BARREL or PART_CATEGORY.SLIDE or PART_CATEGORY.MUZZLE)) return;
        string kind = category.partCategory.ToString();
        Log.Info($"$$$ [{operation}][{kind[0]}{kind[1..].ToLowerInvariant()}] firingPoint = {firingPoint.name}");
    }

    private static void SelectActivePart(GunPartCategoryData category)
    {
        foreach (GunPartData part in category.gunParts) part.model.Select(part == category.activePart);
    }

    /// <summary>Attaches the equipped parts to their sockets and updates what depends on them: bounds, firing points, clips and poses.</summary>
    public void PlaceParts()
    {
        gunAnim.Rebind();
        placement = new PartPlacement(body);
        foreach (GunPartCategoryData category in partsCategories)
            if (category.activePart is { } part) placement.Add(category.partCategory, part.model, category.built.Rail);
        mechanism.Bind(placement.Fitted.SelectMany(part => part.moving));
        ClearChamber();
        if (placement["chamber"] is { } boltFace) chamber?.SetParent(boltFace, keepWorldPose: false);
        bounds = placement.AlignPatternsAndMeasure();

        firingPoint = placement["fire"] ?? throwPoint;
        muzzlePoint = placement["MUZZLE"] ?? firingPoint;
        if (placement["eject"] is { } port) PlaceEjection(port);
        reloadClip = secondaryReloadClip = null;
        muzzleParticle = ownMuzzleParticle;
        bulletChainController = null;
        foreach (GunPartCategoryData category in partsCategories)
            if (category.activePart is { } part) ApplyPartOverrides(category.partCategory, part);
        UpdateRailData();
        UpdateHipPose();
        UpdateAimPoses();
        UpdateOrbitFraming();
        mechanism.RestorePose();
    }

    private void ApplyPartOverrides(PART_CATEGORY category, GunPartData part)
    {
        muzzleParticle = part.partMuzzleParticle ?? muzzleParticle;
        reloadClip = part.magReloadClipRef ?? reloadClip;
        bullet = part.arrowPrefab ?? bullet;
        secondaryReloadClip = part.secondaryReloadClipRef ?? secondaryReloadClip;
        // A revolver's cartridges are left to its rig, which hides them chamber by chamber.
        if (category != PART_CATEGORY.CYLINDER) bulletChainController = part.bulletChainController ?? bulletChainController;
    }

    /// <summary>Rebuilds each part's list of rails, which the rail slider reads.</summary>
    private void UpdateRailData()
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

    // Cases fly right, up and slightly back, in gun space.
    private void PlaceEjection(Transform port)
    {
        ejectPoint.localPosition = transform.InverseTransformPoint(port.position);
        foreach (ShellEjectData shell in shellUsed) shell.ejectDir = ejectPoint.localPosition + new Vector3(0.3f, 0.14f, -0.06f);
    }

    /// <summary>Shows the fitted parts of all categories but one, after quick build has hidden some.</summary>
    public void ActiveAllGunDetachableExcept(int index)
    {
        for (int i = 0; i < partsCategories.Count; i++) if (i != index) ToggleGunDetachable(i, true);
    }

    /// <summary>Shows or hides a category's fitted part, but not what is mounted on it.</summary>
    public void ToggleGunDetachable(int index, bool shown)
    {
        foreach (MeshRenderer renderer in partsCategories[index].activePart?.model.OwnRenderers() ?? []) renderer.enabled = shown;
    }
}
