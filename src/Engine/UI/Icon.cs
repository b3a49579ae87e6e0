/*
 * Keeps a shared table of named vector shapes and draws one of them as a square UI element. Load
 * has to register a name before an element's icon is set to it, because the setter looks the shape
 * up at once and throws for an unknown name. Draw then uses the stored shape without another
 * lookup.
 */
namespace Tolerance.Engine.UI;

/// <summary>A monochrome vector icon, looked up by name.</summary>
public sealed class Icon : Graphic
{
    private static readonly Dictionary<string, IconShape> Shapes = [];
    private string name_ = "";
    private IconShape? shape;

    public string icon { get => name_; set { if (name_ == value) return; name_ = value; shape = Shape(value); SetDirty(); } }

    /// <summary>Registers icons, one per line: a name, then its drawing commands.</summary>
    public static void Load(string lines)
    {
        foreach (string line in lines.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            int gap = line.IndexOf(' ');
            // Loading a name again replaces its shape for later lookups only; elements already
            // showing it keep the old one.
            Shapes[line[..gap]] = new IconShape(line[gap..]);
        }
    }
    public static IEnumerable<string> Names => Shapes.Keys;
    public static IconShape Shape(string name) =>
        Shapes.TryGetValue(name, out IconShape? shape) ? shape : throw new KeyNotFoundException($"There is no icon \"{name}\"");

    protected internal override void Draw(UIPainter painter)
    {
        if (shape is not null) Image.DrawIcon(painter, shape, Image.Fitted(rectTransform.rect, System.Numerics.Vector2.One), color);
    }
}
