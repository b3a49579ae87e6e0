/*
 * Attributes that carry drawing details such as buttons, lines, indents, messages and texts around
 * a field. They share no state and no logic: what must be given is a constructor parameter, and
 * what may be left out has a default.
 */
namespace VantorFPSRuntime.Attributes;

/// <summary>
/// The name is fixed, while Label merely starts out equal to it: BottomButton("Reset", Label =
/// "Clear") keeps the name "Reset" and shows "Clear" as its label.
/// </summary>
public sealed class BottomButtonAttribute(string name) : PainterAttribute
{
    public readonly string name = name;
    public string Label { get; set; } = name;
    public string Group { get; set; } = "";
    public float Height { get; set; } = 20;
    public string Style { get; set; } = "Button";
}
public sealed class InlineButtonAttribute(string name) : PainterAttribute
{
    public readonly string name = name;
    public string Label { get; set; } = name;
    /// <summary>
    /// Starts negative, which no real width is, so an unset width can be told from a given one.
    /// </summary>
    public float Width { get; set; } = -1;
    public string Style { get; set; } = "Button";
}
public sealed class HorizontalLineAttribute(float width = 1, float space = 1) : PainterAttribute
{
    /// <summary>
    /// Without colour arguments the line is an opaque mid-grey.
    /// </summary>
    public readonly float width = width, space = space, r = 0.5f, g = 0.5f, b = 0.5f, a = 1;
    /// <summary>
    /// The chained constructor runs the field initialisers first, so these assignments replace the
    /// grey. All four channels have to be given together.
    /// </summary>
    public HorizontalLineAttribute(float width, float space, float r, float g, float b, float a) : this(width, space) =>
        (this.r, this.g, this.b, this.a) = (r, g, b, a);
}
/// <summary>
/// A bare Indent means one level with following off.
/// </summary>
public sealed class IndentAttribute(int level = 1, bool following = false) : PainterAttribute
{
    public readonly int level = level;
    public readonly bool following = following;
}
public sealed class LabelWidthAttribute(float width) : PainterAttribute { public readonly float width = width; }
public sealed class MessageAttribute(string text, MessageStyle messageStyle = MessageStyle.Info) : PainterAttribute
{
    public readonly string text = text;
    public readonly MessageStyle messageStyle = messageStyle;
}
public sealed class ObjectPreviewAttribute : PainterAttribute { public float Height { get; set; } = 150; public bool Expandable { get; set; } }
public sealed class OrderAttribute(int priority) : PainterAttribute { public readonly int priority = priority; }
public sealed class PrefixAttribute(string label, bool beforeProperty = false) : PainterAttribute
{
    public readonly string label = label;
    public readonly bool beforeProperty = beforeProperty;
    /// <summary>
    /// Here the default style is "Label", unlike the button attributes with "Button".
    /// </summary>
    public string Style { get; set; } = "Label";
}
public sealed class PropertySpaceAttribute(float space = 15) : PainterAttribute { public readonly float space = space; }
public sealed class SuffixAttribute(string label, bool muted = false) : PainterAttribute
{
    public readonly string label = label;
    public readonly bool muted = muted;
    public bool ItalicText { get; set; }
}
