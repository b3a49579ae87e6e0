namespace Tolerance.Game.Guns;

/// <summary>
/// Keeps a flashlight's hot spot equally bright near and far. With a fixed intensity and inverse-square falloff it would either burn out a
/// wall a step away or be invisible on a target.
/// </summary>
public sealed class WeaponLight : Component
{
    private const float HotSpot = 7, MinDistance = 1.5f, MaxDistance = 14, FollowRate = 8;
    private static readonly int HitMask = ~(1 << GameLayers.PhysicsShell);

    public Light beam = null!;
    private float distance;

    protected override void OnEnable() => distance = Measure();

    protected override void LateUpdate()
    {
        distance = float.Lerp(distance, Measure(), MathF.Min(FollowRate * Time.deltaTime, 1));
        beam.intensity = HotSpot * distance * distance;
    }

    private float Measure() => Physics.Raycast(transform.position, transform.forward, MaxDistance, out RaycastHit hit, HitMask, TriggerQuery.Ignore)
        ? MathF.Max(hit.distance, MinDistance) : MaxDistance;
}
