/*
 * Picks idle, walk or sprint from the state of the walker and crossfades the hands' animator to
 * it. The two animator systems, for guns and for loose items, each make a CarriedGait in Awake and
 * call its Follow from their update, while they start drawing and putting away themselves.
 */
using Tolerance.Content.Characters.Arms;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>Lets hands go along with the steps of their owner. What is being drawn or put away isn't disturbed.</summary>
internal sealed class CarriedGait(Animator animator, IWalker walker)
{
    private const float Seconds = 0.25f;
    /// <summary>
    /// The gait last asked for, not the one on show; without it each call would start the crossfade
    /// anew.
    /// </summary>
    private string gait = ArmClips.Idle;

    public void Follow()
    {
        string now = animator.GetCurrentAnimatorStateInfo(0).name;
        // Resetting to Idle makes a moving owner's gait be asked for again after a draw. One who
        // stands still gets no fade, so the animator must leave Draw by itself.
        if (now is ArmClips.Draw or ArmClips.PutAway) { gait = ArmClips.Idle; return; }
        // Sprinting is tested first, as a sprinter may also count as moving.
        string next = walker.HasState(ControllerState.Sprinting) ? ArmClips.Sprint : walker.IsMoving() ? ArmClips.Walk : ArmClips.Idle;
        if (next != gait) animator.CrossFadeInFixedTime(gait = next, Seconds, 0);
    }
}

/// <summary>Moves the hands around a gun.</summary>
internal sealed class GunHandsAnimator : WeaponAnimatorSystem
{
    private CarriedGait gait = null!;

    protected override void Awake()
    {
        base.Awake();
        gait = new(GetComponent<Animator>()!, GetComponentInParent<IWalker>(includeInactive: true)!);
    }
    public override void UpdateAnimatorParameters() => gait.Follow();
    public override void PlayPushAnimation() => GetComponent<Animator>()!.CrossFadeInFixedTime(ArmClips.PutAway, 0.05f, 0);
}

/// <summary>Moves the hands around a blade or a grenade.</summary>
internal sealed class LooseHandsAnimator : HandItemAnimatorSystem
{
    private CarriedGait gait = null!;

    protected override void Awake()
    {
        base.Awake();
        gait = new(GetComponent<Animator>()!, GetComponentInParent<IWalker>(includeInactive: true)!);
    }
    /// <summary>
    /// The base Update isn't called, so this gait alone decides the states here.
    /// </summary>
    protected override void Update() => gait.Follow();
    public override void PlayPullAnimation() => GetComponent<Animator>()!.Play(ArmClips.Draw, 0);
    public override void PlayPushAnimation() => GetComponent<Animator>()!.CrossFadeInFixedTime(ArmClips.PutAway, 0.05f, 0);
}
