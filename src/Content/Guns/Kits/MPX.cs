namespace Tolerance.Content.Guns.Kits;

internal static class MPX
{
    public static readonly GunKit Kit = new("MPX")
    {
    };
}
