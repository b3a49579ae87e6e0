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
    private const float WalkSeconds = 0.2f;

    // The first waves are for warming up.
    private static void Rate(int wave, float seconds)
    {
        if (wave > FirstRatedWave) EngagementProfileManager.current?.CalculateTrialPerformanceScore(wave - 1, seconds);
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

    /// <summary>The clock starts anew with the walk to the next bay. The next targets rise halfway, so that they stand when the player arrives.</summary>
    private void GoToNextBay(ShootingRangeObj range)
    {
        eventTimer = range.eventDuration;
        ShowTime(Color.white);
        Vector3 stand = range.waveDatas[range.waveIndex].stand!.position;
        float seconds = WalkSeconds * MathF.Sqrt(Vector3.Distance(fpsControllerHolder.position, stand));
        trailTween = fpsControllerHolder.TweenPosition(stand, seconds).SetEase(Ease.InOutSine);
        range.nextWaveDownTime = seconds / 2;
        ReadyToSpawnNextWave();
    }

    /// <summary>Skips to the next wave when the time runs out.</summary>
    private IEnumerator PassTrialsWave(ShootingRangeObj range)
    {
        Rate(range.waveIndex, range.eventDuration);
        if (IsLastWave(range)) { EndTrials(); yield break; }
        ResetAllEventTarget(range);
        eventTimer = 0;
        ShowTime(Color.red);
        yield return new WaitSeconds(range.nextWaveDownTime);
        GoToNextBay(range);
    }

    private void EndTrials()
    {
        StopRun();
        AudioManager.instance.PlayTrialsNextWaveAudio();
        trialsResultHeaderText.text = "TRIALS ANALYSIS COMPLETE";
        ToggleTrialsResult();
    }

    private void ToggleTrialsResult()
    {
        trialsResultBG.SetActive(true);
        timerTextBG.sceneObject.SetActive(false);
        if (currentGun.IsAlive()) OnTrialsResultOpened(currentGun);
    }

    private void OnTrialsResultOpened(GunObject gun)
    {
        trialsRadarChartDisplay.EnableGunProfile();
        trialsRadarChartDisplay.UpdateStatsVisual(true);
        trialsRadarChartDisplay.ApplyGunStats(gun.liveStats, gun.itemID, animateFromZero: true);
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
