using System.Numerics;

namespace Tolerance.Engine;

/// <summary>A flat decal, such as a bullet hole. The object's forward axis is the surface normal.</summary>
public sealed class DecalRenderer : SpriteRenderer
{
    public SpriteShape shape = SpriteShape.Hole;
    public float size = 0.05f;
    /// <summary>Its height relative to its width.</summary>
    public float aspect = 1;
    public Color color = Color.white;

    public override Bounds bounds => new(transform.position - new Vector3(size), transform.position + new Vector3(size));

    internal override int Version => HashCode.Combine(shape, size, aspect, color, texture);

    internal override void Write(SpriteBatch list)
    {
        var scale = size / 2 * transform.lossyScale.X;
        Vector3 right = transform.right * scale, up = transform.up * (scale * aspect);
        // Offset against z-fighting, growing with distance as depth precision falls.
        var center = transform.position + transform.forward * (0.001f + 0.0005f * Vector3.Distance(list.Eye, transform.position));
        if (texture == null) list.Quad(center, right, up, shape, color, 1, 0, lit: true);
        else list.Quad(center, right, up, Vector2.Zero, Vector2.One, color, 1, 0, lit: true);
    }
}
