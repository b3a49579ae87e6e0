using System.Collections;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

// The trials show what a gun is made for: each wave's time goes into its profile.
public sealed partial class ShootingRangeManager
{
    private const int FirstRatedWave = 3;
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
        eventTimer = range.eventDuration;
        if (IsLastWave(range)) { EndTrials(); return; }
        fpsController.ResetPvPVariables();
        ReadyToSpawnNextWave();
    }

    /// <summary>Nobody has cleared the wave in time: on to the next.</summary>
    private IEnumerator PassTrialsWave(ShootingRangeObj range)
    {
        Rate(range.waveIndex, range.eventDuration);
        if (IsLastWave(range)) { EndTrials(); yield break; }
        foreach (ShootingRangeTarget left in range.waveTargets) left.LayDown();
        GoToWave(range);
        yield return new WaitSeconds(range.nextWaveDownTime);
        eventTimer = range.eventDuration;
        SpawnWave();
    }

    private void EndTrials()
    {
        StopRun("00:00.00");
        AudioManager.instance.PlayTrialsNextWaveAudio();
        fpsController.fpsCanvas.enabled = false;
        timerTextBG.sceneObject.SetActive(false);
        trialsResultHeaderText.text = "TRIALS ANALYSIS COMPLETE";
        trialsResultBG.SetActive(true);
        if (!currentGun.IsAlive()) return;
        trialsRadarChartDisplay.EnableGunProfile();
        trialsRadarChartDisplay.UpdateStatsVisual(true);
        trialsRadarChartDisplay.ApplyGunStats(currentGun.liveStats, currentGun.itemID, animateFromZero: true);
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
