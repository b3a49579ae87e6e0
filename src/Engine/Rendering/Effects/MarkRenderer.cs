using System.Numerics;

namespace Tolerance.Engine;

/// <summary>A flat mark on a surface, such as a bullet hole. It lies across its object's forward direction, which points out of the surface.</summary>
public sealed class MarkRenderer : SpriteRenderer
{
    public SpritePicture picture = SpritePicture.Hole;
    public float size = 0.05f;
    public Color color = Color.white;

    public override Bounds bounds => new(transform.position - new Vector3(size), transform.position + new Vector3(size));

    internal override int Version => HashCode.Combine(picture, size, color, texture);

    internal override void Write(SpriteList list)
    {
        var scale = size / 2 * transform.lossyScale.X;
        // A hair in front of the surface, more so from far away, where depths are coarser.
        var middle = transform.position + transform.forward * (0.001f + 0.0005f * Vector3.Distance(list.Eye, transform.position));
        if (texture == null) list.Quad(middle, transform.right * scale, transform.up * scale, picture, color, 1, 0, lit: true);
        else list.Quad(middle, transform.right * scale, transform.up * scale, Vector2.Zero, Vector2.One, color, 1, 0, lit: true);
    }
}
