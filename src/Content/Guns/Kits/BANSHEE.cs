namespace Tolerance.Content.Guns.Kits;

internal static class BANSHEE
{
    public static readonly GunKit Kit = new("BANSHEE")
    {
    };
}
