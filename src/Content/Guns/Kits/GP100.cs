namespace Tolerance.Content.Guns.Kits;

internal static class GP100
{
    public static readonly GunKit Kit = new("GP100")
    {
    };
}
