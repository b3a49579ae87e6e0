namespace Tolerance.Content.Guns.Kits;

internal static class MB590
{
    public static readonly GunKit Kit = new("MB590")
    {
    };
}
