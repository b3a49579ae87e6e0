namespace Tolerance.Content.Guns.Kits;

internal static class MP5
{
    public static readonly GunKit Kit = new("MP5")
    {
    };
}
