namespace VantorFPSRuntime.SystemModules;

/// <summary>
/// The ground under a foot. Where its height changes at once, as at an edge or when the probe no longer finds it, the foot takes a moment to follow.
/// </summary>
public struct FootGround
{
    private const float MaxChange = 0.05f, FollowSpeed = 16, WeightSpeed = 8;
    private float last, behind, weight;

    /// <param name="height">Above the body's feet.</param>
    public float Follow(float height)
    {
        if (MathF.Abs(height - last) > MaxChange) behind += last - height;
        last = height;
        behind *= MathF.Exp(-FollowSpeed * Time.deltaTime);
        return height + behind;
    }

    /// <summary>Fades the foot's IK in and out.</summary>
    public float FadeTo(float wanted) => weight += Math.Clamp(wanted - weight, -WeightSpeed * Time.deltaTime, WeightSpeed * Time.deltaTime);
}
