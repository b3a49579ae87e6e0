/*
 * Turns hits and kills into points, a streak and header messages. A target whose health runs out
 * calls OnTargetKilled, which applies the rules of the range type: it counts and scores the kill,
 * then may spawn targets, start the next wave or end the run. On EVENT_3 the target also scores
 * each hit itself, before it reports the kill. Points and streak live in one StreakScore, which
 * ResetScore replaces for each run and a routine ticks down. currentPopCount serves the wave
 * checks as well as the speed-up on EVENT_2.
 */
using System.Collections;
using System.Globalization;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

// Scoring and feedback for hits and kills, by range type.
public sealed partial class ShootingRangeManager
{
    /// <summary>
    /// Multiplies the points of a kill, apart from RemoteCollider.HeadshotFactor, which multiplies
    /// damage.
    /// </summary>
    public const int HeadshotPoints = 2;
    private const float GainSeconds = 0.7f, HeaderSeconds = 1.1f, HeaderFadeSeconds = 0.3f;
    /// <summary>The shot itself would drown the sound.</summary>
    private const float MistakeSoundDelay = 0.2f;
    private static readonly Color HeaderColor = Color.Hex(0x00F0FFu);
    /// <summary>
    /// Stands in until ResetScore builds one from the range's multipliers and time, so reading the
    /// total before a run doesn't fail.
    /// </summary>
    private StreakScore score = new([1], 0);
    [NotCloned] private Routine? scoreBonusCorou;

    /// <summary>
    /// Needs a current range. The comparison allows for kills beyond the target count.
    /// </summary>
    private bool AllTargetPopped => currentPopCount >= currentShootingRange!.currentWaveTargetCount;
    private bool AllTargetPoppedNoWaves => currentPopCount >= currentShootingRange!.event2StartingTargetCount;
    private void TargetPopped() => currentPopCount++;
    private void ReadyPop() => currentPopCount = 0;

    public float GetTotalScore() => score.totalScore;
    /// <summary>
    /// With no current range the right side is null, so no color scores.
    /// </summary>
    public bool IsScoringColorType(TargetColorType color) => color == currentShootingRange?.scoringTargetColorType;

    /// <summary>Whether every hit scores, as on melons, and not just the kill.</summary>
    public bool scoresHits => isRunning && currentShootingRange?.rangeType == ShootingRangeType.EVENT_3;

    /// <summary>Called once the target has finished dying, so a rule may raise that same target again.</summary>
    public void OnTargetKilled(ShootingRangeTarget target)
    {
        // Counted before the check below, so kills outside a run still advance achievements.
        AchievementManager.instance.TriggerEvent(AchievementEventType.KillTarget, 1);
        // Leaves if there is no range, or if a timed one isn't running. An untimed range goes on
        // whatever isRunning says.
        if (currentShootingRange is not { } range || range.isTimed && !isRunning) return;
        switch (range.rangeType)
        {
            case ShootingRangeType.RANGE_1:
                OnPracticeKill(range, target);
                break;
            case ShootingRangeType.RANGE_3:
                TargetPopped();
                // Kills here only advance the wave and earn no points in this method.
                if (AllTargetPopped) OnRange3WaveCompletedByPlayer(range);
                break;
            // The guarded cases must stay above the shared one, which would otherwise take wrong
            // colors as scoring kills. A wrong target breaks the streak and isn't counted as
            // popped.
            case ShootingRangeType.EVENT_1 when !IsScoringColorType(target.colorType):
                AnnounceMistake(range, "WRONG TARGET");
                ToggleEventInGameHeader(true, background: false);
                if (AllTargetPopped) ReadyToSpawnNextWave();
                break;
            case ShootingRangeType.EVENT_5 when !IsScoringColorType(target.colorType):
                AnnounceMistake(range, "HOSTAGE DOWN");
                ToggleEventInGameHeaderUpdateImage(true);
                // Ends the whole run on one mistake, and the red header stays up during the delay
                // before the result.
                EndEvent(playBeep: false);
                break;
            case ShootingRangeType.EVENT_1 or ShootingRangeType.EVENT_5:
                // Scored before the streak is renewed, so a kill doesn't profit from the step it
                // earns itself.
                ScoreKill(target);
                UpdateScoreBonusMultiplier(renew: true);
                if (AllTargetPopped) ReadyToSpawnNextWave();
                break;
            case ShootingRangeType.EVENT_2:
                ScoreKill(target);
                OnPopUpKill(range, target);
                break;
            case ShootingRangeType.EVENT_3:
                // The streak isn't renewed here because the target already did so for the hit that
                // killed it.
                ScoreKill(target);
                if (AllTargetPopped) ReadyToSpawnNextWave();
                break;
            case ShootingRangeType.EVENT_4:
                ScoreKill(target);
                UpdateScoreBonusMultiplier(renew: true);
                // This range has no waves: once the starting count is reached, new targets spawn
                // at once.
                if (AllTargetPoppedNoWaves) SpawnTargets(range);
                break;
        }
    }

    private void AnnounceMistake(ShootingRangeObj range, string text)
    {
        UpdateScoreBonusMultiplier(renew: false);
        UpdateInGameHeaderText(text);
        range.StartRoutine(SoundMistake());
    }

    private static IEnumerator SoundMistake()
    {
        yield return new WaitSeconds(MistakeSoundDelay);
        AudioManager.instance.PlayLocked();
    }

    private void ScoreKill(ShootingRangeTarget target)
    {
        TargetPopped();
        // A base score of 10 gives 20 for a headshot, before the streak is applied.
        AddScore(target.currentSettings.baseScore * (target.headshot ? HeadshotPoints : 1));
        // Clears the label of an earlier kill. OnPopUpKill must run after this, or its own label
        // would be hidden.
        ToggleEventInGameHeader(false, background: false);
    }

    private void OnPopUpKill(ShootingRangeObj range, ShootingRangeTarget target)
    {
        if (target.isBonusType || target.headshot)
        {
            UpdateInGameHeaderText(!target.isBonusType ? "Headshot" : target.headshot ? "Bonus Headshot" : "Bonus Target");
            ToggleEventInGameHeader(true, background: true);
        }
        // With a count of 5 and a step of 0.1, the multiplier goes from 1 to 1.1 after five kills
        // and 1.2 after ten. Bonus kills count too.
        if (currentPopCount >= range.targetCountToUpSpeed)
        {
            range.currentSpeedMultiplier += range.targetUpSpeedMultiplier;
            ReadyPop();
        }
        // A bonus target gets no ordinary replacement. Its onDieEvent, raised after this method,
        // asks for the next bonus target.
        if (target.isBonusType) AudioManager.instance.PlayBonusKillSFX();
        else SpawnRandomTarget(range, 1, target);
    }

    private void ResetScore(ShootingRangeObj range)
    {
        score = new(range.consecutiveScoreMultipliers, range.scoreMultiplierMaxTime);
        (scoreText.text, scoreGetText.text) = ("0", "");
    }

    public void AddScore(float points)
    {
        // Add must run first, since the next line shows the total that includes these points.
        scoreGetText.text = score.Add(points).ToString("F0", CultureInfo.InvariantCulture);
        scoreText.text = score.totalScore.ToString("#,0", CultureInfo.InvariantCulture);
        PlayScoreGainAnim();
    }

    private void PlayScoreGainAnim()
    {
        Tweens.Value(1, 0, GainSeconds, value => (scoreGetText.alpha, scoreGetText.outlineColor) = (value, Style.Ink9.WithAlpha(value)), scoreGetText, "alpha")
            .SetEase(Ease.InQuad);
        scoreGetText.transform.localScale = new(1.5f);
        scoreGetText.transform.TweenScale(1, 0.18f);
    }

    /// <summary>Extends and raises the streak, or breaks it.</summary>
    public void UpdateScoreBonusMultiplier(bool renew)
    {
        // Two countdowns would tick the same streak and use up its time twice as fast.
        scoreBonusCorou?.Stop();
        scoreMultiplierBG.SetActive(renew);
        if (!renew) { score.Break(); return; }
        int step = score.Renew();
        // Step 0 stays silent.
        if (step > 0) AudioManager.instance.PlayBonusMultiplierSFX(step);
        scoreMultiplierText.text = $"X{score.currentScoreBonusMultiplier} BONUS";
        scoreMultiplierText.transform.localScale = new(1.3f);
        scoreMultiplierText.transform.TweenScale(1, 0.2f);
        scoreBonusCorou = currentShootingRange!.StartRoutine(ScoreBonusMultiplierCountdownCorou());
    }

    private IEnumerator ScoreBonusMultiplierCountdownCorou()
    {
        // Draws the bar before the first tick, so a renewed streak shows its full time for a
        // frame.
        do
        {
            scoreMultiplierBar.fillAmount = score.fractionLeft;
            yield return null;
        }
        while (!score.Tick(Time.deltaTime));
        scoreMultiplierBG.SetActive(false);
    }

    private void UpdateInGameHeaderText(string text) => eventInGameHeaderText.text = text;

    /// <summary>A label for the last kill, which fades after a moment.</summary>
    private void ToggleEventInGameHeader(bool shown, bool background)
    {
        ShowHeader(shown, HeaderColor, background ? blueHeaderBG : blueHeaderBG.WithAlpha(0), cross: false);
        if (!shown) return;
        // Full for 1.1 seconds, then fades for 0.3, so the label lasts 1.4 in all.
        headerFade = Tweens.Value(1, 0, HeaderFadeSeconds, alpha => eventInGameHeaderGroup.alpha = alpha, eventInGameHeaderGroup, "alpha")
            .SetDelay(HeaderSeconds);
    }

    /// <summary>The header in its red form, which stays until the result comes.</summary>
    private void ToggleEventInGameHeaderUpdateImage(bool shown) => ShowHeader(shown, Color.white, redHeaderBG, cross: true);

    [NotCloned] private Tween? headerFade;

    private void ShowHeader(bool shown, Color text, Color background, bool cross)
    {
        // A fade still pending from an earlier label would dim the new header, even the red one
        // that has to stay. The alpha is set back to 1 below, as a finished fade leaves it at 0.
        headerFade?.Kill();
        eventInGameHeaderUI.SetActive(shown);
        if (!shown) return;
        (eventInGameHeaderGroup.alpha, eventInGameHeaderText.color, eventInGameHeaderBG.color) = (1, text, background);
        hostageDownIcon.SetActive(cross);
        eventInGameHeaderUI.transform.localScale = new(0.8f);
        eventInGameHeaderUI.transform.TweenScale(1, 0.15f).SetEase(Ease.OutBack);
    }
}
