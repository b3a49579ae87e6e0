using System.Collections;
using System.Numerics;

namespace Tolerance.Game;

// Which targets come up when.
public sealed partial class ShootingRangeManager
{
    public const float ReplacementSeconds = 2, BonusEvery = 10;
    private const float BonusStays = 15;
    private const int FirstMovingWave = 3, LastMovingWave = 5;

    private void SpawnWave()
    {
        ShootingRangeObj range = currentShootingRange!;
        bool trials = range.rangeType == ShootingRangeType.RANGE_3;
        RangeWaveData wave = range.waveDatas[range.waveIndex];
        if (trials) AudioManager.instance.PlayTrialsNextWaveAudio();
        List<Transform> places = trials ? [.. wave.waveTargetSpawnPoints] : Util.ShuffleList([.. wave.waveTargetSpawnPoints]);
        (currentPopCount, range.currentWaveTargetCount) = (0, 0);
        foreach (ShootingRangeTarget left in range.waveTargets) left.LayDown();
        int placed = 0;
        foreach (WaveTargetSettings kind in wave.waveTargets)
            for (int i = 0; i < kind.count; i++)
            {
                ShootingRangeTarget target = Idle(range, kind.colorType);
                // In the later trials the first one doesn't stand still.
                bool moves = trials && placed == 0 && range.waveIndex is >= FirstMovingWave and <= LastMovingWave && target.targetTypeSettings.Count > 1;
                target.LieReady(target.targetTypeSettings[moves ? 1 : 0]);
                Transform place = places[placed++ % places.Count];
                target.transform.SetPositionAndRotation(place.position, place.rotation);
                target.ComeAlive(0, hittable: true);
                if (kind.colorType == range.scoringTargetColorType) range.currentWaveTargetCount++;
            }
        // The last wave of an event comes again until the time is up.
        range.waveIndex = trials ? range.waveIndex + 1 : Math.Min(range.waveIndex + 1, range.waveDatas.Count - 1);
    }

    /// <summary>A target of a kind that isn't in play, or a new one.</summary>
    private static ShootingRangeTarget Idle(ShootingRangeObj range, TargetColorType kind)
    {
        if (range.waveTargets.Find(target => target.colorType == kind && !target.alive) is { } idle) return idle;
        ShootingRangeTarget[] choices = [.. range.targetPrefabs.Where(template => template.colorType == kind)];
        ShootingRangeTarget made = SceneObject.Instantiate(Chance.Of<ShootingRangeTarget>(choices), range.targetsHolder);
        range.waveTargets.Add(made);
        return made;
    }

    /// <summary>The player walks to the next wave's place while he waits for it.</summary>
    private void ReadyToSpawnNextWave()
    {
        GoToWave(currentShootingRange!);
        nextWaveCorou?.Stop();
        nextWaveCorou = currentShootingRange!.StartRoutine(ReadyToSpawnNextWaveCorou(currentShootingRange.nextWaveDownTime));
        IEnumerator ReadyToSpawnNextWaveCorou(float seconds)
        {
            yield return new WaitSeconds(seconds);
            SpawnWave();
        }
    }

    private void GoToWave(ShootingRangeObj range)
    {
        if (range.waveDatas[range.waveIndex].stand is not { } stand) return;
        trailTween?.Kill();
        trailTween = fpsControllerHolder.TweenPosition(stand.position, range.nextWaveDownTime).SetEase(Ease.InOutSine);
    }

    /// <summary>Any of those that lie down, but not the one just hit.</summary>
    private static void SpawnRandomTarget(ShootingRangeObj range, ShootingRangeTarget? killed, float delay)
    {
        ShootingRangeTarget[] choices = [.. range.targets.Where(target => target != killed && !range.event2ActiveTargets.Contains(target))];
        if (choices.Length > 0)
        {
            ShootingRangeTarget next = Chance.Of<ShootingRangeTarget>(choices);
            next.ComeAlive(delay);
            range.event2ActiveTargets.Add(next);
        }
        if (killed is not null) range.event2ActiveTargets.Remove(killed);
    }

    // Now and then a target comes up that is worth more, for a while.
    private IEnumerator Event2BonusTargetSpawnCorou(ShootingRangeObj range)
    {
        while (isRunning && range.event2BonusTargets.Count > 0)
        {
            yield return new WaitSeconds(BonusEvery);
            ShootingRangeTarget bonus = Chance.Of<ShootingRangeTarget>([.. range.event2BonusTargets]);
            bonus.ComeAlive(0, hittable: true);
            for (float left = BonusStays; left > 0 && bonus.alive; left -= Time.deltaTime) yield return null;
            bonus.LayDown();
        }
    }

    /// <summary>The same targets again, each in any of its ways to move.</summary>
    private void SpawnTargets(ShootingRangeObj range)
    {
        currentPopCount = 0;
        foreach (ShootingRangeTarget target in range.event2ActiveTargets) target.SetupTarget();
    }
}
