/*
 * Draws sprites, icons, plain rectangles and raw textures through a UIPainter. The property
 * setters store a value and mark the canvas dirty; Draw later reads the fields and takes one path:
 * icon, plain plate, nine-slice or textured plate. UV rectangles run from the upper left to the
 * lower right corner, with V mirrored for bottomUp textures. Setting a sprite whose texture is
 * still pending also shows a placeholder, which a tween fades out after loading.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

public enum FillMethod { None, Horizontal, Vertical }

/// <summary>A sprite, or a plain rectangle without one. Supports aspect fitting, nine-slicing and partial fill.</summary>
public class Image : Graphic
{
    private Sprite? sprite_;
    private bool preserveAspect_, covers_;
    private FillMethod fillMethod_;
    private float fillAmount_ = 1, cut_;

    private const float FadeInSeconds = 0.2f, PlaceholderAlpha = 0.16f, PlaceholderScale = 0.5f;
    /// <summary>
    /// 1 while the texture loads, falling to 0 during the fade. Its name is also the tween channel,
    /// so starting and killing the fade must use the same one.
    /// </summary>
    [NotCloned] private float placeholderWeight;

    public Sprite? sprite { get => sprite_; set { if (sprite_ == value) return; sprite_ = value; WatchLoading(); SetDirty(); } }
    public bool preserveAspect { get => preserveAspect_; set { preserveAspect_ = value; SetDirty(); } }
    /// <summary>Fills the rectangle without stretching, cropping the texture evenly on both sides.</summary>
    public bool covers { get => covers_; set { covers_ = value; SetDirty(); } }
    public FillMethod fillMethod { get => fillMethod_; set { fillMethod_ = value; SetDirty(); } }
    /// <summary>0 to 1, from the left or from the bottom.</summary>
    public float fillAmount { get => fillAmount_; set { value = Math.Clamp(value, 0, 1); if (fillAmount_ == value) return; fillAmount_ = value; SetDirty(); } }
    /// <summary>The chamfer of the lower right corner.</summary>
    public float cut { get => cut_; set { if (cut_ == value) return; cut_ = value; SetDirty(); } }

    public void SetNativeSize() { if (sprite_ is not null) rectTransform.SetSize(sprite_.size); }

    /// <summary>If the texture isn't ready yet, fades it in when it is.</summary>
    private void WatchLoading()
    {
        // Stops a fade begun for the previous sprite, which would otherwise go on overwriting the
        // new sprite's weight.
        Tween.Kill(this, nameof(placeholderWeight));
        placeholderWeight = 0;
        if (sprite_?.texture is not PixelTexture { isPending: true, isComplete: false } loading) return;
        placeholderWeight = 1;
        // The handler can run long after this call, so it compares the sprite it was made for with
        // the current one and does nothing if the image has since changed or died.
        Sprite shown = sprite_;
        loading.Completed += () =>
            { if (this.IsAlive() && sprite_ == shown) new Tween(FadeInSeconds, FadeIn, target: this, channel: nameof(placeholderWeight)); };
    }

    private void FadeIn(float t)
    {
        placeholderWeight = 1 - t;
        SetDirty();
    }

    protected internal override void Draw(UIPainter painter)
    {
        Rect rect = rectTransform.rect;
        // Without a sprite the rectangle is fitted to its own size, which leaves it unchanged.
        if (preserveAspect_ || sprite_?.icon is not null) rect = Fitted(rect, sprite_?.size ?? rect.Size);
        Vector2 filled = fillMethod_ switch { FillMethod.Horizontal => new(fillAmount_, 1), FillMethod.Vertical => new(1, fillAmount_), _ => Vector2.One };
        if (filled.X <= 0 || filled.Y <= 0) return;
        if (sprite_?.icon is { } icon) { DrawIcon(painter, icon, rect, color * sprite_.tint); return; }
        if (sprite_?.texture is not { } texture) { painter.Plate(rect with { Size = rect.Size * filled }, cut_, color); return; }
        Vector2 uvMin = sprite_.uvMin, uvMax = sprite_.uvMax;
        // Multiplying by the texture's height over its width turns the rectangle's aspect into one
        // in UV units. This comes before the mirroring below, because Cover needs min to be less
        // than max on both axes.
        if (covers_ && rect.Height > 0) (uvMin, uvMax) = Cover(uvMin, uvMax, rect.Width / rect.Height * texture.height / texture.width);
        if (texture.bottomUp) (uvMin.Y, uvMax.Y) = (1 - uvMin.Y, 1 - uvMax.Y);
        // Only a full image is nine-sliced; a partly filled one is cut from the plainly stretched
        // texture.
        if (sprite_.border != Vector4.Zero && filled == Vector2.One) { DrawNineSlice(painter, rect, uvMin, uvMax); return; }
        uvMax.X = uvMin.X + (uvMax.X - uvMin.X) * filled.X;
        // The fill keeps the lower edge, so uvMin, the upper edge, moves towards uvMax. With V
        // from 0 to 1 and a fill of 0.25, uvMin.Y becomes 0.75: the lowest quarter of the texture.
        uvMin.Y = uvMax.Y + (uvMin.Y - uvMax.Y) * filled.Y;
        rect = rect with { Size = rect.Size * filled };
        Color tint = color * sprite_.tint;
        // The rough version stays at full tint beneath the texture, which gains opacity on top of
        // it.
        if (placeholderWeight > 0 && texture is PixelTexture { placeholder: { } rough }) painter.Plate(rect, cut_, tint, rough, uvMin, uvMax);
        if (placeholderWeight > 0 && sprite_.placeholder is { } placeholder)
        {
            var iconRect = new Rect(rect.Center - rect.Size * PlaceholderScale / 2, rect.Size * PlaceholderScale);
            DrawIcon(painter, placeholder, Fitted(iconRect, new(IconShape.Grid)), Color.white.WithAlpha(color.a * placeholderWeight * PlaceholderAlpha));
        }
        painter.Plate(rect, cut_, tint.WithAlpha(tint.a * (1 - placeholderWeight)), texture, uvMin, uvMax);
    }

    /// <summary>Crops a UV rectangle around its centre to an aspect ratio.</summary>
    private static (Vector2, Vector2) Cover(Vector2 min, Vector2 max, float aspect)
    {
        Vector2 size = max - min, middle = (min + max) / 2;
        // Shrinks only the axis that is too long. A 200 by 100 rectangle with a square texture
        // gives an aspect of 2, so a full UV size of 1 by 1 becomes 1 by 0.5, and V runs from 0.25
        // to 0.75.
        size = size.X > size.Y * aspect ? new(size.Y * aspect, size.Y) : new(size.X, size.X / aspect);
        return (middle - size / 2, middle + size / 2);
    }

    internal static Rect Fitted(Rect available, Vector2 size)
    {
        if (size.X <= 0 || size.Y <= 0) return available;
        // The smaller ratio lets both axes fit: a size of 50 by 50 in 200 by 100 scales by 2 to
        // 100 by 100, centred. Only the proportions of the size matter, so a size of one unit each
        // way asks for a square.
        Vector2 fitted = size * MathF.Min(available.Width / size.X, available.Height / size.Y);
        return new(available.Center - fitted / 2, fitted);
    }

    internal static void DrawIcon(UIPainter painter, IconShape icon, Rect rect, Color color)
    {
        // The atlas entry is requested for the exact size in pixels, taken from the width alone,
        // so callers pass a square rectangle.
        int pixels = (int)MathF.Round(rect.Width * painter.Scale);
        if (pixels < 1) return;
        AtlasEntry entry = GlyphAtlas.Icon(icon, pixels);
        Vector2 corner = painter.ToPixels(new(rect.Min.X, rect.Max.Y));
        // Rounding the corner lines the entry up with whole pixels. A rotated icon can't be
        // aligned that way and goes out as four corners, clockwise from the upper left.
        if (painter.IsAxisAligned) painter.AtlasQuad(entry, new(MathF.Round(corner.X), MathF.Round(corner.Y)), color);
        else painter.Quad(corner, painter.ToPixels(rect.Max), painter.ToPixels(new(rect.Max.X, rect.Min.Y)), painter.ToPixels(rect.Min),
            entry.UvMin, entry.UvMax, painter.PackColor(color), GlyphAtlas.Texture);
    }

    /// <summary>Nine-slice: the corners keep their size, the edges stretch on one axis, the centre on both.</summary>
    private void DrawNineSlice(UIPainter painter, Rect rect, Vector2 uvMin, Vector2 uvMax)
    {
        Vector4 b = sprite_!.border;
        Vector2 size = sprite_.size;
        // Shrinks the borders evenly when they don't fit: at a width of 30 with borders of 20 and
        // 20, the factor is about 0.75 and each corner about 15 wide. The small addend avoids
        // dividing by zero when an axis has no border.
        float squeeze = MathF.Min(1, MathF.Min(rect.Width / (b.X + b.Z + 0.001f), rect.Height / (b.Y + b.W + 0.001f)));
        // Both spans of offsets start at the upper left, so y grows downwards here, and border X,
        // Y, Z, W are left, top, right and bottom.
        ReadOnlySpan<float> x = [0, b.X * squeeze, rect.Width - b.Z * squeeze, rect.Width], y = [0, b.Y * squeeze, rect.Height - b.W * squeeze, rect.Height];
        ReadOnlySpan<float> u = [0, b.X / size.X, 1 - b.Z / size.X, 1], v = [0, b.Y / size.Y, 1 - b.W / size.Y, 1];
        for (int row = 0; row < 3; row++)
            for (int column = 0; column < 3; column++)
            {
                var element = new Vector2(x[column + 1] - x[column], y[row + 1] - y[row]);
                if (element.X <= 0 || element.Y <= 0) continue;
                painter.Plate(new(new(rect.Min.X + x[column], rect.Max.Y - y[row + 1]), element), 0, color * sprite_.tint, sprite_.texture,
                    uvMin + (uvMax - uvMin) * new Vector2(u[column], v[row]), uvMin + (uvMax - uvMin) * new Vector2(u[column + 1], v[row + 1]));
            }
    }
}

/// <summary>Shows a texture directly, such as a camera's render target.</summary>
public sealed class RawImage : Graphic
{
    private Texture? texture_;
    private Rect uvRect_ = new(Vector2.Zero, Vector2.One);
    private float cut_;

    public Texture? texture { get => texture_; set { if (texture_ == value) return; texture_ = value; SetDirty(); } }
    /// <summary>The part that is shown, 0 to 1 with y up.</summary>
    public Rect uvRect { get => uvRect_; set { if (uvRect_ == value) return; uvRect_ = value; SetDirty(); } }
    public float cut { get => cut_; set { if (cut_ == value) return; cut_ = value; SetDirty(); } }

    protected internal override void Draw(UIPainter painter)
    {
        if (texture_ is null) { painter.Plate(rectTransform.rect, cut_, color); return; }
        // Turns the y-up rectangle into V from the top: the lower half, 0 to 0.5, becomes 0.5 to
        // 1.
        Vector2 uvMin = new(uvRect_.Min.X, 1 - uvRect_.Max.Y), uvMax = new(uvRect_.Max.X, 1 - uvRect_.Min.Y);
        if (texture_.bottomUp) (uvMin.Y, uvMax.Y) = (1 - uvMin.Y, 1 - uvMax.Y);
        painter.Plate(rectTransform.rect, cut_, color, texture_, uvMin, uvMax);
    }
}
