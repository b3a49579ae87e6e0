/*
 * Passes an agent's motion to its animator in LateUpdate. The 1D system sends the length of the
 * controller's velocity. The 2D one reuses its component lookup, but derives forward and sideways
 * speed from the gap between the NavMesh agent and the body, which root motion moves.
 */
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.AIModules;

/// <summary>Feeds the agent's speed to its animator.</summary>
public class AnimatorSystem1D : Component
{
    public AnimatorParameter speedParameter = "Speed";
    [NotCloned] private Animator animator = null!;
    [NotCloned] private AIController controller = null!;

    public Animator GetAnimator() => animator;
    public AIController GetController() => controller;
    public AnimatorParameter GetSpeedParameter() => speedParameter;
    public void SetSpeedParameter(AnimatorParameter parameter) => speedParameter = parameter;
    public void SetSpeedParameter(float value) => animator.SetFloat(speedParameter.GetNameHash(), value);

    protected override void Awake() => (animator, controller) = (GetComponent<Animator>()!, GetComponent<AIController>()!);
    protected override void LateUpdate() => SetSpeedParameter(controller.GetVelocity().Length());
}

/// <summary>Feeds forward and sideways speed to the animator, and keeps the root-motion body close to its NavMesh agent.</summary>
public class NavMeshAnimatorSystem2D : AnimatorSystem1D
{
    private const float Smoothing = 0.15f;
    public AnimatorParameter directionParameter = "Direction";
    [NotCloned] private NavMeshAgent navMeshAgent = null!;
    [NotCloned] private Vector3 velocity;
    [NotCloned] private Vector2 smoothDeltaPosition;

    protected override void Start()
    {
        // Needs a NavMeshAIController; the cast throws for any other kind of controller.
        navMeshAgent = ((NavMeshAIController)GetController()).GetNavMeshAgent();
        // Keeps the agent from moving the transform itself, so that a gap to the body can arise
        // and be measured.
        navMeshAgent.updatePosition = false;
        GetAnimator().onRootMotion += OnAnimatorMove;
    }
    protected override void OnDestroy() => GetAnimator().onRootMotion -= OnAnimatorMove;
    /// <summary>Horizontal position from root motion, height from the NavMesh.</summary>
    private void OnAnimatorMove() => transform.position = GetAnimator().rootPosition with { Y = navMeshAgent.nextPosition.Y };

    protected override void LateUpdate()
    {
        Vector3 offset = navMeshAgent.nextPosition - transform.position;
        // The gap along the body's own axes: an agent 0.2 straight ahead gives (0, 0.2).
        var localOffset = new Vector2(Vector3.Dot(offset, transform.right), Vector3.Dot(offset, transform.forward));
        // At 0.03 s a frame this goes a fifth of the way to the new gap; from 0.15 s on the cap
        // makes it go all the way, never past it.
        smoothDeltaPosition = Vector2.Lerp(smoothDeltaPosition, localOffset, MathF.Min(1, Time.deltaTime / Smoothing));
        // In a frame without elapsed time the last velocity is kept, as dividing by zero would
        // spoil it.
        if (Time.deltaTime > 0) velocity = new(smoothDeltaPosition / Time.deltaTime, 0);
        // Beyond the agent's radius, a tenth of the gap is closed per frame: 1.0 becomes 0.9,
        // which avoids a visible jump.
        if (offset.Length() > navMeshAgent.radius) transform.position = navMeshAgent.nextPosition - 0.9f * offset;
        SetSpeedParameter(velocity.Y);
        GetAnimator().SetFloat(directionParameter.GetNameHash(), velocity.X);
    }
}
