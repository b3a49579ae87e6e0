namespace Tolerance.Content.Guns.Kits;

internal static class APC
{
    public static readonly GunKit Kit = new("APC")
    {
    };
}
