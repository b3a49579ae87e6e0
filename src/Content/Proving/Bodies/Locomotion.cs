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
    public const string Goes = "Goes", Falls = "Falls", FromBelly = "FromBelly", FromBack = "FromBack";
    /// <summary>The upper-body layer and its states.</summary>
    public const string Hands = "Hands", Empty = "Empty", Holds = "Holds", Guards = "Guards", Jab = "Jab", Cross = "Cross", Hook = "Hook";
    /// <summary>The IK weight parameter of each foot, read by <see cref="VantorFPSRuntime.SystemModules.FootIK"/>.</summary>
    public static readonly string[] Feet = ["Left Foot IK Weight", "Right Foot IK Weight"];
    private const float Fade = 0.18f, BreathSeconds = 3.7f, TurnSpeed = 130;

    private static AnimatorController? moves;
    public static AnimatorController Moves => moves ??= Learn();

    private static AnimatorController Learn()
    {
        AnimatorController made = new AnimatorController("Locomotion").Parameter(Speed, ParameterKind.Float).Parameter(Direction, ParameterKind.Float)
            .Parameter(IsGrounded, ParameterKind.Bool, 1).Parameter(IsCrouched, ParameterKind.Bool).Parameter(IsJumped, ParameterKind.Trigger)
                .Parameter(TurnAxis, ParameterKind.Integer)
            .Parameter(Feet[0], ParameterKind.Float, 1).Parameter(Feet[1], ParameterKind.Float, 1);
        LayerNode whole = made.Layer();
        Condition inAir = new(IsGrounded, Compare.IsNotSet), lands = new(IsGrounded), crouches = new(IsCrouched), stands = new(IsCrouched, Compare.IsNotSet);
        whole.Mix(Goes, Upright()).With(Plant(true)).To("Crouches", Fade, crouches).To("Leaps", 0.1f, new Condition(IsJumped)).To(Falls, 0.25f, inAir)
            .To("Turns Right", 0.1f, new Condition(TurnAxis, Compare.Greater)).To("Turns Left", 0.1f, new Condition(TurnAxis, Compare.Less));
        whole.Mix("Crouches", Low()).With(Plant(true)).To(Goes, Fade, stands).To(Falls, 0.25f, inAir);
        whole.State("Turns Right", Turn("Turns Right", TurnSpeed)).Then(Goes, 0.15f);
        whole.State("Turns Left", Turn("Turns Left", -TurnSpeed)).Then(Goes, 0.15f);
        whole.State("Leaps", Recorder.Record("Leaps", 0.35f, false, static (person, time) =>
            Poser.Pose(person, Stance.Mix(Bent(Gait.At(default, 0), 0.1f), Tucked, Steps.Smooth(0, 0.3f, time))))).With(Plant(false)).Then(Falls, 0.2f);
        whole.State(Falls, Recorder.Record(Falls, 1, true, static (person, _) => Poser.Pose(person, Tucked))).With(Plant(false)).To("Lands", 0.06f, lands);
        whole.State("Lands", Recorder.Record("Lands", 0.3f, false, static (person, time) => Poser.Pose(person,
            Bent(Gait.At(default, 0), 0.2f * (1 - Steps.Smooth(0.05f, 0.3f, time)))))).With(Plant(true)).Then(Goes, 0.15f).To(Falls, 0.25f, inAir);
        whole.State(FromBelly, Recorder.Keyed(FromBelly, Rises.FromFace)).With(Plant(false)).Then(Goes, 0.3f);
        whole.State(FromBack, Recorder.Keyed(FromBack, Rises.FromBack)).With(Plant(false)).Then(Goes, 0.3f);

        LayerNode hands = made.Layer(Hands);
        hands.State(Empty);
        hands.State(Holds, Recorder.Record(Holds, 1, true, static (person, _) =>
            Poser.Pose(person, Gait.At(default, 0).With((Hold.LeftElbow, new(0, 0.75f, 0)), (Hold.RightElbow, new(0, 0.85f, 0)))), IsFinger));
        hands.State(Guards, Recorder.Record(Guards, BreathSeconds, true, static (person, time) => Poser.Pose(person, Blows.Guard), IsUpper));
        foreach ((string name, KeyedMove blow) in new[] { (Jab, Blows.Jab), (Cross, Blows.Cross), (Hook, Blows.Hook) })
            hands.State(name, Recorder.Record(name, blow.Length, false, (person, time) => Poser.Pose(person, blow.At(time)), IsUpper)).Then(Guards, 0.1f);
        return made;
    }

    private static bool IsUpper(Bone bone) => bone != Bone.Hips && (Skeleton.IsRight(bone) ? bone - Skeleton.Side : bone) < Bone.LeftUpperLeg;
    private static bool IsFinger(Bone bone) => (Skeleton.IsRight(bone) ? bone - Skeleton.Side : bone) is >= Bone.LeftThumb and <= Bone.LeftFingerTips;

    /// <summary>State behaviours that turn foot IK on or off.</summary>
    private static StateBehaviour[] Plant(bool stands) =>
        Array.ConvertAll(Feet, foot => new UpdateParameter { parameter = foot, type = ParameterKind.Float, floatValue = stands ? 1 : 0 });

    private static MotionMix Upright()
    {
        List<(Vector2, AnimationClip)> ways = [(default,
            Recorder.Record("Stands", BreathSeconds, true, static (person, time) => Poser.Pose(person, Breathing(time))))];
        foreach ((float x, float y) in new[]
            {
                (0, 1), (0, 2f), (0, 3.8f), (0, 6.2f), (0, -0.9f), (0, -1.9f), (0, -3), (-1.4f, 0), (1.4f, 0), (-2.9f, 0), (2.9f, 0), (-1.4f, 1.4f),
                (1.4f, 1.4f), (-2.7f, 2.7f), (2.7f, 2.7f), (-1.3f, -1.3f), (1.3f, -1.3f)
            })
            ways.Add((new(x, y), Recorder.Walk($"Goes {x} {y}", new(x, y))));
        return new(Direction, Speed, [.. ways]);
    }
    private static MotionMix Low()
    {
        List<(Vector2, AnimationClip)> ways = [(default,
            Recorder.Record("Squats", BreathSeconds, true, static (person, time) => Poser.Pose(person, Bent(Breathing(time), 0.42f))))];
        foreach ((float x, float y) in new[]
            {
                (0, 0.9f), (0, 1.7f), (0, -0.9f), (-1.3f, 0), (1.3f, 0), (-1.2f, 1.2f), (1.2f, 1.2f), (-0.6f, -0.6f), (0.6f, -0.6f)
            })
            ways.Add((new(x, y), Recorder.Walk($"Creeps {x} {y}", new(x, y), static stance => Bent(stance, 0.42f))));
        return new(Direction, Speed, [.. ways]);
    }

    private static AnimationClip Turn(string name, float degrees)
    {
        float cadence = Gait.Cadence(default, degrees);
        return Recorder.Record(name, 1 / cadence, false,
            (person, time) => Poser.Pose(person, Gait.At(default, (time * cadence + Gait.FirstStep) % 1, degrees)));
    }

    private static Stance Breathing(float time)
    {
        Stance stance = Gait.At(default, 0);
        stance[Hold.Chest] += new Vector3(-1.1f * MathF.Sin(time / BreathSeconds * MathF.Tau), 0, 0);
        return stance;
    }

    /// <summary>Lowers the hips into a crouch and leans the torso forward to match.</summary>
    private static Stance Bent(Stance stance, float metres)
    {
        float deep = metres / 0.42f;
        stance[Hold.Hips] += new Vector3(0, -metres, -0.10f * deep);
        stance[Hold.HipsTurn] += new Vector3(20, 0, 0) * deep;
        stance[Hold.Spine] += new Vector3(10, 0, 0) * deep;
        stance[Hold.Neck] += new Vector3(-8, 0, 0) * deep;
        stance[Hold.Head] += new Vector3(-18, 0, 0) * deep;
        stance[Hold.LeftFoot] += new Vector3(-0.03f, 0, 0.14f) * deep;
        stance[Hold.RightFoot] += new Vector3(0.04f, 0, -0.12f) * deep;
        stance[Hold.LeftKnee] += new Vector3(0, 10, 0) * deep;
        stance[Hold.RightKnee] += new Vector3(0, 14, 0) * deep;
        return stance;
    }

    private static Stance Tucked => Gait.At(default, 0).With(
        (Hold.LeftFoot, new(-0.11f, 0.30f, 0.10f)), (Hold.LeftFootTurn, new(22, -4, 0)), (Hold.RightFoot, new(0.12f, 0.17f, -0.16f)),
        (Hold.RightFootTurn, new(40, 5, 0)),
        (Hold.HipsTurn, new(8, 0, 0)), (Hold.LeftHand, new(-0.36f, 1.12f, 0.20f)), (Hold.RightHand, new(0.37f, 1.08f, 0.16f)));
}
