using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Content.Proving;

/// <summary>Ladder IK: each hand and foot stays on its rung until the body has climbed past its reach.</summary>
internal sealed class LadderIK : InverseKinematic
{
    private const float RungSpacing = 0.28f, HandSpeed = 16;
    /// <summary>The rungs' depth in the ladder's local space.</summary>
    private const float Depth = -0.14f;
    /// <summary>Each limb's height above the feet and its sideways offset, in IK goal order.</summary>
    private static readonly (float Above, float Aside)[] Reach = [(0.32f, -0.11f), (0.47f, 0.11f), (1.96f, -0.17f), (1.81f, 0.17f)];

    private LadderClimbSystem climbing = null!;
    private HandsIK hands = null!;
    private readonly Transform[] grips = new Transform[2];
    private readonly float[] feet = new float[2];
    private float rung;

    /// <summary>Adds it to the body of a player who can climb.</summary>
    public static void Add(Person person, LadderClimbSystem climbs)
    {
        var grip = person.sceneObject.AddComponent<LadderIK>();
        (grip.climbing, grip.hands) = (climbs, person.sceneObject.AddComponent<HandsIK>());
        (grip.hands.leftHandSmooth, grip.hands.rightHandSmooth) = (HandSpeed, HandSpeed);
        for (int i = 0; i < 2; i++) grip.grips[i] = new SceneObject("Rung Grip", person.transform).transform;
    }

    protected override void OnCalculateIK(int layer)
    {
        if (climbing.GetLadder() is not { } ladder)
        {
            (hands.leftHandTarget, hands.rightHandTarget) = (null, null);
            return;
        }
        rig.chestOffset = Quaternion.Identity;
        Transform rungs = ladder.transform;
        float height = rungs.InverseTransformPoint(transform.position).Y, top = rungs.InverseTransformPoint(ladder.bounds.Max).Y;
        for (int i = 0; i < 2; i++)
        {
            // Fingers over the rung, thumb under it, palm forward.
            grips[i].SetPositionAndRotation(HandPosition(rungs, MathF.Min(height + Reach[i + 2].Above, top), i + 2),
                Quaternion.Normalize(rungs.rotation * HandRotation(i == 1, Vector3.Normalize(new(0, 0.85f, 0.5f)), new(i == 1 ? -1 : 1, 0, 0))));
            float goal = NearestRung(height + Reach[i].Above, i);
            if (i == 0 && goal != rung) // the feet move almost together
            {
                rung = goal;
                climbing.GetComponent<AudioSource>()?.PlayOneShot(Assets.Load<AudioClip>("Sounds/stepMetal"));
            }
            feet[i] = Tween(feet[i], goal);
            rig.SetIKPosition((IKGoal)i, rungs.TransformPoint(new(Reach[i].Aside, feet[i] + Skeleton.Ankle.Y, Depth - 0.11f)), 1);
        }
        (hands.leftHandTarget, hands.rightHandTarget) = (grips[0], grips[1]);
    }

    /// <summary>Left and right limbs use alternate rungs.</summary>
    private static float NearestRung(float height, int side) => (MathF.Floor((height / RungSpacing - side) / 2) * 2 + side) * RungSpacing;
    private static float Tween(float now, float goal) => MathF.Abs(goal - now) > 1 ? goal : now + (goal - now) * Math.Clamp(12 * Time.deltaTime, 0, 1);
    private static Vector3 HandPosition(Transform rungs, float height, int end) =>
        rungs.TransformPoint(new(Reach[end].Aside, NearestRung(height, end & 1) - 0.05f, Depth - 0.05f));
    /// <summary>The rotation that points a hand's fingers and thumb in these directions.</summary>
    public static Quaternion HandRotation(bool right, Vector3 fingers, Vector3 thumb) =>
        TwoBoneIK.FromToRotation(ForSide(Skeleton.LowerArmDirection, right), ForSide(Skeleton.ThumbDirection, right), fingers, thumb);
    private static Vector3 ForSide(Vector3 direction, bool right) => right ? direction : Skeleton.Mirror(direction);
}
