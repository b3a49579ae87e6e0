namespace VantorFPSRuntime.SystemModules.HealthModules;

/// <summary>Something that bullets, blasts and blades can hurt.</summary>
public interface IDamageable { void TakeDamage(float amount); }

public interface IHealth
{
    float GetHealth();
    /// <summary>Still, after all it has taken.</summary>
    bool IsAlive();
}
