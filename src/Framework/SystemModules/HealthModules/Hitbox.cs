namespace VantorFPSRuntime.SystemModules.HealthModules;

public interface IHitbox { HealthComponent? GetTargetHealth(); }

/// <summary>A part of a body. Its armour takes what it can; the rest goes on to the whole.</summary>
public class Hitbox : Component, IHitbox, IHealth, IDamageable
{
    public HealthComponent? targetHealth;
    /// <summary>Added to each harm once there is no armour.</summary>
    public float multiplier;
    /// <summary>How much the armour still stands. Less than nothing lets nothing through.</summary>
    public float protection = 25;

    public virtual HealthComponent? GetTargetHealth() => targetHealth;
    public void Initialize(HealthComponent? value) => targetHealth = value;
    public float GetMultiplier() => multiplier;
    public void SetMultiplier(float value) => multiplier = value;
    public float GetProtection() => protection;
    public void SetProtection(float value) => protection = value;

    public virtual float GetHealth() => Life.IsAlive(targetHealth) ? targetHealth!.GetHealth() : 0;
    public virtual bool IsAlive() => targetHealth is { } whole && Life.IsAlive(whole) && whole.IsAlive();

    public virtual void TakeDamage(float amount)
    {
        if (!Life.IsAlive(targetHealth)) return;
        float harm = MathF.Abs(amount);
        if (protection > 0)
        {
            float left = protection - harm;
            protection = MathF.Max(left, 0);
            targetHealth!.TakeDamage(MathF.Max(-left, 0));
        }
        else if (protection == 0) targetHealth!.TakeDamage(harm + multiplier);
    }
}
