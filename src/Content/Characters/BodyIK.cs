using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Content.Characters;

/// <summary>The upper body's pose parameters while holding a gun.</summary>
public struct GunPose
{
    /// <summary>The barrel's rotation in the character's space.</summary>
    public Quaternion Aim;
    /// <summary>0 with the gun lowered, 1 with the eye behind the sights.</summary>
    public float Raised;
    /// <summary>Degrees by which a lowered barrel points down and to the left.</summary>
    public Vector2 Lowered;
    /// <summary>Additive offset along the gun's axes and rotation in degrees, for recoil and reloads.</summary>
    public Vector3 Offset, Rotation;
    /// <summary>Progress of a blade throw: 0 wound up beside the head, 1 in the follow-through.</summary>
    public float Thrown;
    /// <summary>How much the left hand has let go of the gun.</summary>
    public float Free;
    /// <summary>The free hand's targets in gun space and on the chest; <see cref="Away"/> blends between them.</summary>
    public Vector3 AtGun, AtChest;
    public float Away;
}

/// <summary>Full-body IK: poses the bones from a <see cref="BodyPose"/> and puts the hands on the gun.</summary>
public static class BodyIK
{
    private static readonly Quaternion Level = Quaternion.Identity;

    /// <summary>Poses without a gun.</summary>
    public static void Pose(Person person, in BodyPose stance)
    {
        PoseBody(person, stance, default, null);
        for (var side = 0; side < 2; side++) PoseFreeArm(person, stance, side == 1);
    }

    /// <summary>Poses with a gun in both hands.</summary>
    public static void Pose(Person person, in BodyPose stance, in GunPose pose, ThirdPersonGun gun)
    {
        PoseBody(person, stance, pose, gun);
        var root = person.transform.rotation;
        PlaceGun(person, pose, gun, root);
        // Right hand: on the grip.
        Transform held = gun.transform;
        var rotation = held.rotation;
        var rake = gun.isPistol || gun.isShouldered ? 14f : 8;
        Vector3 thumb = Rotated(new(0.10f, MathF.Cos(rake * Angles.ToRadians), MathF.Sin(rake * Angles.ToRadians)), rotation),
            fingers = Rotated(new(-0.10f, -MathF.Sin(rake * Angles.ToRadians), MathF.Cos(rake * Angles.ToRadians)), rotation);
        if (gun.isBlade) (thumb, fingers) = (Rotated(new(0, 0, 1), rotation), Rotated(new(-0.3f, -1, 0), rotation));
        var palm = Vector3.Cross(fingers, thumb);
        var wrist = held.TransformPoint(gun.hand) - fingers * 0.072f - thumb * 0.024f - palm * 0.026f;
        PoseArm(person, true, wrist, Hand(fingers, thumb, true), 0.10f + 0.25f * pose.Raised * (gun.isShouldered ? 1 : -0.3f));
        Close(person, true, 0.82f, gun.isBlade ? 0.9f : 0.32f, 0.6f);

        var chest = person[Bone.Chest];
        if (gun.isBlade)
        {
            PoseArm(person, false, FromChest(chest, new(-0.13f, 1.30f, 0.30f)), null, 0.2f);
            Close(person, false, 0.7f, 0.7f, 0.5f);
            return;
        }
        // Left hand: around the right one, or under the fore-end.
        if (gun.isPistol)
        {
            thumb = Rotated(Vector3.Normalize(new(-0.25f, 0.75f, 0.62f)), rotation);
            fingers = Rotated(Vector3.Normalize(new(0.42f, -0.50f, 0.76f)), rotation);
            fingers = Vector3.Normalize(fingers - thumb * Vector3.Dot(fingers, thumb));
            palm = Vector3.Cross(thumb, fingers);
            wrist = held.TransformPoint(gun.hand + new Vector3(0, -0.040f, 0.040f)) - fingers * 0.076f - palm * 0.040f;
        }
        else
        {
            thumb = Rotated(Vector3.Normalize(new(-0.80f, 0.30f, 0.52f)), rotation);
            fingers = Rotated(Vector3.Normalize(new(0.50f, 0.06f, 0.86f)), rotation);
            fingers = Vector3.Normalize(fingers - thumb * Vector3.Dot(fingers, thumb));
            palm = Vector3.Cross(thumb, fingers);
            wrist = held.TransformPoint(Vector3.Lerp(gun.near, gun.fore, pose.Raised)) - fingers * 0.070f - palm * 0.022f + thumb * 0.004f;
        }
        if (pose.Free > 0)
        {
            var there = held.TransformPoint(pose.AtGun) - fingers * 0.08f - palm * 0.03f;
            wrist = Vector3.Lerp(wrist, Vector3.Lerp(there, FromChest(chest, pose.AtChest), pose.Away), pose.Free);
        }
        PoseArm(person, false, wrist, Hand(fingers, thumb, false), gun.isPistol ? 0.05f : -0.05f, pose.Free * pose.Away);
        Close(person, false, float.Lerp(gun.isPistol ? 0.85f : 0.62f, 0.5f, pose.Free), float.Lerp(gun.isPistol ? 0.85f : 0.55f, 0.4f, pose.Free), 0.35f);
    }

    private static readonly (Bone Bone, float Girth)[] GroundContacts =
    [
        (Bone.Hips, 0.125f), (Bone.Chest, 0.155f), (Bone.Head, 0.10f), (Bone.LeftUpperArm, 0.075f), (Bone.RightUpperArm, 0.075f), (Bone.LeftLowerArm, 0.055f),
        (Bone.RightLowerArm, 0.055f),
        (Bone.LeftHand, 0.035f), (Bone.RightHand, 0.035f), (Bone.LeftLowerLeg, 0.072f), (Bone.RightLowerLeg, 0.072f), (Bone.LeftFoot, 0.05f),
        (Bone.RightFoot, 0.05f),
    ];

    /// <summary>Lifts a lying body out of the ground plane at the root's height.</summary>
    public static void KeepAboveGround(Person person)
    {
        float ground = person.transform.position.Y, deep = 0;
        foreach (var (bone, radius) in GroundContacts) deep = MathF.Max(deep, ground + radius - person[bone].position.Y);
        if (deep > 0) person[Bone.Hips].position += new Vector3(0, deep, 0);
    }

    // ---- Body and legs ----

    private static void PoseBody(Person person, in BodyPose stance, in GunPose pose, ThirdPersonGun? gun)
    {
        var hips = person[Bone.Hips];
        hips.localPosition = Skeleton.PositionOf(Bone.Hips) + stance[RigControl.Hips];
        hips.localRotation = Angles.ToRotation(stance[RigControl.HipsTurn]);
        person[Bone.Spine].localRotation = Angles.ToRotation(stance[RigControl.Spine]);
        person[Bone.Chest].localRotation = Angles.ToRotation(stance[RigControl.Chest]);
        person[Bone.Neck].localRotation = Angles.ToRotation(stance[RigControl.Neck]);
        person[Bone.Head].localRotation = Angles.ToRotation(stance[RigControl.Head]);
        if (gun != null) TurnToAim(person, pose, gun);
        for (var side = 0; side < 2; side++) PoseLeg(person, stance, side == 1);
    }

    /// <summary>Blades the chest to the aim and points the head along it; the spine takes half of the twist from the hips.</summary>
    private static void TurnToAim(Person person, in GunPose pose, ThirdPersonGun gun)
    {
        var root = person.transform.rotation;
        var aim = Angles.FromRotation(pose.Aim);
        float up = Angles.Delta(0, aim.X), around = Angles.Delta(0, aim.Y), raised = pose.Raised;
        var bladed = gun.isPistol || gun.isBlade ? 4 : 32f;
        Transform spine = person[Bone.Spine], chest = person[Bone.Chest], head = person[Bone.Head], neck = person[Bone.Neck];
        // Keeps some of the walk cycle's chest motion.
        var lean = Angles.ToRotation(up * 0.62f + 8 * raised + 5, around + bladed * float.Lerp(0.3f, 1, raised), 0);
        var own = Angles.FromRotation(Quaternion.Conjugate(root) * chest.rotation);
        var kept = Angles.ToRotation(Angles.Delta(0, own.X) * (1 - 0.3f * raised), 0, Angles.Delta(0, own.Z) * 0.5f);
        var wanted = Quaternion.Normalize(root * lean * kept);
        var below = person[Bone.Hips].rotation;
        spine.rotation = Quaternion.Slerp(below, wanted, 0.5f);
        chest.rotation = wanted;
        var cheek = gun.isShouldered ? raised : 0;
        var look = Quaternion.Normalize(root * Angles.ToRotation(up * float.Lerp(0.7f, 1, raised) + 4 * cheek, around, -11 * cheek));
        neck.rotation = Quaternion.Slerp(chest.rotation, look, 0.45f) * Angles.ToRotation(8 * cheek, 0, 0);
        head.rotation = look;
    }

    private static readonly Vector3 ThighDirection = Vector3.Normalize(Skeleton.Knee - Skeleton.Hip),
        ShinDirection = Vector3.Normalize(Skeleton.Ankle - Skeleton.Knee);
    private static readonly float Thigh = Vector3.Distance(Skeleton.Hip, Skeleton.Knee), Shin = Vector3.Distance(Skeleton.Knee, Skeleton.Ankle);
    private static readonly float UpperArm = Vector3.Distance(Skeleton.Shoulder, Skeleton.Elbow), LowerArm = Vector3.Distance(Skeleton.Elbow, Skeleton.Wrist);

    private static void PoseLeg(Person person, in BodyPose stance, bool right)
    {
        var at = right ? 3 : 0;
        var root = person.transform;
        var end = root.TransformPoint(stance[RigControl.LeftFoot + at]);
        var foot = Quaternion.Normalize(root.rotation * Angles.ToRotation(stance[RigControl.LeftFootTurn + at]));
        Transform upper = person[Bone.LeftUpperLeg.On(right)], lower = person[Bone.LeftLowerLeg.On(right)];
        var hips = person[Bone.Hips].rotation;
        // Knees point between the hips and the toes.
        var toes = Rotated(Vector3.UnitZ, Quaternion.Normalize(root.rotation * Angles.ToRotation(0, stance[RigControl.LeftFootTurn + at].Y, 0)));
        var front = Rotated(Rotated(Vector3.UnitZ, Angles.ToRotation(0, (right ? 1 : -1) * stance[RigControl.LeftKnee + at].Y, 0)), hips);
        var towards = Vector3.Normalize(toes + front * 1.2f + new Vector3(0, 0.05f, 0));
        var from = upper.position;
        var knee = TwoBoneIK.Solve(from, ref end, Thigh, Shin, towards);
        var across = Vector3.Cross(end - from, towards);
        upper.rotation = TwoBoneIK.FromToRotation(Mirrored(ThighDirection, right), Vector3.UnitZ, knee - from, Vector3.Cross(across, knee - from));
        lower.rotation = TwoBoneIK.FromToRotation(Mirrored(ShinDirection, right), Vector3.UnitZ, end - knee, Vector3.Cross(across, end - knee));
        person[Bone.LeftFoot.On(right)].rotation = foot;
        person[Bone.LeftToes.On(right)].localRotation = Angles.ToRotation(stance[RigControl.LeftKnee + at].X, 0, 0);
    }

    // ---- Gun and arms ----

    private static void PlaceGun(Person person, in GunPose pose, ThirdPersonGun gun, Quaternion root)
    {
        Transform chest = person[Bone.Chest], head = person[Bone.Head];
        var aim = Quaternion.Normalize(root * pose.Aim);
        var hangs = Angles.ToRotation(pose.Lowered.X, -pose.Lowered.Y, gun.isShouldered ? 12 : 0);
        var low = Quaternion.Normalize(root * Angles.ToRotation(0, Angles.FromRotation(pose.Aim).Y, 0) * hangs);
        if (gun.isBlade) aim = Quaternion.Normalize(aim * Angles.ToRotation(float.Lerp(-80, 35, pose.Thrown), 0, 0));
        var rotation = Quaternion.Slerp(low, aim, pose.Raised);
        var eye = head.TransformPoint(new Vector3(gun.isShouldered ? 0.031f : 0.012f, Skeleton.EyeHeight, 0.09f) - Skeleton.PositionOf(Bone.Head));
        Vector3 position;
        if (gun.isShouldered)
        {
            // Raised, the butt is in the shoulder pocket; lowered, the grip is in front of the sternum.
            position = Vector3.Lerp(FromChest(chest, new(0.050f, 1.195f, 0.265f)) - Rotated(gun.hand, rotation),
                FromChest(chest, new(0.105f, 1.440f, 0.150f)) - Rotated(gun.butt, rotation), pose.Raised);
            // Cheek weld: moves the sights most of the way to the eye.
            var off = eye - (position + Rotated(gun.sight, rotation));
            off -= Rotated(Vector3.UnitZ, rotation) * Vector3.Dot(off, Rotated(Vector3.UnitZ, rotation));
            position += off * (pose.Raised * 0.8f);
        }
        else
        {
            var ahead = gun.isPistol ? 0.47f : 0.40f;
            var up = eye + Rotated(new Vector3(0, -gun.sight.Y, ahead) - gun.hand with { Y = 0 }, rotation);
            var down = FromChest(chest, gun.isBlade ? new(0.16f, 1.27f, 0.32f) : new(0.02f, 1.20f, 0.36f)) - Rotated(gun.hand, rotation);
            if (gun.isBlade)
            {
                Vector3 drawnBack = FromChest(chest, new(0.31f, 1.60f, 0)), thrust = FromChest(chest, new(0.10f, 1.38f, 0.56f));
                up = Vector3.Lerp(drawnBack, thrust, pose.Thrown) - Rotated(gun.hand, rotation);
            }
            position = Vector3.Lerp(down, up, pose.Raised);
        }
        rotation = Quaternion.Normalize(rotation * Angles.ToRotation(pose.Rotation));
        gun.transform.SetPositionAndRotation(position + Rotated(pose.Offset, rotation), rotation);
    }

    private static void PoseFreeArm(Person person, in BodyPose stance, bool right)
    {
        var at = right ? 3 : 0;
        PoseArm(person, right, FromChest(person[Bone.Chest], stance[RigControl.LeftHand + at]), null, stance[RigControl.LeftElbow + at].X * Angles.ToRadians);
        person[Bone.LeftHand.On(right)].localRotation *= Angles.ToRotation(stance[RigControl.LeftHandTurn + at]);
        var grip = stance[RigControl.LeftElbow + at].Y;
        Close(person, right, grip, grip * 0.8f, grip * 0.5f);
    }

    /// <param name="outwards">How far the elbow is lifted to the side, in radians.</param>
    /// <param name="loose">0 keeps the given hand rotation, 1 aligns it with the forearm.</param>
    private static void PoseArm(Person person, bool right, Vector3 wrist, Quaternion? hand, float outwards, float loose = 0)
    {
        Transform chest = person[Bone.Chest], collar = person[Bone.LeftShoulder.On(right)], upper = person[Bone.LeftUpperArm.On(right)],
            lower = person[Bone.LeftLowerArm.On(right)];
        float side = right ? 1 : -1;
        // The clavicle follows a long reach.
        collar.localRotation = Level;
        var reach = Vector3.Transform(wrist - upper.position, Quaternion.Conjugate(chest.rotation));
        var distance = Interpolation.SmoothStep(0.34f, 0.56f, reach.Length());
        collar.localRotation = Angles.ToRotation(0, -side * (3 + 13 * distance) * Math.Clamp(reach.Z * 2.2f, -0.5f, 1),
            side * (2 + 9 * distance) * Math.Clamp(reach.Y * 2.5f + 0.4f, -0.2f, 1));
        var from = upper.position;
        var (sine, cosine) = MathF.SinCos(0.55f + outwards);
        var towards = Rotated(new(side * sine, -cosine, -0.28f), chest.rotation);
        var elbow = TwoBoneIK.Solve(from, ref wrist, UpperArm, LowerArm, towards);
        var across = Vector3.Cross(elbow - from, wrist - elbow);
        Vector3 restUpper = Mirrored(Skeleton.UpperArmDirection, right), restLower = Mirrored(Skeleton.LowerArmDirection, right),
            restAcross = Vector3.Cross(restUpper, restLower);
        upper.rotation = TwoBoneIK.FromToRotation(restUpper, restAcross, elbow - from, across);
        lower.rotation = TwoBoneIK.FromToRotation(restLower, restAcross, wrist - elbow, across);
        var relaxed = lower.rotation;
        var wanted = hand is { } own ? Quaternion.Slerp(own, relaxed, loose) : relaxed;
        person[Bone.LeftHand.On(right)].rotation = wanted;
        person[Bone.LeftWrist.On(right)].localRotation = TwoBoneIK.Twist(Quaternion.Normalize(Quaternion.Conjugate(lower.rotation) * wanted), restLower, 0.75f);
    }

    /// <summary>A hand's rotation from the directions of its fingers and thumb.</summary>
    private static Quaternion Hand(Vector3 fingers, Vector3 thumb, bool right) =>
        TwoBoneIK.FromToRotation(Mirrored(Skeleton.LowerArmDirection, right), Mirrored(Skeleton.ThumbDirection, right), fingers, thumb);

    /// <summary>Curls the fingers: 0 is the bind pose, 1 a fist.</summary>
    private static void Close(Person person, bool right, float fingers, float index, float thumb)
    {
        Vector3 direction = Mirrored(Skeleton.LowerArmDirection, right), palm = Mirrored(Skeleton.PalmDirection, right),
            side = Mirrored(Skeleton.ThumbDirection, right);
        Vector3 curl = Vector3.Normalize(Vector3.Cross(direction, palm)), over = Vector3.Normalize(Vector3.Cross(side, palm));
        Set(Bone.LeftFingers, curl, 68 * fingers);
        Set(Bone.LeftFingerTips, curl, 72 * fingers);
        Set(Bone.LeftIndex, curl, 62 * index);
        Set(Bone.LeftIndexTip, curl, 66 * index);
        Set(Bone.LeftThumb, over, 34 * thumb);
        Set(Bone.LeftThumbTip, over, 26 * thumb);

        void Set(Bone bone, Vector3 axis, float degrees) =>
            person[bone.On(right)].localRotation = Quaternion.CreateFromAxisAngle(axis, degrees * Angles.ToRadians);
    }

    private static Vector3 FromChest(Transform chest, Vector3 rest) => chest.TransformPoint(rest - Skeleton.PositionOf(Bone.Chest));
    private static Vector3 Rotated(Vector3 v, Quaternion rotation) => Vector3.Transform(v, rotation);
    private static Vector3 Mirrored(Vector3 v, bool right) => right ? v : Skeleton.Mirror(v);
}
