using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns;

/// <summary>
/// Gun-specific iron sights. A rear sight mounts at IRON_SIGHT and adds its front sight at "frontSight"; "line" is the height of the sight line above each
/// socket.
/// </summary>
internal static class OpenSights
{
    /// <summary>A tangent leaf sight, hinged in front, with its notch at x = 0.</summary>
    public static void Leaf(this Part p, float line)
    {
        const float length = 50;
        p.Plate(Parkerised, Poly($"0,{line - 7} 0,{line - 3.6f} 10,{line - 3.6f} {length},1 {length},-3 6,{line - 8}"), 12, 0.5f);
        var notch = Poly($"-1.2,{line - 2.4f}:1 1.2,{line - 2.4f}:1 1.6,{line + 1} -1.6,{line + 1}");
        p.Slab(Parkerised, Rect(-7, line - 7, 14, 7, 1) - notch, -1.4f, 1.6f, 0.3f, Face.Front);
        p.At(length * 0.5f, line * 0.5f, 0, () =>
        {
            p.Plate(Parkerised, Rect(-4, -4.5f, 8, 8, 1.4f), 18, 0.8f);
            p.Slab(Hardware, Fittings.Knurled(3.6f, 14), 8.5f, 11.5f, 0.5f);
        });
        for (var i = 0; i < 6; i++)
            p.At(12 + i * 5.5f, line - 3.6f - i * 5.5f * (line - 4) / length, 0, () => p.Slab(White, Rect(-0.3f, -4, 0.6f, 2.6f), 0, 0.9f, 0, Face.Top));
        p.Socket("aim", 0, line - 0.3f);
    }

    /// <summary>Adds the sockets of an aperture sight, which has a short eye relief.</summary>
    public static void Peep(this Part p, float x, float y)
    {
        p.Socket("aim", x, y);
        p.Socket("peep", x, y);
    }

    /// <summary>A ghost ring on a base.</summary>
    public static void GhostRing(this Part p, float line, float foot = 0)
    {
        p.Plate(Parkerised, Poly($"-9,{foot}:1 11,{foot}:1 5,{line - 7}:4 -3,{line - 7}:3"), 15, 0.8f);
        p.Slab(Parkerised, Circle(0, line, 8.6f) - Circle(0, line, 4.6f), -2, 2, 0.9f, Face.Front);
        p.Knob(Hardware, 1, foot + 5, 7, 3.4f, 4.5f, 90);
        p.Peep(-2, line);
    }

    /// <summary>A plain notch between two ears.</summary>
    public static void Notch(this Part p, float line, float halfWidth = 8, float gap = 1.5f)
    {
        p.Slab(Parkerised, Rect(-halfWidth, -2, halfWidth * 2, line + 2, 1) - Rect(-gap, line - 3, gap * 2, 4), -1.6f, 1.6f, 0.4f, Face.Front);
        p.Socket("aim", -1.6f, line - 0.4f);
    }

    /// <summary>A tilted diopter drum with an aperture for each range.</summary>
    public static void DrumSight(this Part p, float line)
    {
        p.Plate(Parkerised, Poly($"-13,-3:1 15,-3:1 15,3:2 10,{line - 6}:2 -9,{line - 9}:2 -13,3:2"), 18, 1.2f);
        p.At(0, line, 0, () =>
        {
            Shape near = Circle(8, 0, 6), far = Circle(8, 0, 5.6f), unused = Circle(8, 0, 4.2f); // the one in use is wide, or the drum hides the target
            p.At(0, -8, 0, () => p.Wrap(Parkerised, Circle(0, 0, 10.5f, 32), 15, 2.4f, 0.7f, (90, far), (270, near), (0, unused), (180, unused)), turn: 90);
            p.Slab(Hardware, Fittings.Knurled(9.4f, 18), 6, 7.9f, 0.8f, Face.Top);
            p.Peep(-10, 0);
        });
    }

    /// <summary>The front post inside a ring, which is open above when "ears" is set.</summary>
    public static void HoodedPost(this Part p, float line, bool ears = false, float radius = 9.5f) => p.Companion("frontSight", front =>
    {
        var ring = Circle(0, line - 1, radius) - Circle(0, line - 1, radius - 2);
        if (ears) ring -= Poly($"0,{line - 1} {-radius},{line + radius * 1.2f} {radius},{line + radius * 1.2f}");
        front.Slab(Parkerised, ring + (Rect(-4.5f, -2, 9, line - radius + 3) - Circle(0, line - 1, radius - 1)), -6, 6, 0.7f, Face.Front);
        front.Slab(Hardware, Circle(0, 0, 1.2f, 10), 0, line, 0.3f, Face.Top);
    });
}
