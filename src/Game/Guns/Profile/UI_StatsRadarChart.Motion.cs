using System.Collections;
using System.Globalization;
using Tolerance.Engine.UI;

namespace Tolerance.Game.Guns;

/// <summary>The profile's animation: bars and radar grow, the best role blinks, then the grade appears.</summary>
public sealed partial class UI_StatsRadarChart
{
    private const float MinSliderValue = 0.01f, BlinkSeconds = 0.12f;
    private static readonly Color BlinkColor = new(0, 193 / 255f, 232 / 255f);

    public float maxDamage = 100, maxAccuracy = 100, maxRange = 100;
    public float animationDuration = 0.5f, radarAnimationDuration = 0.5f;

    /// <summary>Displayed damage, accuracy, range and fire rate, and the bar lengths of the first three.</summary>
    private readonly float[] shown = new float[4], bars = [MinSliderValue, MinSliderValue, MinSliderValue];
    private readonly float[] radarValues = new float[RadarShape.Points];
    private Routine? statsAnimation, radarAnimation, blink;

    private static float GetSliderValue(float value, float max) => max <= 0 ? MinSliderValue : Math.Clamp(value / max, MinSliderValue, 1);

    /// <summary>Snaps bars and radar to zero or to the gun's values.</summary>
    public void ResetAnimationStartValues(bool startFromZero)
    {
        StopRoutine(statsAnimation);
        StopRoutine(radarAnimation);
        StopRoutine(blink);
        if (startFromZero)
        {
            Array.Clear(shown);
            Array.Fill(bars, MinSliderValue);
            Array.Clear(radarValues);
        }
        else if (displayedGunStatsData is { } stats)
        {
            Values(stats).CopyTo(shown, 0);
            Bars(stats, fullBlades: true).CopyTo(bars, 0);
            Targets().CopyTo(radarValues, 0);
        }
        ShowStats("0");
        DrawRadarMesh();
    }

    public void UpdateStatsVisual(bool startFromZero)
    {
        if (startFromZero) ResetAnimationStartValues(true);
        if (!sceneObject.activeInHierarchy) return;
        StopRoutine(statsAnimation);
        statsAnimation = StartRoutine(AnimateStats());
        SetupMesh();
    }

    /// <summary>Restarts the radar animation.</summary>
    public void SetupMesh()
    {
        StopRoutine(radarAnimation);
        radarAnimation = StartRoutine(AnimateRadarMesh());
    }

    private static float[] Values(GunStatsData stats) => [stats.damage, stats.recoil, stats.range, stats.fireRate];

    // Thrown blades kill in one hit, so their damage bar is full.
    private float[] Bars(GunStatsData stats, bool fullBlades) =>
    [
        displayedGunID == GunID.COMBATKNIFE || fullBlades && displayedGunID == GunID.TOMAHAWK ? 1 : GetSliderValue(stats.damage, maxDamage),
        GetSliderValue(stats.recoil, maxAccuracy), GetSliderValue(stats.range, maxRange),
    ];

    private static float[] Targets() => [.. Axes.Select(axis => Profiles?.GetNormalizedProfileValue(axis) ?? 0)];

    private void ShowStats(string format)
    {
        damageValueText.text = Number(0);
        accuracyValueText.text = Number(1);
        rangeValueText.text = Number(2);
        rpmValueText.text = Number(3) + "RPM";
        (damageValueSlider.value, accuracyValueSlider.value, rangeValueSlider.value) = (bars[0], bars[1], bars[2]);

        // Midpoints round to even.
        string Number(int i) => (format == "0" ? MathF.Round(shown[i]) : shown[i]).ToString(CultureInfo.InvariantCulture);
    }

    private void DrawRadarMesh()
    {
        radar.Set(radarValues);
        for (int i = 0; i < vertexDots.Count; i++) vertexDots[i].anchoredPosition = radar.PointAt(i);
        for (int i = 0; i < statDisplays.Length; i++)
            statDisplays[i].text = string.Create(CultureInfo.InvariantCulture, $"{statNames[i]}\n{radarValues[i] * 10:0.0}");
    }

    private IEnumerator AnimateStats()
    {
        if (displayedGunStatsData is not { } stats) yield break;
        float[] startValues = [.. shown], startBars = [.. bars], values = Values(stats), ends = Bars(stats, fullBlades: false);
        for (float elapsed = 0; elapsed < animationDuration;)
        {
            elapsed += Time.deltaTime;
            float progress = Interpolation.SmoothStep(Math.Clamp(elapsed / animationDuration, 0, 1));
            for (int i = 0; i < shown.Length; i++) shown[i] = float.Lerp(startValues[i], values[i], progress);
            for (int i = 0; i < bars.Length; i++) bars[i] = float.Lerp(startBars[i], ends[i], progress);
            ShowStats("0");
            yield return null;
        }
        values.CopyTo(shown, 0);
        ends.CopyTo(bars, 0);
        ShowStats("");
        Log.Info("[AnimateStats] COMPLETE");
    }

    private IEnumerator AnimateRadarMesh()
    {
        float[] start = [.. radarValues], targets = Targets();
        foreach (Text label in statDisplays) label.color = Color.white;
        bool trials = GameManager.current?.currentSceneIndex == SceneId.Trials;
        if (trials) AudioManager.instance.PlayTrialsTickAudio();
        for (float elapsed = 0; elapsed < radarAnimationDuration;)
        {
            elapsed += Time.deltaTime;
            float progress = Interpolation.SmoothStep(Math.Clamp(elapsed / radarAnimationDuration, 0, 1));
            for (int i = 0; i < radarValues.Length; i++) radarValues[i] = float.Lerp(start[i], targets[i], progress);
            DrawRadarMesh();
            yield return null;
        }
        targets.CopyTo(radarValues, 0);
        DrawRadarMesh();
        while (statsAnimation is { IsDone: false }) yield return null;
        yield return BlinkHighestStat(targets);
        AnimateGunRating(trials);
    }

    /// <summary>Blinks the label of the best role; the first one on a tie.</summary>
    private Routine? BlinkHighestStat(float[] values)
    {
        StopRoutine(blink);
        return blink = StartRoutine(BlinkStat(statDisplays[Array.IndexOf(values, values.Max())]));
    }

    private static IEnumerator BlinkStat(Text label)
    {
        foreach ((float from, float to, float seconds) in new[] { (0f, 1f, BlinkSeconds), (1f, 0f, 0.6f * BlinkSeconds), (0f, 1f, BlinkSeconds) })
            for (float elapsed = 0; elapsed < seconds;)
            {
                elapsed += Time.deltaTime;
                label.color = BlinkColor.WithAlpha(float.Lerp(from, to, MathF.Min(elapsed / seconds, 1)));
                yield return null;
            }
    }

    private void AnimateGunRating(bool trials)
    {
        if (Profiles is not { } profiles) return;
        EngagementProfileRating rating = profiles.CalculateGunRating();
        gunRatingText.text = rating.ToString();
        if ((int)rating < tierListColor.Count) gunRatingBG.color = tierListColor[(int)rating];
        gunRatingObj.SetActive(true);
        if (trials) AudioManager.instance.PlayTrialsFinishedAudio();
    }
}
