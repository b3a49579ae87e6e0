using System.Numerics;

namespace Tolerance.Game;

/// <summary>A stand whose two posts adjust to the gun on it.</summary>
public sealed class GunStand : Component
{
    private const float MinScale = 0.55f, Clearance = 0.02f;
    /// <summary>The width and height above the bench, in metres, that the menu's UI leaves free at scale 1.</summary>
    private const float FreeLength = 0.8f, FreeHeight = 0.355f;
    /// <summary>Post positions as fractions of the length, from butt to muzzle.</summary>
    private static readonly float[] PostFractions = [0.29f, 0.77f];

    public MeshRenderer[] posts = [];
    /// <summary>Local position of the centre of a standard-length gun.</summary>
    public Vector3 gunPosition;

    /// <summary>The camera's target: the point on the bench below the gun.</summary>
    public Vector3 foot => transform.TransformPoint(gunPosition with { Y = 0 });

    /// <summary>World bounds of the gun on the stand.</summary>
    public Bounds subject { get; private set; }

    /// <summary>Centres the gun and fits the posts under it. Returns its size relative to a standard gun.</summary>
    public float FitGun(Transform holder)
    {
        List<MeshRenderer> pieces = holder.sceneObject.GetComponentsInChildren<MeshRenderer>();
        if (pieces.Count == 0) return 1;
        Bounds gun = BoundsOf(pieces);
        // The bore sits at the stand's height unless the magazine would hit the bench.
        float byHeight = MathF.Max((gun.Size.Y + Clearance) / FreeHeight, (gun.Max.Y - holder.position.Y) / (FreeHeight - gunPosition.Y));
        float scale = MathF.Max(MinScale, MathF.Max(gun.Size.X / FreeLength, byHeight));
        Vector3 center = transform.TransformPoint(gunPosition * new Vector3(1, scale, 1)), at = holder.position;
        holder.position = new(at.X + center.X - gun.Center.X, MathF.Max(center.Y, at.Y - gun.Min.Y + foot.Y + Clearance), center.Z);
        subject = gun = BoundsOf(pieces);
        for (int i = 0; i < posts.Length; i++)
        {
            float x = gun.Min.X + gun.Size.X * PostFractions[i], height = Underside(pieces, x) - posts[i].transform.position.Y;
            posts[i].transform.position = posts[i].transform.position with { X = x };
            if (float.IsFinite(height)) posts[i].transform.localScale = new(scale, height / posts[i].mesh!.bounds.Max.Y, scale);
        }
        return scale;
    }

    private static Bounds BoundsOf(List<MeshRenderer> pieces)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (MeshRenderer piece in pieces) (min, max) = (Vector3.Min(min, piece.bounds.Min), Vector3.Max(max, piece.bounds.Max));
        return new(min, max);
    }

    /// <summary>The gun's lowest y at the given x, found by intersecting its triangle edges with that plane.</summary>
    private static float Underside(List<MeshRenderer> pieces, float x)
    {
        float lowest = float.PositiveInfinity;
        foreach (MeshRenderer piece in pieces)
        {
            if (piece.mesh is not { } mesh || piece.bounds.Min.X > x || piece.bounds.Max.X < x) continue;
            Matrix4x4 localToWorld = piece.transform.localToWorld;
            ReadOnlySpan<Vertex> vertices = mesh.Vertices;
            ReadOnlySpan<int> indices = mesh.Indices;
            var worldX = new Vector3(localToWorld.M11, localToWorld.M21, localToWorld.M31);
            float plane = x - localToWorld.M41;
            for (int i = 0; i < indices.Length; i += 3)
                for (int side = 0; side < 3; side++)
                {
                    Vector3 from = vertices[indices[i + side]].Position, to = vertices[indices[i + (side + 1) % 3]].Position;
                    float before = Vector3.Dot(from, worldX) - plane, after = Vector3.Dot(to, worldX) - plane;
                    if (before > 0 || after <= 0) continue;
                    lowest = MathF.Min(lowest, Vector3.Transform(Vector3.Lerp(from, to, before / (before - after)), localToWorld).Y);
                }
        }
        return lowest;
    }
}
