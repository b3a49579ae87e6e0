/*
 * Channels are plain floats, and nothing limits them to their range until Byte clamps them for
 * packing. Text passes through TryParse into Hex, which splits an integer into channels, while
 * ToHex and ToRgba32 go the other way. Lerp borrows Vector4 to blend the four channels together.
 */
using System.Globalization;
using System.Numerics;

namespace Tolerance.Engine;

/// <summary>An sRGB colour with alpha, each channel from 0 to 1.</summary>
public record struct Color(float r, float g, float b, float a = 1)
{
    public static readonly Color white = new(1, 1, 1), black = new(0, 0, 0), clear = new(0, 0, 0, 0), red = new(1, 0, 0),
        green = new(0, 1, 0), blue = new(0, 0, 1), yellow = new(1, 1, 0), cyan = new(0, 1, 1), magenta = new(1, 0, 1), grey = new(0.5f, 0.5f, 0.5f);

    /// <summary>
    /// Must stay below the colours: static fields are initialised in textual order, so higher up
    /// the table would hold only zeroed values.
    /// </summary>
    private static readonly (string, Color)[] Names = [("white", white), ("black", black), ("red", red), ("green", green), ("blue", blue),
        ("yellow", yellow), ("cyan", cyan), ("magenta", magenta), ("grey", grey), ("gray", grey)];

    /// <summary>Parses "#RRGGBB", "#RRGGBBAA" (the # is optional) or one of the names above.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        // White is also what the caller gets when parsing fails.
        color = white;
        ReadOnlySpan<char> digits = text.TrimStart('#');
        if (digits.Length is 6 or 8 && uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value))
        {
            // For FF800080, the shift leaves FF8000 for the channels, and the low byte 80 gives an
            // alpha of 128 / 255, about 0.5.
            color = digits.Length == 6 ? Hex(value) : Hex(value >> 8, (value & 255) / 255f);
            return true;
        }
        foreach ((string name, Color named) in Names)
            if (text.Equals(name, StringComparison.OrdinalIgnoreCase)) { color = named; return true; }
        return false;
    }
    public static Color Hex(string text) => TryParse(text, out Color color) ? color : throw new FormatException($"Invalid colour: {text}");
    /// <summary>From 0xRRGGBB.</summary>
    public static Color Hex(uint rgb, float alpha = 1) => new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, alpha);

    public readonly Color WithAlpha(float alpha) => this with { a = alpha };
    public static Color Lerp(Color from, Color to, float t) => FromVector(Vector4.Lerp(from.ToVector(), to.ToVector(), t));
    public static Color operator *(Color x, Color y) => new(x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a);
    public readonly Vector4 ToVector() => new(r, g, b, a);
    public static Color FromVector(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    /// <summary>
    /// Alpha is left out, so parsing the result gives an opaque colour.
    /// </summary>
    public readonly string ToHex() => $"#{Byte(r):X2}{Byte(g):X2}{Byte(b):X2}";
    /// <summary>Packed with red in the lowest byte, as in vertices and textures.</summary>
    public readonly uint ToRgba32() => Byte(r) | Byte(g) << 8 | Byte(b) << 16 | Byte(a) << 24;
    /// <summary>
    /// Clamping keeps a channel within its 8 bits: 1.2 gives 255, where 306 would spill into the
    /// next channel.
    /// </summary>
    private static uint Byte(float channel) => (uint)MathF.Round(Math.Clamp(channel, 0, 1) * 255);
}
