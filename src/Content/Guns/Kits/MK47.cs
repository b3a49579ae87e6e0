namespace Tolerance.Content.Guns.Kits;

internal static class MK47
{
    public static readonly GunKit Kit = new("MK47")
    {
    };
}
