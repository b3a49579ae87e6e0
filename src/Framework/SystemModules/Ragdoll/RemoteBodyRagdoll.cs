/*
 * Runs the ragdoll on the object that holds the animator, keeps that object's own facing instead
 * of deriving it from the lying body, and returns it to its root's position afterwards.
 */
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime;

/// <summary>Ragdoll of the player's third-person body. Snaps back to the player after getting up.</summary>
public class RemoteBodyRagdoll : DynamicRagdoll
{
    protected override void Awake()
    {
        base.Awake();
        OnBlendCompleteCallback += FixCharacterPosition;
    }
    protected override void CopyAnimator(out Animator animator) => animator = GetComponent<Animator>()!;
    protected override void CopyRagdollTransform(out Transform root) => root = transform;
    public override Vector3 CalculateBodyDirection() => transform.forward;

    protected virtual void FixCharacterPosition()
    {
        // The event is also raised when the fall begins.
        if (state == RagdollState.Animated) transform.position = transform.root.position;
    }
}
