using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.AIModules;

/// <summary>Lets an agent's body fall and get up.</summary>
public class AIDynamicRagdoll : DynamicRagdoll
{
    protected override void CopyAnimator(out Animator animator) => animator = GetComponent<Animator>()!;
}
