namespace Tolerance.Content.Guns.Kits;

internal static class TEC9
{
    public static readonly GunKit Kit = new("TEC9")
    {
    };
}
