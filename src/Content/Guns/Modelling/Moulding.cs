using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Guns;

/// <summary>
/// A textured panel on a moulded grip. Angles run around the grip: 0 is the front, 90 the right, 180 the back; side panels are mirrored. Top and Bottom are
/// fractions of the grip's length.
/// </summary>
internal readonly record struct GripPanel(float From, float To, float Top, float Bottom, float Round = 0.05f);

/// <summary>One-piece grips whose textured panels are part of the lofted surface and follow its curvature.</summary>
internal static class Moulding
{
    private const int Rows = 26, RoundSteps = 4;
    private const float Rim = 1.6f;

    /// <param name="rings">Cross-sections, from the top down.</param>
    /// <param name="depth">How far the panels are raised; negative values recess them.</param>
    public static void Moulded(this Part p, Substance plain, Substance rough, Ring[] rings, float depth, params GripPanel[] panels)
    {
        if (Detail.IsCoarse)
        {
            p.Loft(plain, 3, [.. rings.Where((_, i) => i == 0 || i == rings.Length - 1 || i % Math.Max(1, rings.Length / 4) == 0)]);
            return;
        }
        float length = Enumerable.Range(1, rings.Length - 1).Sum(i => Vector2.Distance(new(rings[i].X, rings[i].Y), new(rings[i - 1].X, rings[i - 1].Y)));
        float lip = 0.8f / length;
        GripPanel[] all = [.. panels.SelectMany(f => f.From < 0 || f.To > 180 ? new[] { f } : [f, f with { From = 360 - f.To, To = 360 - f.From }])
            .OrderBy(f => f.From)];

        var rows = new SortedSet<float>(Enumerable.Range(0, Rows + 1).Select(i => (float)i / Rows));
        foreach (GripPanel f in panels)
        {
            rows.RemoveWhere(t => Near(t, f.Top) || Near(t, f.Bottom));
            foreach (float at in new[] { f.Top, f.Top + lip, f.Bottom - lip, f.Bottom }) rows.Add(at);
            for (int i = 1; i < RoundSteps; i++) { rows.Add(f.Top + lip + f.Round * i / RoundSteps); rows.Add(f.Bottom - lip - f.Round * i / RoundSteps); }
            bool Near(float t, float edge) => MathF.Abs(t - edge) < 0.6f / Rows && t is > 0 and < 1;
        }
        float[] rowFractions = [.. rows];

        // Vertex columns follow the panel borders, which keeps those clean.
        (float Angle, int Field)[][] grid = [.. rowFractions.Select(Columns)];
        int columns = grid[0].Length;
        Surface smooth = new(), gritty = new();
        var last = new Vector3[columns];
        for (int row = 0; row < rowFractions.Length; row++)
        {
            float at = rowFractions[row] * (rings.Length - 1);
            int key = Math.Min((int)at, rings.Length - 2);
            Ring ring = Ring.Interpolate(rings, key, at - key);
            var line = new Vector3[columns];
            for (int k = 0; k < columns; k++) line[k] = PointOn(ring, grid[row][k].Angle, Raised(row, k) ? depth : 0);
            for (int k = 0; row > 0 && k < columns; k++)
            {
                int next = (k + 1) % columns;
                bool inside = Raised(row, k) && Raised(row, next) && Raised(row - 1, k) && Raised(row - 1, next),
                    edge = !inside && (Raised(row, k) || Raised(row, next) || Raised(row - 1, k) || Raised(row - 1, next));
                float wear = edge ? 0.3f : 0;
                (inside ? gritty : smooth).Quad(new(last[k], wear), new(last[next], wear), new(line[next], wear), new(line[k], wear));
            }
            last = line;
        }
        Close(rings[0], grid[0], -1);
        Close(rings[^1], grid[^1], 1);
        bool flip = Ring.IsInsideOut(rings);
        p.Add(smooth.Map(q => q, flip), plain, 40);
        if (gritty.Vertices.Count > 0) p.Add(gritty.Map(q => q, flip), rough, 60);

        bool Raised(int row, int column) => grid[row][column].Field is var f and >= 0 && rowFractions[row] > all[f].Top + lip * 0.5f
            && rowFractions[row] < all[f].Bottom - lip * 0.5f;

        (float, int)[] Columns(float t)
        {
            var line = new List<(float, int)>();
            for (int i = 0; i < all.Length; i++)
            {
                GripPanel f = all[i];
                float cut = Corner(f, t), from = f.From + cut, to = f.To - cut;
                line.Add((from, -1));
                int inner = Math.Max(2, (int)((f.To - f.From) / 9));
                for (int k = 0; k <= inner; k++) line.Add((float.Lerp(from + Rim, to - Rim, (float)k / inner), i));
                line.Add((to, -1));
                float nextFrom = i + 1 < all.Length ? all[i + 1].From + Corner(all[i + 1], t) : all[0].From + Corner(all[0], t) + 360;
                int between = Math.Max(2, (int)((i + 1 < all.Length ? all[i + 1].From : all[0].From + 360) - f.To) / 9);
                for (int k = 1; k < between; k++) line.Add((float.Lerp(to, nextFrom, (float)k / between), -1));
            }
            if (all.Length == 0) for (int k = 0; k < 56; k++) line.Add((k * 360f / 56, -1));
            return [.. line];
        }

        // Rounded corners: a panel narrows near its ends.
        float Corner(GripPanel f, float t)
        {
            float narrow = 1 - Math.Clamp(MathF.Min(t - f.Top - lip, f.Bottom - lip - t) / f.Round, 0, 1);
            return 11 * (1 - MathF.Sqrt(MathF.Max(0, 1 - narrow * narrow)));
        }

        void Close(Ring end, (float Angle, int)[] angles, int direction)
        {
            const float Round = 3;
            const int Turns = 4;
            Ring before = end;
            for (int k = 1; k <= Turns; k++)
            {
                Ring now = end.Rolled(Ring.Path(rings), direction, Round, (float)k / Turns);
                for (int i = 0; i < columns; i++)
                {
                    float a = angles[i].Angle, b = angles[(i + 1) % columns].Angle;
                    Point A = new(PointOn(before, a)), B = new(PointOn(before, b)), C = new(PointOn(now, b)), D = new(PointOn(now, a));
                    if (direction > 0) smooth.Quad(A, B, C, D); else smooth.Quad(D, C, B, A);
                }
                before = now;
            }
            Point middle = new(new(before.X, before.Y, 0));
            for (int i = 0; i < columns; i++)
            {
                Point A = new(PointOn(before, angles[i].Angle)), B = new(PointOn(before, angles[(i + 1) % columns].Angle));
                if (direction > 0) smooth.Triangle(A, B, middle); else smooth.Triangle(B, A, middle);
            }
        }
    }

    private static Vector3 PointOn(Ring ring, float degrees, float raised = 0) => ring.At(Outline.Direction(degrees * MathF.PI / 180), raised);

    /// <summary>A cross-section of an upright pistol grip: its height, back and front x, half width and squareness.</summary>
    internal readonly record struct GripSection(float Y, float Back, float Front, float Half, float Square = 2.5f);

    /// <summary>
    /// A long gun's pistol grip at the GRIP socket. It is modelled upright and tilted back by its rake; its top stays flush with the receiver.
    /// </summary>
    public static void RakedGrip(this Part p, Substance plain, Substance rough, float rake, float depth, GripSection[] sections, params GripPanel[] panels) =>
        p.At(0, 0, 0, () =>
        p.Moulded(plain, rough, [.. sections.Select((g, i) =>
            new Ring((g.Back + g.Front) / 2, g.Y, rake * MathF.Max(0, 1 - i * 0.7f), (g.Front - g.Back) / 2, g.Half, g.Square))], depth, panels),
            turn: -rake);
}
