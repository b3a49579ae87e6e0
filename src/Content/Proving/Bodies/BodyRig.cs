using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Content.Proving;

/// <summary>What makes a character more than a model: the rig, the ragdoll, and health whose loss knocks it down.</summary>
internal static class BodyRig
{
    /// <summary>Adds an animator and a humanoid rig that maps the bones.</summary>
    public static void Add(Person person)
    {
        person.sceneObject.AddComponent<Animator>().controller = Locomotion.Controller;
        var rig = person.sceneObject.AddComponent<HumanoidRig>();
        (rig.animator, rig.hips, rig.chest, rig.head) = (person.GetComponent<Animator>()!, person[Bone.Hips], person[Bone.Chest], person[Bone.Head]);
        rig.limbs = [Leg(false), Leg(true), Arm(false), Arm(true)];

        HumanoidRig.Limb Leg(bool right) =>
            new(person[Bone.LeftUpperLeg.On(right)], person[Bone.LeftLowerLeg.On(right)], person[Bone.LeftFoot.On(right)], default);
        HumanoidRig.Limb Arm(bool right) => new(person[Bone.LeftUpperArm.On(right)], person[Bone.LeftLowerArm.On(right)], person[Bone.LeftHand.On(right)],
            new(right ? 0.6f : -0.6f, -0.9f, -0.4f), person[Bone.LeftWrist.On(right)]);
    }

    /// <summary>Adds the limbs of a ragdoll, with hit zones for a character that can be shot.</summary>
    public static RagdollLimbs AddLimbs(Person person, bool zones)
    {
        var limbs = person.sceneObject.AddComponent<RagdollLimbs>();
        limbs.person = person;
        if (zones) limbs.AddHitboxes();
        return limbs;
    }

    /// <summary>Lets a person with a ragdoll be knocked down and get up again.</summary>
    public static T AddKnockdown<T>(Person person) where T : DynamicRagdoll, new()
    {
        var fall = person.sceneObject.AddComponent<T>();
        (fall.simulateOnStart, fall.ragdollToAnimBlendTime, fall.standAhead) = (false, 0.55f, GetUpAnimations.Length);
        (fall.getUpFromBelly, fall.getUpFromBack) = (new AnimatorState(Locomotion.FromBelly, 0, 0), new AnimatorState(Locomotion.FromBack, 0, 0));
        fall.OnSimulateRagdollCallback += person.PlayFall;
        return fall;
    }

    /// <summary>Adds health, with a bar above the head. Whoever has lost it lies where they fell for some time.</summary>
    public static T AddHealth<T>(Person person, DynamicRagdoll fall, float respawnSeconds) where T : CharacterHealth, new()
    {
        var health = person.sceneObject.AddComponent<T>();
        health.OnTakeDamageCallback += _ => person.PlayHit();
        var dies = new SwitcherEvent();
        dies.eventCallback.AddListener(fall.SimulateRagdoll);
        var rises = new RespawnEngineEvent { delay = respawnSeconds, overrideTransformation = false };
        rises.revive.AddListener(fall.PlayAnimator);
        (health.characterDeathEvent, health.characterRespawnEvent) = (dies, rises);
        OverheadHealthBar.Attach(person[Bone.Head], health);
        return health;
    }
}

/// <summary>Look-at IK: turns the head toward a nearby player.</summary>
internal sealed class LookAtPlayer : InverseKinematic
{
    private const float MaxDistance = 14, BlendSpeed = 3;
    private float weight;

    protected override void OnCalculateIK(int layer)
    {
        if (Camera.main is not { } camera) return;
        Vector3 position = camera.transform.position;
        bool sees = Vector3.Distance(position, transform.position) < MaxDistance && Vector3.Dot(position - transform.position, transform.forward) > 0;
        weight = Math.Clamp(weight + (sees ? 1 : -1) * BlendSpeed * Time.deltaTime, 0, 1);
        rig.SetLookAt(position, weight);
    }
}
