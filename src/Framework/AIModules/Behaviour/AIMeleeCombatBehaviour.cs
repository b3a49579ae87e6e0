/*
 * Melee attack state, split between a per-frame update and a coroutine. Update picks the target
 * and turns the agent to it, while Attack runs from enable to disable and reads that same target
 * field to decide when to strike. During a strike the agent's movement is switched off, and both
 * the end of the attack and OnDisable switch it on again. The Face extension at the end keeps no
 * state, so other behaviours can use it for their own turning.
 */
using Tolerance.Engine.Audio;
using VantorFPSRuntime.AIModules.Vision;
using VantorFPSRuntime.Attributes;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules.HealthModules;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.AIModules.Behaviour;

/// <summary>Attacks a visible target in melee range.</summary>
[AIBehaviourMenu("Melee Combat", "Combat/Melee Combat")]
public class AIMeleeCombatBehaviour : AIBehaviour
{
    public enum AttackState { Sequental = 0, Random = 1 }

    /// <param name="time">Length of the attack in seconds.</param>
    /// <param name="damageTime">Seconds from the start of the attack until it deals damage.</param>
    public record struct AttackStateProperties(AnimatorState state, float time, float damageTime, int damageAmount);

    public TargetSelection targetSelection = TargetSelection.Nearest;
    public FieldOfView fieldOfView = null!;
    public AttackState attackState = AttackState.Random;
    public float attackDistance = 1.25f;
    /// <summary>
    /// While this is empty the agent only turns to its target and never strikes.
    /// </summary>
    public AttackStateProperties[] attackStateProperties = [];
    /// <summary>Sounds with each blow, whether or not it hits.</summary>
    public AudioClip? attackSound;
    public AudioSource? audioSource;
    [NotCloned] private Animator? animator;
    [NotCloned] private Transform? target;
    /// <summary>
    /// Carries over from one attack to the next, so that sequential order can continue from the
    /// last one used.
    /// </summary>
    [NotCloned] private int currentAttackStateIndex;
    [NotCloned] private CoroutineObject attackCoroutine = null!;

    protected override void OnInitialize() => (animator, attackCoroutine) = (owner.GetComponent<Animator>(), new(owner));
    protected override void OnEnable() => attackCoroutine.Start(Attack);
    protected override void OnDisable()
    {
        attackCoroutine.Stop();
        owner.IsMoving(true); // an interrupted attack must not leave movement disabled
    }
    protected override void Update()
    {
        // Attack reads this field frames later, so the target can change between the start of a
        // strike and its blow.
        target = fieldOfView.GetTarget(targetSelection);
        if (target is not null) owner.Face(target);
    }

    private bool IsWithinReach => target.IsAlive() && FMath.Distance2D(owner.transform.position, target.position) <= attackDistance;

    private IEnumerator Attack()
    {
        while (true)
        {
            // The length is tested first because the index chosen below needs at least one entry.
            if (attackStateProperties.Length > 0 && IsWithinReach && owner.IsReachDestination())
            {
                owner.IsMoving(false);
                int count = attackStateProperties.Length;
                // The upper bounds differ: Rng.Range gets the count, Loop the last valid index.
                // With 3 attacks that is 3 and 2.
                currentAttackStateIndex = attackState == AttackState.Random ? Rng.Range(0, count) : FMath.Loop(currentAttackStateIndex + 1, 0, count - 1);
                AttackStateProperties attack = attackStateProperties[currentAttackStateIndex];
                animator?.CrossFadeInFixedTime(attack.state);
                yield return new WaitSeconds(attack.damageTime);
                audioSource?.PlayOneShot(attackSound);
                // Reach is tested again because the target may have moved away during the wait. A
                // target without IDamageable takes no damage.
                if (IsWithinReach) target!.GetComponent<IDamageable>()?.TakeDamage(attack.damageAmount);
                // Waits out the rest of the attack: with time 1.2 and damageTime 0.4 the blow
                // falls at 0.4 s and movement returns 0.8 s later. damageTime must not exceed
                // time, or the remainder is negative.
                yield return new WaitSeconds(attack.time - attack.damageTime);
                owner.IsMoving(true);
            }
            // Gives up the frame even when no attack was possible; without it the loop would never
            // return control.
            yield return null;
        }
    }
}

internal static class FacingExtensions
{
    /// <summary>
    /// Share of the remaining turn made per second: a frame of 0.02 s covers 0.1 of it. From 0.2 s
    /// upwards the share is capped at 1, so a slow frame can't overshoot.
    /// </summary>
    private const float TurnRate = 5;

    /// <summary>Turns the agent smoothly towards a target; call once per frame.</summary>
    public static void Face(this AIController agent, Transform target)
    {
        Vector3 direction = (target.position - agent.transform.position) with { Y = 0 };
        // With the height removed, a target straight above or below leaves no direction to look
        // in, so the agent keeps its rotation.
        if (direction.LengthSquared() > 1e-6f)
            agent.transform.rotation = Quaternion.Slerp(agent.transform.rotation, Angles.Look(direction, Vector3.UnitY),
                MathF.Min(Time.deltaTime * TurnRate, 1));
    }
}
