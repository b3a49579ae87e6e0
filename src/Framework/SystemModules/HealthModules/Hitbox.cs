namespace VantorFPSRuntime.SystemModules.HealthModules;

public interface IHitbox { HealthComponent? GetTargetHealth(); }

/// <summary>A body part. Its armour absorbs damage first; the rest is passed to the owner's health.</summary>
public class Hitbox : Component, IHitbox, IHealth, IDamageable
{
    public HealthComponent? targetHealth;
    /// <summary>Added to (not multiplied with) each hit once the armour is gone.</summary>
    public float multiplier;
    /// <summary>Remaining armour. A negative value blocks all damage.</summary>
    public float protection = 25;

    protected override void OnEnable() => enabled = targetHealth is not null;

    public virtual HealthComponent? GetTargetHealth() => targetHealth;
    public void Initialize(HealthComponent? value) => targetHealth = value;

    public virtual float GetHealth() => LifetimeExtensions.IsAlive(targetHealth) ? targetHealth!.GetHealth() : 0;
    public virtual bool IsAlive() => targetHealth is { } whole && LifetimeExtensions.IsAlive(whole) && whole.IsAlive();

    public virtual void TakeDamage(float amount)
    {
        if (!LifetimeExtensions.IsAlive(targetHealth)) return;
        float damage = MathF.Abs(amount);
        if (protection > 0)
        {
            float left = protection - damage;
            protection = MathF.Max(left, 0);
            targetHealth!.TakeDamage(MathF.Max(-left, 0));
        }
        else if (protection == 0) targetHealth!.TakeDamage(damage + multiplier);
    }

    public float GetMultiplier() => multiplier;
    public void SetMultiplier(float value) => multiplier = value;
    public float GetProtection() => protection;
    public void SetProtection(float value) => protection = value;
}
