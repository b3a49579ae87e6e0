/*
 * Takes a run from its preparation to its result. ReadyEvent resets the score, clock and canvas,
 * then StartEventCountdown plays an animation whose end calls CountdownCompleteEvent. That sets
 * isRunning, spawns the first targets and starts the timer routine, which ends a weekly run
 * through EndEvent or passes a trials wave and goes on. isRunning gates the timer loop, the
 * scoring of timed kills and EndEvent itself. A PVP range shares the countdown but leaves this
 * path when it completes.
 */
using System.Collections;
using System.Globalization;

namespace Tolerance.Game;

// Timed runs: countdown, play, result. The routines run on the range object and end with it.
public sealed partial class ShootingRangeManager
{
    private const float CountdownDelay = 1, RedSeconds = 6, TickSeconds = 7, LastMoment = 0.1f, CasualtySeconds = 2, RevealSeconds = 1;

    /// <summary>The current weekly event's time limit in seconds. Null uses the range's own.</summary>
    public float? eventTimeLimit;
    /// <summary>Raised once with the score when a weekly event run ends.</summary>
    public event Action<int>? EventScored;

    /// <summary>
    /// Seconds left, and the time gathered toward the next warning tick.
    /// </summary>
    private float eventTimer, tickClock;
    [NotCloned] private Routine? eventStartCountdownCorou, eventCountdownCorou, nextWaveCorou, event2BonusTargetSpawnCorou;
    /// <summary>Between the countdown and the end.</summary>
    public bool isRunning { get; private set; }

    private void BindEvents()
    {
        closeEventResultButton.OnClick(AudioManager.instance.PlayButton1SFX, () =>
        {
            // The mission advances when the player closes the result, not when the run ends.
            DailyMissionsManager.instance.UpdateMissionProgress(MissionNames.WeeklyEvent, 1);
            OnQuitShootingRange(null);
        });
        closeTrialsResultButton.OnClick(AudioManager.instance.PlayButton1SFX, ResetTrialsResult);
        trialsStartButton.OnClick(AudioManager.instance.PlayButton1SFX, TrialsStart);
        resumeButton.OnClick(AudioManager.instance.PlayButton1SFX, Resume);
    }

    private void ReadyEvent(ShootingRangeObj range)
    {
        // The override counts on weekly ranges alone: with a limit of 45 and a duration of 60, a
        // weekly range gets 45 and another gets 60.
        eventTimer = range.isWeeklyEvent ? eventTimeLimit ?? range.eventDuration : range.eventDuration;
        ResetScore(range);
        eventCanvas.enabled = true;
        ClearEventCanvas();
        // The result screen of an earlier run hid this and the timer, so both are set again here.
        scoreTextBG.SetActive(range.isWeeklyEvent);
        timerTextBG.sceneObject.SetActive(true);
        ShowTime(Color.white);
        sceneNaviButton.SetActive(false);
        quitShootingRangeButton.SetActive(false);
        // Takes the first settings entry, so a target with an empty list would throw here.
        foreach (ShootingRangeTarget target in range.targets.Concat(range.event2BonusTargets)) LieReady(target, target.targetTypeSettings[0]);
        // Assigned rather than added, so repeated visits don't stack handlers and spawn several
        // bonus targets for one kill.
        foreach (ShootingRangeTarget bonus in range.event2BonusTargets) bonus.onDieEvent = () => SpawnEvent2BonusTarget(range);
        // Until the countdown completes, the player can only swipe and change the fire mode.
        fpsController.ToggleFPSControls(FPSControlsBool.Nothing with { canSwipe = true, canChangeFireMode = true });
        // In the tutorial this range opens its starting popup, and the countdown doesn't begin
        // here.
        if (range.rangeType == ShootingRangeType.RANGE_3 && GameManager.instance.tutorialActive) trialsStartingPopup.SetActive(true);
        else StartEventCountdown();
    }

    private void ClearEventCanvas()
    {
        ToggleEventResultUI(false);
        SceneObject[] shown = [trialsResultBG, trialsStartingPopup, scoreMultiplierBG, eventInGameHeaderUI, eventObjectiveUI, pausedUI];
        foreach (SceneObject one in shown) one.SetActive(false);
    }

    private void StartEventCountdown()
    {
        // A restart during the delay would otherwise leave two routines that each play the
        // animation.
        eventStartCountdownCorou?.Stop();
        eventObjectiveText.text = currentShootingRange!.eventObjectiveString;
        countdownAnimObj.sceneObject.SetActive(false);
        eventObjectiveUI.SetActive(true);
        eventStartCountdownCorou = currentShootingRange.StartRoutine(StartEventCountdownCorou());
    }

    private IEnumerator StartEventCountdownCorou()
    {
        Log.Info("delay started");
        yield return new WaitSeconds(CountdownDelay);
        countdownAnimObj.sceneObject.SetActive(true);
        countdownAnimObj.Play(CountdownAnimEvent.State);
    }

    /// <summary>Starts play, when the countdown's animation has ended.</summary>
    public void CountdownCompleteEvent()
    {
        ShootingRangeObj range = currentShootingRange!;
        eventObjectiveUI.SetActive(false);
        if (range.isPVPMode)
        {
            // Returns before isRunning is set, so a duel gets no timer, wave or target spawn from
            // this method.
            quitShootingRangeButton.SetActive(true);
            OnPVPCountdownComplete?.Invoke();
            fpsController.ToggleFPSControls(FPSControlsBool.All);
            UpdateTrailPosBtn();
            return;
        }
        // Must be set before the timer routine starts, because its loop lasts only while this
        // holds.
        isRunning = true;
        bool guided = GameManager.instance.tutorialActive;
        quitShootingRangeButton.SetActive(!guided);
        sceneNaviButton.SetActive(range.rangeType == ShootingRangeType.RANGE_3 && !guided);
        fpsController.ToggleFPSControls(FPSControlsBool.Standing);
        // Kills left over from an earlier run would otherwise complete the first wave too soon.
        ReadyPop();
        switch (range.rangeType)
        {
            case ShootingRangeType.EVENT_2:
                SpawnRandomTarget(range, range.event2StartingTargetCount, null);
                SpawnEvent2BonusTarget(range);
                break;
            case ShootingRangeType.EVENT_4: SpawnTargets(range); break;
            default: SpawnWave(); break;
        }
        StartEventTimerCountdown(range);
    }

    private void StartEventTimerCountdown(ShootingRangeObj range)
    {
        eventCountdownCorou?.Stop();
        eventCountdownCorou = range.StartRoutine(EventTimerCountdownCorou(range));
    }

    private IEnumerator EventTimerCountdownCorou(ShootingRangeObj range)
    {
        tickClock = 0;
        while (isRunning)
        {
            yield return null;
            eventTimer -= Time.deltaTime;
            // Time gathers only from 7 seconds left, so the first tick comes at about 6, as the
            // text turns red, and then about once a second.
            if (eventTimer <= TickSeconds && (tickClock += Time.deltaTime) >= 1)
            {
                tickClock = 0;
                timerTextBG.DoBounceUIAnimation(new(0.2f), null);
                AudioManager.instance.PlayTimerTickSFX();
            }
            // Stops just short of zero. A frame that jumps from 0.15 to below zero skips this
            // branch, so a negative time isn't displayed.
            if (eventTimer > LastMoment) { ShowTime(eventTimer <= RedSeconds ? Color.red : Color.white); continue; }
            if (range.isWeeklyEvent) { EndEvent(playBeep: true); yield break; }
            // The loop goes on after this, so the wave change must put time back on eventTimer, or
            // the next frame would pass another wave.
            yield return PassTrialsWave(range);
            tickClock = 0;
        }
    }

    /// <summary>
    /// 65.25 seconds reads "01:05.25". Whole hours would be dropped.
    /// </summary>
    private void ShowTime(Color color) =>
        (timerText.text, timerText.color) = (TimeSpan.FromSeconds(eventTimer).ToString(@"mm\:ss\.ff", CultureInfo.InvariantCulture), color);

    /// <summary>Ends the run, once. Bullets still in flight don't score.</summary>
    private void EndEvent(bool playBeep)
    {
        // A hostage kill and the time limit can both call this. The second call finds isRunning
        // false and leaves, so the score is raised once.
        if (!isRunning || currentShootingRange is not { } range) return;
        Log.Info("EndEvent Called");
        StopRun();
        if (playBeep) AudioManager.instance.PlayTimerBeepSFX();
        // playBeep also tells the reason: true for the time limit, false for a killed hostage.
        eventResultHeaderText.text = playBeep ? "TIME LIMIT REACHED" : "CIVILIAN CASUALTY";
        range.StartRoutine(ShowResultUI(playBeep ? 0 : CasualtySeconds));
    }

    private void StopRun()
    {
        isRunning = false;
        eventCountdownCorou?.Stop();
        // Without this, a wave already on its way could still rise after the end.
        nextWaveCorou?.Stop();
        event2BonusTargetSpawnCorou?.Stop();
        CloseRangeSelector();
        UIManager.instance.WithdrawPopup(quitShootingRangePopup);
        ShowKeys(false);
        (timerText.text, timerText.color) = ("00:00:00", Color.white);
        fpsController.ToggleFPSControls(FPSControlsBool.Nothing);
        fpsController.fpsCanvas.enabled = false;
        quitShootingRangeButton.SetActive(false);
        sceneNaviButton.SetActive(false);
    }

    private IEnumerator ShowResultUI(float delay)
    {
        // Raised before the wait, so listeners get the score even if the range is left early. The
        // cast drops fractions, as the count-up below does: 12.5 becomes 12.
        EventScored?.Invoke((int)GetTotalScore());
        if (delay > 0) yield return new WaitSeconds(delay);
        ToggleEventResultUI(true);
        // As long as the count-up, so the close button appears when the total is reached.
        yield return new WaitSeconds(RevealSeconds);
        closeEventResultButton.SetActive(true);
    }

    private void ToggleEventResultUI(bool shown)
    {
        eventResultBG.SetActive(shown);
        // Hiding the result doesn't bring back the play displays. ReadyEvent does that for the
        // next run.
        if (!shown) return;
        foreach (SceneObject over in (SceneObject[])[eventInGameHeaderUI, scoreMultiplierBG, scoreTextBG, timerTextBG.sceneObject]) over.SetActive(false);
        eventResultScoreText.text = "0";
        closeEventResultButton.SetActive(false);
        AudioManager.instance.PlayEndGameSFX();
        Tweens.Value(0, (int)GetTotalScore(), RevealSeconds, value => eventResultScoreText.text = value.ToString("#,0", CultureInfo.InvariantCulture),
            eventResultScoreText, "count");
    }

    private void CloseEvent()
    {
        // Must come before ClearEventCanvas, which hides pausedUI. Resume would then return early
        // and keep the pause handle.
        Resume();
        isRunning = false;
        ClearEventCanvas();
        eventCanvas.enabled = false;
    }

    /// <summary>
    /// Held while paused. A second loss of focus keeps this handle instead of taking another.
    /// </summary>
    [NotCloned] private IDisposable? pause;

    // Losing window focus pauses a timed run or a duel, and hides the targets.
    private void PauseOnFocusLoss(bool focused)
    {
        // Tests isTimed rather than isRunning, so the countdown pauses too. Result screens and the
        // starting popup don't.
        if (focused || currentShootingRange is not ({ isTimed: true } or { isPVPMode: true }) || eventResultBG.activeSelf || trialsResultBG.activeSelf
            || trialsStartingPopup.activeSelf || duelResultUI.activeSelf) return;
        pause ??= Time.OverrideScale();
        pausedUI.SetActive(true);
    }

    private void Resume()
    {
        if (!pausedUI.activeSelf) return;
        pause?.Dispose();
        pause = null;
        pausedUI.SetActive(false);
    }
}
