namespace VantorFPSRuntime.SystemModules.HealthModules;

/// <summary>Can take damage from bullets, explosions and melee.</summary>
public interface IDamageable { void TakeDamage(float amount); }

public interface IHealth
{
    float GetHealth();
    bool IsAlive();
}
