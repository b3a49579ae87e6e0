using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>
/// Keeps a flashlight's hot spot equally bright near and far. With a fixed intensity and inverse-square falloff it would either burn out a
/// wall a step away or be invisible on a target.
/// </summary>
public sealed class WeaponLight : Component
{
    private const float HotSpot = 4, MinDistance = 1.5f, MaxDistance = 14;
    /// <summary>How fast it follows, per second: quickly to what is nearer, or a post that passes by would burn out.</summary>
    private const float NearerRate = 40, FartherRate = 8;
    /// <summary>The hot spot's radius at a distance of one metre, and the number of rays around it.</summary>
    private const float HotSpotRadius = 0.1f;
    private const int Rays = 8;
    private const float BenchDistance = 3;
    private static readonly int HitMask = ~(1 << GameLayers.PhysicsShell);

    public Light beam = null!;
    private float distance;

    protected override void OnEnable() => distance = Measure();

    protected override void LateUpdate()
    {
        float measured = Measure();
        distance = float.Lerp(distance, measured, MathF.Min((measured < distance ? NearerRate : FartherRate) * Time.deltaTime, 1));
        beam.intensity = HotSpot * distance * distance;
    }

    /// <summary>
    /// Between the distance in the middle and that of the nearest thing in the hot spot: a target beside the middle must not burn out, and what
    /// lies behind it stays lit. The player's own bench only counts in the middle.
    /// </summary>
    private float Measure()
    {
        float middle = MathF.Max(Reach(transform.forward), MinDistance), nearest = middle;
        for (int i = 0; i < Rays; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * i / Rays);
            float reach = Reach(Vector3.Normalize(transform.forward + HotSpotRadius * (cos * transform.right + sin * transform.up)));
            if (reach > BenchDistance) nearest = MathF.Min(nearest, reach);
        }
        return MathF.Sqrt(middle * nearest);
    }

    private float Reach(Vector3 direction) =>
        Physics.Raycast(transform.position, direction, MaxDistance, out RaycastHit hit, HitMask, TriggerQuery.Ignore) ? hit.distance : MaxDistance;
}
