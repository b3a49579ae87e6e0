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
    private const int CaughtAfter = 12; // physics steps: whoever sets off stands for the first few, too
    private const float FollowSpeed = 14;

    private IPlayerMotor motor = null!;
    private Rigidbody body = null!;
    private CapsuleCollider capsule = null!;
    private Vector3 last;
    private int stalledSteps;
    /// <summary>The eye and what is seen of the player. On a step they follow the body, or the view would hop.</summary>
    private Transform view = null!;
    private Vector3 behind;

    public static void Add(SceneObject player) => player.AddComponent<StepClimber>().view = new SceneObject("View", player.transform).transform;
    /// <summary>The parent for a player's eye and bodies.</summary>
    public static Transform ViewOf(SceneObject player) => player.GetComponent<StepClimber>()?.view ?? player.transform;

    protected override void Awake() =>
        (motor, body, capsule) = (GetComponent<IPlayerMotor>()!, GetComponent<Rigidbody>()!, GetComponent<CapsuleCollider>()!);

    protected override void Update()
    {
        behind *= MathF.Exp(-FollowSpeed * Time.deltaTime);
        view.localPosition = transform.InverseTransformDirection(-behind);
    }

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
        bool isStep = FindStep(way, out float height);
        stalledSteps = stalled + 1;
        if (isStep && TryLift(feet + way * Ahead, height) || stalledSteps < CaughtAfter) return;
        // Between a prop and a wall there may be too little room to pass, but enough on the prop.
        foreach (float turn in (ReadOnlySpan<float>)[-45, 45, -90, 90])
        {
            Vector3 aside = Vector3.Transform(way, Angles.ToRotation(0, turn, 0));
            if (FindStep(aside, out height) && LeadsOn(feet + aside * capsule.radius, height) && TryLift(feet + aside * Ahead, height)) return;
        }
        if (!isStep) TryLift(feet + way * Ahead, feet.Y + Catch);

        bool LeadsOn(Vector3 place, float height) => !Physics.SphereCast(place with { Y = height + Clearance * 2 + capsule.radius }, capsule.radius, way,
            capsule.radius * 2, out _, LNC.IgnorePlayer, TriggerQuery.Ignore);

        bool FindStep(Vector3 towards, out float height)
        {
            bool found = Physics.Raycast(feet + towards * (capsule.radius + Ahead) + new Vector3(0, Highest, 0), -Vector3.UnitY, Highest - Lowest, out RaycastHit top,
                LNC.IgnorePlayer, TriggerQuery.Ignore) && top.normal.Y >= 0.9f;
            height = top.point.Y;
            return found;
        }
    }

    private bool TryLift(Vector3 above, float height)
    {
        above.Y = height + Clearance;
        // There must be room for the whole body.
        Vector3 low = above + new Vector3(0, capsule.radius + Clearance, 0);
        if (Physics.CheckSphere(low, capsule.radius, LNC.IgnorePlayer, TriggerQuery.Ignore)
            || Physics.SphereCast(low, capsule.radius, Vector3.UnitY, capsule.height - 2 * capsule.radius, out _, LNC.IgnorePlayer, TriggerQuery.Ignore)) return false;
        behind += above - transform.position;
        transform.position = last = above;
        return true;
    }
}
