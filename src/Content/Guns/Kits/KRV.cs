namespace Tolerance.Content.Guns.Kits;

internal static class KRV
{
    public static readonly GunKit Kit = new("KRV")
    {
    };
}
