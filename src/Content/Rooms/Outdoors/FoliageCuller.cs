using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>
/// Precomputed occlusion culling of foliage cards, by software rasterisation from the player's viewpoints. Thousands of cards are always hidden, yet each would
/// cost as much to draw as a visible one.
/// </summary>
/// <param name="eyes">The viewpoints, close enough together to represent the positions between them.</param>
/// <param name="leaves">The foliage atlas, for alpha testing.</param>
internal sealed class FoliageCuller(IReadOnlyList<Vector3> eyes, PixelTexture leaves)
{
    /// <summary>The result for a card that is never visible.</summary>
    public const float Hidden = 2;

    /// <summary>Pixels per side of a cube face. Half the screen's resolution is enough, since several viewpoints are sampled.</summary>
    private const int Resolution = 512;
    private const float NearPlane = 0.1f;
    /// <summary>The alpha test's threshold, out of 255.</summary>
    private const int AlphaCutoff = 102;

    private static readonly (Vector3 Right, Vector3 Up, Vector3 Ahead)[] CubeFaces =
    [
        (Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ), (-Vector3.UnitZ, Vector3.UnitY, Vector3.UnitX), (-Vector3.UnitX, Vector3.UnitY, -Vector3.UnitZ),
        (Vector3.UnitZ, Vector3.UnitY, -Vector3.UnitX), (Vector3.UnitX, -Vector3.UnitZ, Vector3.UnitY),
    ];

    /// <summary>The lowest visible height on each card, from 0 at its base to 1 at its top.</summary>
    /// <param name="occluders">The opaque occluders.</param>
    /// <param name="cards">Six indices per card.</param>
    public float[] Find(Mesh occluders, Mesh cards)
    {
        var seen = new float[cards.Indices.Length / 6];
        Array.Fill(seen, Hidden);
        Parallel.For(0, eyes.Count * CubeFaces.Length, () => new FaceBuffer(leaves, seen.Length), (number, _, view) =>
        {
            view.Begin(eyes[number / CubeFaces.Length], CubeFaces[number % CubeFaces.Length]);
            view.Draw(occluders, alphaTested: false);
            view.Draw(cards, alphaTested: true);
            view.CollectVisible();
            return view;
        }, view =>
        {
            lock (seen)
                for (var i = 0; i < seen.Length; i++) seen[i] = MathF.Min(seen[i], view.Seen[i]);
        });
        return seen;
    }

    /// <summary>Depth and card ID buffers for one 90-degree cube face.</summary>
    private sealed class FaceBuffer(PixelTexture leaves, int cards)
    {
        private readonly float[] inverseDepth = new float[Resolution * Resolution], heights = new float[Resolution * Resolution];
        private readonly int[] cardIds = new int[Resolution * Resolution];
        private Vector3[] positions = [];
        private Matrix4x4 viewMatrix;

        public readonly float[] Seen = [.. Enumerable.Repeat(Hidden, cards)];

        public void Begin(Vector3 eye, (Vector3 Right, Vector3 Up, Vector3 Ahead) face)
        {
            Array.Clear(inverseDepth);
            Array.Fill(cardIds, -1);
            var (right, up, ahead) = face;
            viewMatrix = Matrix4x4.CreateTranslation(-eye)
                * new Matrix4x4(right.X, up.X, ahead.X, 0, right.Y, up.Y, ahead.Y, 0, right.Z, up.Z, ahead.Z, 0, 0, 0, 0, 1);
        }

        /// <param name="alphaTested">Whether the mesh consists of alpha-tested cards.</param>
        public void Draw(Mesh mesh, bool alphaTested)
        {
            ReadOnlySpan<Vertex> vertices = mesh.Vertices;
            ReadOnlySpan<int> indices = mesh.Indices;
            if (positions.Length < vertices.Length) positions = new Vector3[vertices.Length];
            for (var i = 0; i < vertices.Length; i++) positions[i] = Vector3.Transform(vertices[i].Position, viewMatrix);
            for (var i = 0; i < indices.Length; i += 3)
            {
                Vector3 a = positions[indices[i]], b = positions[indices[i + 1]], c = positions[indices[i + 2]];
                if (MathF.Max(a.Z, MathF.Max(b.Z, c.Z)) < NearPlane || IsOutsideFrustum(a, b, c)) continue;
                Vector2 onA = vertices[indices[i]].Uv, onB = vertices[indices[i + 1]].Uv, onC = vertices[indices[i + 2]].Uv;
                var card = alphaTested ? i / 6 : -1;
                if (MathF.Min(a.Z, MathF.Min(b.Z, c.Z)) >= NearPlane) Rasterize(a, b, c, onA, onB, onC, card);
                else if (alphaTested) Seen[card] = 0; // crosses the near plane
                else ClipToNearPlane(a, b, c);
            }
        }

        private static bool IsOutsideFrustum(Vector3 a, Vector3 b, Vector3 c) =>
            a.X > a.Z && b.X > b.Z && c.X > c.Z || -a.X > a.Z && -b.X > b.Z && -c.X > c.Z
            || a.Y > a.Z && b.Y > b.Z && c.Y > c.Z || -a.Y > a.Z && -b.Y > b.Z && -c.Y > c.Z;

        /// <summary>Clips an occluder triangle against the near plane.</summary>
        private void ClipToNearPlane(Vector3 a, Vector3 b, Vector3 c)
        {
            ReadOnlySpan<Vector3> whole = [a, b, c];
            Span<Vector3> part = stackalloc Vector3[4];
            var count = 0;
            for (var i = 0; i < 3; i++)
            {
                Vector3 here = whole[i], next = whole[(i + 1) % 3];
                if (here.Z >= NearPlane) part[count++] = here;
                if (here.Z >= NearPlane != next.Z >= NearPlane) part[count++] = Vector3.Lerp(here, next, (NearPlane - here.Z) / (next.Z - here.Z));
            }
            for (var i = 2; i < count; i++) Rasterize(part[0], part[i - 1], part[i], default, default, default, -1);
        }

        private void Rasterize(Vector3 a, Vector3 b, Vector3 c, Vector2 onA, Vector2 onB, Vector2 onC, int card)
        {
            // Perspective-correct interpolation: attributes divided by depth are linear in screen space.
            Vector3 p = Project(a), q = Project(b) - p, r = Project(c) - p;
            var area = q.X * r.Y - q.Y * r.X;
            if (MathF.Abs(area) < 1e-6f) return;
            int left = Math.Max(0, (int)MathF.Ceiling(p.X + MathF.Min(0, MathF.Min(q.X, r.X))));
            int right = Math.Min(Resolution - 1, (int)MathF.Floor(p.X + MathF.Max(0, MathF.Max(q.X, r.X))));
            int low = Math.Max(0, (int)MathF.Ceiling(p.Y + MathF.Min(0, MathF.Min(q.Y, r.Y))));
            int high = Math.Min(Resolution - 1, (int)MathF.Floor(p.Y + MathF.Max(0, MathF.Max(q.Y, r.Y))));
            (onA, onB, onC) = (onA * p.Z, onB * (p.Z + q.Z), onC * (p.Z + r.Z));
            float stepB = r.Y / area, stepC = -q.Y / area;
            for (var y = low; y <= high; y++)
            {
                float partB = ((left - p.X) * r.Y - (y - p.Y) * r.X) / area, partC = ((y - p.Y) * q.X - (left - p.X) * q.Y) / area;
                for (var (x, at) = (left, y * Resolution + left); x <= right; x++, at++, partB += stepB, partC += stepC)
                {
                    if (partB < 0 || partC < 0 || partB + partC > 1) continue;
                    var near = p.Z + partB * q.Z + partC * r.Z;
                    if (near <= inverseDepth[at]) continue;
                    if (card >= 0)
                    {
                        var on = (onA * (1 - partB - partC) + onB * partB + onC * partC) / near;
                        if (leaves.Pixels[(int)(on.Y * leaves.height) * leaves.width + (int)(on.X * leaves.width)] >> 24 < AlphaCutoff) continue;
                        heights[at] = FoliageAtlas.Height(on);
                    }
                    (inverseDepth[at], cardIds[at]) = (near, card);
                }
            }

            static Vector3 Project(Vector3 position) =>
                new((position.X / position.Z + 1) * (Resolution / 2f), (position.Y / position.Z + 1) * (Resolution / 2f), 1 / position.Z);
        }

        public void CollectVisible()
        {
            for (var i = 0; i < cardIds.Length; i++)
                if (cardIds[i] is >= 0 and var card) Seen[card] = MathF.Min(Seen[card], heights[i]);
        }
    }
}
