namespace Tolerance.Content.Guns.Kits;

internal static class M249
{
    public static readonly GunKit Kit = new("M249")
    {
    };
}
