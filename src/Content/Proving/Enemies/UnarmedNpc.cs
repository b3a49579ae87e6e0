using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using Tolerance.Game;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Content.Proving;

/// <summary>An unarmed navmesh NPC with foot IK, health, a ragdoll and a respawn.</summary>
internal sealed class UnarmedNpc : CharacterIKSystem
{
    private NavMeshAIController controller = null!;
    private CapsuleCollider capsule = null!;

    /// <summary>Returns it inactive: the caller adds behaviours and then activates it.</summary>
    /// <param name="respawnSeconds">How long it lies where it fell before it gets up.</param>
    public static SceneObject Create(string name, Outfit outfit, Transform start, float speed, float respawnSeconds)
    {
        var hidden = new SceneObject(name + " Asleep");
        hidden.SetActive(false);
        Person person = Person.Make(outfit, hidden.transform);
        SceneObject body = person.sceneObject;
        body.name = name;
        body.transform.SetPositionAndRotation(start.position, start.rotation);
        foreach (BoneHitbox zone in BodyRig.AddLimbs(person, zones: true).hitboxes)
        {
            var part = zone.sceneObject.AddComponent<Hitbox>();
            (part.protection, part.multiplier) = (0, zone.bone == Bone.Head ? 60 : 0);
        }
        BodyRig.Add(person);
        body.SetLayerRecursively(Layers.Find(LNC.AI));
        FootstepSurfaces.AddSteps(body);

        body.AddComponent<NavMeshAgent>().speed = speed;
        var npc = body.AddComponent<UnarmedNpc>();
        npc.controller = body.AddComponent<NavMeshAIController>();
        (npc.leftFoot, npc.rightFoot, npc.footOffset) = (person[Bone.LeftFoot], person[Bone.RightFoot], Skeleton.Ankle.Y);
        var fall = BodyRig.AddKnockdown<AIDynamicRagdoll>(person);
        npc.capsule = AddCapsule(body);
        fall.OnSimulateRagdollCallback += () => npc.capsule.enabled = npc.ikIsActive = false;
        fall.OnBlendCompleteCallback += () => npc.capsule.enabled = npc.ikIsActive = fall.StateIs(DynamicRagdoll.RagdollState.Animated);
        var health = BodyRig.AddHealth<AICharacterHealth>(person, fall, respawnSeconds);
        health.OnDeadCallback += () => npc.controller.GetNavMeshAgent().enabled = false;
        ((RespawnEngineEvent)health.characterRespawnEvent!).revive.AddListener(() =>
        {
            npc.controller.GetNavMeshAgent().enabled = true;
            npc.controller.GetNavMeshAgent().Warp(body.transform.position); // resumes from where the ragdoll ended
        });
        return body;
    }

    /// <summary>A capsule that blocks the player. Bullets pass through it to the hit zones.</summary>
    private static CapsuleCollider AddCapsule(SceneObject body)
    {
        var hull = new SceneObject("Hull", body.transform) { layer = GameLayers.PhysicsShell }.AddComponent<CapsuleCollider>();
        (hull.radius, hull.height, hull.center) = (0.24f, 1.36f, new(0, 1.06f, 0)); // raised clear of the foot IK rays
        return hull;
    }

    /// <summary>Moves it out of its inactive parent, which activates it.</summary>
    public static void Activate(SceneObject body)
    {
        SceneObject hidden = body.transform.parent!.sceneObject;
        body.transform.SetParent(null);
        SceneObject.Destroy(hidden);
    }

    protected override Vector3 GetVelocity() => controller.GetVelocity();
    protected override Animator? GetAnimator() => GetComponent<Animator>();
    protected override CapsuleCollider? GetCapsuleCollider() => capsule;

    /// <summary>Whoever gets up neither walks nor fights before he stands.</summary>
    protected override void Update()
    {
        base.Update();
        if (!GetAnimator()!.enabled) { isGettingUp = false; return; } // still on the ground
        bool getsUp = GetAnimator()!.GetCurrentAnimatorStateInfo().name is Locomotion.FromBack or Locomotion.FromBelly;
        if (getsUp != isGettingUp) controller.Sleep(isGettingUp = getsUp);
    }
    [NotCloned] private bool isGettingUp;
}
