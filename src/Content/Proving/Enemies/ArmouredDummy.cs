using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Content.Proving;

/// <summary>A passive armoured target that ragdolls when killed and gets up again.</summary>
internal sealed class ArmouredDummy : AIDynamicRagdoll
{
    private const float LiesSeconds = 4, PushedBy = 1.8f;
    private static int next;

    public static void Stand(Vector3 place, float turn)
    {
        var asleep = new SceneObject("Partner Asleep");
        asleep.SetActive(false);
        Person person = Person.Make(Outfit.All[next++ % 2], asleep.transform);
        person.name = "Partner";
        person.transform.SetPositionAndRotation(place, Angles.ToRotation(0, turn, 0));
        SceneObject whole = person.sceneObject;
        foreach (BodyZone zone in BodyRig.AddLimbs(person, zones: true).zones)
        {
            // The vest absorbs the first shots; the head is unprotected.
            var part = zone.sceneObject.AddComponent<Hitbox>();
            (part.protection, part.multiplier) = zone.bone switch { Bone.Chest or Bone.Spine => (40, 0), Bone.Head => (0, 70), _ => (0, 0) };
        }
        BodyRig.Add(person);
        whole.AddComponent<LookAtPlayer>();
        whole.AddComponent<FootIK>().offset = Skeleton.Ankle.Y;
        whole.SetLayerRecursively(Layers.Find(LNC.AI)); // keeps the foot IK rays off its own legs
        ArmouredDummy partner = Falling<ArmouredDummy>(whole);
        var health = whole.AddComponent<CharacterHealth>();
        var dies = new SwitcherEvent();
        dies.eventCallback.AddListener(partner.SimulateRagdoll);
        var rises = new RespawnEngineEvent { delay = LiesSeconds, overrideTransformation = false };
        rises.revive.AddListener(partner.PlayAnimator);
        (health.characterDeathEvent, health.characterRespawnEvent) = (dies, rises);
        OverheadHealthBar.Hang(person[Bone.Head], health);
        UnarmedNpc.Wake(whole);
    }

    /// <summary>Adds a ragdoll that blends back into a get-up animation.</summary>
    public static T Falling<T>(SceneObject whole) where T : DynamicRagdoll, new()
    {
        var fall = whole.AddComponent<T>();
        (fall.simulateOnStart, fall.ragdollToAnimBlendTime, fall.standAhead) = (false, 0.55f, Rises.Length);
        (fall.getUpFromBelly, fall.getUpFromBack) = (new AnimatorState(Locomotion.FromBelly, 0, 0), new AnimatorState(Locomotion.FromBack, 0, 0));
        return fall;
    }

    /// <summary>Falls away from the shooter.</summary>
    protected override Vector3 GetFallVelocity()
    {
        Vector3 from = Camera.main is { } eye ? (transform.position - eye.transform.position) with { Y = 0 } : transform.forward;
        return Vector3.Normalize(from + new Vector3(0, 0, 1e-4f)) * PushedBy;
    }
}
