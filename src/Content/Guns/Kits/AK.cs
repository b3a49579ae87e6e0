namespace Tolerance.Content.Guns.Kits;

internal static class AK
{
    public static readonly GunKit Kit = new("AK")
    {
    };
}
