/*
 * Base classes, enums and layout values that the attributes share. The abstract classes sort the
 * attributes into kinds, and LayoutAttribute also stores the name its subclasses pass up. Padding
 * turns an outer rectangle into an inner one.
 */
namespace VantorFPSRuntime.Attributes;

// The attributes in this folder drive no editor: they only annotate types and members, and the game never reads them.

public abstract class VantorBaseAttribute : Attribute;
public abstract class PainterAttribute : VantorBaseAttribute;
public abstract class ValidatorAttribute : VantorBaseAttribute;
public abstract class ViewAttribute : VantorBaseAttribute;
public abstract class PropertyLabelAttribute : VantorBaseAttribute;
public abstract class LayoutAttribute(string name) : VantorBaseAttribute { public readonly string name = name; }

/// <summary>
/// Play and Pause combine as bits, giving 3. Editor is 0, so HasFlag(Editor) is true for any value;
/// compare with == instead.
/// </summary>
[Flags] public enum EditorState { Editor = 0, Play = 1, Pause = 2 }
public enum MessageStyle { Info, Warning, Error }
public enum BoolCondition { True, False }
public enum NumericCondition { Equal, NotEqual, Greater, Less }
public enum MessageBoxSize { Inline, Small, Medium, Big }

public readonly record struct Rect(float x, float y, float width, float height);
public interface IPositionFoldoutReceiver { void OnCalculatePosition(Rect position); }
public interface IPositionGroupReceiver { void OnCalculatePosition(Rect position); }

public struct Padding(float top, float bottom, float left, float right)
{
    public float top = top, bottom = bottom, left = left, right = right, xOffset, yOffset, space;

    /// <summary>
    /// Each longer constructor chains to the shorter one; values not given stay 0.
    /// </summary>
    public Padding(float top, float bottom, float left, float right, float xOffset, float yOffset) : this(top, bottom, left, right) =>
        (this.xOffset, this.yOffset) = (xOffset, yOffset);
    public Padding(float top, float bottom, float left, float right, float xOffset, float yOffset, float space)
        : this(top, bottom, left, right, xOffset, yOffset) =>
        this.space = space;

    /// <summary>
    /// Padding shrinks the rectangle, while the offsets only move it. Top 2, bottom 3, left 4,
    /// right 5 without offsets turn (10, 10, 100, 50) into (14, 12, 91, 45).
    /// </summary>
    public readonly Rect PaddingRect(Rect r) => new(r.x + left + xOffset, r.y + top + yOffset, r.width - right - left, r.height - bottom - top);
    /// <summary>
    /// Leaves out top: space 1, bottom 3 and yOffset 2 give 6.
    /// </summary>
    public readonly float CalculateHeightDifference() => space + bottom + yOffset;
}
