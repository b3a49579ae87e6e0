using Tolerance.Engine.UI;

namespace Tolerance.Game.Guns;

/// <summary>
/// A gun's profile: stat bars, a radar chart of five combat roles, and a grade. In the rack room it shows a saved build and is locked until that build has run
/// the trials; after the trials it shows the gun just used.
/// </summary>
public sealed partial class UI_StatsRadarChart : Component
{
    private static readonly EngagementProfileType[] Axes =
        [EngagementProfileType.CQC, EngagementProfileType.Assault, EngagementProfileType.Marksman, EngagementProfileType.Sniper, EngagementProfileType.Support];

    public GunStatsData? displayedGunStatsData;
    public GunID displayedGunID = GunID.UNASSIGNED;

    public string[] statNames = ["Close Quarters Combat", "Assault", "Marksman", "Sniper", "Support"];
    /// <summary>One label for each point of the radar.</summary>
    public Text[] statDisplays = [];
    public RadarShape radar = null!;
    /// <summary>The marker shown at each point.</summary>
    public RectTransform vertexDotPrefab = null!;
    [NotCloned] private readonly List<RectTransform> vertexDots = [];
    public Text damageValueText = null!, accuracyValueText = null!, rangeValueText = null!, rpmValueText = null!;
    public Slider damageValueSlider = null!, accuracyValueSlider = null!, rangeValueSlider = null!;

    public SceneObject gunRatingObj = null!;
    public Text gunRatingText = null!;
    public Graphic gunRatingBG = null!;
    /// <summary>The badge's colour for each grade.</summary>
    public List<Color> tierListColor = [];

    public SceneObject lockPanel = null!, loadingPanel = null!;
    public bool gunProfileLocked = true;

    private static EngagementProfileManager? Profiles => EngagementProfileManager.current;

    protected override void Start() => CreateVertexDots();

    private void CreateVertexDots()
    {
        for (int i = 0; i < RadarShape.Points; i++)
        {
            RectTransform dot = SceneObject.Instantiate(vertexDotPrefab, radar.transform);
            dot.SetActive(true);
            vertexDots.Add(dot);
        }
    }

    /// <summary>Shows the profile of the build in a rack slot.</summary>
    public void GetStoredGunData(GunRackSlot slot)
    {
        if (slot.build is not { } record) return;
        Profiles?.SetCurrentGun(slot.myGunRack.rackIndex, slot.slotIndex, SavedBuild.GunOf(record)?.ToString() ?? "");
        ExtractAndSetFinalGunStats(record);
    }

    /// <summary>Computes a saved build's stats and shows its profile, unlocked if it has trial scores.</summary>
    public void ExtractAndSetFinalGunStats(GunSlotData record)
    {
        if (SavedBuild.GunOf(record) is not { } gun) { Log.Warning("Failed to parse GunID: " + record.gunSaveData?.gunID); return; }
        if (GunManager.instance.GetGunData(gun) is not { } template) { Log.Warning("Gun object not found for GunID: " + gun); return; }
        var stats = new GunStatsData();
        stats.Set(template.baseStats);
        foreach (GunPartSavePack entry in record.gunPartData?.partData ?? [])
            if (template.GetGunPartData(entry.partCategory, entry.activeIndex) is { } part) stats.Add(part.statsBonus);
        (displayedGunStatsData, displayedGunID) = (stats, gun);

        Profiles?.UpdateEngagementProfiles(stats);
        Profiles?.ResetPerformanceScores();
        if (Profiles?.RestoreCurrentGunPerformance() == true)
        {
            EnableGunProfile();
            UpdateStatsVisual(true);
        }
        else DisableGunProfile();
    }

    /// <summary>Shows the stats and scores of the gun that has just run the trials.</summary>
    public void ApplyGunStats(GunStatsData? stats, GunID? gunID, bool animateFromZero)
    {
        if (stats is null) { Log.Error("[ApplyGunStats] gunStats IS NULL! Cannot apply gun stats."); return; }
        (displayedGunStatsData ??= new()).Set(stats);
        displayedGunID = gunID ?? displayedGunID;
        if (Profiles is { } profiles) profiles.UpdateEngagementProfiles(displayedGunStatsData);
        else Log.Warning("[ApplyGunStats] EngagementProfileManager.instance is NULL. Skipping UpdateEngagementProfiles().");
        Log.Info($"[ApplyGunStats] {displayedGunID}: damage={stats.damage} accuracy={stats.recoil} range={stats.range} fireRate={stats.fireRate}");
        // The grade counts for achievements now: the player may close the result before the animation shows it.
        Profiles?.CalculateGunRating();
        ResetAnimationStartValues(animateFromZero);
        UpdateStatsVisual(animateFromZero);
    }

    public void EnableGunProfile() => SetLocked(false);
    public void DisableGunProfile() => SetLocked(true);

    private void SetLocked(bool locked)
    {
        gunProfileLocked = locked;
        lockPanel.SetActive(locked);
        DisableLoadingPanel();
        gunRatingText.text = " ";
        gunRatingObj.SetActive(false);
    }

    public bool CheckGunProfileStatus() => gunProfileLocked;
    public void EnableLoadingPanel() => loadingPanel.SetActive(true);
    public void DisableLoadingPanel() => loadingPanel.SetActive(false);
}
