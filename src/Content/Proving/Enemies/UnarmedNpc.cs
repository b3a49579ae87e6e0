using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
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
    private const float LiesSeconds = 6;
    private NavMeshAIController mind = null!;
    private CapsuleCollider hull = null!;

    /// <summary>Returns it inactive: the caller adds behaviours and then activates it.</summary>
    public static SceneObject Make(string name, Outfit outfit, Transform start, float speed)
    {
        var hidden = new SceneObject(name + " Asleep");
        hidden.SetActive(false);
        Person person = Person.Make(outfit, hidden.transform);
        SceneObject body = person.sceneObject;
        body.name = name;
        body.transform.SetPositionAndRotation(start.position, start.rotation);
        foreach (BodyZone zone in BodyRig.AddLimbs(person, zones: true).zones)
        {
            var part = zone.sceneObject.AddComponent<Hitbox>();
            (part.protection, part.multiplier) = (0, zone.bone == Bone.Head ? 60 : 0);
        }
        BodyRig.Add(person);
        body.SetLayerRecursively(Layers.Find(LNC.AI));
        var voice = body.AddComponent<AudioSource>();
        (voice.positional, voice.volume) = (true, 0.7f);
        var steps = body.AddComponent<FootstepSoundSystem>();
        (steps.mapping, steps.range, steps.heightOffset) = (Assets.Load<FootstepSoundMapping>(FootstepSounds.Address), 0.25f, 0.3f);

        body.AddComponent<NavMeshAgent>().speed = speed;
        var fellow = body.AddComponent<UnarmedNpc>();
        fellow.mind = body.AddComponent<NavMeshAIController>();
        (fellow.leftFoot, fellow.rightFoot, fellow.footOffset) = (person[Bone.LeftFoot], person[Bone.RightFoot], Skeleton.Ankle.Y);
        var fall = ArmouredDummy.Falling<AIDynamicRagdoll>(body);
        fellow.hull = Hull(body);
        fall.OnSimulateRagdollCallback += () => fellow.hull.enabled = fellow.ikIsActive = false;
        fall.OnBlendCompleteCallback += () => fellow.hull.enabled = fellow.ikIsActive = fall.StateIs(DynamicRagdoll.RagdollState.Animated);
        var health = body.AddComponent<AICharacterHealth>();
        var dies = new SwitcherEvent();
        dies.eventCallback.AddListener(fall.SimulateRagdoll);
        var rises = new RespawnEngineEvent { delay = LiesSeconds, overrideTransformation = false };
        rises.revive.AddListener(() =>
        {
            fall.PlayAnimator();
            fellow.mind.GetNavMeshAgent().Warp(body.transform.position); // resumes from where the ragdoll ended
        });
        (health.characterDeathEvent, health.characterRespawnEvent) = (dies, rises);
        OverheadHealthBar.Hang(person[Bone.Head], health);
        return body;
    }

    /// <summary>A capsule that blocks the player. Bullets pass through it to the hit zones.</summary>
    private static CapsuleCollider Hull(SceneObject body)
    {
        var hull = new SceneObject("Hull", body.transform) { layer = GameLayers.PhysicsShell }.AddComponent<CapsuleCollider>();
        (hull.radius, hull.height, hull.center) = (0.24f, 1.36f, new(0, 1.06f, 0)); // raised clear of the foot IK rays
        return hull;
    }

    /// <summary>Moves it out of its inactive parent, which activates it.</summary>
    public static void Wake(SceneObject body)
    {
        SceneObject hidden = body.transform.parent!.sceneObject;
        body.transform.SetParent(null);
        SceneObject.Destroy(hidden);
    }

    protected override Vector3 GetVelocity() => mind.GetVelocity();
    protected override Animator? GetAnimator() => GetComponent<Animator>();
    protected override CapsuleCollider? GetCapsuleCollider() => hull;

    /// <summary>Holds the agent still during the get-up animation.</summary>
    protected override void Update()
    {
        base.Update();
        if (GetAnimator()!.GetCurrentAnimatorStateInfo().name is Locomotion.FromBack or Locomotion.FromBelly) mind.IsMoving(false);
        else if (rises) mind.IsMoving(true);
        rises = GetAnimator()!.GetCurrentAnimatorStateInfo().name is Locomotion.FromBack or Locomotion.FromBelly;
    }
    [NotCloned] private bool rises;
}
