using System.Numerics;
using Tolerance.Engine.UI;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game.Guns;

/// <summary>A gun with its stats and parts. The catalogue holds one template per gun; the workshop, the ranges and the simulator work on clones.</summary>
public sealed partial class GunObject : Component
{
    /// <summary>A fire mode.</summary>
    public sealed class FiringModeData
    {
        public FIRING_MODE firingMode;
        public int burstCount;
        public GUN_CATEGORY gunCategory;
        public int pelletCount;
        public Vector2 pelletSpreadRange = new(-1, 1);
    }

    public string displayName = "";
    public GUN_CATEGORY category;
    public GunID itemID = GunID.UNASSIGNED;
    public RARITY rarity;
    /// <summary>Rendered on first use.</summary>
    public Lazy<Sprite>? thumbnail;
    public Sprite? icon => thumbnail?.Value;
    public string description = "";

    /// <summary>The first one is the default.</summary>
    public List<FiringModeData> firingModes = [];
    public RecoilEntry? kicks;
    /// <summary>Recoil and spread patterns of the current build.</summary>
    [NotCloned] public RecoilMapping? recoilMapping;
    public float gunADSSpeed = 1, gunADSRotateSpeed = 2;
    /// <summary>Delay from shot to case ejection, and bullet lifetime, in seconds.</summary>
    public float shellEjectDelay = 0.01f, bulletAliveDuration = 1;
    /// <summary>Damage falloff steps: from distance X on, damage is multiplied by Y.</summary>
    public List<Vector2> damageFallOffData = [];

    public bool unlocked;
    public int level;
    /// <summary>How many cards of this gun the player holds.</summary>
    public int currentXP;
    private string itemInstanceID = "";
    /// <summary>Upgrade cost by level: x cards and y cash. The list's length is the max level.</summary>
    public List<(int x, int y)> levelXPReqAndUpgradeCost = [];

    public List<GunPartCategoryData> partsCategories = [];
    /// <summary>The crate that sells the gun.</summary>
    public GunCrateData crateData => GameTables.Shipped.Crates.Crates[(int)GameTables.Shipped.Gun(itemID).Crate];
    /// <summary>The gun's own finishes.</summary>
    public List<CamoData> camos = [];

    public void Initialize(string itemInstanceID, int level, int currentItemCount, GunID itemID, bool unlocked) =>
        (this.itemInstanceID, this.level, currentXP, this.itemID, this.unlocked) = (itemInstanceID, level, currentItemCount, itemID, unlocked);
    public string GetItemInstanceID() => itemInstanceID;

    /// <summary>The first category of that type.</summary>
    public GunPartCategoryData? GetGunPartCategoryData(PART_CATEGORY category)
    {
        foreach (GunPartCategoryData candidate in partsCategories) if (candidate.partCategory == category) return candidate;
        return null;
    }

    /// <summary>By index into <see cref="partsCategories"/>.</summary>
    public GunPartCategoryData? GetGunPartCategoryData(int index) => index >= 0 && index < partsCategories.Count ? partsCategories[index] : null;

    public GunPartData? GetGunPartData(PART_CATEGORY category, int index) =>
        GetGunPartCategoryData(category) is { } found && index >= 0 && index < found.gunParts.Count ? found.gunParts[index] : null;

    public GunPartData? GetCurrentActiveGunPartData(PART_CATEGORY category) => GetGunPartCategoryData(category)?.activePart;
    public int GetCurrentActivePartIndex(PART_CATEGORY category) => GetGunPartCategoryData(category)?.currentActivePartIndex ?? -1;

    protected override void Awake()
    {
        for (int i = 0; i < partsCategories.Count; i++)
            if (partsCategories[i].workshopSettings is { quickBuildDetachableObj: { } group } settings)
                settings.quickBuildOriPos = group.transform.localPosition;
        PlaceParts();
        ReCalculateGunStats();
    }
}
