namespace Tolerance.Content.Guns.Kits;

internal static class SCAR
{
    public static readonly GunKit Kit = new("SCAR")
    {
    };
}
