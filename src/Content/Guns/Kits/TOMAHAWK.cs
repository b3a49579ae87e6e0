namespace Tolerance.Content.Guns.Kits;

internal static class TOMAHAWK
{
    public static readonly GunKit Kit = new("TOMAHAWK")
    {
    };
}
