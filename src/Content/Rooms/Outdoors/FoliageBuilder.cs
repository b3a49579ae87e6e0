using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>
/// Builds trees, bushes and grass from foliage cards. The player's positions are known, so each plant is built once at the detail it needs: hundreds of cards
/// nearby, one billboard in the distance.
/// </summary>
internal sealed class FoliageBuilder
{
    /// <summary>The LOD error of dropping a tuft, as a fraction of its size.</summary>
    private const float Thinning = 0.093f;
    private const float Root = 1; // metres of trunk below ground, since distant terrain is coarse
    private const float CellSize = 22; // size of a culling cell in metres
    private const int LimbSides = 6;

    private readonly List<Vertex> cardVertices = [];
    private readonly Dictionary<(int, int), List<int>> cells = []; // six indices per card
    private readonly List<Vertex> shadowVertices = [];
    private readonly Daylight day;
    private readonly Random random;
    private List<int> here = [];
    public FoliageBuilder(Daylight day, int seed)
    {
        (this.day, random) = (day, new Random(seed));
        if (Graphics.isActive) Jobs.Run(static () => _ = FoliageAtlas.Leaves.Value).Forget("Generating the foliage atlas");
    }

    public float Random() => random.NextSingle();
    public float Random(float from, float to) => from + (to - from) * random.NextSingle();

    /// <summary>The shadow casters that stand for the leaves.</summary>
    public Mesh Crowns => new("Crowns", [.. shadowVertices], [.. Enumerable.Range(0, shadowVertices.Count)]);

    /// <summary>The plants, shaded by each other and by what stands in the level. Any thread may call it.</summary>
    /// <param name="eyes">Culls what can't be seen from these viewpoints; if there are none, nothing.</param>
    public List<Mesh> Build(LevelBuilder site, List<Vector3> eyes)
    {
        Vertex[] vertices = [.. cardVertices];
        int[] indices = [.. cells.Values.SelectMany(static cards => cards)];
        var shown = new bool[vertices.Length]; // indexed by each card's first vertex
        if (eyes.Count > 0 && Graphics.isActive)
        {
            var seen = new FoliageCuller(eyes, FoliageAtlas.Texture).Find(site.Occluders, new Mesh("Plants", vertices, indices));
            Cull(vertices, shown, indices, seen);
        }
        else Array.Fill(shown, true);
        Shade(vertices, shown, indices, site.Obstacles(Crowns));
        var whole = new Mesh("Plants", vertices, [], hasUv: true);
        var parts = new List<Mesh>();
        foreach (var cards in cells.Values)
        {
            var fromNear = cards.Chunk(6).Where(card => shown[card[0]]).OrderBy(card => vertices[card[0]].Position.LengthSquared());
            var part = whole.Submesh([.. fromNear.SelectMany(static card => card)]);
            if (part.Indices.Length > 0) parts.Add(part.WithLods(GrassLods(part)));
        }
        return parts;
    }

    /// <summary>Culls hidden cards, and trims the hidden lower part of tree billboards.</summary>
    /// <param name="seen">The lowest visible height on each card.</param>
    private static void Cull(Vertex[] vertices, bool[] shown, int[] indices, float[] seen)
    {
        const float Margin = 0.06f; // wind moves the occluders
        for (var card = 0; card < seen.Length; card++)
        {
            var first = indices[card * 6];
            shown[first] = seen[card] < FoliageCuller.Hidden;
            if (!shown[first] || seen[card] < Margin * 2 || !FoliageAtlas.CellAt(vertices[first].Uv).IsWholeTree()) continue;
            vertices[first] = vertices[first].Lerp(vertices[first + 1], seen[card] - Margin);
            vertices[first + 3] = vertices[first + 3].Lerp(vertices[first + 2], seen[card] - Margin);
        }
    }

    private void Shade(Vertex[] vertices, bool[] shown, int[] indices, Occluders obstacles) => Parallel.For(0, indices.Length / 6, card =>
    {
        var first = indices[card * 6];
        if (!shown[first] || !FoliageAtlas.CellAt(vertices[first].Uv).IsLow()) return;
        Vector3 root = (vertices[first].Position + vertices[first + 3].Position) / 2,
            top = (vertices[first + 1].Position + vertices[first + 2].Position) / 2;
        var reached = 0;
        // Several samples, for a soft shadow edge like the ground's.
        for (var i = 0; i < 6; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * 1.05f);
            if (!obstacles.Blocks(Vector3.Lerp(root, top, 0.6f) + new Vector3(cosine * 0.35f, 0.05f, sine * 0.35f), day.Sun)) reached++;
        }
        if (reached < 6) for (var i = first; i < first + 4; i++) vertices[i] = vertices[i].WithSunScaled(0.1f + 0.15f * reached);
    });

    /// <summary>LODs that thin out the grass, smallest tufts first. The steps are small, so that few tufts pop at once.</summary>
    private IEnumerable<(int[] Indices, float Error)> GrassLods(Mesh whole)
    {
        var cards = whole.Indices.ToArray().Chunk(6).Select(card => (card, Until: FoliageAtlas.CellAt(whole.Vertices[card[0]].Uv).IsLow()
            ? Size(whole.Vertices[card[0]], whole.Vertices[card[2]]) * Random(0.6f, 1.4f) : 1)).ToArray();
        var left = cards.Length;
        for (var error = 0.006f; error < 0.22f; error *= 1.12f)
        {
            var kept = cards.Where(card => card.Until > error).SelectMany(static card => card.card).ToArray();
            if (kept.Length == left * 6) continue;
            left = kept.Length / 6;
            yield return (kept, error);
        }

        static float Size(in Vertex low, in Vertex high)
        {
            var across = high.Position - low.Position;
            return Thinning * MathF.Sqrt(MathF.Abs(across.Y) * new Vector2(across.X, across.Z).Length());
        }
    }

    /// <summary>The middle of a broad tree's crown and its half size, for a tree one metre tall.</summary>
    public static readonly Vector3 CrownMiddle = new(0, 0.64f, 0), CrownSize = new(0.34f, 0.36f, 0.34f);

    /// <summary>A broad tree with a round crown.</summary>
    /// <returns>Its trunk, for a convex collider.</returns>
    public CollisionMesh Tree(Vector3 at, float height, Vector3 tint, int cards = 90)
    {
        Begin(at);
        var middle = at + CrownMiddle * height + new Vector3(Random(-0.3f, 0.3f), 0, Random(-0.3f, 0.3f));
        Limb(at - Vector3.UnitY * Root, middle, height * 0.028f, height * 0.009f);
        var trunk = new CollisionMesh([.. cardVertices.TakeLast(LimbSides * 2).Select(static vertex => vertex.Position)], []);
        Vector3 size = CrownSize * height;
        // The crown is several leaf clusters, one at the end of each branch. With fewer cards the clusters are tighter, so that none floats alone.
        var clusters = new Vector3[7];
        for (var i = 0; i < clusters.Length; i++)
        {
            float turn = i * 2.4f + Random(), rise = (i / 6f - 0.45f) * 1.1f, outward = MathF.Sqrt(MathF.Max(0.1f, 1 - rise * rise)) * 0.55f;
            clusters[i] = new(MathF.Cos(turn) * outward, rise * 0.7f, MathF.Sin(turn) * outward);
            Limb(Vector3.Lerp(at, middle, 0.5f + i * 0.05f), middle + clusters[i] * size, height * 0.013f, height * 0.004f);
        }
        var reach = MathF.Min(0.47f, 0.036f * MathF.Sqrt(cards));
        for (var i = 0; i < cards; i++)
        {
            Vector3 away = Sphere(), direction = clusters[i % clusters.Length] + away * reach, any = Sphere();
            // A card vanishes edge-on, so it points out from its cluster like a twig.
            Card(middle + direction * size, Vector3.Normalize(any - away * (0.8f * Vector3.Dot(any, away))), height * Random(0.13f, 0.19f),
                random.Next(2) == 0 ? Leaf.Broad : Leaf.Broad2, tint, direction);
        }
        return trunk;
    }

    /// <summary>A conifer: drooping branch cards in a spiral up the trunk, and two crossed cards as its tip.</summary>
    public void Fir(Vector3 at, float height, Vector3 tint, int branches = 115)
    {
        const float Winding = 2.4f; // the golden angle, so that no branch lies directly above another
        Begin(at);
        Limb(at - Vector3.UnitY * Root, at + Vector3.UnitY * height * 0.9f, height * 0.016f, height * 0.003f);
        float bare = Random(0.06f, 0.16f), wide = Random(0.2f, 0.25f), turned = Random(0, MathF.Tau);
        for (var i = 0; i < branches; i++)
        {
            // Short branches stand closer to each other, so that the trunk is nowhere bare.
            float left = 0.08f + 0.92f * MathF.Pow(1 - (i + 0.5f) / branches, 1.4f), part = 1 - left, y = height * (bare + (1 - bare) * part),
                length = (height * wide * 0.93f * MathF.Pow(left, 0.75f) + 0.2f) * Random(0.8f, 1.15f);
            var (sine, cosine) = MathF.SinCos(turned + i * Winding + Random(0, 0.4f));
            Vector3 outward = new(cosine, 0, sine), side = new Vector3(-sine, Random(-0.25f, 0.25f), cosine) * length * 0.5f, root = at + new Vector3(0, y, 0),
                tip = root + outward * length - Vector3.UnitY * length * Random(0.6f, 1);
            Quad(root - side, root + side, tip - side, random.Next(2) == 0 ? Leaf.Needles : Leaf.Needles2, tint,
                outward * 0.8f + Vector3.UnitY * 0.6f, 0.95f, 0.55f + 0.45f * part, inner: 0.4f, sway: length * 0.03f);
            if (i % 5 < 3) Shadow(at + new Vector3(Random(-0.6f, 0.6f) * length, y, Random(-0.6f, 0.6f) * length), length * 0.55f);
        }
        Vector3 foot = at + Vector3.UnitY * height * 0.74f, up = Vector3.UnitY * height * 0.28f,
            across = new Vector3(MathF.Cos(turned), 0, MathF.Sin(turned)) * up.Y * wide * 1.5f;
        for (var i = 0; i < 2; i++, across = new(-across.Z, 0, across.X))
            Quad(foot - across, foot - across + up, foot + across, Leaf.Fir, tint, Vector3.UnitY, 0.85f, 1);
    }

    /// <summary>A plant as one static billboard, which faces the player unless it is turned.</summary>
    /// <param name="ground">The slope's normal, which it is lit by where the player can walk around it.</param>
    public void Billboard(Vector3 at, float width, float height, Leaf leaf, Vector3 tint, float turn = float.NaN, Vector3? ground = null)
    {
        Begin(at);
        var away = new Vector3(at.X, 0, at.Z);
        var side = float.IsNaN(turn) ? Vector3.Normalize(new(away.Z, 0, -away.X + 0.001f)) : new(MathF.Cos(turn), 0, MathF.Sin(turn));
        Vector3 half = side * width / 2, up = Vector3.UnitY * height;
        Quad(at - half, at - half + up, at + half, leaf, tint,
            ground ?? Vector3.Normalize(Vector3.UnitY * 0.8f - Vector3.Normalize(away + new Vector3(0, 0, 0.01f)) * 0.7f), height < 3 ? 1 : 0.75f, 1,
            sway: MathF.Min(height * 0.09f, 0.22f), fold: leaf.IsLow() ? new Vector3(-side.Z, 0, side.X) * MathF.Min(height * 0.45f, 0.15f) : default);
    }

    public void Bush(Vector3 at, float size, Vector3 tint, int cards = 14)
    {
        Begin(at);
        for (var i = 0; i < cards; i++)
        {
            var direction = Sphere();
            direction.Y = MathF.Abs(direction.Y) * 0.9f;
            Card(at + direction * size * new Vector3(0.5f, 0.42f, 0.5f) + Vector3.UnitY * size * 0.15f, Sphere(), size * Random(0.5f, 0.7f),
                i % 2 == 0 ? Leaf.Broad : Leaf.Broad2, tint, direction);
        }
    }

    private void Limb(Vector3 from, Vector3 to, float radius, float end)
    {
        var along = Vector3.Normalize(to - from);
        Vector3 side = Vector3.Normalize(Vector3.Cross(along, MathF.Abs(along.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY)), up = Vector3.Cross(side, along);
        var first = cardVertices.Count;
        for (var i = 0; i <= LimbSides; i++)
        {
            var (sine, cosine) = MathF.SinCos(MathF.Tau * i / LimbSides);
            var direction = side * cosine + up * sine;
            float sun = 0.1f + 0.75f * day.SunOn(direction), u = (float)i / LimbSides;
            cardVertices.Add(new(from + direction * radius, direction, FoliageAtlas.Uv(Leaf.Bark, u, 0), Substance(Vector3.One), sun, 0.7f));
            cardVertices.Add(new(to + direction * end, direction, FoliageAtlas.Uv(Leaf.Bark, u, 1), Substance(Vector3.One), sun * 0.6f, 0.45f));
            if (i > 0) here.AddRange([first + i * 2 - 2, first + i * 2 - 1, first + i * 2, first + i * 2, first + i * 2 - 1, first + i * 2 + 1]);
        }
    }

    /// <param name="within">The position in the crown, of length 1 at its edge; used as the lighting normal.</param>
    private void Card(Vector3 at, Vector3 facing, float size, Leaf leaf, Vector3 tint, Vector3 within)
    {
        Vector3 right = Vector3.Normalize(Vector3.Cross(facing, MathF.Abs(facing.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY)) * size / 2,
            up = Vector3.Cross(right, facing);
        Quad(at - right - up, at - right + up, at + right - up, leaf, tint, within, Math.Clamp(within.Length() * 0.9f, 0.25f, 1),
            Math.Clamp(0.45f + 0.35f * within.Y + 0.25f * within.Length(), 0.25f, 1), sway: 0.05f,
            fold: facing * size * 0.13f);
        Shadow(at, size * 0.42f);
    }

    private void Shadow(Vector3 at, float size)
    {
        var material = Substance(Vector3.One);
        for (var corner = 0; corner < 3; corner++) shadowVertices.Add(new(at + Sphere() * size, Vector3.UnitY, default, material));
    }

    /// <summary>A leaf card with three of its corners; the second lies above the first, the third beside it.</summary>
    /// <param name="depth">The fraction of sunlight that reaches it; <paramref name="open"/> is that of sky light.</param>
    /// <param name="inner">The light multiplier on the first edge, near the trunk.</param>
    /// <param name="sway">Metres by which the wind moves its free end.</param>
    /// <param name="fold">A bend out of its plane, so that it doesn't vanish edge-on.</param>
    private void Quad(Vector3 corner, Vector3 above, Vector3 beside, Leaf leaf, Vector3 tint, Vector3 outwards, float depth, float open, float inner = 1,
        float sway = 0, Vector3 fold = default)
    {
        var first = cardVertices.Count;
        var normal = Vector3.Normalize(outwards + new Vector3(0, 0.001f, 0));
        // Wrap lighting: leaves are translucent, so their dark side isn't black.
        var sun = (0.2f + 0.8f * MathF.Max(0, 0.25f + 0.75f * Vector3.Dot(normal, day.Sun))) * depth * Random(0.85f, 1.15f);
        tint *= Random(0.93f, 1.07f);
        var standing = leaf is >= Leaf.Grass and <= Leaf.Fir2 or >= Leaf.Maize;
        foreach (var on in FoliageAtlas.Outline(leaf))
        {
            fold = -fold;
            // Dark near the trunk and at the foot, where the wind doesn't move it either.
            float shade = float.Lerp(inner, 1, on.X) * (leaf.IsLow() ? float.Lerp(0.55f, 1, on.Y) : 1),
                free = (inner < 1 ? on.X : 1) * (standing ? on.Y : 1);
            var position = corner + (beside - corner) * on.X + (above - corner) * on.Y + fold;
            cardVertices.Add(new(position, normal, FoliageAtlas.Uv(leaf, on.X, on.Y), Substance(tint, sway * free, leaf is Leaf.Broad or Leaf.Broad2 ? 1 : 0), sun * shade, open * shade));
        }
        here.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    private void Begin(Vector3 at)
    {
        var key = ((int)MathF.Floor(at.X / CellSize), (int)MathF.Floor(at.Z / CellSize));
        if (at.X * at.X + at.Z * at.Z > 90 * 90) key = (1000 + (int)(MathF.Atan2(at.X, at.Z) * 2.5f + 10), 0);
        if (!cells.TryGetValue(key, out here!)) cells[key] = here = [];
    }

    private Vector3 Sphere()
    {
        float height = Random(-1, 1), radius = MathF.Sqrt(1 - height * height);
        var (sine, cosine) = MathF.SinCos(Random() * MathF.Tau);
        return new(radius * cosine, height, radius * sine);
    }

    /// <param name="sway">Stored in the metallic channel, which plants don't use.</param>
    /// <param name="edgeFade">Whether it dissolves edge-on; stored as roughness.</param>
    private static Substance Substance(Vector3 color, float sway = 0, float edgeFade = 0)
    {
        var c = Vector3.Clamp(color, Vector3.Zero, Vector3.One) * 255;
        return new(0xFF000000 | (uint)c.X << 16 | (uint)c.Y << 8 | (uint)c.Z, sway * 2, edgeFade, Grain.None);
    }
}
