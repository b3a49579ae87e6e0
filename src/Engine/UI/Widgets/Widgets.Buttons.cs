namespace Tolerance.Engine.UI;

public static partial class Widgets
{
    /// <summary>A button with a label and an optional leading icon. A screen has at most one main button.</summary>
    public static Button Button(Transform parent, string name, string text, bool main = false, string? icon = null)
    {
        Button button = BareButton(parent, name, main ? ButtonSkin.Main : ButtonSkin.Dark);
        Color color = main ? Style.OnBone : Style.Text1;
        var row = Group(button.plate!.transform, "Content").sceneObject.AddComponent<HorizontalLayout>();
        (row.spacing, row.alignment, row.stretch, row.padding) = (16, new(0.5f), false, new(24, 0, 24, 0));
        row.Filling();
        var content = new List<Graphic>();
        if (icon is not null) content.Add(Icon(row.transform, icon, color).At(Corner.Left, 0, 0, 32, 32));
        content.Add(Label(row.transform, "Label", text, Style.Button with { size = main ? 28 : 26 }, color));
        button.content = [.. content];
        return button;
    }

    public static Button IconButton(Transform parent, string name, string icon, float iconSize = 34)
    {
        Button button = BareButton(parent, name, ButtonSkin.Dark);
        button.content = [Icon(button.plate!.transform, icon).At(Corner.Center, 0, 0, iconSize, iconSize)];
        return button;
    }

    /// <summary>An empty button. Parent its content to the button's plate, so that it shrinks with it when pressed.</summary>
    public static Button BareButton(Transform? parent, string name, ButtonSkin skin, float cut = Style.ButtonCut)
    {
        // The hit area keeps its size, so that a press near the edge isn't lost when the plate shrinks.
        var button = Add<HitArea>(parent, name).sceneObject.AddComponent<Button>();
        button.plate = Add<Plate>(button.transform, "Plate").Filling();
        (button.plate.raycastTarget, button.plate.cut) = (false, cut);
        button.skin = skin;
        return button;
    }

    /// <summary>The label of a button made here.</summary>
    public static Text LabelOf(Selectable button) => button.GetComponentInChildren<Text>(includeInactive: true)!;

    /// <summary>A back button with Escape as its shortcut.</summary>
    public static Button BackButton(Transform parent, string name = "Back Button")
    {
        Button button = IconButton(parent, name, "back");
        button.shortcut = KeyCode.Escape;
        return button.At(Corner.TopLeft, Style.MarginSide, Style.MarginTop, 72, 72);
    }
}
