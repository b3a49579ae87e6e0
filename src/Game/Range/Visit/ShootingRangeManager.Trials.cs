using System.Collections;
using System.Numerics;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

// The trials: each wave's clear time feeds the gun's engagement profile.
public sealed partial class ShootingRangeManager
{
    private const int FirstRatedWave = 3;
    /// <summary>Seconds for a walk of one metre; longer walks are faster.</summary>
    private const float WalkSeconds = 0.48f;

    /// <summary>The player is being moved to the next bay, and the timer is paused.</summary>
    public bool isChangingBay { get; private set; }

    // The first waves are for warming up.
    private static void Rate(int wave, float seconds)
    {
        if (wave > FirstRatedWave && EngagementProfileManager.Exists) EngagementProfileManager.instance.CalculateTrialPerformanceScore(wave - 1, seconds);
    }

    private static bool IsLastWave(ShootingRangeObj range) => range.waveIndex >= range.waveDatas.Count;

    private void TrialsStart()
    {
        trialsStartingPopup.SetActive(false);
        fpsController.ResetPvPVariables();
        StartEventCountdown();
    }

    private void OnRange3WaveCompletedByPlayer(ShootingRangeObj range)
    {
        Rate(range.waveIndex, MathF.Max(range.eventDuration - eventTimer, 0));
        if (IsLastWave(range)) { EndTrials(); return; }
        fpsController.ResetPvPVariables();
        GoToNextBay(range);
    }

    private void GoToNextBay(ShootingRangeObj range)
    {
        eventTimer = range.eventDuration;
        ShowTime(Color.white);
        isChangingBay = true;
        Vector3 stand = range.waveDatas[range.waveIndex].stand!.position;
        trailTween = fpsControllerHolder.TweenPosition(stand, WalkSeconds * MathF.Sqrt(Vector3.Distance(fpsControllerHolder.position, stand)))
            .SetEase(Ease.InOutSine).OnComplete(() =>
            {
                isChangingBay = false;
                ReadyToSpawnNextWave();
            });
    }

    /// <summary>Skips to the next wave when the time runs out.</summary>
    private IEnumerator PassTrialsWave(ShootingRangeObj range)
    {
        Rate(range.waveIndex, range.eventDuration);
        if (IsLastWave(range)) { EndTrials(); yield break; }
        foreach (ShootingRangeTarget left in range.waveTargets) left.LayDown();
        eventTimer = 0;
        ShowTime(Color.red);
        yield return new WaitSeconds(range.nextWaveDownTime);
        GoToNextBay(range);
    }

    private void EndTrials()
    {
        StopRun();
        AudioManager.instance.PlayTrialsNextWaveAudio();
        fpsController.fpsCanvas.enabled = false;
        timerTextBG.sceneObject.SetActive(false);
        trialsResultHeaderText.text = "TRIALS ANALYSIS COMPLETE";
        trialsResultBG.SetActive(true);
        if (!currentGun.IsAlive()) return;
        trialsRadarChartDisplay.EnableGunProfile();
        trialsRadarChartDisplay.UpdateStatsVisual(true);
        trialsRadarChartDisplay.ApplyGunStats(currentGun.liveStats, currentGun.itemID, animateFromZero: true);
        // The grade counts for its achievement now: the player may close the result before the chart shows it.
        if (EngagementProfileManager.Exists) EngagementProfileManager.instance.CalculateGunRating();
    }

    private void ResetTrialsResult()
    {
        trialsResultBG.SetActive(false);
        if (GameManager.instance.tutorialActive)
        {
            GameManager.instance.tutorialActive = false;
            PlayerDataManager.instance.UpdatePlayerInventory().Forget("Reading the inventory");
        }
        OnQuitShootingRange(null);
    }
}
