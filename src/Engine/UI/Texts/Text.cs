/*
 * Draws a styled string inside its rectangle and reports how much room it wants. Work is lazy:
 * changing the text or style only marks the parse as stale, and a later query or draw parses again
 * and, where positions matter, fits the lines to the rectangle's current size. Parsing and height
 * queries can both rearrange the one shared layout, so each forgets the fitted size to force a new
 * fit.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>A label. Its glyphs are rasterised at their exact size on screen.</summary>
public sealed class Text : Graphic, IPreferredSize
{
    private string text_ = "";
    private TextStyle style_ = new();
    private float outline_;
    private Color outlineColor_ = Color.black;
    [NotCloned] private readonly TextLayout layout = new();
    [NotCloned] private bool parsed;
    /// <summary>
    /// The rectangle size that the lines were last fitted to. NaN compares unequal even to itself,
    /// so it makes the next Fit run.
    /// </summary>
    [NotCloned] private Vector2 fitted = new(float.NaN);

    public string text { get => text_; set { value ??= ""; if (text_ == value) return; text_ = value; InvalidateText(); } }
    public TextStyle style { get => style_; set { if (style_ == value) return; style_ = value; InvalidateText(); } }
    public float fontSize { get => style_.size; set => style = style_ with { size = value }; }
    /// <summary>The width of an outline, for legibility over images.</summary>
    public float outline { get => outline_; set { outline_ = value; SetDirty(); } }
    public Color outlineColor { get => outlineColor_; set { outlineColor_ = value; SetDirty(); } }

    /// <summary>The size of the whole text without wrapping.</summary>
    public Vector2 preferredSize { get { Parse(); return layout.Natural; } }
    public float HeightFor(float width) { Parse(); fitted = new(float.NaN); return layout.HeightFor(width); }
    public int lineCount { get { Fit(); return layout.Lines.Length; } }
    // An empty label takes no space in a layout.
    Vector2 IPreferredSize.PreferredSize(float width) => text_.Length == 0 ? Vector2.Zero
        : new(preferredSize.X, style_.wrap && width > 0 ? HeightFor(width) : preferredSize.Y);

    /// <summary>The caret's local x before a character; used by input fields.</summary>
    internal float CaretX(int character)
    {
        Fit();
        ReadOnlySpan<TextElement> elements = layout.Elements;
        // Expects plain text on a single line, as it counts characters as elements and adds the
        // first line's offset. Even an empty text has one line.
        TextLine line = layout.Lines[0];
        // A surrogate pair is two chars but one element.
        int count = 0;
        // For a letter followed by an emoji, position 3 covers three chars but two elements, so
        // the caret lands behind the emoji.
        foreach (char part in text_.AsSpan(0, Math.Min(character, text_.Length))) if (!char.IsLowSurrogate(part)) count++;
        count = Math.Min(count, elements.Length);
        return rectTransform.rect.Min.X + line.X + (count == 0 ? 0 : elements[count - 1].x + elements[count - 1].width);
    }

    private void InvalidateText() { parsed = false; SetDirty(); }
    private void Parse()
    {
        if (parsed) return;
        parsed = true;
        fitted = new(float.NaN);
        layout.Parse(text_, style_);
    }
    private void Fit()
    {
        Parse();
        if (fitted == rectTransform.size) return;
        fitted = rectTransform.size;
        layout.Fit(fitted);
    }

    protected internal override void Draw(UIPainter painter)
    {
        if (text_.Length == 0) return;
        Fit();
        if (outline_ > 0)
        {
            float pixels = painter.WholePixels(outline_);
            // Eight copies, 45 degrees apart on a circle, form the outline. They are drawn first
            // so that the text covers them, and their alpha is scaled by the label's so that both
            // fade together.
            for (int i = 0; i < 8; i++)
            {
                (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / 8);
                DrawLines(painter, new Vector2(cosine, sine) * pixels, outlineColor_.WithAlpha(outlineColor_.a * color.a));
            }
        }
        DrawLines(painter, Vector2.Zero, null);
    }

    private void DrawLines(UIPainter painter, Vector2 shift, Color? only)
    {
        Rect rect = rectTransform.rect;
        Vector2 corner = new(rect.Min.X, rect.Max.Y);
        ReadOnlySpan<TextElement> elements = layout.Elements;
        foreach (ref readonly TextLine line in layout.Lines)
            for (int i = line.Start; i < line.End; i++)
            {
                ref readonly TextElement element = ref elements[i];
                // The layout counts down from the top left corner while canvas y points up, hence
                // the negated baseline.
                Vector2 at = corner + new Vector2(line.X + element.x, -line.Baseline);
                // The outline's colour overrides all others. Otherwise a tag's colour is faded by
                // the label: alpha 0.5 in a label at 0.5 gives 0.25.
                Color shade = only ?? (element.color is { } own ? own.WithAlpha(own.a * color.a) : color);
                if (element.sprite is not null) DrawSprite(painter, element, at, only ?? color);
                else DrawGlyph(painter, element, at, shift, shade);
                // Spans the element's whole width, spaces included, so that neighbouring bars
                // join.
                if (element.struck)
                    painter.Rectangle(new(at + new Vector2(0, element.font.CapHeight * element.size * 0.42f), new(element.width, element.size * 0.07f)), shade);
            }
    }

    private void DrawGlyph(UIPainter painter, in TextElement element, Vector2 at, Vector2 shift, Color shade)
    {
        if (element.character is ' ' or 0xA0) return;
        int glyph = element.font.Glyph(element.character);
        // A tabular digit, or any glyph set at a fixed pitch, is centred in its cell.
        float cell = style_.tabularDigits && element.character is >= '0' and <= '9' ? element.font.DigitWidth : element.font.Advance(glyph);
        // Zero when the cell is the glyph's own width. A 0.5 em digit in a 0.6 em cell at size 30
        // moves right by 1.5 units.
        at.X += (cell - element.font.GlyphWidth(glyph)) / 2 * element.size;
        float pixels = element.size * painter.Scale;
        if (painter.IsAxisAligned)
        {
            Vector2 point = painter.ToPixels(at) + shift;
            AtlasEntry entry = GlyphAtlas.Glyph(element.font, glyph, pixels, point.X, out int x);
            painter.AtlasQuad(entry, new(x, MathF.Floor(point.Y + 0.5f)), shade);
            return;
        }
        AtlasEntry rotated = GlyphAtlas.Glyph(element.font, glyph, pixels, 0, out _);
        if (rotated.IsEmpty) return;
        // The bitmap's bounds are in pixels with y down: a top of -20 and a height of 25 put the
        // lower edge 5 pixels below the baseline, before the division by the scale.
        Vector2 min = at + new Vector2(rotated.Left, -rotated.Top - rotated.Height) / painter.Scale,
            max = min + new Vector2(rotated.Width, rotated.Height) / painter.Scale;
        painter.Quad(painter.ToPixels(new(min.X, max.Y)) + shift, painter.ToPixels(max) + shift, painter.ToPixels(new(max.X, min.Y)) + shift,
            painter.ToPixels(min) + shift, rotated.UvMin, rotated.UvMax, painter.PackColor(shade), GlyphAtlas.Texture);
    }

    private static void DrawSprite(UIPainter painter, in TextElement element, Vector2 at, Color own)
    {
        float side = element.size * 1.2f;
        // At size 30 the square is 36 wide, starts 3.6 in and is centred on half the cap height,
        // within the 48 units that TextLayout.SpriteWidth reserves.
        var rect = new Rect(at + new Vector2(element.size * 0.12f, element.font.CapHeight * element.size / 2 - side / 2), new(side));
        // An icon with a white tint takes the label's colour; any other tint is kept and borrows
        // just the alpha.
        if (element.sprite!.icon is { } icon)
            Image.DrawIcon(painter, icon, rect, element.sprite.tint == Color.white ? own : element.sprite.tint.WithAlpha(own.a));
        else painter.Plate(Image.Fitted(rect, element.sprite.size), 0, Color.white.WithAlpha(own.a),
            element.sprite.texture, element.sprite.uvMin, element.sprite.uvMax);
    }
}
