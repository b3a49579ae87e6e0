namespace Tolerance.Content.Guns.Kits;

internal static class MARLIN
{
    public static readonly GunKit Kit = new("MARLIN")
    {
    };
}
