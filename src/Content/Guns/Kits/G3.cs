namespace Tolerance.Content.Guns.Kits;

internal static class G3
{
    public static readonly GunKit Kit = new("G3")
    {
    };
}
