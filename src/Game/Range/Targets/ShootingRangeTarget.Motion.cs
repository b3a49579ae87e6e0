/*
 * Moves a target by tweening its transforms. Raise turns it upright and then runs a callback,
 * which ComeAlive uses to make it hittable and to call StartMoving for the current type. Sliding
 * and roaming shift the carriage's local position, while rising, falling and rotating turn a
 * part's local rotation. The tween and routine fields hold whatever is in motion, so Kill can halt
 * it before a new rise or a fall.
 */
using System.Collections;
using System.Numerics;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

// How a target stands up, moves and falls.
public sealed partial class ShootingRangeTarget
{
    [NotCloned] private Tween? moveTween, stateTween;
    /// <summary>
    /// Null until Home is first read, which fixes the carriage's position at that moment as the
    /// rest position. Read Home before anything shifts the carriage.
    /// </summary>
    [NotCloned] private Vector3? home;
    [NotCloned] private Routine? roaming;
    private Quaternion standingPose = Quaternion.Identity;

    /// <summary>Its local rest position.</summary>
    private Vector3 Home => home ??= carriage.localPosition;
    /// <summary>
    /// Read when a movement starts, so a later change of the range's multiplier leaves the current
    /// slide or swing as it is.
    /// </summary>
    private static float SpeedMultiplier => Range.currentShootingRange?.currentSpeedMultiplier ?? 1;
    /// <summary>The part that stands up and falls.</summary>
    private Transform Posed => currentSettings.useDifferentObjForDeadAlive ? currentSettings.diffTarget! : motionTarget;

    /// <summary>Stops where it is.</summary>
    public void Kill()
    {
        roaming?.Stop();
        moveTween?.Kill();
        stateTween?.Kill();
    }

    private void Raise(float delay, Action then) =>
        stateTween = Posed.TweenLocalRotation(standingPose, currentSettings.beAliveDuration)
            .SetDelay(delay).SetEase(Ease.OutBack).OnComplete(then);

    public void DoDieAnim(bool instant)
    {
        // A rise or an endless rotation still running would fight the fall over the same rotation.
        Kill();
        // The dead angle applies on top of the standing pose, so the fall follows whichever alive
        // angle was picked.
        Quaternion lying = standingPose * Angles.ToRotation(currentSettings.deadAngle);
        if (instant) { Posed.localRotation = lying; return; }
        stateTween = Posed.TweenLocalRotation(lying, currentSettings.beDeadDuration).SetEase(Ease.OutBounce);
        if (Range.currentShootingRange is { rangeType: ShootingRangeType.RANGE_3 }) Log.Info("[SHOOTING RANGE 3 - TARGET RESET]");
    }

    /// <summary>Removes it. A blade or bolt that is stuck in it returns to its pool.</summary>
    public void Remove()
    {
        // Stuck projectiles are children here and would be destroyed with the target, so they must
        // leave first.
        foreach (PhysicsBullet stuck in sceneObject.GetComponentsInChildren<PhysicsBullet>(includeInactive: true)) stuck.Push();
        SceneObject.Destroy(sceneObject);
    }

    private void StartMoving()
    {
        // Other types stay still once upright. ComeAlive has already placed a POP target before
        // its rise.
        if (currentType == TargetType.ROTATE) DoRotate();
        if (currentType != TargetType.MOVE) return;
        if (!isPVP) DoMove();
        else if (coverPositions.Count > 0) roaming = StartRoutine(MoveToRandomCover());
        else Log.Warning("No cover positions assigned in PVP mode!");
    }

    /// <summary>A random position between the ends of its path.</summary>
    private void DoPopRandomSpawn() =>
        carriage.localPosition = Home + new Vector3(Rng.Range(currentSettings.startPoint.X, currentSettings.endPoint.X), 0, 0);

    // Ping-pongs between both ends at one speed, starting toward a random end.
    private void DoMove()
    {
        (Vector3 first, Vector3 second) = Either(Home + currentSettings.startPoint, Home + currentSettings.endPoint);
        // Drawn once per rise: a range of 2 to 4 with a multiplier of 1.5 gives one speed between
        // 3 and 6 for all legs.
        float speed = Rng.Range(currentSettings.moveSpeed.X, currentSettings.moveSpeed.Y) * SpeedMultiplier;
        Log.Info($"[Movement{name}] Moving to start point");
        moveTween = Slide(first).OnComplete(() =>
        {
            Log.Info($"[Movement{name}] Reached start point. Beginning Yoyo movement.");
            Log.Info($"[Movement{name}] Moving between start/end points");
            Turn();
        });

        // Timed from where the carriage stands at the call, so the first leg from rest keeps the
        // same speed as the full ones.
        Tween Slide(Vector3 to) => carriage.TweenLocalPosition(to, Tweens.SecondsFor(carriage.localPosition, to, speed)).SetEase(Ease.InOutSine);
        void Turn()
        {
            (first, second) = (second, first);
            // Each leg replaces moveTween, so Kill reaches the one in progress.
            moveTween = Slide(first).OnComplete(() =>
            {
                Log.Info($"[Movement{name}] Reached waypoint. Current Pos: {carriage.position}");
                Turn();
            });
        }
    }

    // Waits behind cover, then runs for another one.
    private IEnumerator MoveToRandomCover()
    {
        while (true)
        {
            yield return new WaitSeconds(Rng.Range(0, currentSettings.pauseDuration));
            // Covers are read in world space but the carriage moves in its parent's space, so it
            // needs a parent. The pick may be the cover it is already at.
            Vector3 to = carriage.parent!.InverseTransformPoint(Rng.Pick<Transform>([.. coverPositions]).position);
            float seconds =
                Tweens.SecondsFor(carriage.localPosition, to, Rng.Range(currentSettings.moveSpeed.X, currentSettings.moveSpeed.Y) * SpeedMultiplier);
            moveTween = carriage.TweenLocalPosition(to, seconds).SetEase(Ease.InOutSine);
            // Lasts as long as the slide, so the next pause begins on arrival.
            yield return new WaitSeconds(seconds);
        }
    }

    private void DoRotate()
    {
        (Vector3 first, Vector3 second) = Either(currentSettings.rotateStartAngle, currentSettings.rotateEndAngle);
        Quaternion one = Angles.ToRotation(first), other = Angles.ToRotation(second);
        // With a draw of 40, an added speed of 10 and a multiplier of 1.5, the first turn runs at
        // 50 and the swings at 75.
        float speed = Rng.Range(currentSettings.moveSpeed.X, currentSettings.moveSpeed.Y) + Range.addTargetSpeed;
        moveTween = motionTarget.TweenLocalRotation(one, Tweens.SecondsFor(motionTarget.localRotation, one, speed))
            .OnComplete(() => moveTween = motionTarget.TweenLocalRotation(other, Tweens.SecondsFor(one, other, speed * SpeedMultiplier))
                .SetEase(Ease.InOutSine).SetLoops(-1, yoyo: true));
    }

    private static (Vector3, Vector3) Either(Vector3 a, Vector3 b) => Rng.Value < 0.5f ? (a, b) : (b, a);
}
