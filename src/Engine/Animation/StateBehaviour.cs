namespace Tolerance.Engine;

/// <summary>
/// Something that happens while an animator is in a certain state. It belongs to the controller, which many animators share: what is an
/// animator's own must not be kept here. States whose names begin alike up to a dot form a machine of their own.
/// </summary>
public abstract class StateBehaviour
{
    public virtual void OnStateMachineEnter(Animator animator, int layer) { }
    public virtual void OnStateMachineExit(Animator animator, int layer) { }
    public virtual void OnStateEnter(Animator animator, int layer) { }
    /// <summary>In each later frame until it is left.</summary>
    public virtual void OnStateUpdate(Animator animator, int layer) { }
    public virtual void OnStateExit(Animator animator, int layer) { }
    /// <summary>When the whole object is moved on.</summary>
    public virtual void OnStateMove(Animator animator, int layer) { }
    /// <summary>When the nodes have been posed, and can be corrected.</summary>
    public virtual void OnStateIK(Animator animator, int layer) { }
}
