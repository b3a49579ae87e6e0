using System.Globalization;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

// What a hit and a kill mean in each kind of range.
public sealed partial class ShootingRangeManager
{
    public const int HeadshotPoints = 2;
    private static readonly Color Remark = Color.Hex(0x00F0FFu);
    private const float GainSeconds = 0.7f;
    private StreakScore score = new([1], 0);

    /// <summary>Melons pay for each piece.</summary>
    public void OnTargetHit(ShootingRangeTarget target)
    {
        if (!isRunning || currentShootingRange?.rangeType != ShootingRangeType.EVENT_3) return;
        AddScore(target.currentSettings.baseScore);
        UpdateScoreBonusMultiplier(renew: true);
    }

    /// <summary>The present wave or group is cleared.</summary>
    private bool AllTargetPopped => currentPopCount >= currentShootingRange!.currentWaveTargetCount;

    /// <returns>Whether the target falls.</returns>
    public bool TargetPopped(ShootingRangeTarget target)
    {
        if (currentShootingRange is not { } range) return true;
        AchievementManager.instance.TriggerEvent(AchievementEventType.KillTarget, 1);
        if (range.rangeType == ShootingRangeType.RANGE_1) OnPracticeKill(target);
        if (!range.isTimed) return true;
        if (!isRunning) return true;
        float points = target.currentSettings.baseScore * (target.headshot ? HeadshotPoints : 1);
        bool scores = target.colorType == range.scoringTargetColorType;
        switch (range.rangeType)
        {
            case ShootingRangeType.EVENT_1 or ShootingRangeType.EVENT_5 when !scores: return Regret(range.rangeType);
            case ShootingRangeType.EVENT_2: ScorePopUp(range, target, points); return true;
            case ShootingRangeType.RANGE_3:
                currentPopCount++;
                if (AllTargetPopped) OnRange3WaveCompletedByPlayer(range);
                return true;
        }
        currentPopCount++;
        AddScore(points);
        if (range.rangeType != ShootingRangeType.EVENT_3) UpdateScoreBonusMultiplier(renew: true);
        eventInGameHeaderUI.SetActive(false);
        if (range.rangeType != ShootingRangeType.EVENT_4) { if (AllTargetPopped) ReadyToSpawnNextWave(); }
        else if (currentPopCount >= range.event2StartingTargetCount) SpawnTargets(range);
        return true;
    }

    /// <summary>The wrong one was hit. A hostage stays standing, and the run is over.</summary>
    private bool Regret(ShootingRangeType kind)
    {
        UpdateScoreBonusMultiplier(renew: false);
        bool hostage = kind == ShootingRangeType.EVENT_5;
        UpdateInGameHeaderText(hostage ? "HOSTAGE DOWN" : "WRONG TARGET", grave: true, cross: hostage);
        if (hostage) EndEvent(timeIsUp: false);
        return !hostage;
    }

    private void ScorePopUp(ShootingRangeObj range, ShootingRangeTarget target, float points)
    {
        AddScore(points);
        if (target.isBonusType) AudioManager.instance.PlayBonusKillSFX();
        if (target.isBonusType) UpdateInGameHeaderText(target.headshot ? "Bonus Headshot" : "Bonus Target");
        else if (target.headshot) UpdateInGameHeaderText("Headshot");
        else eventInGameHeaderUI.SetActive(false);
        if (++currentPopCount >= range.targetCountToUpSpeed)
            (range.currentSpeedMultiplier, currentPopCount) = (range.currentSpeedMultiplier + range.targetUpSpeedMultiplier, 0);
        if (!target.isBonusType) SpawnRandomTarget(range, target, ReplacementSeconds);
    }

    private void AddScore(float points)
    {
        float gain = score.Add(points);
        scoreText.text = score.totalScore.ToString("#,0", CultureInfo.InvariantCulture);
        scoreGetText.text = "+" + gain.ToString("F0", CultureInfo.InvariantCulture);
        Tweens.Value(1, 0, GainSeconds, value => (scoreGetText.alpha, scoreGetText.outlineColor) = (value, Style.Ink9.WithAlpha(value)), scoreGetText, "alpha")
            .SetEase(Ease.InQuad);
        scoreGetText.transform.localScale = new(1.5f);
        scoreGetText.transform.TweenScale(1, 0.18f);
    }

    /// <summary>Keeps the streak open and raises it, or ends it.</summary>
    private void UpdateScoreBonusMultiplier(bool renew)
    {
        scoreMultiplierBG.SetActive(renew);
        if (!renew) { score.Break(); return; }
        int step = score.Renew();
        if (step > 0) AudioManager.instance.PlayBonusMultiplierSFX(step);
        scoreMultiplierText.text = $"X{score.currentScoreBonusMultiplier} BONUS";
        scoreMultiplierText.transform.localScale = new(1.3f);
        scoreMultiplierText.transform.TweenScale(1, 0.2f);
    }

    private void UpdateInGameHeaderText(string remark, bool grave = false, bool cross = false)
    {
        eventInGameHeaderUI.SetActive(true);
        (eventInGameHeaderText.text, eventInGameHeaderText.color) = (remark, grave ? Color.white : Remark);
        eventInGameHeaderBG.color = (grave ? redHeaderBG : blueHeaderBG).WithAlpha(0.86f);
        hostageDownIcon.SetActive(cross);
        eventInGameHeaderUI.transform.localScale = new(0.8f);
        eventInGameHeaderUI.transform.TweenScale(1, 0.15f).SetEase(Ease.OutBack);
    }
}
