namespace Tolerance.Content.Guns.Kits;

internal static class GLOCK
{
    public static readonly GunKit Kit = new("GLOCK")
    {
    };
}
