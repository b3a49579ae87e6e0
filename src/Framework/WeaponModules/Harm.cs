using VantorFPSRuntime.SystemModules.HealthModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>The outcome of a hit. A target that was already dead gives None.</summary>
internal enum Harm { None, Hurt, Killed }

internal static class Harming
{
    public static Harm Take(Transform target, float damage)
    {
        if (target.GetComponent<IDamageable>() is not { } victim) return Harm.None;
        var health = target.GetComponent<IHealth>();
        bool lived = health?.IsAlive() ?? false;
        victim.TakeDamage(damage);
        return health is null ? Harm.None : health.IsAlive() ? Harm.Hurt : lived ? Harm.Killed : Harm.None;
    }

    /// <summary>The hit collider if it is damageable itself, otherwise its rigidbody.</summary>
    public static Transform Whom(Collider struck) =>
        struck.GetComponent<IDamageable>() is null && struck.attachedRigidbody is { } body ? body.transform : struck.transform;
}
