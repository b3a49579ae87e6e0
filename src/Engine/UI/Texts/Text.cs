using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>A label. Its glyphs are rasterised at their exact size on screen.</summary>
public sealed class Text : Graphic, ISized
{
    private string text_ = "";
    private TextStyle style_ = new();
    private float outline_;
    private Color outlineColor_ = Color.black;
    [NotCloned] private readonly TextLayout layout = new();
    [NotCloned] private bool read;
    [NotCloned] private Vector2 fitted = new(float.NaN);

    public string text { get => text_; set { value ??= ""; if (text_ == value) return; text_ = value; Reread(); } }
    public TextStyle style { get => style_; set { if (style_ == value) return; style_ = value; Reread(); } }
    public float fontSize { get => style_.size; set => style = style_ with { size = value }; }
    /// <summary>The width of an outline, for legibility over images.</summary>
    public float outline { get => outline_; set { outline_ = value; SetDirty(); } }
    public Color outlineColor { get => outlineColor_; set { outlineColor_ = value; SetDirty(); } }

    /// <summary>The size of the whole text without wrapping.</summary>
    public Vector2 preferredSize { get { Read(); return layout.Natural; } }
    public float HeightFor(float width) { Read(); fitted = new(float.NaN); return layout.HeightFor(width); }
    public int lineCount { get { Fit(); return layout.Lines.Length; } }
    // An empty label takes no space in a layout.
    Vector2 ISized.PreferredSize(float width) => text_.Length == 0 ? Vector2.Zero
        : new(preferredSize.X, style_.wrap && width > 0 ? HeightFor(width) : preferredSize.Y);

    /// <summary>The caret's local x before a character; used by input fields.</summary>
    internal float CaretX(int character)
    {
        Fit();
        ReadOnlySpan<TextPiece> pieces = layout.Pieces;
        TextLine line = layout.Lines[0];
        // A surrogate pair is two chars but one element.
        int count = 0;
        foreach (char part in text_.AsSpan(0, Math.Min(character, text_.Length))) if (!char.IsLowSurrogate(part)) count++;
        count = Math.Min(count, pieces.Length);
        return rectTransform.rect.Min.X + line.X + (count == 0 ? 0 : pieces[count - 1].x + pieces[count - 1].width);
    }

    private void Reread() { read = false; SetDirty(); }
    private void Read()
    {
        if (read) return;
        read = true;
        fitted = new(float.NaN);
        layout.Read(text_, style_);
    }
    private void Fit()
    {
        Read();
        if (fitted == rectTransform.size) return;
        fitted = rectTransform.size;
        layout.Fit(fitted);
    }

    protected internal override void Draw(Painter painter)
    {
        if (text_.Length == 0) return;
        Fit();
        if (outline_ > 0)
        {
            float pixels = painter.WholePixels(outline_);
            for (int i = 0; i < 8; i++)
            {
                (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / 8);
                DrawLines(painter, new Vector2(cosine, sine) * pixels, outlineColor_.WithAlpha(outlineColor_.a * color.a));
            }
        }
        DrawLines(painter, Vector2.Zero, null);
    }

    private void DrawLines(Painter painter, Vector2 shift, Color? only)
    {
        Rect rect = rectTransform.rect;
        Vector2 corner = new(rect.Min.X, rect.Max.Y);
        ReadOnlySpan<TextPiece> pieces = layout.Pieces;
        foreach (ref readonly TextLine line in layout.Lines)
            for (int i = line.Start; i < line.End; i++)
            {
                ref readonly TextPiece piece = ref pieces[i];
                Vector2 at = corner + new Vector2(line.X + piece.x, -line.Baseline);
                Color shade = only ?? (piece.color is { } own ? own.WithAlpha(own.a * color.a) : color);
                if (piece.sprite is not null) DrawSprite(painter, piece, at, only ?? color);
                else DrawLetter(painter, piece, at, shift, shade);
                if (piece.struck)
                    painter.Rectangle(new(at + new Vector2(0, piece.font.CapHeight * piece.size * 0.42f), new(piece.width, piece.size * 0.07f)), shade);
            }
    }

    private void DrawLetter(Painter painter, in TextPiece piece, Vector2 at, Vector2 shift, Color shade)
    {
        if (piece.character is ' ' or 0xA0) return;
        int glyph = piece.font.Glyph(piece.character);
        // A tabular digit, or any glyph set at a fixed pitch, is centred in its cell.
        float cell = style_.tabularDigits && piece.character is >= '0' and <= '9' ? piece.font.DigitWidth : piece.font.Advance(glyph);
        at.X += (cell - piece.font.GlyphWidth(glyph)) / 2 * piece.size;
        float pixels = piece.size * painter.Scale;
        if (painter.Upright)
        {
            Vector2 point = painter.ToPixels(at) + shift;
            AtlasPicture picture = PictureAtlas.Letter(piece.font, glyph, pixels, point.X, out int x);
            painter.Picture(picture, new(x, MathF.Floor(point.Y + 0.5f)), shade);
            return;
        }
        AtlasPicture turned = PictureAtlas.Letter(piece.font, glyph, pixels, 0, out _);
        if (turned.IsEmpty) return;
        Vector2 min = at + new Vector2(turned.Left, -turned.Top - turned.Height) / painter.Scale,
            max = min + new Vector2(turned.Width, turned.Height) / painter.Scale;
        painter.Quad(painter.ToPixels(new(min.X, max.Y)) + shift, painter.ToPixels(max) + shift, painter.ToPixels(new(max.X, min.Y)) + shift,
            painter.ToPixels(min) + shift, turned.UvMin, turned.UvMax, painter.Shade(shade), PictureAtlas.Texture);
    }

    private static void DrawSprite(Painter painter, in TextPiece piece, Vector2 at, Color own)
    {
        float side = piece.size * 1.2f;
        var rect = new Rect(at + new Vector2(piece.size * 0.12f, piece.font.CapHeight * piece.size / 2 - side / 2), new(side));
        if (piece.sprite!.icon is { } icon)
            Image.DrawIcon(painter, icon, rect, piece.sprite.tint == Color.white ? own : piece.sprite.tint.WithAlpha(own.a));
        else painter.Plate(Image.Fitted(rect, piece.sprite.size), 0, Color.white.WithAlpha(own.a),
            piece.sprite.texture, piece.sprite.uvMin, piece.sprite.uvMax);
    }
}
