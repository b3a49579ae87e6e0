using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>Something an image or a line of text can show: a picture, a part of one, or an icon in its colour.</summary>
public sealed class Sprite : IAsset
{
    public Texture? texture { get; }
    public IconShape? icon { get; }
    /// <summary>Size in canvas units at which the picture is neither enlarged nor reduced.</summary>
    public Vector2 size { get; }
    /// <summary>The part of the texture that is shown, 0 to 1 from its top left corner.</summary>
    public Vector2 uvMin { get; init; }
    public Vector2 uvMax { get; init; } = Vector2.One;
    /// <summary>Width of the frame that keeps its size when the picture is stretched: left, top, right, bottom.</summary>
    public Vector4 border { get; init; }
    /// <summary>The icon's own colour; white ones take the colour of whatever shows them.</summary>
    public Color tint { get; init; } = Color.white;

    /// <summary>Stands there faintly until the picture has been drawn.</summary>
    public IconShape? meanwhile { get; init; }

    public Sprite(Texture texture) => (this.texture, size) = (texture, new(texture.width, texture.height));
    public Sprite(IconShape icon) => (this.icon, size) = (icon, new(IconShape.Grid, IconShape.Grid));
}

/// <summary>The sprites that labels can show in a line, by their number in the sprite tag.</summary>
public sealed class SpriteSet(params Sprite[] sprites) : IAsset
{
    /// <summary>What labels use that name no set of their own.</summary>
    public static SpriteSet Default { get; set; } = new();
    /// <summary>The same in colours that read on a light plate.</summary>
    public static SpriteSet OnLight { get; set; } = new();
    public Sprite? this[int index] => index >= 0 && index < sprites.Length ? sprites[index] : null;
}
