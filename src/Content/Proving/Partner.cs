/*
 * Assembles a standing figure that drops as a ragdoll when its health runs out and gets up again
 * by animation. Stand adds the parts and wires the health events: death calls SimulateRagdoll,
 * revival calls PlayAnimator. The inherited class keeps the state and asks the overrides here for
 * bones, lying side and stillness, which they mostly take from the Ragdoll in body. That same body
 * also poses the figure while it lies.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Content.Proving;

/// <summary>Somebody in armour who lets himself be shot at: he falls when he has had enough, and gets up again.</summary>
internal sealed class Partner : DynamicRagdoll
{
    /// <summary>
    /// These names link the controller's states, the two get-up states given to the base class and
    /// the check in Update, so they must stay the same in all three.
    /// </summary>
    private const string Stands = "Stands", FromBelly = "FromBelly", FromBack = "FromBack";
    private static readonly string[] Feet = ["Left Foot IK Weight", "Right Foot IK Weight"];
    private const float LiesSeconds = 4, BreathSeconds = 3.7f, PushedBy = 1.8f;

    private Person person = null!;
    private Ragdoll body = null!;
    /// <summary>
    /// Built by the first Stand and shared by every later partner.
    /// </summary>
    private static AnimatorController? moves;
    /// <summary>
    /// Counts the partners made so the outfits are worn in turn, starting over after the last one.
    /// </summary>
    private static int next;

    public static void Stand(Vector3 place, float turn)
    {
        Person person = Person.Make(Outfit.All[next++ % Outfit.All.Length]);
        person.name = "Partner";
        person.transform.SetPositionAndRotation(place, Angles.ToRotation(0, turn, 0));
        SceneObject whole = person.sceneObject;
        whole.AddComponent<Animator>().controller = moves ??= Learn();
        var body = whole.AddComponent<Ragdoll>();
        body.person = person;
        body.AddZones();
        foreach (BodyZone zone in body.zones)
        {
            // A vest takes the first shots; the head takes none.
            var part = zone.sceneObject.AddComponent<Hitbox>();
            (part.protection, part.multiplier) = zone.bone switch { Bone.Chest or Bone.Spine => (40, 0), Bone.Head => (0, 70), _ => (0, 0) };
        }
        BodyRig.Add(person);
        whole.AddComponent<Watcher>();
        whole.AddComponent<FootIK>().offset = Skeleton.Ankle.Y;
        whole.SetLayerRecursively(Layers.Find(LNC.AI)); // his feet look for the ground and must not find his knees
        var partner = whole.AddComponent<Partner>();
        (partner.person, partner.body, partner.simulateOnStart, partner.ragdollToAnimBlendTime) = (person, body, false, 0.55f);
        (partner.getUpFromBelly, partner.getUpFromBack) = (new AnimatorState(FromBelly, 0, 0), new AnimatorState(FromBack, 0, 0));
        var health = whole.AddComponent<CharacterHealth>();
        var dies = new SwitcherEvent();
        dies.eventCallback.AddListener(partner.SimulateRagdoll);
        // He lies for 4 seconds before the revival starts the animator again.
        var rises = new RespawnEngineEvent { delay = LiesSeconds, overrideTransformation = false };
        rises.revive.AddListener(partner.PlayAnimator);
        (health.characterDeathEvent, health.characterRespawnEvent) = (dies, rises);
    }

    /// <summary>
    /// Makes one layer with a looping stand and two get-up motions, each of which blends into the
    /// stand over 0.3 seconds. The two float parameters are the foot weights that Update sets.
    /// </summary>
    private static AnimatorController Learn()
    {
        AnimatorController made = new AnimatorController("Partner").Parameter(Feet[0], ParameterKind.Float).Parameter(Feet[1], ParameterKind.Float);
        LayerNode whole = made.Layer();
        whole.State(Stands, Recorder.Record(Stands, BreathSeconds, true, static (person, time) =>
        {
            Stance stance = Gait.At(default, 0);
            // One full sine wave fits the clip, so the loop closes without a jump: the offset is 0
            // at 0 and 3.7 seconds, and -1.1 a quarter of the way through.
            stance[Hold.Chest] += new Vector3(-1.1f * MathF.Sin(time / BreathSeconds * MathF.Tau), 0, 0);
            Poser.Pose(person, stance);
        }));
        whole.State(FromBelly, Recorder.Keyed(FromBelly, Rises.FromFace)).Then(Stands, 0.3f);
        whole.State(FromBack, Recorder.Keyed(FromBack, Rises.FromBack)).Then(Stands, 0.3f);
        return made;
    }

    protected override void CopyAnimator(out Animator animator) => animator = GetComponent<Animator>()!;
    protected override void CopyBones(out Transform hips, out Transform head) => (hips, head) = (person[Bone.Hips], person[Bone.Head]);
    /// <summary>
    /// Only the rise from the back needs the offset; from the belly it is 0.
    /// </summary>
    protected override float StandAhead => body.isOnBack ? Rises.Length : 0;
    public override LieSide GetCharacterLieSide() => body.isOnBack ? LieSide.Back : LieSide.Front;
    public override bool RagdollStabilized() => body.isStill;
    /// <summary>
    /// The switch between animation and physics: true releases the body, false lets it fall with a
    /// push.
    /// </summary>
    protected override void BonesKinematic(bool kinematic)
    {
        if (kinematic) { body.Release(); return; }
        // The push points level from the camera towards him, so he falls away from the viewer.
        // Without a main camera he falls forward.
        Vector3 from = Camera.main is { } eye ? (transform.position - eye.transform.position) with { Y = 0 } : transform.forward;
        // The tiny Z keeps the vector from being zero when the camera is straight above him, which
        // would normalize to NaN. In that case the push is (0, 0, 1.8).
        body.Fall(Vector3.Normalize(from + new Vector3(0, 0, 1e-4f)) * PushedBy);
    }

    // Who stands has both feet on the ground, however it slopes; who gets up needs them free.
    protected override void Update() { foreach (string foot in Feet) animator.SetFloat(foot, state == RagdollState.Animated && animator.GetCurrentAnimatorStateInfo().IsName(Stands) ? 1 : 0); }

    protected override void LateUpdate()
    {
        // While he is down the pose comes from the physics body alone; in the other states the
        // base class does its own work, such as the blend back to animation.
        if (state == RagdollState.Radolled) body.Show(); else base.LateUpdate();
    }
}
