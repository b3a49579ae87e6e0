using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Proving;

/// <summary>
/// Lifts a rigidbody player onto low props that are in the way, such as a pallet, and over the edges of props that the capsule catches on. A character
/// controller does both by itself.
/// </summary>
internal sealed class StepClimber : Component
{
    private const float Highest = 0.35f, Lowest = 0.04f, Catch = 0.03f, Clearance = 0.02f, Ahead = 0.08f, StalledSpeed = 0.5f;
    private const int CaughtAfter = 6; // physics steps: whoever sets off stands for the first few, too

    private IPlayerMotor motor = null!;
    private Rigidbody body = null!;
    private CapsuleCollider capsule = null!;
    private Vector3 last;
    private int stalledSteps;

    protected override void Awake() =>
        (motor, body, capsule) = (GetComponent<IPlayerMotor>()!, GetComponent<Rigidbody>()!, GetComponent<CapsuleCollider>()!);

    protected override void FixedUpdate()
    {
        Vector3 feet = transform.position, moved = feet - last;
        last = feet;
        Vector2 input = motor.MoveInput;
        int stalled = stalledSteps;
        stalledSteps = 0;
        // A suspended controller, such as a dead player's, keeps its input.
        if (body.isKinematic || !motor.IsGrounded() || motor.GetSpeed() < StalledSpeed || input.LengthSquared() < 0.01f) return;
        Vector3 way = Vector3.Normalize(transform.right * input.X + transform.forward * input.Y);
        if (Vector3.Dot(moved, way) > StalledSpeed * Time.fixedDeltaTime) return;
        bool isStep = Physics.Raycast(feet + way * (capsule.radius + Ahead) + new Vector3(0, Highest, 0), -Vector3.UnitY, Highest - Lowest, out RaycastHit top,
            LNC.IgnorePlayer, TriggerQuery.Ignore) && top.normal.Y >= 0.9f;
        stalledSteps = stalled + 1;
        if (!isStep && stalledSteps < CaughtAfter) return;
        Vector3 above = (feet + way * Ahead) with { Y = (isStep ? top.point.Y : feet.Y + Catch) + Clearance };
        // There must be room for the whole body.
        Vector3 low = above + new Vector3(0, capsule.radius + Clearance, 0);
        if (Physics.CheckSphere(low, capsule.radius, LNC.IgnorePlayer, TriggerQuery.Ignore)
            || Physics.SphereCast(low, capsule.radius, Vector3.UnitY, capsule.height - 2 * capsule.radius, out _, LNC.IgnorePlayer, TriggerQuery.Ignore)) return;
        transform.position = last = above;
    }
}
