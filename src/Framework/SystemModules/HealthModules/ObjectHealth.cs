/*
 * Keeps an object's hit points and turns changes to them into death and revival. Damage and
 * healing both go through SetHealth, which clamps the value and compares the state before and
 * after. The virtual OnDead and OnRevive run before the matching events, so a subclass acts before
 * the listeners do.
 */
namespace VantorFPSRuntime.SystemModules.HealthModules;

public interface IDeathEvent { void OnDead(); void OnRevive(); }

public abstract class HealthComponent : Component, IHealth, IDamageable
{
    public abstract float GetHealth();
    public abstract void TakeDamage(float amount);
    public abstract bool IsAlive();
}

/// <summary>Hit points of an object, which is destroyed when they run out.</summary>
public class ObjectHealth : HealthComponent
{
    public class OnTakeDamageEvent : SceneEvent<int>;
    public class OnWakeUpTimerEvent : SceneEvent<float>;

    public float health = 100, minHealth, maxHealth = 100;

    /// <summary>Raised for each hit with the unclamped amount.</summary>
    public event Action<float>? OnTakeDamageCallback;
    public event Action? OnDeadCallback, OnReviveCallback;

    public override float GetHealth() => health;
    public override bool IsAlive() => health > 0;
    public float GetMinHealth() => minHealth;
    public void SetMinHealth(float value) => minHealth = MathF.Max(value, 0);
    public float GetMaxHealth() => maxHealth;
    /// <summary>
    /// Doesn't touch the current health, which is clamped to the new limit at the next SetHealth.
    /// </summary>
    public void SetMaxHealth(float value) => maxHealth = value;

    /// <summary>
    /// Health is updated first, so listeners of the damage event already see the new value, and a
    /// death is handled before they hear of the hit.
    /// </summary>
    public override void TakeDamage(float amount)
    {
        SetHealth(health - amount);
        OnTakeDamageCallback?.Invoke(amount);
    }
    public virtual void ApplyHealth(float amount) => SetHealth(health + MathF.Abs(amount));

    public void SetHealth(float value)
    {
        bool lived = IsAlive();
        // With the default limits, 30 health less 50 damage gives -20, stored as 0, which is dead.
        // With a minHealth of 10 it would stop at 10 and stay alive.
        health = value < minHealth ? minHealth : MathF.Min(value, maxHealth);
        // Every further hit on a dead body is a death again: it restarts the respawn countdown.
        if (!IsAlive()) Internal_OnDead(); else if (!lived) Internal_OnRevive();
    }

    public void Internal_OnDead()
    {
        OnDead();
        OnDeadCallback?.Invoke();
    }
    public void Internal_OnRevive()
    {
        OnRevive();
        OnReviveCallback?.Invoke();
    }
    protected virtual void OnDead() => SceneObject.Destroy(sceneObject);
    protected virtual void OnRevive() { }
}
