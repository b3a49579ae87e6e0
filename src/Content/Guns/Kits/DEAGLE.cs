namespace Tolerance.Content.Guns.Kits;

internal static class DEAGLE
{
    public static readonly GunKit Kit = new("DEAGLE")
    {
    };
}
