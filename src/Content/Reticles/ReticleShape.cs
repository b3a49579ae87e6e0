using System.Globalization;
using System.Numerics;
using Tolerance.Content.Finishes;

namespace Tolerance.Content.Reticles;

/// <summary>
/// A vector reticle: discs, rings, arcs, lines and polygons in the square from -1,-1 to 1,1, y up. It is evaluated as a signed distance field, so it rasterises
/// sharply at any size.
/// </summary>
public sealed class ReticleShape
{
    private readonly List<Func<Vector2, float>> strokes = [];

    /// <summary>
    /// Reads steps separated by ";": "dot x,y r", "ring x,y r w", "arc x,y r w a b" in degrees clockwise from the top,
    /// "line x,y x,y w", "poly w x,y x,y ..." (filled when w is 0), "none". "*n" at the end repeats a step around the middle,
    /// "|" adds its mirror image.
    /// </summary>
    public static ReticleShape Parse(string text)
    {
        var drawing = new ReticleShape();
        foreach (string step in text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            try { drawing.Add(step.Split(' ', StringSplitOptions.RemoveEmptyEntries)); }
            catch (Exception e) when (e is FormatException or IndexOutOfRangeException) { throw new FormatException($"\"{step}\" is not a valid reticle stroke",
                e); }
        }
        return drawing;
    }

    /// <summary>Signed distance to the nearest stroke; negative inside.</summary>
    public float Distance(Vector2 at)
    {
        float nearest = 4;
        foreach (Func<Vector2, float> stroke in strokes) nearest = MathF.Min(nearest, stroke(at));
        return nearest;
    }

    private void Add(string[] words)
    {
        string last = words[^1];
        bool mirrored = last == "|";
        int copies = last[0] == '*' ? int.Parse(last[1..], CultureInfo.InvariantCulture) : 1;
        if (mirrored || copies > 1) words = words[..^1];
        if (Shape(words) is not { } shape) return;
        strokes.Add(shape);
        if (mirrored) strokes.Add(at => shape(new(-at.X, at.Y)));
        for (int i = 1; i < copies; i++)
        {
            float turn = (float)i / copies;
            strokes.Add(at => shape(at.Rotated(turn)));
        }
    }

    private static Func<Vector2, float>? Shape(string[] words)
    {
        switch (words[0])
        {
            case "none": return null;
            case "dot":
            {
                Vector2 middle = Point(words[1]);
                float radius = Number(words[2]);
                return at => Sdf2D.Disc(at - middle, radius);
            }
            case "ring":
            {
                Vector2 middle = Point(words[1]);
                float radius = Number(words[2]), half = Number(words[3]) / 2;
                return at => MathF.Abs(Sdf2D.Disc(at - middle, radius)) - half;
            }
            case "arc": return Arc(Point(words[1]), Number(words[2]), Number(words[3]) / 2, Number(words[4]) / 360, Number(words[5]) / 360);
            case "line": return Line(Point(words[1]), Point(words[2]), Number(words[3]) / 2);
            case "poly":
            {
                float half = Number(words[1]) / 2;
                Vector2[] vertices = [.. words.Skip(2).Select(Point)];
                return half > 0 ? at => Sdf2D.Path(at, half, vertices) : at => Filled(at, vertices);
            }
            default: throw new FormatException($"No such stroke: {words[0]}");
        }
    }

    /// <summary>A line with flat ends.</summary>
    private static Func<Vector2, float> Line(Vector2 from, Vector2 to, float half)
    {
        Vector2 middle = (from + to) / 2, along = Vector2.Normalize(to - from);
        var size = new Vector2((to - from).Length() / 2, half);
        return at => Sdf2D.Box(new(Vector2.Dot(at - middle, along), Vector2.Dot(at - middle, new(-along.Y, along.X))), size);
    }

    private static Func<Vector2, float> Arc(Vector2 middle, float radius, float half, float from, float to)
    {
        float reach = (to - from) * MathF.PI;
        return at =>
        {
            Vector2 turned = (at - middle).Rotated((from + to) / 2); // the arc is now symmetric about the y axis
            float angle = MathF.Atan2(MathF.Abs(turned.X), turned.Y);
            if (angle < reach) return MathF.Abs(turned.Length() - radius) - half;
            (float sin, float cos) = MathF.SinCos(reach);
            var fromEnd = new Vector2(MathF.Abs(turned.X), turned.Y) - radius * new Vector2(sin, cos);
            return Sdf2D.Box(new(Vector2.Dot(fromEnd, new(sin, cos)), Vector2.Dot(fromEnd, new(cos, -sin))), new(half, 0));
        };
    }

    private static float Filled(Vector2 at, Vector2[] vertices)
    {
        float nearest = float.MaxValue;
        bool inside = false;
        for (int i = 0, before = vertices.Length - 1; i < vertices.Length; before = i++)
        {
            Vector2 a = vertices[i], b = vertices[before];
            nearest = MathF.Min(nearest, Sdf2D.Stroke(at, a, b, 0));
            if (a.Y > at.Y != b.Y > at.Y && at.X < a.X + (b.X - a.X) * (at.Y - a.Y) / (b.Y - a.Y)) inside = !inside;
        }
        return inside ? -nearest : nearest;
    }

    private static Vector2 Point(string text) =>
        text.Split(',') is [var x, var y] ? new(Number(x), Number(y)) : throw new FormatException($"{text} is not a point");
    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
