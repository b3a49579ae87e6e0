/*
 * Builds the bottom strip and hands its parts to the shell as shell.navigation: the scrolling row
 * of places, the edit button, the switch for the main menu gun, the close button and the gun
 * profile panel. Build leaves the row empty; Card makes a single entry for it, with a
 * SceneNaviButton that holds the parts to fill in. Both the edit button and the cards get a hidden
 * lock overlay from Block. The canvas starts disabled.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The strip along the bottom edge for switching to another range, the simulator or the workshop.</summary>
internal static class NavigationStrip
{
    /// <summary>
    /// Sets the width and height of a card and also the strip's item width and height, so both stay
    /// in step.
    /// </summary>
    private static readonly Vector2 CardSize = new(232, 148);

    public static void Build(UIManager shell)
    {
        Canvas canvas = Canvas.Make("Navigation Canvas", CanvasOrder.Page, shell.transform);
        Plate panel = Widgets.Panel(canvas.transform, "Navigation", 0).AcrossBottom(0, 0, 0, 300);
        panel.color = Style.Ink8; // opaque, because the HUD of a range or the simulator is behind it
        RectTransform strip = Widgets.Group(panel.transform, "Strip").Filling();
        // The 300-high panel holds the cards along its bottom margin and the controls in the row
        // above them.
        ScrollRect cards = Widgets.Strip(strip, "Places", 14, CardSize.X).AcrossBottom(Style.MarginSide, Style.MarginBottom, Style.MarginSide, CardSize.Y);
        Button edit = Widgets.Button(strip, "Edit Gun", "Edit gun", icon: "edit").At(Corner.TopLeft, Style.MarginSide, 20, 300, 60);
        edit.content = [edit.content[0]]; // the icon: the label has a group of its own to dim it
        Button close = Widgets.IconButton(strip, "Close Navigation", "close", 26).At(Corner.TopRight, Style.MarginSide, 14, 64, 64);
        // Escape closes the strip, as the close button does.
        close.shortcut = KeyCode.Escape;
        RectTransform inMenu = Widgets.Group(strip, "In Menu").At(Corner.TopLeft, 404, 20, 420, 60);
        // The switch is 76 wide, so the inset of 92 leaves 16 units before the label.
        Widgets.Label(inMenu, "Display Gun", "Show in main menu", Style.Label).Filling(92, 0, 0, 0);
        // The profile panel is offset by 300, the height of the strip, so it stands directly on
        // top of the strip's upper edge. A change to the panel height above has to be repeated
        // there.
        shell.navigation = new()
        {
            Canvas = canvas, Root = panel.sceneObject, Strip = strip, Cards = cards.content!,
            Edit = edit, EditBlock = Block(edit.plate!.transform),
            EditLabel = Widgets.LabelOf(edit).sceneObject.AddComponent<CanvasGroup>(),
            InMenu = Widgets.Switch(inMenu, "Display Gun Switch").At(Corner.Left, 0, 0, 76, 40), InMenuRow = inMenu.sceneObject.AddComponent<CanvasGroup>(),
            Close = close, Profile = GunProfilePanel.Build(strip).At(Corner.BottomRight, Style.MarginSide, 300, GunProfilePanel.Width, GunProfilePanel.Height),
        };
        canvas.enabled = false;
    }

    /// <summary>
    /// Returns a card without a parent, icon or name; the caller attaches it to a row and fills in
    /// its SceneNaviButton.
    /// </summary>
    public static SceneObject Card()
    {
        Button card = Widgets.BareButton(null, "Place", ButtonSkin.Dark, Style.CardCut);
        ((RectTransform)card.transform).SetSize(CardSize);
        // The size is given twice: SetSize applies to the card by itself, while a layout takes the
        // preferred size from here.
        card.sceneObject.AddComponent<LayoutElement>().preferred = CardSize;
        var entry = card.sceneObject.AddComponent<SceneNaviButton>();
        entry.button = card;
        entry.sceneIcon = Widgets.Add<Image>(card.plate!.transform, "Icon").At(Corner.Top, 0, 26, 52, 52);
        entry.sceneNameText = Widgets.Label(card.plate.transform, "Name", "",
            Style.Hint with { size = 22, weight = FontWeight.SemiBold, align = TextAlign.Center, ellipsis = true }).AcrossBottom(10, 18, 10, 32);
        entry.currentObj = Widgets.SelectedEdge(card.plate.transform, "Here", Style.CardCut).sceneObject;
        entry.ftueBlock = Block(card.plate.transform);
        // The button dims these two with its state. The selected edge and the lock are left out,
        // so they keep their full colours.
        card.content = [entry.sceneIcon, entry.sceneNameText];
        return card.sceneObject;
    }

    /// <summary>Shades a locked button and adds a lock. It is behind the content, which is dimmed already.</summary>
    private static SceneObject Block(Transform owner)
    {
        Plate block = Widgets.Add<Plate>(owner, "Locked").Filling();
        (block.color, block.cut) = (Style.Ink9.WithAlpha(0.35f), Style.ButtonCut);
        block.transform.SetSiblingIndex(0);
        Widgets.Icon(block.transform, "lock", Style.Text1).At(Corner.TopRight, 12, 12, 24, 24);
        // The lock icon is a child of the shade, so switching this one object shows or hides both.
        block.sceneObject.SetActive(false);
        return block.sceneObject;
    }
}
