/*
 * Raises targets in three ways: whole waves laid out from waveDatas, random single targets from
 * the range's list, and a bonus target on a repeating cycle. ReadyToSpawnNextWave waits and then
 * calls SpawnWave, which clears the field, fills it with idle or newly made targets and moves
 * waveIndex on to the wave to come. The waits run as routines on the range object, so they end
 * with the visit. A new request stops the routine before it, which keeps one wave and one bonus
 * cycle pending at most.
 */
using System.Collections;

namespace Tolerance.Game;

// Spawning waves and single targets.
public sealed partial class ShootingRangeManager
{
    /// <summary>
    /// An undisturbed bonus cycle takes 25 seconds: 10 of waiting, then 15 with the target up.
    /// </summary>
    public const float ReplacementSeconds = 2, BonusEvery = 10;
    private const float BonusStays = 15;
    /// <summary>
    /// Compared with waveIndex before it is raised, so these count from zero: the fourth to the
    /// sixth wave.
    /// </summary>
    private const int FirstMovingWave = 3, LastMovingWave = 5;

    /// <summary>
    /// Needs waveIndex to be within waveDatas. In the trials the index can reach the list's count,
    /// so callers there check IsLastWave before they ask for another wave.
    /// </summary>
    private void SpawnWave()
    {
        ShootingRangeObj range = currentShootingRange!;
        bool trials = range.rangeType == ShootingRangeType.RANGE_3, renews = trials || range.rangeType == ShootingRangeType.EVENT_3;
        RangeWaveData wave = range.waveDatas[range.waveIndex];
        if (trials) AudioManager.instance.PlayTrialsNextWaveAudio();
        // Trials keep the points in their listed order, so the first target gets the first point.
        // Other ranges shuffle a copy, which leaves the wave's own data in order.
        List<Transform> spawnPoints = trials ? [.. wave.waveTargetSpawnPoints] : Util.ShuffleList([.. wave.waveTargetSpawnPoints]);
        (currentPopCount, range.currentWaveTargetCount) = (0, 0);
        // Trials and EVENT_3 discard their old targets and make new ones; the others lay them down
        // and keep them in the list for GetIdleTarget.
        if (renews)
        {
            foreach (ShootingRangeTarget left in range.waveTargets) left.Remove();
            range.waveTargets.Clear();
        }
        else ResetAllEventTarget(range);
        int placed = 0;
        foreach (WaveTargetSettings kind in wave.waveTargets)
            for (int i = 0; i < kind.count; i++)
            {
                // Only scoring kinds count towards clearing the wave.
                if (IsScoringColorType(kind.colorType)) range.currentWaveTargetCount++;
                if (GetIdleTarget(range, kind.colorType) is not { } target)
                {
                    Log.Warning($"Something went wrong in wave {range.waveIndex}. Spawn index:{placed}");
                    continue;
                }
                // In the later trial waves, the first target moves.
                bool moves = trials && placed == 0 && range.waveIndex is >= FirstMovingWave and <= LastMovingWave && target.targetTypeSettings.Count > 1;
                // The second entry holds the moving settings; the count check above keeps the
                // index valid.
                LieReady(target, target.targetTypeSettings[moves ? 1 : 0]);
                // Points are used again when there are more targets than points: five targets on
                // three points take 0, 1, 2, 0, 1. The wave needs at least one point, as the
                // remainder by zero throws.
                Transform spawnPoint = spawnPoints[placed++ % spawnPoints.Count];
                target.transform.SetPositionAndRotation(spawnPoint.position, spawnPoint.rotation);
                // Raised before the next turn of the loop, because GetIdleTarget picks targets
                // that aren't alive and could otherwise hand out this one twice.
                target.ComeAlive(0, hittable: true);
            }
        // An event repeats its last wave until the time is up.
        range.waveIndex = trials ? range.waveIndex + 1 : Math.Min(range.waveIndex + 1, range.waveDatas.Count - 1);
    }

    private static void LieReady(ShootingRangeTarget target, TargetTypeSettings settings)
    {
        // The type comes first because each type has its own angles for lying down.
        target.ChangeType(settings.type);
        target.DoDieAnim(instant: true);
    }

    private static void ResetAllEventTarget(ShootingRangeObj range) { foreach (ShootingRangeTarget left in range.waveTargets) left.LayDown(); }

    /// <summary>Reuses an idle target of a kind or creates one. Null if the range has no such template.</summary>
    private static ShootingRangeTarget? GetIdleTarget(ShootingRangeObj range, TargetColorType kind)
    {
        if (range.waveTargets.Find(target => target.colorType == kind && !target.alive) is { } idle) return idle;
        ShootingRangeTarget[] choices = [.. range.targetPrefabs.Where(template => template.colorType == kind)];
        if (choices.Length == 0) return null;
        ShootingRangeTarget made = SceneObject.Instantiate(range.spawnRandomTarget ? Rng.Pick<ShootingRangeTarget>(choices) : choices[0], range.targetsHolder);
        // Being in this list also makes the target part of AllTargets, which EndVisit kills.
        range.waveTargets.Add(made);
        return made;
    }

    private void ReadyToSpawnNextWave()
    {
        // Two requests in quick succession thus spawn one wave, timed from the later request.
        nextWaveCorou?.Stop();
        nextWaveCorou = currentShootingRange!.StartRoutine(ReadyToSpawnNextWaveCorou(currentShootingRange.nextWaveDownTime));
        IEnumerator ReadyToSpawnNextWaveCorou(float seconds)
        {
            yield return new WaitSeconds(seconds);
            SpawnWave();
        }
    }

    /// <summary>Raises random idle targets other than the one just killed. A single one, its replacement, takes a moment.</summary>
    private static void SpawnRandomTarget(ShootingRangeObj range, int count, ShootingRangeTarget? killed)
    {
        for (int i = 0; i < count; i++)
        {
            // If fewer targets are idle than asked for, the loop below stops early and raises only
            // those.
            ShootingRangeTarget[] choices = [.. range.targets.Where(target => target != killed && !range.event2ActiveTargets.Contains(target))];
            if (choices.Length == 0) break;
            ShootingRangeTarget next = Rng.Pick<ShootingRangeTarget>(choices);
            next.ComeAlive(count == 1 ? ReplacementSeconds : 0);
            range.event2ActiveTargets.Add(next);
        }
        // From now on the killed target can be chosen again, as the replacement for a later kill.
        if (killed is not null) range.event2ActiveTargets.Remove(killed);
    }

    /// <summary>Restarts the cycle of the bonus target: it comes up after a wait and stays for a while.</summary>
    private void SpawnEvent2BonusTarget(ShootingRangeObj range)
    {
        // The routine calls this method itself when the bonus target's time is up, and so starts
        // its own successor. Once the run has stopped, only the clean-up happens and the cycle
        // ends.
        event2BonusTargetSpawnCorou?.Stop();
        range.currentEvent2BonusTarget?.LayDown();
        if (isRunning && range.event2BonusTargets.Count > 0) event2BonusTargetSpawnCorou = range.StartRoutine(Event2BonusTargetSpawnCorou(range));
    }

    private IEnumerator Event2BonusTargetSpawnCorou(ShootingRangeObj range)
    {
        yield return new WaitSeconds(BonusEvery);
        range.currentEvent2BonusTarget = Rng.Pick<ShootingRangeTarget>([.. range.event2BonusTargets]);
        range.currentEvent2BonusTarget.ComeAlive(0);
        yield return new WaitSeconds(BonusStays);
        SpawnEvent2BonusTarget(range);
    }

    /// <summary>Raises the same targets again, each with a random movement type.</summary>
    private void SpawnTargets(ShootingRangeObj range)
    {
        // The group stays the same, so only the count of downed targets has to start again.
        ReadyPop();
        foreach (ShootingRangeTarget target in range.event2ActiveTargets) target.SetupTarget(randomizeSettings: true);
    }
}
