namespace Tolerance.Content.Guns.Kits;

internal static class SVD
{
    public static readonly GunKit Kit = new("SVD")
    {
    };
}
