using VantorFPSRuntime.CoreModules.Pattern;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Global weapon modifiers, for cheats and training.</summary>
public static class WeaponUtilities
{
    /// <summary>Multiplies the damage of every bullet, blast and blade.</summary>
    public static float DamageMultiplier = 1;
    public static bool UnlimitedAmmo, UnlimitedClip;

    static WeaponUtilities() => SingletonReset.WhenStartingOver += () => (DamageMultiplier, UnlimitedAmmo, UnlimitedClip) = (1, false, false);
}
