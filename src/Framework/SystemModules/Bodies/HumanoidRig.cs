namespace VantorFPSRuntime.SystemModules;

/// <summary>The ends of a body that can be led to a place.</summary>
public enum BodyGoal { LeftFoot, RightFoot, LeftHand, RightHand }

/// <summary>
/// Knows which bones of a body are which, and corrects them after the animator has posed them: first the look, then the hips, then the limbs,
/// so that hands find what hangs from the chest where it has come to be.
/// </summary>
public class HumanoidRig : Component
{
    /// <summary>Two bones and the end that they carry.</summary>
    /// <param name="pole">Where knee or elbow points, as the body sees it.</param>
    /// <param name="twist">A bone on the lower one that shares the end's twist, so that the skin between them doesn't wring.</param>
    public record struct Limb(Transform upper, Transform lower, Transform end, Vector3 pole, Transform? twist = null);
    private record struct Goal(Vector3 Position, Quaternion Rotation, float PositionWeight, float RotationWeight, Transform? Target);
    private record struct Interest(Vector3 Place, float Weight, float Body, float Head, float Eyes, float Clamp);

    /// <summary>How far a neck, a backbone and the gaze turn to the side, and up and down, in degrees.</summary>
    private static readonly Vector2 Neck = new(70, 40), Back = new(45, 35), Gaze = new(100, 65);

    public Animator animator = null!;
    public Transform hips = null!, chest = null!, head = null!;
    /// <summary>Empty for a face without eye bones.</summary>
    public Transform[] eyes = [];
    /// <summary>In the order of the goals.</summary>
    public Limb[] limbs = [];
    /// <summary>How the chest stands to where one looks: beside it for someone with a long gun.</summary>
    public Quaternion bearing = Quaternion.Identity;
    [NotCloned] private readonly Goal[] goals = new Goal[4];
    [NotCloned] private Interest look;

    /// <summary>In each frame, for each layer: the time to set goals. They hold for this frame only.</summary>
    public event Action<int>? IKPass;

    protected override void OnEnable() => animator.posed += Reach;
    protected override void OnDisable() => animator.posed -= Reach;

    public Vector3 GetIKPosition(BodyGoal goal) => limbs[(int)goal].end.position;
    public Quaternion GetIKRotation(BodyGoal goal) => limbs[(int)goal].end.rotation;
    /// <summary>How high above flat ground the animation has lifted a foot: so high it stays above a slope.</summary>
    /// <param name="ankle">From the sole to the end of the leg.</param>
    public float GetLift(BodyGoal foot, float ankle) => MathF.Max(GetIKPosition(foot).Y - transform.position.Y - ankle, 0);
    public void SetIKPosition(BodyGoal goal, Vector3 place, float weight) =>
        goals[(int)goal] = goals[(int)goal] with { Position = place, PositionWeight = weight, Target = null };
    public void SetIKRotation(BodyGoal goal, Quaternion turn, float weight) =>
        goals[(int)goal] = goals[(int)goal] with { Rotation = turn, RotationWeight = weight, Target = null };
    /// <summary>Leads an end to something that may hang from the body itself.</summary>
    public void SetIKTarget(BodyGoal goal, Transform target, float weight) => goals[(int)goal] = new(default, default, weight, weight, target);

    /// <param name="bodyWeight">How much of it the backbone does.</param>
    /// <param name="clampWeight">1 for no further than people turn, 0 for anywhere.</param>
    public void SetLookAt(Vector3 place, float weight, float bodyWeight = 0, float headWeight = 1, float eyesWeight = 1, float clampWeight = 1) =>
        look = new(place, weight, bodyWeight, headWeight, eyesWeight, clampWeight);

    private void Reach()
    {
        Array.Clear(goals);
        look = default;
        IKPass?.Invoke(0);
        if (look.Weight > 0) Look();
        Sink();
        for (int i = 0; i < limbs.Length; i++)
            if (goals[i].Target is { } target) goals[i] = target.IsAlive() ? goals[i] with { Position = target.position, Rotation = target.rotation } : default;
        for (int i = 0; i < limbs.Length; i++) if (goals[i].PositionWeight > 0) Bend(limbs[i], goals[i]);
        for (int i = 0; i < limbs.Length; i++) if (goals[i].RotationWeight > 0) Twist(limbs[i], goals[i]);
    }

    private static void Twist(Limb limb, Goal goal)
    {
        limb.end.rotation = Quaternion.Slerp(limb.end.rotation, goal.Rotation, goal.RotationWeight);
        if (limb.twist is { } between) between.localRotation = TwoBone.Twist(limb.end.localRotation, Vector3.Normalize(limb.end.localPosition), 0.75f);
    }

    /// <summary>Lets the hips down as far as the leg that must reach deepest is too short.</summary>
    private void Sink()
    {
        float missing = 0;
        for (int i = (int)BodyGoal.LeftFoot; i <= (int)BodyGoal.RightFoot; i++)
        {
            if (goals[i] is not { PositionWeight: > 0, Target: null }) continue;
            (Limb leg, Vector3 foot) = (limbs[i], Vector3.Lerp(limbs[i].end.position, goals[i].Position, goals[i].PositionWeight));
            Vector3 way = leg.upper.position - foot;
            float length = Vector3.Distance(leg.upper.position, leg.lower.position) + Vector3.Distance(leg.lower.position, leg.end.position),
                across = way.X * way.X + way.Z * way.Z;
            missing = MathF.Max(missing, way.Y - MathF.Sqrt(MathF.Max(length * length * 0.985f - across, 0)));
        }
        if (missing > 0) hips.position -= new Vector3(0, missing, 0);
    }

    private void Bend(Limb limb, Goal goal)
    {
        Vector3 root = limb.upper.position, end = Vector3.Lerp(limb.end.position, goal.Position, goal.PositionWeight);
        float upper = Vector3.Distance(root, limb.lower.position), lower = Vector3.Distance(limb.lower.position, limb.end.position);
        Quaternion kept = limb.end.rotation;
        Vector3 joint = TwoBone.Bend(root, ref end, upper, lower, transform.TransformDirection(limb.pole));
        Aim(limb.upper, limb.lower.position - root, joint - root);
        Aim(limb.lower, limb.end.position - limb.lower.position, end - limb.lower.position);
        limb.end.rotation = kept;
    }
    private static void Aim(Transform bone, Vector3 from, Vector3 to)
    {
        Vector3 axis = Vector3.Cross(from, to);
        float angle = MathF.Atan2(axis.Length(), Vector3.Dot(from, to));
        if (axis.Length() > 1e-7f) bone.rotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), angle) * bone.rotation);
    }

    private void Look()
    {
        if (look.Body > 0) Turn(chest, Back, bearing, look.Body);
        if (look.Head > 0) Turn(head, Neck, Quaternion.Identity, look.Head);
        if (look.Eyes > 0) foreach (Transform eye in eyes) Turn(eye, Gaze, Quaternion.Identity, look.Eyes);
    }
    private void Turn(Transform bone, Vector2 widest, Quaternion beside, float weight)
    {
        Vector3 way = transform.InverseTransformDirection(look.Place - head.position);
        float yaw = MathF.Atan2(way.X, way.Z) * Angles.ToDegrees, pitch = -MathF.Atan2(way.Y, MathF.Sqrt(way.X * way.X + way.Z * way.Z)) * Angles.ToDegrees;
        yaw = float.Lerp(yaw, Math.Clamp(yaw, -widest.X, widest.X), look.Clamp);
        pitch = float.Lerp(pitch, Math.Clamp(pitch, -widest.Y, widest.Y), look.Clamp);
        bone.rotation = Quaternion.Slerp(bone.rotation,
            Quaternion.Normalize(transform.rotation * Angles.ToRotation(pitch, yaw, 0) * beside), look.Weight * weight);
    }
}
