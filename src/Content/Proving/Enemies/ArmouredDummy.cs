/*
 * Spawns a dressed target with hitboxes, IK, health and a knockdown, and decides which way it
 * falls. Spawn assembles everything under an inactive parent and hands the body to
 * UnarmedNpc.Activate last, so that its parts are in place before it wakes.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Content.Proving;

/// <summary>A passive armoured target that ragdolls when killed and gets up again.</summary>
internal sealed class ArmouredDummy : AIDynamicRagdoll
{
    private const float RespawnSeconds = 4, FallSpeed = 1.8f;
    /// <summary>
    /// Counts spawns across all calls, so dummies alternate between outfits 0 and 1.
    /// </summary>
    private static int next;

    public static void Spawn(Vector3 position, float yaw)
    {
        var inactive = new SceneObject("Partner Asleep");
        inactive.SetActive(false);
        Person person = Person.Make(Outfit.All[next++ % 2], inactive.transform);
        person.name = "Partner";
        person.transform.SetPositionAndRotation(position, Angles.ToRotation(0, yaw, 0));
        SceneObject body = person.sceneObject;
        foreach (BoneHitbox zone in BodyRig.AddLimbs(person, zones: true).hitboxes)
        {
            // The vest absorbs the first shots; the head is unprotected.
            var part = zone.sceneObject.AddComponent<Hitbox>();
            (part.protection, part.multiplier) = zone.bone switch { Bone.Chest or Bone.Spine => (40, 0), Bone.Head => (0, 70), _ => (0, 0) };
        }
        BodyRig.Add(person);
        body.AddComponent<LookAtPlayer>();
        body.AddComponent<FootIK>().offset = Skeleton.Ankle.Y;
        // Reaches only the objects that exist by now, so it comes after the limbs are added.
        body.SetLayerRecursively(Layers.Find(LNC.AI)); // keeps the foot IK rays off its own legs
        // The knockdown is made first, as an argument, because the health component needs it.
        BodyRig.AddHealth<CharacterHealth>(person, BodyRig.AddKnockdown<ArmouredDummy>(person), RespawnSeconds);
        UnarmedNpc.Activate(body);
    }

    /// <summary>Falls away from the shooter.</summary>
    protected override Vector3 GetFallVelocity()
    {
        // Height is dropped so that the push is level; with no camera he falls forward.
        Vector3 from = Camera.main is { } eye ? (transform.position - eye.transform.position) with { Y = 0 } : transform.forward;
        // The tiny Z keeps Normalize from dividing by zero when the eye is straight above. An
        // offset of (3, 0, 4) gives about (1.08, 0, 1.44).
        return Vector3.Normalize(from + new Vector3(0, 0, 1e-4f)) * FallSpeed;
    }
}
