/*
 * Builds the reward screen once, with every variant of its content in place, and hands the parts
 * to ItemGainAnimation through its fields. A single item has a framed picture with a name or an
 * amount, while several items go into a row whose tiles come from Tile. Build leaves the canvas
 * disabled and the optional parts inactive, so the animation has to switch on what a reward needs.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Rewards;

/// <summary>Builds the reward screen, shared by every kind of reward.</summary>
internal static class RewardScreen
{
    /// <summary>
    /// Height of the tile row; the width of a tile comes from its own layout element.
    /// </summary>
    private const float Size = 256;

    public static ItemGainAnimation Build(Transform parent)
    {
        Canvas canvas = Canvas.Make("Reward Canvas", CanvasOrder.Popup + 2, parent);
        var reveal = canvas.sceneObject.AddComponent<ItemGainAnimation>();
        reveal.canvas = canvas;
        Transform page = Widgets.Scrim(canvas.transform, Style.Ink9.WithAlpha(0.96f)).transform;
        reveal.titleText = Widgets.Label(page, "Title", "Rewards", Style.Wordmark with { size = 68, align = TextAlign.Center })
            .At(Corner.Center, 0, -300, 1400, 90);

        RectTransform single = Widgets.Group(page, "Single").At(Corner.Center, 0, 0, 1200, 560);
        reveal.singleObj = single.sceneObject;
        Plate frame = Widgets.Panel(single, "Item", Style.PopupCut).At(Corner.Center, 0, -40, 440, 340);
        frame.color = Style.Ink7;
        reveal.itemIMG = PageWidgets.FittedImage(frame.transform, "Picture").Filling(2, 2, 2, 2);
        // The picture lies 2 inside the frame, so its cut corner is slightly smaller to follow the
        // frame's edge.
        reveal.itemIMG.cut = Style.PopupCut - 1;
        reveal.itemName = Widgets.Label(single, "Item Name", "", Style.Value with { size = 44, align = TextAlign.Center, lineHeight = 1.35f })
            .At(Corner.Center, 0, 210, 1200, 130);
        // Lies over nearly the same place as the item name (200 against 210), so the two are
        // alternatives; this one starts hidden.
        reveal.supplyBoxText = Widgets.Label(single, "Amount", "", Style.Value with { size = 72, align = TextAlign.Center }).At(Corner.Center, 0, 200, 900, 90);

        var tiles = PageWidgets.Row(page, "Tiles", 20, new(0.5f)).At(Corner.Center, 0, -12, 1776, Size);
        reveal.iapItemHolder = (RectTransform)tiles.transform;
        reveal.okButton = Widgets.Button(page, "Reward Continue", "Continue", main: true).At(Corner.Center, 0, 270, 380, 100);
        (reveal.okButton.shortcut, reveal.okButton.altShortcut) = (KeyCode.Enter, KeyCode.Escape);
        // The ad button and the skip button share one position, so only one of them can be shown
        // at a time. With the free button at +207 and widths of 380, a pair has a gap of 414 - 380
        // = 34.
        reveal.adsButton = Widgets.Button(page, "Double Reward", "Double it", icon: "ad").At(Corner.Center, -207, 340, 380, 100);
        reveal.skipButton = Widgets.Button(page, "Skip Doubling", "Skip").At(Corner.Center, -207, 340, 380, 100);
        reveal.freeDoubleButton = Widgets.Button(page, "Double For Free", "Double it", main: true).At(Corner.Center, 207, 340, 380, 100);
        (reveal.skipButton.shortcut, reveal.freeDoubleButton.shortcut) = (KeyCode.Escape, KeyCode.Enter);
        reveal.ftueRect = Widgets.Group(page, "Hint").At(Corner.Center, 0, 430, 800, 44);
        reveal.ftueText = Widgets.Label(reveal.ftueRect, "Text", "Your first supply drop is doubled for free.",
            Style.Label with { size = 26, align = TextAlign.Center }, Style.Signal).Filling();
        // Hidden only after their children and references are set up. The single group takes its
        // frame, picture and name with it, so showing the name alone has no effect while the group
        // is inactive.
        foreach (Component hidden in (Component[])[reveal.supplyBoxText, reveal.ftueRect, single]) hidden.sceneObject.SetActive(false);
        canvas.enabled = false;
        return reveal;
    }

    /// <summary>A reward tile; it sizes itself to its content.</summary>
    public static SceneObject Tile()
    {
        // There is no parent because the tile is the root of a template; whoever makes an instance
        // places it in the row.
        Plate plate = Widgets.Add<Plate>(null, nameof(IAPItemGain));
        (plate.color, plate.edge, plate.cut) = (Style.Ink7, Style.Line, Style.PanelCut);
        // The layout element is handed to the tile along with the plate, so that the tile can set
        // its own size once its content is known.
        var tile = plate.sceneObject.AddComponent<IAPItemGain>();
        (tile.plate, tile.size) = (plate, plate.sceneObject.AddComponent<LayoutElement>());
        tile.bgImage = PageWidgets.Rarity(plate, 0);
        tile.childBgImage = PageWidgets.FittedImage(plate.transform, "Picture");
        tile.iapItemNameText = Widgets.Label(plate.transform, "Name", "", Style.Heading with { size = 32, capitals = false }).AcrossBottom(28, 20, 120, 48);
        tile.iapItemGainText = Widgets.Label(plate.transform, "Amount", "", Style.Value with { size = 40, align = TextAlign.Right })
            .AcrossBottom(20, 20, 28, 48);
        return plate.sceneObject;
    }
}
