/*
 * Turns a label's string into a flat list of styled elements, one per character or inline sprite,
 * ready for measuring. Parse walks the string with a running style and copies it into each
 * element, while TryTag changes that style and remembers what it was before each opening tag.
 * Positions and widths stay zero here, since they depend on the later layout.
 */
using System.Globalization;
using System.Text;

namespace Tolerance.Engine.UI;

/// <summary>One character or inline sprite with its style.</summary>
internal struct TextElement
{
    public int character; // 0 for a sprite
    public Sprite? sprite;
    public Font font;
    public float size;
    public Color? color; // null: the label's own
    public bool struck;
    public float x, width; // set by the layout
}

/// <summary>
/// Parses the tags color, size, sprite, b and s. Unmatched closing tags are dropped, unclosed tags last to the end, and anything else is shown literally.
/// </summary>
internal static class RichText
{
    /// <summary>
    /// A name's position is its tag number in both switches of TryTag, so the order must match
    /// their cases.
    /// </summary>
    private static readonly string[] Names = ["color", "size", "b", "s"];

    public static void Parse(string text, bool tags, bool capitals, Font font, float size, SpriteSet sprites, List<TextElement> into)
    {
        var opened = new List<(int Tag, TextElement Before)>();
        var style = new TextElement { font = font, size = size };
        for (int i = 0; i < text.Length;)
        {
            // When a tag is refused, only its '<' is added as text and the scan resumes right
            // behind it.
            if (tags && text[i] == '<' && text.IndexOf('>', i) is var end and > 0
                && TryTag(text.AsSpan(i + 1, end - i - 1), size, sprites, ref style, opened, into))
            {
                i = end + 1;
                continue;
            }
            // A lone surrogate becomes the replacement character and still advances by one char.
            Rune rune = Rune.TryGetRuneAt(text, i, out Rune whole) ? whole : Rune.ReplacementChar;
            i += rune.Utf16SequenceLength;
            // Of a carriage return and line feed just the latter survives, giving one break; tabs
            // are dropped too.
            if (rune.Value != '\n' && Rune.IsControl(rune)) continue;
            style.character = capitals ? Rune.ToUpperInvariant(rune).Value : rune.Value;
            into.Add(style);
        }
    }

    private static bool TryTag(ReadOnlySpan<char> tag, float baseSize, SpriteSet sprites, ref TextElement style, List<(int Tag, TextElement Before)> opened,
        List<TextElement> into)
    {
        if (tag.StartsWith("/"))
        {
            int closed = Array.IndexOf(Names, tag[1..].ToString());
            if (closed < 0) return false;
            // Closing restores one attribute from the innermost open tag of its kind, so tags may
            // overlap: after size, b and /size, the text is still bold but back at the earlier
            // size.
            int index = opened.FindLastIndex(o => o.Tag == closed);
            if (index < 0) return true;
            TextElement before = opened[index].Before;
            opened.RemoveAt(index);
            switch (closed)
            {
                case 0: style.color = before.color; break;
                case 1: style.size = before.size; break;
                case 2: style.font = before.font; break;
                default: style.struck = before.struck; break;
            }
            return true;
        }
        int equals = tag.IndexOf('=');
        ReadOnlySpan<char> name = (equals < 0 ? tag : tag[..equals]).Trim(), value = equals < 0 ? default : tag[(equals + 1)..].Trim().Trim('"');
        if (name is "sprite" or "sprite index")
        {
            if (!int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out int index)) return false;
            if (sprites[index] is { } sprite) into.Add(style with { character = 0, sprite = sprite });
            return true;
        }
        int tagNumber = Array.IndexOf(Names, name.ToString());
        // Changes a copy, so that a refused value leaves the style untouched and the old style can
        // be stored for the closing tag.
        TextElement changed = style;
        switch (tagNumber)
        {
            case 0 when Color.TryParse(value, out Color color): changed.color = color; break;
            case 1 when TrySize(value, baseSize, out float size): changed.size = size; break;
            case 2 when equals < 0: changed.font = Font.Of(FontWeight.Bold); break;
            case 3 when equals < 0: changed.struck = true; break;
            default: return false;
        }
        opened.Add((tagNumber, style));
        style = changed;
        return true;
    }

    private static bool TrySize(ReadOnlySpan<char> value, float baseSize, out float size)
    {
        bool isPercent = value.EndsWith("%");
        if (!float.TryParse(value.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out size) || size <= 0) return false;
        // Percentages refer to the label's size, not the enclosing tag's, so they don't compound:
        // 50% in a label of 30 is 15 at any depth.
        if (isPercent) size *= baseSize / 100;
        return true;
    }
}
