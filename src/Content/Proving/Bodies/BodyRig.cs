using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Proving;

/// <summary>Adds an animator and a humanoid rig that maps a character's bones.</summary>
internal static class BodyRig
{
    public static HumanoidRig Add(Person person)
    {
        person.sceneObject.AddComponent<Animator>().controller = Locomotion.Controller;
        var rig = person.sceneObject.AddComponent<HumanoidRig>();
        (rig.animator, rig.hips, rig.chest, rig.head) = (person.GetComponent<Animator>()!, person[Bone.Hips], person[Bone.Chest], person[Bone.Head]);
        rig.limbs = [Leg(false), Leg(true), Arm(false), Arm(true)];
        return rig;

        HumanoidRig.Limb Leg(bool right) =>
            new(person[Bone.LeftUpperLeg.On(right)], person[Bone.LeftLowerLeg.On(right)], person[Bone.LeftFoot.On(right)], default);
        HumanoidRig.Limb Arm(bool right) => new(person[Bone.LeftUpperArm.On(right)], person[Bone.LeftLowerArm.On(right)], person[Bone.LeftHand.On(right)],
            new(right ? 0.6f : -0.6f, -0.9f, -0.4f), person[Bone.LeftWrist.On(right)]);
    }

    /// <summary>Adds a ragdoll, with hit zones for a character that can be shot.</summary>
    public static Ragdoll AddRagdoll(Person person, bool zones)
    {
        var limbs = person.sceneObject.AddComponent<Ragdoll>();
        limbs.person = person;
        if (zones) limbs.AddHitboxes();
        return limbs;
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
