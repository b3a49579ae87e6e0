using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>What an image or inline text can show: a texture, a region of one, or a tinted vector icon.</summary>
public sealed class Sprite : IAsset
{
    public Texture? texture { get; }
    public IconShape? icon { get; }
    /// <summary>The native size in canvas units.</summary>
    public Vector2 size { get; }
    /// <summary>The part of the texture that is shown, 0 to 1 from its top left corner.</summary>
    public Vector2 uvMin { get; init; }
    public Vector2 uvMax { get; init; } = Vector2.One;
    /// <summary>The nine-slice border: left, top, right, bottom.</summary>
    public Vector4 border { get; init; }
    /// <summary>The icon's own colour; white ones take the colour of whatever shows them.</summary>
    public Color tint { get; init; } = Color.white;

    /// <summary>An icon shown faintly until the texture is ready.</summary>
    public IconShape? placeholder { get; init; }

    public Sprite(Texture texture) => (this.texture, size) = (texture, new(texture.width, texture.height));
    public Sprite(IconShape icon) => (this.icon, size) = (icon, new(IconShape.Grid, IconShape.Grid));
}

/// <summary>The sprites that labels can show inline, by their index in the sprite tag.</summary>
public sealed class SpriteSet(params Sprite[] sprites) : IAsset
{
    /// <summary>Used by labels without a set of their own.</summary>
    public static SpriteSet Default { get; set; } = new();
    /// <summary>The same sprites in colours for light backgrounds.</summary>
    public static SpriteSet OnLight { get; set; } = new();
    public Sprite? this[int index] => index >= 0 && index < sprites.Length ? sprites[index] : null;
}
