using VantorFPSRuntime.SystemModules.HealthModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>What became of whom a weapon reached. One who was dead already isn't killed again.</summary>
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

    /// <summary>The struck part, if it can be hurt by itself, or else the whole body.</summary>
    public static Transform Whom(Collider struck) =>
        struck.GetComponent<IDamageable>() is null && struck.attachedRigidbody is { } body ? body.transform : struck.transform;
}
