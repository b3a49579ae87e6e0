/*
 * Supplies a movement mode with its speed, direction and gravity and ground answers, and
 * implements one for ladders. Initialize must hand over the climber first, because the ladder mode
 * measures from its body. SetLadder then picks the ladder, and CalculateDirection steers towards
 * the top that GetTargetPosition finds.
 */
namespace VantorFPSRuntime.SystemModules.ControllerModules;

/// <summary>A movement mode that replaces walking.</summary>
public abstract class CustomLocomotion
{
    [NotCloned] protected IClimber controller = null!;

    public virtual void Initialize(IClimber controller) => this.controller = controller;
    public abstract float CalculateSpeed();
    public abstract Vector3 CalculateDirection(Vector2 smoothInputVector);
    /// <summary>
    /// Returning only the next vector blends in no momentum unless a mode overrides this.
    /// </summary>
    public virtual Vector3 CalculateMoveVector(Vector3 currentMoveVector, Vector3 nextMoveVector) => nextMoveVector;
    public virtual bool UseGravity() => false;
    public virtual bool CheckGround() => false;
}

/// <summary>Climbs a ladder of any orientation.</summary>
public class LadderClimbLocomotion : CustomLocomotion
{
    public enum ClimbDirection { Vertical, Free }

    public ClimbDirection climbDirection;
    public float speed = 1.25f;
    /// <summary>Metres between the ladder and the climber.</summary>
    public float offset = 0.25f;
    [NotCloned] private InteractiveLadder? ladder;
    [NotCloned] private Collider? ladderCollider;

    public void SetLadder(InteractiveLadder? ladder, Collider? ladderCollider) => (this.ladder, this.ladderCollider) = (ladder, ladderCollider);
    public Collider? Ladder => ladderCollider.IsAlive() ? ladderCollider : null;
    /// <summary>The direction for stepping off the top.</summary>
    public Vector3 Ahead => ladderCollider.IsAlive() ? ladderCollider.transform.forward : default;

    /// <summary>The ladder's top, on the climber's side.</summary>
    public Vector3 GetTargetPosition()
    {
        // Without a live collider the target is the climber's own position, which leaves no
        // distance to cover.
        if (!ladderCollider.IsAlive()) return controller.Body.transform.position;
        Bounds whole = ladderCollider.bounds;
        return whole.Center with { Y = whole.Max.Y } - Ahead * offset;
    }

    public override float CalculateSpeed() => speed;
    public override Vector3 CalculateDirection(Vector2 input)
    {
        if (climbDirection == ClimbDirection.Free) return new(input, 0);
        // X and Z carry the remaining distance to the ladder line, while Y carries only the input.
        // Input 1 gives Y 1 below the top, but -1 once the body is above it.
        Vector3 left = GetTargetPosition() + (ladder?.centerOffset ?? default) - controller.Body.transform.position;
        return new(left.X, left.Y >= 0 ? input.Y : -input.Y, left.Z);
    }
}
