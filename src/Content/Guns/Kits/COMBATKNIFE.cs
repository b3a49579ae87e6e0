namespace Tolerance.Content.Guns.Kits;

internal static class COMBATKNIFE
{
    public static readonly GunKit Kit = new("COMBATKNIFE")
    {
    };
}
