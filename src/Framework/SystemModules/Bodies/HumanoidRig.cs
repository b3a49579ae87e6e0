namespace VantorFPSRuntime.SystemModules;

/// <summary>The limb ends that IK can position.</summary>
public enum IKGoal { LeftFoot, RightFoot, LeftHand, RightHand }

/// <summary>
/// Maps a humanoid's bones and applies IK after the animator has posed them: look-at first, then the hips, then the limbs, so that hand targets attached to the
/// chest are already in their final position.
/// </summary>
public class HumanoidRig : Component
{
    /// <summary>A two-bone chain and its end effector.</summary>
    /// <param name="pole">The direction of the knee or elbow, in the rig's local space; zero to bend it as animated.</param>
    /// <param name="twist">A twist bone on the lower bone that takes part of the end's twist, so that the skin doesn't collapse.</param>
    public record struct Limb(Transform upper, Transform lower, Transform end, Vector3 pole, Transform? twist = null);
    private record struct Goal(Vector3 Position, Quaternion Rotation, float PositionWeight, float RotationWeight, Transform? Target);
    private record struct LookAtGoal(Vector3 Position, float Weight, float Body, float Head, float Eyes, float Clamp);

    /// <summary>Yaw and pitch limits of the neck, spine and eyes, in degrees.</summary>
    private static readonly Vector2 NeckLimits = new(70, 40), SpineLimits = new(45, 35), EyeLimits = new(100, 65);

    public Animator animator = null!;
    public Transform hips = null!, chest = null!, head = null!;
    /// <summary>Empty for a face without eye bones.</summary>
    public Transform[] eyes = [];
    /// <summary>Indexed by <see cref="IKGoal"/>.</summary>
    public Limb[] limbs = [];
    /// <summary>Rotation of the chest relative to the look direction, such as a bladed rifle stance.</summary>
    public Quaternion chestOffset = Quaternion.Identity;
    [NotCloned] private readonly Goal[] goals = new Goal[4];
    [NotCloned] private LookAtGoal look;

    /// <summary>Raised every frame for listeners to set goals, which last for that frame only.</summary>
    public event Action<int>? IKPass;

    protected override void OnEnable() => animator.posed += Solve;
    protected override void OnDisable() => animator.posed -= Solve;

    public Vector3 GetIKPosition(IKGoal goal) => limbs[(int)goal].end.position;
    public Quaternion GetIKRotation(IKGoal goal) => limbs[(int)goal].end.rotation;
    /// <summary>How far the animation has lifted a foot above flat ground; it keeps that clearance on a slope.</summary>
    /// <param name="ankle">Height of the ankle above the sole.</param>
    public float GetLift(IKGoal foot, float ankle) => MathF.Max(GetIKPosition(foot).Y - transform.position.Y - ankle, 0);
    public void SetIKPosition(IKGoal goal, Vector3 position, float weight) =>
        goals[(int)goal] = goals[(int)goal] with { Position = position, PositionWeight = weight, Target = null };
    public void SetIKRotation(IKGoal goal, Quaternion rotation, float weight) =>
        goals[(int)goal] = goals[(int)goal] with { Rotation = rotation, RotationWeight = weight, Target = null };
    /// <summary>Sets a transform as the goal. It is read after the look-at, so it may be attached to the body.</summary>
    public void SetIKTarget(IKGoal goal, Transform target, float weight) => goals[(int)goal] = new(default, default, weight, weight, target);

    /// <param name="bodyWeight">The spine's weight.</param>
    /// <param name="clampWeight">1 applies the joint limits fully, 0 ignores them.</param>
    public void SetLookAt(Vector3 position, float weight, float bodyWeight = 0, float headWeight = 1, float eyesWeight = 1, float clampWeight = 1) =>
        look = new(position, weight, bodyWeight, headWeight, eyesWeight, clampWeight);

    private void Solve()
    {
        Array.Clear(goals);
        look = default;
        IKPass?.Invoke(0);
        if (look.Weight > 0) SolveLookAt();
        LowerHips();
        for (int i = 0; i < limbs.Length; i++)
            if (goals[i].Target is { } target) goals[i] = target.IsAlive() ? goals[i] with { Position = target.position, Rotation = target.rotation } : default;
        for (int i = 0; i < limbs.Length; i++) if (goals[i].PositionWeight > 0) SolveLimb(limbs[i], goals[i]);
        for (int i = 0; i < limbs.Length; i++) if (goals[i].RotationWeight > 0) Twist(limbs[i], goals[i]);
    }

    private static void Twist(Limb limb, Goal goal)
    {
        limb.end.rotation = Quaternion.Slerp(limb.end.rotation, goal.Rotation, goal.RotationWeight);
        if (limb.twist is { } between) between.localRotation = TwoBoneIK.Twist(limb.end.localRotation, Vector3.Normalize(limb.end.localPosition), 0.75f);
    }

    /// <summary>Lowers the hips until both legs can reach their goals.</summary>
    private void LowerHips()
    {
        float missing = 0;
        for (int i = (int)IKGoal.LeftFoot; i <= (int)IKGoal.RightFoot; i++)
        {
            if (goals[i] is not { PositionWeight: > 0, Target: null }) continue;
            (Limb leg, Vector3 foot) = (limbs[i], Vector3.Lerp(limbs[i].end.position, goals[i].Position, goals[i].PositionWeight));
            Vector3 toHip = leg.upper.position - foot;
            float length = Vector3.Distance(leg.upper.position, leg.lower.position) + Vector3.Distance(leg.lower.position, leg.end.position),
                across = toHip.X * toHip.X + toHip.Z * toHip.Z;
            missing = MathF.Max(missing, toHip.Y - MathF.Sqrt(MathF.Max(length * length * 0.985f - across, 0)));
        }
        if (missing > 0) hips.position -= new Vector3(0, missing, 0);
    }

    private void SolveLimb(Limb limb, Goal goal)
    {
        Vector3 root = limb.upper.position, end = Vector3.Lerp(limb.end.position, goal.Position, goal.PositionWeight);
        float upper = Vector3.Distance(root, limb.lower.position), lower = Vector3.Distance(limb.lower.position, limb.end.position);
        Quaternion kept = limb.end.rotation;
        Vector3 pole = limb.pole == default ? limb.lower.position - (root + limb.end.position) / 2 : transform.TransformDirection(limb.pole);
        Vector3 joint = TwoBoneIK.Solve(root, ref end, upper, lower, pole);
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

    private void SolveLookAt()
    {
        if (look.Body > 0) TurnTowardsTarget(chest, SpineLimits, chestOffset, look.Body);
        if (look.Head > 0) TurnTowardsTarget(head, NeckLimits, Quaternion.Identity, look.Head);
        if (look.Eyes > 0) foreach (Transform eye in eyes) TurnTowardsTarget(eye, EyeLimits, Quaternion.Identity, look.Eyes);
    }
    private void TurnTowardsTarget(Transform bone, Vector2 limits, Quaternion offset, float weight)
    {
        Vector3 direction = transform.InverseTransformDirection(look.Position - head.position);
        float yaw = MathF.Atan2(direction.X, direction.Z) * Angles.ToDegrees,
            pitch = -MathF.Atan2(direction.Y, MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z)) * Angles.ToDegrees;
        yaw = float.Lerp(yaw, Math.Clamp(yaw, -limits.X, limits.X), look.Clamp);
        pitch = float.Lerp(pitch, Math.Clamp(pitch, -limits.Y, limits.Y), look.Clamp);
        bone.rotation = Quaternion.Slerp(bone.rotation,
            Quaternion.Normalize(transform.rotation * Angles.ToRotation(pitch, yaw, 0) * offset), look.Weight * weight);
    }
}
