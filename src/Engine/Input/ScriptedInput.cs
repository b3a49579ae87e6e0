using System.Globalization;
using System.Numerics;
using System.Text;
using Tolerance.Engine.UI;

namespace Tolerance.Engine;

/// <summary>
/// Simulated input for tests and scripted play: finds elements by name or text and feeds the same events as real devices. They take effect in the next frame.
/// </summary>
public sealed class ScriptedInput
{
    /// <summary>Clicks the centre of an element. False if it is missing or covered.</summary>
    /// <param name="again">The second half of a double click. Otherwise the click counts as a new one, however soon it follows the last.</param>
    public bool Tap(string element, bool again = false)
    {
        if (Find(element) is not { } found) return false;
        Vector2 at = PointerDispatcher.CenterOf(found.sceneObject);
        // A player can't press what is covered.
        if (!PointerDispatcher.WouldPress(found.sceneObject, at)) return false;
        if (!again) DoubleClickGuard.Reset();
        Tap(at);
        return true;
    }
    public void Tap(Vector2 at) { Mouse(RawInputKind.MouseDown, at); Mouse(RawInputKind.MouseUp, at); }

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public void Press(Vector2 at, int button = 0) => Mouse(RawInputKind.MouseDown, at, button);
    public void MoveTo(Vector2 at) => Mouse(RawInputKind.MouseMove, at);
    public void Release(Vector2 at, int button = 0) => Mouse(RawInputKind.MouseUp, at, button);
    public void Drag(Vector2 from, Vector2 to, int steps = 8)
    {
        Press(from);
        for (int i = 1; i <= steps; i++) MoveTo(Vector2.Lerp(from, to, i / (float)steps));
        Release(to);
    }
    public void Touch(int finger, RawInputKind kind, Vector2 at) => Input.Feed(new(kind, finger, Flipped(at)));
    public void Wheel(Vector2 at, float notches) => Input.Feed(new(RawInputKind.Wheel, 0, Flipped(at), new(0, notches)));

    /// <param name="again">The second half of a double press.</param>
    public void Key(KeyCode key, bool again = false)
    {
        if (!again) DoubleClickGuard.Reset();
        KeyDown(key);
        KeyUp(key);
    }
    public void KeyDown(KeyCode key) => Input.Feed(new(RawInputKind.KeyDown, (int)key));
    public void KeyUp(KeyCode key) => Input.Feed(new(RawInputKind.KeyUp, (int)key));
    public void Type(string text) { foreach (Rune letter in text.EnumerateRunes()) Input.Feed(new(RawInputKind.Text, letter.Value)); }

    /// <summary>A visible element by object name or text, ignoring case; the topmost if there are several.</summary>
    public static Graphic? Find(string element)
    {
        UISystem.LayOut();
        Graphic? byText = null;
        foreach (Graphic graphic in Shown())
        {
            if (string.Equals(graphic.name, element, StringComparison.OrdinalIgnoreCase)) return graphic;
            if (graphic is Text label && string.Equals(label.text, element, StringComparison.OrdinalIgnoreCase)) byText ??= graphic;
        }
        return byText;
    }

    /// <summary>Whether any visible label contains the text.</summary>
    public static bool ShowsText(string text) => Shown().Any(graphic => graphic is Text label && label.text.Contains(text, StringComparison.OrdinalIgnoreCase));

    /// <summary>Lists all visible elements, topmost first: path, rectangle in window pixels from the upper left corner, and text.</summary>
    public static string Describe()
    {
        UISystem.LayOut();
        var lines = new StringBuilder();
        foreach (Graphic graphic in Shown())
        {
            Rect rect = graphic.rectTransform.rect;
            Vector3 corner = graphic.transform.TransformPoint(new(rect.Min.X, rect.Max.Y, 0));
            Vector2 size = rect.Size * graphic.transform.lossyScale.Y;
            lines.Append(CultureInfo.InvariantCulture, $"{PathOf(graphic.transform)} [{corner.X:0},{Screen.height - corner.Y:0} {size.X:0}x{size.Y:0}]");
            if (graphic is Text label) lines.Append(" \"").Append(label.text.Replace("\n", "\\n")).Append('"');
            lines.AppendLine();
        }
        return lines.ToString();
    }

    private static IEnumerable<Graphic> Shown() =>
        Canvas.Visible.Reverse().SelectMany(canvas => canvas.Graphics.AsEnumerable().Reverse())
            .Where(graphic => graphic.isActiveAndEnabled && Opacity(graphic.transform) > 0.01f);

    private static float Opacity(Transform? node)
    {
        float opacity = 1;
        for (; node is not null; node = node.parent) if (node.GetComponent<CanvasGroup>() is { enabled: true } group) opacity *= group.alpha;
        return opacity;
    }
    private static string PathOf(Transform node) => node.parent is null ? node.name : PathOf(node.parent) + "/" + node.name;

    private static void Mouse(RawInputKind kind, Vector2 at, int button = 0) =>
        Input.Feed(new(kind, button, Flipped(at), kind == RawInputKind.MouseMove ? Flipped(at) - Flipped(Input.mousePosition) : default));
    private static Vector2 Flipped(Vector2 at) => new(at.X, Screen.height - at.Y);
}
