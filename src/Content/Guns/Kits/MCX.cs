namespace Tolerance.Content.Guns.Kits;

internal static class MCX
{
    public static readonly GunKit Kit = new("MCX")
    {
    };
}
