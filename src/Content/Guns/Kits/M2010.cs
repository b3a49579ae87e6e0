namespace Tolerance.Content.Guns.Kits;

internal static class M2010
{
    public static readonly GunKit Kit = new("M2010")
    {
    };
}
