using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>Builds the standard widgets of all screens, in the shared style. Position them with <see cref="Anchoring"/>.</summary>
public static partial class Widgets
{
    /// <summary>A new element with a component.</summary>
    public static T Add<T>(Transform? parent, string name) where T : Component, new() => RectTransform.Make(name, parent).sceneObject.AddComponent<T>();

    public static RectTransform Group(Transform parent, string name) => RectTransform.Make(name, parent);

    public static Plate Panel(Transform? parent, string name, float cut = Style.PanelCut)
    {
        Plate plate = Add<Plate>(parent, name);
        (plate.color, plate.edge, plate.cut) = (Style.Panel, Style.Line, cut);
        return plate;
    }

    public static Text Label(Transform parent, string name, string text, in TextStyle style, Color? color = null)
    {
        Text label = Add<Text>(parent, name);
        (label.raycastTarget, label.style, label.text, label.color) = (false, style, text, color ?? Style.Text1);
        return label;
    }

    public static Icon Icon(Transform parent, string icon, Color? color = null, string name = "Icon")
    {
        Icon shown = Add<Icon>(parent, name);
        (shown.raycastTarget, shown.icon, shown.color) = (false, icon, color ?? Style.Text1);
        return shown;
    }

    public static Plate Hairline(Transform parent)
    {
        Plate line = Add<Plate>(parent, "Hairline");
        (line.raycastTarget, line.color) = (false, Style.Line);
        return line;
    }

    /// <summary>Dims everything behind it and blocks the pointer.</summary>
    public static Plate Scrim(Transform parent, Color? color = null)
    {
        Plate scrim = Add<Plate>(parent, "Scrim");
        scrim.color = color ?? Style.Scrim;
        return scrim.Filling();
    }

    /// <summary>A selection border over an element.</summary>
    public static Plate SelectedEdge(Transform owner, string name, float cut)
    {
        Plate edge = Add<Plate>(owner, name).Filling();
        (edge.raycastTarget, edge.color, edge.edge, edge.wedge, edge.cut) = (false, Color.clear, Style.Signal, Style.Signal, cut);
        return edge;
    }

    /// <summary>Marks the upper right corner of an element as having something new.</summary>
    public static Badge Badge(Transform owner)
    {
        Badge badge = Add<Badge>(owner, "Badge");
        (badge.raycastTarget, badge.color) = (false, Style.Alert);
        badge.rectTransform.Anchor(Vector2.One, new(0.5f), default, new(20));
        return badge;
    }

    /// <summary>A small orange tag such as "NEW", or a dark one for an amount.</summary>
    public static Text Tag(Transform parent, string name, string text, bool dark = false)
    {
        Plate plate = Add<Plate>(parent, name);
        (plate.raycastTarget, plate.cut, plate.color, plate.edge) = (false, 10, dark ? Style.Ink7 : Style.Alert, dark ? Style.LineStrong : Color.clear);
        var row = plate.sceneObject.AddComponent<HorizontalLayout>();
        (row.padding, row.fitWidth) = (new(14, 0, 14, 0), true);
        return Label(plate.transform, "Label", text, Style.Hint with { weight = dark ? FontWeight.SemiBold : FontWeight.Bold, align = TextAlign.Center },
            dark ? Style.Text1 : Style.OnBone);
    }
}
