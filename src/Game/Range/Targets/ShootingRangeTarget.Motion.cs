using System.Collections;
using System.Numerics;

namespace Tolerance.Game;

// How a target stands up, moves and falls.
public sealed partial class ShootingRangeTarget
{
    [NotCloned] private Tween? moveTween, stateTween;
    [NotCloned] private Vector3? home;
    [NotCloned] private Routine? roaming;

    /// <summary>Its place when it doesn't move.</summary>
    private Vector3 Home => home ??= carriage.localPosition;
    private static float Haste => ShootingRangeManager.instance.currentShootingRange?.currentSpeedMultiplier ?? 1;

    /// <summary>Stops where it is.</summary>
    public void Kill()
    {
        roaming?.Stop();
        moveTween?.Kill();
        stateTween?.Kill();
    }

    private void Raise(float delay, Action then) =>
        stateTween = motionTarget.TweenLocalRotation(Angles.ToRotation(currentSettings.aliveAngle), currentSettings.beAliveDuration / Haste)
            .SetDelay(delay).SetEase(Ease.OutBack).OnComplete(then);

    private void DoDieAnim(bool instant)
    {
        Kill();
        Quaternion lying = Angles.ToRotation(currentSettings.aliveAngle) * Angles.ToRotation(currentSettings.deadAngle);
        if (instant) motionTarget.localRotation = lying;
        else stateTween = motionTarget.TweenLocalRotation(lying, currentSettings.beDeadDuration).SetEase(Ease.OutBounce);
    }

    private void StartMoving()
    {
        if (currentType == TargetType.MOVE && coverPositions.Count > 0) roaming = StartRoutine(MoveToRandomCover());
        else if (currentType == TargetType.MOVE) DoMove();
        else if (currentType == TargetType.ROTATE) DoRotate();
    }

    /// <summary>Anywhere between the ends of its way.</summary>
    private void DoPopRandomSpawn() =>
        carriage.localPosition = Home + new Vector3(Chance.Range(currentSettings.startPoint.X, currentSettings.endPoint.X), 0, 0);

    // To and fro between both ends, at one speed; which end comes first is chance.
    private void DoMove()
    {
        (Vector3 near, Vector3 far) = Either(Home + currentSettings.startPoint, Home + currentSettings.endPoint);
        float speed = Chance.Range(currentSettings.moveSpeed.X, currentSettings.moveSpeed.Y) * Haste;
        moveTween = carriage.TweenLocalPosition(near, Tweens.SecondsFor(carriage.localPosition, near, speed)).SetEase(Ease.InOutSine)
            .OnComplete(() => moveTween = carriage.TweenLocalPosition(far, Tweens.SecondsFor(near, far, speed)).SetEase(Ease.InOutSine)
                .SetLoops(-1, yoyo: true));
    }

    // Waits behind cover, then runs for another one.
    private IEnumerator MoveToRandomCover()
    {
        while (true)
        {
            yield return new WaitSeconds(Chance.Range(0, currentSettings.pauseDuration));
            Vector3 to = carriage.parent!.InverseTransformPoint(Chance.Of<Transform>([.. coverPositions]).position);
            float seconds = Tweens.SecondsFor(carriage.localPosition, to, Chance.Range(currentSettings.moveSpeed.X, currentSettings.moveSpeed.Y) * Haste);
            moveTween = carriage.TweenLocalPosition(to, seconds).SetEase(Ease.InOutSine);
            yield return new WaitSeconds(seconds);
        }
    }

    private void DoRotate()
    {
        (Vector3 first, Vector3 second) = Either(currentSettings.rotateStartAngle, currentSettings.rotateEndAngle);
        Quaternion one = Angles.ToRotation(first), other = Angles.ToRotation(second);
        float speed = Chance.Range(currentSettings.moveSpeed.X, currentSettings.moveSpeed.Y);
        moveTween = motionTarget.TweenLocalRotation(one, Tweens.SecondsFor(motionTarget.localRotation, one, speed))
            .OnComplete(() => moveTween = motionTarget.TweenLocalRotation(other, Tweens.SecondsFor(one, other, speed * Haste))
                .SetEase(Ease.InOutSine).SetLoops(-1, yoyo: true));
    }

    private static (Vector3, Vector3) Either(Vector3 a, Vector3 b) => Chance.Value < 0.5f ? (a, b) : (b, a);
}
