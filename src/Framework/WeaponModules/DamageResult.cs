using VantorFPSRuntime.SystemModules.HealthModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>The outcome of a hit. A target that was already dead gives None.</summary>
internal enum DamageResult { None, Hurt, Killed }

internal static class DamageUtility
{
    public static DamageResult Apply(Transform target, float damage)
    {
        if (target.GetComponent<IDamageable>() is not { } victim) return DamageResult.None;
        var health = target.GetComponent<IHealth>();
        bool lived = health?.IsAlive() ?? false;
        victim.TakeDamage(damage);
        return health is null ? DamageResult.None : health.IsAlive() ? DamageResult.Hurt : lived ? DamageResult.Killed : DamageResult.None;
    }

    /// <summary>The hit collider if it is damageable itself, otherwise its rigidbody.</summary>
    public static Transform TargetOf(Collider struck) =>
        struck.GetComponent<IDamageable>() is null && struck.attachedRigidbody is { } body ? body.transform : struck.transform;
}
