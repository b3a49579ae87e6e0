namespace Tolerance.Content.Guns.Kits;

internal static class CROSSBOW
{
    public static readonly GunKit Kit = new("CROSSBOW")
    {
    };
}
