namespace Tolerance.Engine;

/// <summary>
/// Callbacks for an animator state. It belongs to the controller, which many animators share, so it must hold no per-animator data. States whose names share a
/// prefix up to the last dot form a sub-state machine.
/// </summary>
public abstract class StateBehaviour
{
    public virtual void OnStateMachineEnter(Animator animator, int layer) { }
    public virtual void OnStateMachineExit(Animator animator, int layer) { }
    public virtual void OnStateEnter(Animator animator, int layer) { }
    /// <summary>Called on every frame after the first, until the state exits.</summary>
    public virtual void OnStateUpdate(Animator animator, int layer) { }
    public virtual void OnStateExit(Animator animator, int layer) { }
    /// <summary>Called when root motion is due.</summary>
    public virtual void OnStateMove(Animator animator, int layer) { }
    /// <summary>Called after the nodes are posed, for IK.</summary>
    public virtual void OnStateIK(Animator animator, int layer) { }
}
