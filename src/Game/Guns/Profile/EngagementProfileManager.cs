using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tolerance.Game.Guns;

public enum EngagementProfileRating { S, A, B, C, D }

/// <summary>A gun's score in one combat role.</summary>
public sealed class EngagementProfileData
{
    public string profileName = "";
    public EngagementProfileType profileType;
    public float profileMaxValue = 100;
    /// <summary>0 to 65, from the gun's statistics.</summary>
    public float baseScore;
    /// <summary>0 to 35, earned on the trials course.</summary>
    public float performanceScore;
    public float profileCurrentValue => baseScore + performanceScore;
}

/// <summary>
/// Rates guns in five combat roles, from their stats and the player's trial times. Trial scores are stored locally and stay valid while the build's stats are
/// unchanged.
/// </summary>
public sealed class EngagementProfileManager : Singleton<EngagementProfileManager>
{
    private const float DistanceWeight = 40, AccuracyDamageWeight = 25, PerformanceWeight = 35, SlowestTime = 15, SecondBest = 0.15f, StatTolerance = 0.01f;
    private const string ProcessedGunKey = "ProcessedGunProfiles";

    public List<EngagementProfileData> engagementProfileDatas = [];
    public GunStatsData playerGunStatData { get; private set; } = new();
    public int currentRackIndex { get; private set; } = -1;
    public int currentSlotIndex { get; private set; } = -1;
    public string currentGunID { get; private set; } = "";
    private readonly Dictionary<string, GunProfileSaveData> savedProfiles = [];

    /// <summary>Reports a gun's grade to achievements: amount and key.</summary>
    public event Action<int, string>? Trials;

    protected override void Created() => LoadProcessedProfiles();

    private void LoadProcessedProfiles()
    {
        string stored = Preferences.GetString(ProcessedGunKey);
        if (stored.Length == 0) return;
        try { Keep(JsonSerializer.Deserialize(stored, ProfileFormat.Default.GunProfileSaveCollection)?.profiles ?? []); }
        catch (JsonException e) { Log.Warning($"The results of the trials can't be read: {e.Message}"); }
    }

    private void Keep(IEnumerable<GunProfileSaveData> profiles)
    {
        foreach (GunProfileSaveData profile in profiles) savedProfiles[MakeKey(profile.rackIndex, profile.slotIndex, profile.gunID)] = profile;
    }

    public void SaveProcessedProfiles()
    {
        Preferences.SetString(ProcessedGunKey,
            JsonSerializer.Serialize(new GunProfileSaveCollection { profiles = [.. savedProfiles.Values] }, ProfileFormat.Default.GunProfileSaveCollection));
        Preferences.Save();
    }

    /// <summary>Clears all results, for the next player.</summary>
    public void ForgetPlayer()
    {
        savedProfiles.Clear();
        ResetPerformanceScores();
        SetCurrentGun(-1, -1, "");
    }

    private static string MakeKey(int rackIndex, int slotIndex, string? gunID) => $"{rackIndex}_{slotIndex}_{gunID}";
    private string CurrentKey => MakeKey(currentRackIndex, currentSlotIndex, currentGunID);
    private EngagementProfileData? GetProfile(EngagementProfileType type) => engagementProfileDatas.Find(profile => profile.profileType == type);

    /// <summary>Selects the saved gun that later scores belong to.</summary>
    public void SetCurrentGun(int rackIndex, int slotIndex, string gunID) => (currentRackIndex, currentSlotIndex, currentGunID) = (rackIndex, slotIndex, gunID);

    /// <summary>The guns of two slots have changed places: each keeps what was earned with it. To be saved together with the rack.</summary>
    public void SwapSlots(int rackIndex, int slot, int otherSlot)
    {
        GunProfileSaveData[] profiles = [.. savedProfiles.Values];
        foreach (GunProfileSaveData profile in profiles)
            if (profile.rackIndex == rackIndex) profile.slotIndex = Swapped(profile.slotIndex);
        if (currentRackIndex == rackIndex) currentSlotIndex = Swapped(currentSlotIndex);
        savedProfiles.Clear();
        Keep(profiles);

        int Swapped(int index) => index == slot ? otherSlot : index == otherSlot ? slot : index;
    }

    public void UpdateEngagementProfiles(GunStatsData stats)
    {
        playerGunStatData = stats;
        Dictionary<EngagementProfileType, float> distances = CalculateDistanceScores();
        float accuracyAndDamage = AccuracyDamageWeight * InverseLerp((stats.recoil + stats.damage) / 2, 0, 100);
        foreach (EngagementProfileData profile in engagementProfileDatas)
            profile.baseScore = accuracyAndDamage + DistanceWeight * InverseLerp(distances.GetValueOrDefault(profile.profileType), 0, 100);
    }

    /// <summary>How well range and magazine size suit each role, from 0 to 100.</summary>
    public Dictionary<EngagementProfileType, float> CalculateDistanceScores()
    {
        float r = playerGunStatData.range;
        Log.Info("=== CalculateDistanceScores ===");
        Log.Info($"Gun Range: {r}, Magazine: {playerGunStatData.magazine}");
        Dictionary<EngagementProfileType, float> scores = new()
        {
            [EngagementProfileType.CQC] = 100 * (1 - InverseLerp(r, 45, 65)),
            [EngagementProfileType.Assault] = 100 * MathF.Min(InverseLerp(r, 45, 60), 1 - InverseLerp(r, 70, 85)),
            [EngagementProfileType.Marksman] = 100 * MathF.Min(InverseLerp(r, 65, 70), 1 - InverseLerp(r, 75, 85)),
            [EngagementProfileType.Sniper] = 100 * InverseLerp(r, 70, 80),
            [EngagementProfileType.Support] = 100 * InverseLerp(playerGunStatData.magazine, 20, 100),
        };
        Log.Info($"Final Scores => {string.Join(", ", scores.Select(static score => $"{score.Key}: {score.Value:F2}"))}");
        return scores;
    }

    /// <summary>Clamped to 0..1.</summary>
    private static float InverseLerp(float value, float from, float to) => Math.Clamp((value - from) / (to - from), 0, 1);

    public void ResetPerformanceScores() { foreach (EngagementProfileData profile in engagementProfileDatas) profile.performanceScore = 0; }

    public bool CurrentGunHasPerformanceScore() => savedProfiles.ContainsKey(CurrentKey);

    /// <summary>Restores the current gun's trial scores. False if it has none or its stats have changed.</summary>
    public bool RestoreCurrentGunPerformance()
    {
        if (!CurrentGunHasPerformanceScore()) return false;
        GunProfileSaveData saved = savedProfiles[CurrentKey];
        if (!GunStatsMatch(saved, playerGunStatData))
        {
            Log.Info("[EngagementProfileManager] Saved profile stats mismatch. Skipping restore.");
            return false;
        }
        SetPerformance(EngagementProfileType.CQC, saved.cqbPerformance);
        SetPerformance(EngagementProfileType.Assault, saved.assaultPerformance);
        SetPerformance(EngagementProfileType.Sniper, saved.sniperPerformance);
        SetPerformance(EngagementProfileType.Support, saved.supportPerformance);
        SetPerformance(EngagementProfileType.Marksman, (saved.assaultPerformance + saved.sniperPerformance) / 2);
        return true;
    }

    private static bool GunStatsMatch(GunProfileSaveData saved, GunStatsData current)
    {
        return saved.magazine == current.magazine && Same(saved.damage, current.damage) && Same(saved.recoil, current.recoil)
            && Same(saved.range, current.range) && Same(saved.fireRate, current.fireRate);

        static bool Same(float a, float b) => MathF.Abs(a - b) <= StatTolerance;
    }

    private void SetPerformance(EngagementProfileType type, float score) { if (GetProfile(type) is { } profile) profile.performanceScore = score; }
    private float GetPerformance(EngagementProfileType type) => GetProfile(type)?.performanceScore ?? 0;

    /// <summary>Scores one trial wave by completion time and saves the result.</summary>
    public void CalculateTrialPerformanceScore(int waveIndex, float completionTime)
    {
        EngagementProfileType? type = waveIndex switch
        {
            3 => EngagementProfileType.CQC, 4 => EngagementProfileType.Assault, 5 => EngagementProfileType.Sniper,
            6 => EngagementProfileType.Support, _ => null,
        };
        if (type is null) { Log.Warning($"Invalid wave index: {waveIndex}"); return; }
        SetPerformance(type.Value, (SlowestTime - Math.Clamp(completionTime, 0, SlowestTime)) * PerformanceWeight / SlowestTime);
        SetPerformance(EngagementProfileType.Marksman, (GetPerformance(EngagementProfileType.Assault) + GetPerformance(EngagementProfileType.Sniper)) / 2);
        Log.Info($"Saving Profile [{CurrentKey}] {type}: {GetPerformance(type.Value)}");
        savedProfiles[CurrentKey] = new(this, playerGunStatData, GetPerformance);
        Log.Info($"savedProfiles[{CurrentKey}] updated.");
        SaveProcessedProfiles();
    }

    /// <summary>A profile's score as a fraction of its max.</summary>
    public float GetNormalizedProfileValue(EngagementProfileType type) =>
        GetProfile(type) is { } profile ? Math.Clamp(profile.profileCurrentValue / profile.profileMaxValue, 0, 1) : 0;

    public float CalculateGunRatingScore()
    {
        if (engagementProfileDatas.Count == 0) { Log.Info("[Gun Rating] No engagement profiles. Returning 0."); return 0; }
        float[] totals = [.. engagementProfileDatas.Select(profile => profile.profileCurrentValue).OrderDescending()];
        float bonus = SecondBest * totals.ElementAtOrDefault(1), score = Math.Clamp(totals[0] + bonus, 0, 100);
        foreach (EngagementProfileData profile in engagementProfileDatas) Log.Info($"Profile: {profile.profileName} | Score: {profile.profileCurrentValue}");
        Log.Info($"Bonus (15% of second): {bonus}");
        Log.Info($"Final Score: {totals[0]} + {bonus} = {score}");
        return score;
    }

    public EngagementProfileRating CalculateGunRating()
    {
        float score = CalculateGunRatingScore();
        EngagementProfileRating rating = score switch { >= 90 => EngagementProfileRating.S, >= 75 => EngagementProfileRating.A,
            >= 55 => EngagementProfileRating.B, _ => EngagementProfileRating.C };
        Log.Info($"[Gun Rating] Score: {score} -> Rating: {rating}");
        if (rating >= EngagementProfileRating.C) return rating;
        int amount = EngagementProfileRating.C - rating;
        Log.Info($"[EngagementProfileManager] Triggering Trials achievement with amount={amount} for gunID={currentGunID}");
        Trials?.Invoke(amount, "trials_" + currentGunID.ToLowerInvariant());
        return rating;
    }
}

/// <summary>A saved gun's trial scores, and the stats it had when they were earned.</summary>
internal sealed class GunProfileSaveData
{
    public int rackIndex, slotIndex;
    public string? gunID;
    public float cqbPerformance, sniperPerformance, assaultPerformance, marksmanPerformance, supportPerformance;
    public float damage, recoil, range, fireRate;
    public int magazine;

    public GunProfileSaveData() { }
    public GunProfileSaveData(EngagementProfileManager gun, GunStatsData stats, Func<EngagementProfileType, float> earned)
    {
        (rackIndex, slotIndex, gunID) = (gun.currentRackIndex, gun.currentSlotIndex, gun.currentGunID);
        (cqbPerformance, sniperPerformance, assaultPerformance) =
            (earned(EngagementProfileType.CQC), earned(EngagementProfileType.Sniper), earned(EngagementProfileType.Assault));
        (marksmanPerformance, supportPerformance) = (earned(EngagementProfileType.Marksman), earned(EngagementProfileType.Support));
        (damage, recoil, range, fireRate, magazine) = (stats.damage, stats.recoil, stats.range, stats.fireRate, stats.magazine);
    }
}

internal sealed class GunProfileSaveCollection
{
    public List<GunProfileSaveData>? profiles = [];
}

[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(GunProfileSaveCollection))]
internal sealed partial class ProfileFormat : JsonSerializerContext;
