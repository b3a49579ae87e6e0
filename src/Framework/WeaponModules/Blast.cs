using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Helpers shared by all explosions.</summary>
internal static class Blast
{
    private static Collider[] found = new Collider[256];

    /// <summary>The colliders within the radius, nearest first. Valid until the next call.</summary>
    public static ReadOnlySpan<Collider> Overlap(Component source, float radius, int layers)
    {
        int count, kept = 0;
        while ((count = Physics.OverlapSphere(source.transform.position, radius, found, layers, TriggerQuery.Ignore)) == found.Length)
            Array.Resize(ref found, count * 2);
        for (int i = 0; i < count; i++) if (found[i].sceneObject != source.sceneObject) found[kept++] = found[i];
        Vector3 center = source.transform.position;
        found.AsSpan(0, kept).Sort((one, other) => Vector3.DistanceSquared(center, one.transform.position)
            .CompareTo(Vector3.DistanceSquared(center, other.transform.position)));
        return found.AsSpan(0, kept);
    }

    /// <summary>What takes the damage: a body as a whole, once, and not each of its hit zones.</summary>
    public static Transform VictimOf(Collider reached) =>
        (reached.GetComponent<IHitbox>()?.GetTargetHealth() ?? reached.GetComponent<IBlastTarget>()?.victim ?? reached).transform;

    public static void ShakePlayer(Collider reached, DistanceSettings band)
    {
        if (reached.sceneObject.tag == TNC.Player) CameraShaker.Shake(new PerlinShake(band.GetShakeSettings()));
    }

    /// <summary>Whether an effect or any of its children, such as smoke, is still playing.</summary>
    public static bool IsPlaying(ParticleSystem? effect) => effect is not null && (effect.isPlaying || IsAnyChildPlaying(effect.transform));
    private static bool IsAnyChildPlaying(Transform node)
    {
        foreach (Transform child in node.Children)
            if (child.GetComponent<ParticleSystem>() is { isPlaying: true } || IsAnyChildPlaying(child)) return true;
        return false;
    }
}
