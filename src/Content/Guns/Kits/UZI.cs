namespace Tolerance.Content.Guns.Kits;

internal static class UZI
{
    public static readonly GunKit Kit = new("UZI")
    {
    };
}
