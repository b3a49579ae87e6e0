using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>A part category on a gun: the available parts, and the current build's choice and finishes.</summary>
public sealed class GunPartCategoryData
{
    public GunObject gun = null!;
    public PART_CATEGORY partCategory;
    /// <summary>The player may leave it empty.</summary>
    public bool removable;
    /// <summary>Its parts have pieces with separate finishes.</summary>
    public bool hasSeperateParts;
    public List<string> seperateObjNames = [];
    public bool useHandguardAsSight;
    public List<GunPartData> gunParts = [];
    public int defaultActivePartIndex = -1;

    /// <summary>This category's entry in the gun's build.</summary>
    public PartBuild built => gun.build[partCategory];
    public int currentActivePartIndex => built.Index;

    /// <summary>Aiming poses of the gun when no sight is equipped.</summary>
    public Vector3 aimDownNoSightGunPos, aimDownNoSightGunRot, aimDownNoSight2GunPos, aimDownNoSight2GunRot;
    public WorkshopGunSettingsData workshopSettings = new();

    /// <summary>The equipped part, or null.</summary>
    public GunPartData? activePart => currentActivePartIndex >= 0 && currentActivePartIndex < gunParts.Count ? gunParts[currentActivePartIndex] : null;
    public bool isRail => partCategory.IsRail();
    public string displayName => partCategory.ToString().Replace('_', ' ');
}

/// <summary>Workshop settings of a category.</summary>
public sealed class WorkshopGunSettingsData
{
    public float savedRailConfig = 1;
    /// <summary>The group that quick build moves: the part and everything mounted on it.</summary>
    public SceneObject? quickBuildDetachableObj;
    /// <summary>Whether it moves away from the gun, and how far: in gun space, for a gun of typical length.</summary>
    public bool quickBuildDetachable;
    public Vector3 quickBuildDetachPos;
    /// <summary>Its local position on the assembled gun.</summary>
    public Vector3 quickBuildOriPos;
    public CarouselController.CAROUSEL_TYPE quickBuildCarouselType;
}
