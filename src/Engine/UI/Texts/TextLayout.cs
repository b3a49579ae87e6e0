/*
 * Breaks a parsed text into lines and places them. Parse must come first: it fills the source
 * elements at full size and measures the unwrapped text, whose width later decides on shrinking
 * and wrapping. Each pass goes through Flow, which shrinks, measures, breaks, truncates and stacks
 * in that order. Fit then aligns the lines for drawing, while HeightFor may leave them flowed for
 * another width, so a caller has to fit again before reading positions.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Tolerance.Engine.UI;

/// <summary>
/// Fit multiplies the free width by this value and halves it, so the order counts: 40 spare units
/// move a centred line by 20.
/// </summary>
public enum TextAlign { Left, Center, Right }
public enum TextAnchor { Top, Middle, Bottom }

/// <summary>A label's font and layout settings.</summary>
public record struct TextStyle()
{
    public FontWeight weight = FontWeight.Regular;
    /// <summary>Replaces the game's own font, whatever the weight.</summary>
    public Font? font;
    public float size = 30;
    public bool capitals, richText = true, tabularDigits;
    /// <summary>Extra letter spacing, in ems.</summary>
    public float spacing;
    public float lineHeight = 1.2f;
    public bool wrap;
    /// <summary>Truncates overflowing text with an ellipsis.</summary>
    public bool ellipsis;
    /// <summary>How far the text may shrink, as a fraction of its size, before it is wrapped or truncated.</summary>
    public float minScale = 1;
    public TextAlign align = TextAlign.Left;
    public TextAnchor anchor = TextAnchor.Middle;
    public SpriteSet? sprites;

    internal readonly Font Face => font ?? Font.Of(weight);
}

/// <summary>
/// Start is included and End is not; both index the layout's elements. Element positions are
/// relative to X, so a line can move without touching its elements.
/// </summary>
internal record struct TextLine(int Start, int End, float X, float Baseline, float Width, float Top, float Height);

/// <summary>Lays out a text in canvas units, x right and y down from the top left corner. Needs no window.</summary>
internal sealed class TextLayout
{
    private const int Ellipsis = 0x2026;
    private readonly List<TextElement> source = [], elements = [];
    private readonly List<TextLine> lines = [];
    private string text = "";
    private TextStyle style;

    public ReadOnlySpan<TextElement> Elements => CollectionsMarshal.AsSpan(elements);
    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(lines);
    /// <summary>The size at unlimited width.</summary>
    public Vector2 Natural { get; private set; }
    public float Height { get; private set; }
    public bool Truncated { get; private set; }

    public void Parse(string newText, in TextStyle newStyle)
    {
        (text, style) = (newText, newStyle);
        source.Clear();
        RichText.Parse(text, style.richText, style.capitals, style.Face, style.size, style.sprites ?? SpriteSet.Default, source);
        Flow(float.PositiveInfinity, float.PositiveInfinity);
        float width = 0;
        foreach (TextLine line in lines) width = MathF.Max(width, line.Width);
        Natural = new(width, Height);
    }

    /// <summary>The height that the text needs when it is wrapped to a width.</summary>
    public float HeightFor(float width)
    {
        if (!style.wrap || width >= Natural.X) return Natural.Y;
        Flow(width, float.PositiveInfinity);
        return Height;
    }

    public void Fit(Vector2 available)
    {
        Flow(available.X, available.Y);
        foreach (ref TextLine line in CollectionsMarshal.AsSpan(lines))
            line.X = (available.X - line.Width) * (int)style.align / 2;
        // Negative when the text is too tall: 10 units over, anchored in the middle, stick out 5
        // at each end.
        float top = (available.Y - Height) * (int)style.anchor / 2;
        foreach (ref TextLine line in CollectionsMarshal.AsSpan(lines)) { line.Top += top; line.Baseline += top; }
    }

    private void Flow(float width, float height)
    {
        elements.Clear();
        // Copied anew because shrinking and the ellipsis overwrite elements; reusing the last
        // result would shrink it twice.
        elements.AddRange(source);
        lines.Clear();
        Truncated = false;
        // Half a unit of tolerance: a box made to fit its text must never wrap it by a rounding error.
        float available = width + 0.5f;
        // With a natural width of 200 and 100 available, minScale 0.7 limits the wanted 0.5 to
        // 0.7, and wrapping or truncation has to deal with the rest. Unlimited width rules out
        // shrinking, so Parse can flow while Natural still belongs to the previous text.
        float shrink = style.minScale < 1 && Natural.X > available ? MathF.Max(available / Natural.X, style.minScale) : 1;
        if (shrink < 1) foreach (ref TextElement element in CollectionsMarshal.AsSpan(elements)) element.size *= shrink;
        Measure();
        BreakLines(style.wrap ? available : float.PositiveInfinity);
        if (style.ellipsis) Truncate(available, height);
        Height = 0;
        foreach (ref TextLine line in CollectionsMarshal.AsSpan(lines))
        {
            line = Stack(line, Height);
            Height += line.Height;
        }
    }

    private void Measure()
    {
        Span<TextElement> all = CollectionsMarshal.AsSpan(elements);
        for (int i = 0; i < all.Length; i++)
        {
            ref TextElement element = ref all[i];
            if (element.sprite is not null) { element.width = SpriteWidth(element); continue; }
            if (element.character == '\n') { element.width = 0; continue; }
            int glyph = element.font.Glyph(element.character);
            bool digit = style.tabularDigits && element.character is >= '0' and <= '9';
            float width = (digit ? element.font.DigitWidth : element.font.Advance(glyph)) + style.spacing;
            // Kerning goes into the left element's width, within one font and not before a sprite.
            // Tabular digits skip it to keep their columns equal.
            if (!digit && i + 1 < all.Length && all[i + 1].font == element.font && all[i + 1].character > 0)
                width += element.font.Kerning(glyph, element.font.Glyph(all[i + 1].character));
            element.width = width * element.size;
        }
    }

    internal static float SpriteWidth(in TextElement element) => element.size * 1.6f;

    private void BreakLines(float available)
    {
        Span<TextElement> all = CollectionsMarshal.AsSpan(elements);
        int start = 0;
        // Runs once more when start equals the length, so an empty text has one line and a final
        // line feed is followed by an empty one.
        while (start <= all.Length)
        {
            while (start < all.Length && all[start].character == ' ') start++;
            float x = 0, widthAtBreak = 0;
            int breakAt = -1, next = all.Length + 1, end = all.Length;
            for (int i = start; i < all.Length; i++)
            {
                if (all[i].character == '\n') { (end, next) = (i, i + 1); break; }
                if (all[i].character == ' ') (breakAt, widthAtBreak) = (i, x);
                all[i].x = x;
                x += all[i].width;
                // A space may hang over the edge, and the first element stays even if it is too
                // wide, which guarantees progress.
                if (x <= available || all[i].character == ' ' || i == start) continue;
                // Prefers the last space, which is swallowed; without one the word is cut before
                // this element. With characters 10 wide and 35 available, "ab cd" breaks at the
                // space with a width of 20.
                if (breakAt > start) (end, next, x) = (breakAt, breakAt + 1, widthAtBreak);
                else (end, next, x) = (i, i, all[i].x);
                break;
            }
            while (end > start && all[end - 1].character == ' ') x = all[--end].x;
            // Leaves out the letter spacing behind the last element, which would push aligned text
            // off its edge or centre.
            lines.Add(new(start, end, 0, 0, MathF.Max(x - (end > start ? style.spacing * all[end - 1].size : 0), 0), 0, 0));
            start = next;
        }
    }

    /// <summary>Drops the lines that overflow and shortens the last one to fit an ellipsis.</summary>
    private void Truncate(float width, float height)
    {
        // Two units of tolerance let a box of 71 hold two lines of 36, and one line remains
        // however low the box is.
        int fitting = style.wrap ? Math.Max(1, (int)((height + 2) / (style.size * style.lineHeight))) : lines.Count;
        bool below = fitting < lines.Count;
        if (below) lines.RemoveRange(fitting, lines.Count - fitting);
        for (int i = 0; i < lines.Count; i++)
        {
            TextLine line = lines[i];
            bool last = below && i == lines.Count - 1;
            // The last kept line gets its dots even if it fits, because text below it was dropped.
            if (line.End == line.Start || line.Width <= width && !last) continue;
            Truncated = true;
            TextElement dots = elements[line.Start] with { character = Ellipsis, sprite = null };
            dots.width = dots.font.Advance(dots.font.Glyph(Ellipsis)) * dots.size;
            int end = line.End;
            while (end > line.Start + 1 && elements[end - 1].x + elements[end - 1].width + dots.width > width) end--;
            while (end > line.Start + 1 && elements[end - 1].character == ' ') end--;
            // With 50 available and dots 12 wide, elements ending at 20, 30 and 40 lose the last
            // one: the dots start at 30 and the line ends at 42.
            dots.x = elements[end - 1].x + elements[end - 1].width;
            // The ellipsis replaces the first element that was cut, or the break after the last line.
            if (end < elements.Count) elements[end] = dots; else elements.Add(dots);
            lines[i] = line with { End = end + 1, Width = dots.x + dots.width };
        }
    }

    private TextLine Stack(TextLine line, float top)
    {
        float ascent = 0, descent = 0, height = 0;
        // An empty line takes its height from the element at Start, such as its line feed, or from
        // the style at the end of the text, so blank lines keep their room.
        int last = Math.Max(line.End, line.Start + 1);
        for (int i = line.Start; i < last; i++)
        {
            TextElement element = i < elements.Count ? elements[i] : new() { font = style.Face, size = style.size };
            ascent = MathF.Max(ascent, element.font.Ascent * element.size);
            descent = MathF.Max(descent, element.font.Descent * element.size);
            height = MathF.Max(height, element.size * style.lineHeight);
        }
        // Spare height is split evenly above and below: a height of 36, ascent 28 and descent 6
        // put the baseline 29 below the top.
        return line with { Top = top, Height = height, Baseline = top + (height - ascent - descent) / 2 + ascent };
    }
}
