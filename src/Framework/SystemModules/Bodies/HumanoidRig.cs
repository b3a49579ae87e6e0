namespace VantorFPSRuntime.SystemModules;

/// <summary>The ends of a body that can be led to a place.</summary>
public enum BodyGoal { LeftFoot, RightFoot, LeftHand, RightHand }

/// <summary>Knows which bones of a body are which, and bends its limbs after the animator has posed them: to the goals and the look that others set.</summary>
public class HumanoidRig : Component
{
    /// <summary>Two bones and the end that they carry.</summary>
    /// <param name="pole">Where knee or elbow points, as the body sees it.</param>
    public record struct Limb(Transform upper, Transform lower, Transform end, Vector3 pole);
    private record struct Goal(Vector3 Position, Quaternion Rotation, float PositionWeight, float RotationWeight);

    public Animator animator = null!;
    public Transform hips = null!, head = null!;
    /// <summary>In the order of the goals.</summary>
    public Limb[] limbs = [];
    [NotCloned] private readonly Goal[] goals = new Goal[4];
    [NotCloned] private (Vector3 Place, float Weight) look;

    /// <summary>In each frame, for each layer: the time to set goals. They hold for this frame only.</summary>
    public event Action<int>? IKPass;

    protected override void OnEnable() => animator.posed += Reach;
    protected override void OnDisable() => animator.posed -= Reach;

    public Vector3 GetIKPosition(BodyGoal goal) => limbs[(int)goal].end.position;
    public Quaternion GetIKRotation(BodyGoal goal) => limbs[(int)goal].end.rotation;
    public void SetIKPosition(BodyGoal goal, Vector3 place, float weight) => goals[(int)goal] = goals[(int)goal] with { Position = place, PositionWeight = weight };
    public void SetIKRotation(BodyGoal goal, Quaternion turn, float weight) => goals[(int)goal] = goals[(int)goal] with { Rotation = turn, RotationWeight = weight };
    public void SetLookAt(Vector3 place, float weight) => look = (place, weight);

    private void Reach()
    {
        Array.Clear(goals);
        look = default;
        IKPass?.Invoke(0);
        for (int i = 0; i < limbs.Length; i++) if (goals[i].PositionWeight > 0) Bend(limbs[i], goals[i]);
        for (int i = 0; i < limbs.Length; i++) if (goals[i].RotationWeight > 0) limbs[i].end.rotation = Quaternion.Slerp(limbs[i].end.rotation, goals[i].Rotation, goals[i].RotationWeight);
        if (look.Weight > 0) Look();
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

    /// <summary>No further than a neck turns.</summary>
    private void Look()
    {
        const float widest = 70;
        Vector3 way = transform.InverseTransformDirection(look.Place - head.position);
        float yaw = Math.Clamp(MathF.Atan2(way.X, way.Z) * Angles.ToDegrees, -widest, widest), pitch = Math.Clamp(-MathF.Atan2(way.Y, MathF.Sqrt(way.X * way.X + way.Z * way.Z)) * Angles.ToDegrees, -40, 40);
        head.rotation = Quaternion.Slerp(head.rotation, Quaternion.Normalize(transform.rotation * Angles.ToRotation(pitch, yaw, 0)), look.Weight);
    }
}
