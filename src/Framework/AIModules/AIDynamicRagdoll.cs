/*
 * Supplies the base ragdoll with the Animator found through this component's own GetComponent.
 */
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.AIModules;

/// <summary>Ragdoll of an AI agent.</summary>
public class AIDynamicRagdoll : DynamicRagdoll
{
    protected override void CopyAnimator(out Animator animator) => animator = GetComponent<Animator>()!;
}
