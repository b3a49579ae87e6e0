using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>What hangs under the handguard: the socket is the rail's lower face, the middle of the clamp.</summary>
internal static class Foregrips
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["FORE_STUB"] = p => Upright(p, 52),
        ["FORE_VERTICAL"] = p => Upright(p, 92),
    };

    private static void Upright(Part p, float length)
    {
        p.Slab(Polymer, Poly("-14,6:1 14,6:1 14,-2 10,-6:3 -10,-6:3 -14,-2"), -20, 20, 1.4f, Face.Front);
        p.Loft(Stippled, 4, new Ring(0, -4, 0, 17, 14, 2.4f), new Ring(0, -16, 0, 14.5f, 13.5f), new Ring(-1, -length * 0.55f, 0, 16, 14.5f), new Ring(-1, -length + 8, 0, 14.5f, 13.8f), new Ring(-1, -length, 0, 16.5f, 15));
    }
}
