using System.Numerics;
using System.Runtime.InteropServices;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Characters.Arms;

/// <summary>
/// Retopology of the right arm: edge loops shrink-wrapped onto its signed distance fields. Edge collapse leaves slivers across the joints, which
/// tear into facets when they bend; loops deform cleanly with a fraction of the triangles.
/// </summary>
internal sealed class ArmLod(float density, Func<Vector3, Vector3, float> occlusion)
{
    /// <summary>An edge loop. Its vertices lie where rays from the centre exit the surface.</summary>
    /// <param name="Side">Longer than <paramref name="Up"/> to spread the rays evenly over a flat section.</param>
    /// <param name="Ahead">Added to each ray: a cone of rays closes the end of a tube.</param>
    /// <param name="Lift">Offset from the surface, for a hem or strap. <paramref name="Bevel"/> tilts the normal along the arm.</param>
    /// <param name="Shade">Darkens a seam.</param>
    private readonly record struct Loop(Vector3 Center, Vector3 Side, Vector3 Up, Vector3 Ahead = default, float Lift = 0, float Bevel = 0, float Shade = 1);

    private readonly List<Vertex> vertices = [];
    private readonly List<VertexSkin> skin = [];
    private readonly List<int> indices = [];

    /// <param name="density">Edge loop density; 1 looks smooth at 1280 by 720.</param>
    /// <param name="occlusion">Ambient occlusion at a position with a normal.</param>
    public static Mesh Build(ArmMaterials of, float density, Func<Vector3, Vector3, float> occlusion)
    {
        var arm = new ArmLod(density, occlusion);
        arm.AddSleeve(of);
        arm.AddHand(of);
        for (var finger = 0; finger < 5; finger++) arm.AddFinger(of, finger);
        return new("Arm", [.. arm.vertices], [.. arm.indices]) { Skin = new(ArmsMesh.BindPose, [.. arm.skin]) };
    }

    private static Loop Across(float z, float lift = 0, float bevel = 0, float shade = 1, float wide = 1.15f) =>
        new(new(0, 0, z), Vector3.UnitX * wide, Vector3.UnitY, default, lift, bevel, shade);

    /// <summary>Evenly spaced values in [from, to).</summary>
    private IEnumerable<float> Spaced(float from, float to, float apart)
    {
        var count = Math.Max(1, (int)MathF.Round((to - from) / apart * density));
        return Enumerable.Range(0, count).Select(i => float.Lerp(from, to, (float)i / count));
    }

    private void AddSleeve(ArmMaterials of)
    {
        const float end = SleeveSdf.End, hem = end - 0.047f, elbow = -SleeveSdf.Lower, high = 0.0018f;
        // The upper arm is seldom on screen.
        var along = Spaced(elbow - SleeveSdf.Upper + 0.07f, elbow - 0.05f, 0.17f).Concat(Spaced(elbow - 0.05f, elbow + 0.04f, 0.022f))
            .Concat(Spaced(elbow + 0.04f, hem, 0.0085f));
        Loft([.. along.Select(static z => Across(z)), Across(hem + 0.002f, shade: 0.75f)], 26, SleeveSdf.Cloth, SleeveSdf.Cloth, SleeveSdf.SkinWeights,
            (_, _) => of.Sleeve, 0.003f);
        Loft([Across(hem, -0.002f, -1.2f, 0.6f), Across(hem + 0.002f, high, -0.3f), Across(end - 0.002f, high, 0.3f), Across(end, -0.004f, 1.2f, 0.7f)], 26,
            SleeveSdf.Smooth, SleeveSdf.Smooth, SleeveSdf.SkinWeights, (_, _) => of.Sleeve);
        AddPad(static p => SleeveSdf.Smooth(p) - high, new(0.007f, 0.030f, end - 0.0235f), Vector3.UnitX * 0.024f, Vector3.UnitZ * 0.0105f, 0.0022f, 14,
            SleeveSdf.SkinWeights, of.Tab);
    }

    private void AddHand(ArmMaterials of)
    {
        const float knuckles = 0.084f, from = GloveSdf.StrapAt - GloveSdf.StrapHalf, to = GloveSdf.StrapAt + GloveSdf.StrapHalf;
        var loops = Spaced(to - 0.002f, knuckles, 0.0085f).Select(static z => Across(z, wide: float.Lerp(1.25f, 2.3f, Interpolation.SmoothStep(0, 0.05f, z))))
            .Prepend(Across(SleeveSdf.End - 0.004f)).Concat(Dome(Across(knuckles, wide: 2.3f), Vector3.UnitZ));
        Loft([.. loops], 26, GloveSdf.Body, GloveSdf.Smooth, GloveSdf.SkinWeights, (p, up) => up < -0.2f && p.Z > to - 0.003f ? of.Leather : of.Cloth);
        Loft([Across(from, -0.001f, -1.2f, 0.7f), Across(from + 0.0012f, GloveSdf.StrapHigh, -0.3f), Across(to - 0.0012f, GloveSdf.StrapHigh, 0.3f),
            Across(to, -0.001f, 1.2f, 0.7f)], 26, GloveSdf.Body, GloveSdf.Body, GloveSdf.SkinWeights, (_, _) => of.Strap);
        AddPad(static p => GloveSdf.Body(p) - GloveSdf.StrapHigh, new(0, 0.025f, GloveSdf.StrapAt), Vector3.UnitX * 0.019f, Vector3.UnitZ * 0.0075f, 0.002f,
            12, GloveSdf.SkinWeights, of.Rubber);
        AddPad(GloveSdf.Body, new(0.006f, 0.016f, 0.046f), Vector3.UnitX * 0.025f, Vector3.UnitZ * 0.0235f, 0.0010f, 16, GloveSdf.SkinWeights, of.Stretch);
    }

    private void AddFinger(ArmMaterials of, int index)
    {
        var finger = Finger.All[index];
        float first = finger.LengthTo(1), second = finger.LengthTo(2), tip = finger.LengthTo(3), crease = index == 0 ? 0.008f : 0.0065f;
        float Surface(Vector3 p) => GloveSdf.Smooth(p, index);
        Vector3 Spine(float at)
        {
            var bone = at < first ? 0 : at < second ? 1 : 2;
            return finger.Joints[bone] + Vector3.Normalize(finger.Joints[bone + 1] - finger.Joints[bone]) * (at - finger.LengthTo(bone));
        }
        Vector3 Forward(float at) => Vector3.Normalize(Spine(at + crease) - Spine(at - crease));
        Loop At(float at, float shade = 1)
        {
            var up = Vector3.Normalize(Vector3.Cross(Forward(at), finger.Axis));
            return new(Spine(at), Vector3.Cross(up, Forward(at)), up, Shade: shade);
        }
        // A joint has three loops, so that it stays round when it bends.
        IEnumerable<Loop> Joint(float at) => density < 0.8f ? [At(at - crease / 2), At(at + crease / 2)] : [At(at - crease), At(at, 0.8f), At(at + crease)];
        var root = index == 0 ? Spaced(0.004f, first - crease, 0.007f) : Spaced(0.003f, 0.020f, 0.008f);
        Loop[] loops = [At(index == 0 ? -0.002f : -0.008f) with { Lift = -0.004f }, .. root.Select(at => At(at)), .. Joint(first), .. Joint(second),
            .. Dome(At(tip), Forward(tip))];
        Loft(loops, index == 0 ? 16 : 10, finger.Distance, Surface, GloveSdf.SkinWeights,
            (p, up) => up < (index == 0 ? 0.1f : -0.1f) || finger.ToLocal(p).X > tip - 0.002f ? of.Leather : of.Cloth);

        void Guard(float at, float along, float across, float high, Substance substance) => AddPad(Surface, Spine(at) + At(at).Up * finger.Radii[0],
            At(at).Side * across, Forward(at) * along, high, 10, GloveSdf.SkinWeights, substance);
        if (index == 0) { Guard((first + second) / 2, 0.010f, 0.0075f, 0.0018f, of.Rubber); return; }
        Guard(-0.001f, 0.012f, finger.Radii[0] * 0.86f, 0.0036f, of.Rubber);
        if (density >= 0.8f) Guard(first * 0.58f, 0.008f, finger.Radii[0] * 0.56f, 0.0018f, of.Rubber);
    }

    /// <summary>The last loop of a tube, plus the loops that cap it.</summary>
    private IEnumerable<Loop> Dome(Loop last, Vector3 forward) =>
        Spaced(0, MathF.PI / 2, 0.55f).Select(angle => last with { Ahead = forward * MathF.Tan(angle) }).Append(new(last.Center, default, default, forward));

    /// <param name="own">The SDF of the part alone, against which the rays are cast.</param>
    /// <param name="joined">The part blended with its neighbours. It supplies fillets and normals, so that no seam shows.</param>
    /// <param name="material">By position and by -1 (palm) to 1 (back), so that panels end on an edge, not across triangles.</param>
    private void Loft(Loop[] loops, int sides, Func<Vector3, float> own, Func<Vector3, float> joined, Action<Vector3, BoneWeights> skinWeights,
        Func<Vector3, float, Substance> material, float smoothing = 0.002f)
    {
        sides = (int)MathF.Round(sides * density);
        var first = vertices.Count;
        foreach (var loop in loops)
            for (var i = 0; i < sides; i++)
            {
                var (sine, cosine) = MathF.SinCos(i * MathF.Tau / sides);
                var ray = Vector3.Normalize(loop.Side * sine + loop.Up * cosine + loop.Ahead);
                // A hem at the very end of its SDF takes its radius from a little further in.
                var from = own(loop.Center) > -0.002f ? loop.Center - Vector3.UnitZ * 0.004f : loop.Center;
                float inside = 0, outside = 0.08f;
                while (outside - inside > 0.00005f)
                    if ((inside + outside) / 2 is var middle && own(from + ray * middle) < 0) inside = middle;
                    else outside = middle;
                var p = from + ray * inside;
                // A vertex inside a neighbour is shaded and skinned like the surface above it, and stays just below that.
                var sunk = Math.Clamp((-joined(p) - 0.003f) * 0.5f, 0, 0.004f);
                p = Project(joined, p);
                var normal = Normal(joined, p, smoothing);
                p += loop.Center - from;
                Add(p, normal * (loop.Lift - sunk), Vector3.Normalize(normal + Vector3.UnitZ * loop.Bevel),
                    occlusion(p + normal * MathF.Max(loop.Lift, 0), normal) * loop.Shade, skinWeights, material(p, cosine));
            }
        Stitch(first, loops.Length, sides);
    }

    /// <summary>A raised patch with rounded corners that lies on a surface.</summary>
    /// <param name="across">Half its width, and <paramref name="along"/>: half its length.</param>
    private void AddPad(Func<Vector3, float> on, Vector3 center, Vector3 across, Vector3 along, float high, int sides, Action<Vector3, BoneWeights> skinWeights,
        Substance material)
    {
        sides = Math.Max(6, (int)MathF.Round(sides * density));
        var first = vertices.Count;
        // A wide pad needs one more loop to follow the surface under it.
        (float Size, float Lift, float Bevel)[] loops = across.Length() > 0.015f ? [(1, -0.001f, 1.2f), (0.9f, high, 0.25f), (0.5f, high, 0), (0, high, 0)]
            : [(1, -0.001f, 1.2f), (0.78f, high * 0.85f, 0.35f), (0, high, 0)];
        foreach (var (size, lift, bevel) in loops)
            for (var i = 0; i < sides; i++)
            {
                var (sine, cosine) = MathF.SinCos((i + 0.5f) * MathF.Tau / sides);
                var outwards = (along * cosine - across * sine) / MathF.Pow(MathF.Pow(sine, 4) + MathF.Pow(cosine, 4), 0.25f);
                var p = Project(on, center + outwards * size);
                var normal = Normal(on, p, 0.002f);
                Add(p, normal * lift, Vector3.Normalize(normal + Vector3.Normalize(outwards) * bevel), lift < 0 ? 0.6f : 1, skinWeights, material);
            }
        Stitch(first, loops.Length, sides);
    }

    private static Vector3 Normal(Func<Vector3, float> form, Vector3 p, float reach) => Vector3.Normalize(Sdf.Gradient(form, p, reach));

    private static Vector3 Project(Func<Vector3, float> form, Vector3 p)
    {
        for (var i = 0; i < 4; i++) p -= Normal(form, p, 0.001f) * form(p);
        return p;
    }

    private void Add(Vector3 p, Vector3 offset, Vector3 normal, float light, Action<Vector3, BoneWeights> skinWeights, Substance material)
    {
        var weights = new BoneWeights();
        skinWeights(p, weights);
        vertices.Add(new(ArmsMesh.Origin + p + offset, normal, default, material, 0, light));
        skin.Add(new(CollectionsMarshal.AsSpan(weights.All)));
    }

    /// <summary>Joins neighbouring loops with quads, or with a fan where one of them is a single point.</summary>
    private void Stitch(int first, int loops, int sides)
    {
        for (var a = first; a < first + (loops - 1) * sides; a++)
        {
            var b = (a - first + 1) % sides == 0 ? a + 1 - sides : a + 1;
            indices.AddRange([a, a + sides, b]);
            if (vertices[a + sides].Position != vertices[b + sides].Position) indices.AddRange([b, a + sides, b + sides]);
        }
    }
}
