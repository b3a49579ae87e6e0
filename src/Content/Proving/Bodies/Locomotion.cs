/*
 * Builds the animator controller that the characters share, on first use. The base layer handles
 * walking, turning, jumping, falling and getting up, while the Hands layer adds poses for holding,
 * throwing and boxing. Its clips are baked from procedural poses: Gait, BoxingMoves and the
 * helpers here supply a pose for a given time, and BodyIK.Pose applies it to the person.
 * Parameters and states are found by their string names, so code that drives the animator should
 * use these constants.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules.AnimatorStateBehaviours;

namespace Tolerance.Content.Proving;

/// <summary>The animator controller shared by the proving ground's characters: locomotion blend trees, jumps, get-ups and an upper-body layer.</summary>
internal static class Locomotion
{
    public const string Speed = "Speed", Direction = "Direction", IsGrounded = "IsGrounded",
        IsCrouched = "IsCrouched", IsJumped = "IsJumped", TurnAxis = "TurnAxis";
    public const string Move = "Goes", Fall = "Falls", FromBelly = "FromBelly", FromBack = "FromBack";
    /// <summary>The upper-body layer and its states.</summary>
    public const string Hands = "Hands", Empty = "Empty", HoldItem = "Holds", Guard = "Guards", Jab = "Jab", Cross = "Cross", Hook = "Hook",
        Throw = "Throws";
    /// <summary>The IK weight parameter of each foot, read by <see cref="VantorFPSRuntime.SystemModules.FootIK"/>.</summary>
    public static readonly string[] FootWeights = ["Left Foot IK Weight", "Right Foot IK Weight"];
    /// <summary>
    /// The breath length is both the period in Breathing and the length of the idle clips; they
    /// must agree for the loops to close.
    /// </summary>
    private const float Fade = 0.18f, BreathSeconds = 3.7f, TurnSpeed = 130;

    private static AnimatorController? controller;
    /// <summary>
    /// The first read builds the controller and later reads return the same instance.
    /// </summary>
    public static AnimatorController Controller => controller ??= BuildController();

    private static AnimatorController BuildController()
    {
        // Grounded and the foot weights start at 1, so a new character stands in the movement
        // state with foot IK on instead of dropping into the fall before its first update.
        AnimatorController built = new AnimatorController("Locomotion").Parameter(Speed, ParameterKind.Float).Parameter(Direction, ParameterKind.Float)
            .Parameter(IsGrounded, ParameterKind.Bool, 1).Parameter(IsCrouched, ParameterKind.Bool).Parameter(IsJumped, ParameterKind.Trigger)
                .Parameter(TurnAxis, ParameterKind.Integer)
            .Parameter(FootWeights[0], ParameterKind.Float, 1).Parameter(FootWeights[1], ParameterKind.Float, 1);
        LayerNode baseLayer = built.Layer();
        AnimatorCondition inAir = new(IsGrounded, Compare.IsNotSet), lands = new(IsGrounded),
            crouches = new(IsCrouched), stands = new(IsCrouched, Compare.IsNotSet);
        // Leaps and turns start from this state only, so a crouched character has to stand up
        // before it can do either.
        baseLayer.Blend(Move, StandingBlendTree()).With(FootIKWeights(true)).To("Crouches", Fade, crouches).To("Leaps", 0.1f, new AnimatorCondition(IsJumped))
            .To(Fall, 0.25f, inAir)
            .To("Turns Right", 0.1f, new AnimatorCondition(TurnAxis, Compare.Greater)).To("Turns Left", 0.1f, new AnimatorCondition(TurnAxis, Compare.Less));
        baseLayer.Blend("Crouches", CrouchingBlendTree()).With(FootIKWeights(true)).To(Move, Fade, stands).To(Fall, 0.25f, inAir);
        // The turns set no foot weights: they are entered only from the movement state, which has
        // already turned both on.
        baseLayer.State("Turns Right", Turn("Turns Right", TurnSpeed)).Then(Move, 0.15f);
        baseLayer.State("Turns Left", Turn("Turns Left", -TurnSpeed)).Then(Move, 0.15f);
        // The pose goes from a 0.1 m crouch to the tuck in 0.3 s and holds it for the last 0.05 s.
        // It ends in the pose the fall uses, so the fade between them shows no jump.
        baseLayer.State("Leaps", ClipBaker.Bake("Leaps", 0.35f, false, static (person, time) =>
            BodyIK.Pose(person, BodyPose.Lerp(Crouched(Gait.At(default, 0), 0.1f), Tucked, Interpolation.SmoothStep(0, 0.3f, time)))))
            .With(FootIKWeights(false)).Then(Fall, 0.2f);
        // A constant pose on a loop, because the length of a fall is unknown; only touching the
        // ground ends it.
        baseLayer.State(Fall, ClipBaker.Bake(Fall, 1, true, static (person, _) => BodyIK.Pose(person, Tucked))).With(FootIKWeights(false))
            .To("Lands", 0.06f, lands);
        // The landing starts 0.2 m down, stays there for 0.05 s and rises to the plain stance by
        // 0.3 s. Losing the ground again in that time leads back to the fall.
        baseLayer.State("Lands", ClipBaker.Bake("Lands", 0.3f, false, static (person, time) => BodyIK.Pose(person,
            Crouched(Gait.At(default, 0), 0.2f * (1 - Interpolation.SmoothStep(0.05f, 0.3f, time)))))).With(FootIKWeights(true)).Then(Move, 0.15f)
            .To(Fall, 0.25f, inAir);
        // No transition leads to the two get-up states; the ragdoll set up in BodyRig names them
        // as its get-up animations. Foot IK is off in them and comes back on with the movement
        // state.
        baseLayer.State(FromBelly, ClipBaker.Keyed(FromBelly, GetUpAnimations.FromFace)).With(FootIKWeights(false)).Then(Move, 0.3f);
        baseLayer.State(FromBack, ClipBaker.Keyed(FromBack, GetUpAnimations.FromBack)).With(FootIKWeights(false)).Then(Move, 0.3f);

        LayerNode hands = built.Layer(Hands);
        hands.State(Empty);
        // The pose moves the elbows as well, but the filter picks only finger bones, which leaves
        // the arms to the base layer.
        hands.State(HoldItem, ClipBaker.Bake(HoldItem, 1, true, static (person, _) =>
            BodyIK.Pose(person, Gait.At(default, 0).With((RigControl.LeftElbow, new(0, 0.75f, 0)), (RigControl.RightElbow, new(0, 0.85f, 0)))), IsFinger));
        hands.State(Throw, ClipBaker.Bake(Throw, GrenadeThrow.Length, false, static (person, time) => BodyIK.Pose(person, GrenadeThrow.At(time)), IsUpper))
            .Then(HoldItem, 0.2f);
        hands.State(Guard, ClipBaker.Bake(Guard, BreathSeconds, true, static (person, time) => BodyIK.Pose(person, BoxingMoves.Guard), IsUpper));
        // Each pass has its own blow variable, so each clip's lambda keeps the right animation.
        // Blows fall back to the guard, whereas a throw falls back to holding an item.
        foreach ((string name, PoseAnimation blow) in new[] { (Jab, BoxingMoves.Jab), (Cross, BoxingMoves.Cross), (Hook, BoxingMoves.Hook) })
            hands.State(name, ClipBaker.Bake(name, blow.Length, false, (person, time) => BodyIK.Pose(person, blow.At(time)), IsUpper)).Then(Guard, 0.1f);
        return built;
    }

    /// <summary>Pulls the pin, winds up and throws, in time with the first-person arms.</summary>
    private static PoseAnimation GrenadeThrow { get; } = new(
        (0, Gait.At(default, 0)),
        (0.34f, Reaching(0, new(-0.02f, 1.27f, 0.34f), new(0.07f, 1.25f, 0.31f))),
        (0.55f, Reaching(6, new(-0.24f, 1.20f, 0.28f), new(0.12f, 1.24f, 0.28f))),
        (1.02f, Reaching(34, new(-0.20f, 1.46f, 0.40f), new(0.34f, 1.62f, -0.16f))),
        (1.23f, Reaching(-14, new(-0.27f, 1.12f, 0.20f), new(0.18f, 1.74f, 0.40f))),
        (1.46f, Reaching(-26, new(-0.28f, 0.96f, 0.06f), new(-0.04f, 1.12f, 0.44f))),
        (1.9f, Gait.At(default, 0)));
    /// <param name="turned">Degrees to the right, shared between spine and chest.</param>
    private static BodyPose Reaching(float turned, Vector3 left, Vector3 right) => Gait.At(default, 0).With((RigControl.Spine, new(0, turned / 2, 0)),
        (RigControl.Chest, new(0, turned / 2, 0)), (RigControl.Neck, new(0, -turned / 2, 0)), (RigControl.Head, new(0, -turned / 2, 0)),
        (RigControl.LeftHand, left), (RigControl.RightHand, right), (RigControl.RightElbow, new(0, 0.85f, 0)));

    /// <summary>
    /// Right-side bones are shifted to their left counterparts so that one comparison covers both
    /// sides. This relies on the enum listing upper-body bones before LeftUpperLeg; the hips come
    /// before it too and are excluded by name, as they belong to the base layer's movement.
    /// </summary>
    private static bool IsUpper(Bone bone) => bone != Bone.Hips && (Skeleton.IsRight(bone) ? bone - Skeleton.Side : bone) < Bone.LeftUpperLeg;
    /// <summary>
    /// Relies on the finger bones being contiguous in the enum, from LeftThumb to LeftFingerTips.
    /// </summary>
    private static bool IsFinger(Bone bone) => (Skeleton.IsRight(bone) ? bone - Skeleton.Side : bone) is >= Bone.LeftThumb and <= Bone.LeftFingerTips;

    /// <summary>State behaviours that turn foot IK on or off.</summary>
    private static StateBehaviour[] FootIKWeights(bool stands) =>
        Array.ConvertAll(FootWeights, foot => new UpdateParameter { parameter = foot, type = ParameterKind.Float, floatValue = stands ? 1 : 0 });

    private static BlendTree StandingBlendTree()
    {
        List<(Vector2, AnimationClip)> clips = [(default,
            ClipBaker.Bake("Stands", BreathSeconds, true, static (person, time) => BodyIK.Pose(person, Breathing(time))))];
        // Each pair is sideways and forward speed, used both as the clip's place in the blend tree
        // and as the velocity its steps are made for. Keep the two equal, or the feet will slide
        // when the parameters match the real movement.
        foreach ((float x, float y) in new[]
            {
                (0, 1), (0, 2f), (0, 3.8f), (0, 6.2f), (0, -0.9f), (0, -1.9f), (0, -3), (-1.4f, 0), (1.4f, 0), (-2.9f, 0), (2.9f, 0), (-1.4f, 1.4f),
                (1.4f, 1.4f), (-2.7f, 2.7f), (2.7f, 2.7f), (-1.3f, -1.3f), (1.3f, -1.3f)
            })
            clips.Add((new(x, y), ClipBaker.Walk($"Goes {x} {y}", new(x, y))));
        return new(Direction, Speed, [.. clips]);
    }
    private static BlendTree CrouchingBlendTree()
    {
        List<(Vector2, AnimationClip)> clips = [(default,
            ClipBaker.Bake("Squats", BreathSeconds, true, static (person, time) => BodyIK.Pose(person, Crouched(Breathing(time), 0.42f))))];
        // Crouched clips stop at 1.7 forward; each gait pose is lowered by the same 0.42 m as the
        // crouched idle, so blending between them keeps the hips level.
        foreach ((float x, float y) in new[]
            {
                (0, 0.9f), (0, 1.7f), (0, -0.9f), (-1.3f, 0), (1.3f, 0), (-1.2f, 1.2f), (1.2f, 1.2f), (-0.6f, -0.6f), (0.6f, -0.6f)
            })
            clips.Add((new(x, y), ClipBaker.Walk($"Creeps {x} {y}", new(x, y), static stance => Crouched(stance, 0.42f))));
        return new(Direction, Speed, [.. clips]);
    }

    private static AnimationClip Turn(string name, float degrees)
    {
        // The clip lasts one gait cycle: at a cadence of 1.25 it would take 0.8 s. The phase
        // starts at the first step and wraps at 1, so it ends where it began. The sign of the
        // degrees gives the direction.
        float cadence = Gait.Cadence(default, degrees);
        return ClipBaker.Bake(name, 1 / cadence, false,
            (person, time) => BodyIK.Pose(person, Gait.At(default, (time * cadence + Gait.FirstStep) % 1, degrees)));
    }

    private static BodyPose Breathing(float time)
    {
        BodyPose stance = Gait.At(default, 0);
        // One full sine per breath, so the pose at the end equals that at the start. The chest
        // offset peaks at -1.1 a quarter of the way through, at 0.925 s.
        stance[RigControl.Chest] += new Vector3(-1.1f * MathF.Sin(time / BreathSeconds * MathF.Tau), 0, 0);
        return stance;
    }

    /// <summary>Lowers the hips into a crouch and leans the torso forward to match.</summary>
    private static BodyPose Crouched(BodyPose stance, float metres)
    {
        // 1 at the full crouch of 0.42 m, and it scales everything but the drop itself. The
        // landing's 0.2 m gives about 0.48, so the hips pitch by 9.5 degrees instead of 20.
        float deep = metres / 0.42f;
        stance[RigControl.Hips] += new Vector3(0, -metres, -0.10f * deep);
        stance[RigControl.HipsTurn] += new Vector3(20, 0, 0) * deep;
        stance[RigControl.Spine] += new Vector3(10, 0, 0) * deep;
        // Neck and head turn back by 26 degrees in all, against 30 from hips and spine, so the
        // face stays almost level.
        stance[RigControl.Neck] += new Vector3(-8, 0, 0) * deep;
        stance[RigControl.Head] += new Vector3(-18, 0, 0) * deep;
        // The feet move apart, left forward and right back, for a staggered stance.
        stance[RigControl.LeftFoot] += new Vector3(-0.03f, 0, 0.14f) * deep;
        stance[RigControl.RightFoot] += new Vector3(0.04f, 0, -0.12f) * deep;
        stance[RigControl.LeftKnee] += new Vector3(0, 10, 0) * deep;
        stance[RigControl.RightKnee] += new Vector3(0, 14, 0) * deep;
        return stance;
    }

    /// <summary>
    /// Both the end of the leap and the whole fall use this pose, so a change here alters both and
    /// keeps them matched.
    /// </summary>
    private static BodyPose Tucked => Gait.At(default, 0).With(
        (RigControl.LeftFoot, new(-0.11f, 0.30f, 0.10f)), (RigControl.LeftFootTurn, new(22, -4, 0)), (RigControl.RightFoot, new(0.12f, 0.17f, -0.16f)),
        (RigControl.RightFootTurn, new(40, 5, 0)),
        (RigControl.HipsTurn, new(8, 0, 0)), (RigControl.LeftHand, new(-0.36f, 1.12f, 0.20f)), (RigControl.RightHand, new(0.37f, 1.08f, 0.16f)));
}
