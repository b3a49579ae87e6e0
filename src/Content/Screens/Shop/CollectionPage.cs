/*
 * Builds the pages that show finishes and reticles as a grid beside a large preview. BuildFinishes
 * and BuildMedals both call the private Build for the common parts, then set their own lights and
 * add their extra controls. Build in turn starts with Preview, whose drag area must lie beneath
 * everything else. Item makes a single tile, with a price for these grids or without one at the
 * size of the lucky box screen.
 */
using System.Numerics;
using Tolerance.Content.Screens.Workshop;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shop;

/// <summary>Builds a list of finishes and reticles with a rotatable preview. Used by the customise tab and the medal shop.</summary>
internal static class CollectionPage
{
    public const float ListWidth = FinishScreen.ListWidth;
    private const float PriceHeight = 34;
    /// <summary>
    /// Two tiles and the gap of 14 take 2 * 243 + 14 = 500, and the grid's padding adds 24. The
    /// side column is ListWidth + 24 wide, so ListWidth must be at least 500 for two columns to
    /// fit.
    /// </summary>
    private static readonly Vector2 Tile = new(243, 214);

    public static void BuildFinishes(ShopManager shop, RectTransform page)
    {
        (shop.customizationUI, shop.customization) = (page.sceneObject, Build(page, "Shop"));
        (shop.customization.finishLight, shop.customization.reticleLight) = (0x508050, 0x2090A0);
        // Stands to the right of the buy button: 420 for its width and a gap of 14.
        shop.luckyBoxButton = Widgets.Button(page, "Lucky Box", "Lucky box").At(Corner.BottomLeft, Style.MarginSide + 434, Style.MarginBottom, 260, 100);
    }

    /// <summary>
    /// Differs from the finishes page in its titles, tile template and lights, and adds the
    /// season's header, its timer and the medal balance at the top left.
    /// </summary>
    public static void BuildMedals(ShopManager shop, RectTransform page)
    {
        (shop.medalUI, shop.medalShop) = (page.sceneObject, Build(page, "Medal"));
        (shop.medalShop.prefixTitleWithKind, shop.medalShop.tileAddress) = (true, "Shop Medal Item Prefab");
        (shop.medalShop.finishLight, shop.medalShop.reticleLight) = (0x7050C0, 0x4060D0);
        shop.currentSeasonHeader = Widgets.Label(page, "Season", "", Style.Heading with { size = 28 })
            .At(Corner.TopLeft, Style.MarginSide, ShopScreen.Top, 420, 40);
        var row = PageWidgets.Row(page, "Season Time", 10, Vector2.Zero).At(Corner.TopLeft, Style.MarginSide, ShopScreen.Top + 42, 700, 34);
        shop.currentSeasonTimerHeader = Widgets.Label(row.transform, "Next", "", Style.Label, Style.Text2);
        shop.currentSeasonTimerText = Widgets.Label(row.transform, "Time", "", Style.Label);
        Plate balance = Widgets.Panel(page, "Medals", Style.ChipCut).At(Corner.TopLeft, Style.MarginSide, ShopScreen.Top + 92, 210, 64);
        balance.color = Style.Ink7;
        shop.medalAmountText = Widgets.Label(balance.transform, "Amount", "", Style.Value with { size = 28, align = TextAlign.Center }).Filling();
    }

    /// <summary>Fills the page left of the list. Its drag area covers the whole page, so controls are added after it.</summary>
    public static ItemPreview Preview(Transform page)
    {
        // Fills the whole page, while the frames inside keep ListWidth + 130 free at the right for
        // the list.
        RectTransform area = Widgets.Group(page, "Preview").Filling();
        var preview = area.sceneObject.AddComponent<ItemPreview>();
        preview.swipeDetector = PageWidgets.TurnArea(area, "Turn");
        preview.gunFrame = PageWidgets.Frame(area, "Gun Frame").Filling(Style.MarginSide + 20, ShopScreen.Top + 10, ListWidth + 130, 300);
        preview.reticleImage = PageWidgets.FittedImage(area, "Reticle").Filling(Style.MarginSide + 20, ShopScreen.Top + 30, ListWidth + 130, 280);
        preview.itemNameText = Widgets.Label(area, "Item Name", "", Style.Wordmark with { size = 60, capitals = false, minScale = 0.7f, spacing = 0 })
            .At(Corner.BottomLeft, Style.MarginSide, 184, 900, 76);
        preview.itemRarityText = Widgets.Label(area, "Item Rarity", "", Style.Heading with { size = 26 }).At(Corner.BottomLeft, Style.MarginSide, 264, 600, 36);
        return preview;
    }

    /// <summary>
    /// The steps are in drawing order: the preview with its drag area first, then the buttons and
    /// the list, which would otherwise lie under it and miss their touches.
    /// </summary>
    private static PreviewPage Build(RectTransform page, string name)
    {
        var preview = page.sceneObject.AddComponent<PreviewPage>();
        preview.preview = Preview(page);
        (preview.buyButton, preview.priceText) = PageWidgets.PriceButton(page, name + " Buy", "Buy", main: true);
        preview.buyButton.At(Corner.BottomLeft, Style.MarginSide, Style.MarginBottom, 420, 100);
        // Takes the same rectangle as the buy button, so only one of the two should be visible at
        // a time. PreviewPage receives both.
        var owned = PageWidgets.Row(page, "Owned", 14, new(0, 0.5f)).At(Corner.BottomLeft, Style.MarginSide, Style.MarginBottom, 420, 100);
        Widgets.Icon(owned.transform, "check", Style.Signal).At(Corner.Left, 0, 0, 34, 34);
        Widgets.Label(owned.transform, "Label", "Owned", Style.Button with { size = 30 });
        preview.ownedUI = owned.sceneObject;

        // Sits 12 closer to the edge than the margin and is 24 wider than the list. The grid's
        // padding of 12 makes up for it, so the tiles still line up with the margin.
        RectTransform side = Widgets.Group(page, "Items").DownRight(Style.MarginSide - 12, ShopScreen.Top, 0, ListWidth + 24);
        (preview.camoButton, preview.camoHighlight) = Choice("Finishes", Corner.TopLeft);
        (preview.reticleButton, preview.reticleHighlight) = Choice("Reticles", Corner.TopRight);
        // Starts at 76, below the two buttons of height 64 and a gap of 12.
        ScrollRect list = preview.list = Widgets.Grid(side, name + " List", Tile, new(14)).Filling(0, 76, 0, 0);
        var grid = list.content!.GetComponent<GridLayout>()!;
        (grid.padding, grid.columns) = (new(12, 12, 12, 40), 2);
        ((RectTransform)list.barHandle!.parent!).DownRight(-2, 12, 0, 4);
        return preview;

        (Button, SceneObject) Choice(string label, Corner corner)
        {
            // As wide as a tile and inset by the grid's padding, so each button stands above one
            // column.
            Button choice = Widgets.BareButton(side, $"{name} {label}", ItemTile.Look, Style.ChipCut).At(corner, 12, 0, Tile.X, 64);
            SceneObject highlight = PageWidgets.SelectionHighlight(choice.plate!);
            Widgets.Label(choice.plate!.transform, "Label", label, Style.Button with { size = 22 }).Filling();
            return (choice, highlight);
        }
    }

    /// <summary>An item tile. Name, price and lock sit below the image, so that nothing covers it.</summary>
    public static SceneObject Item(bool priced)
    {
        var made = new ItemTile(nameof(LuckyBoxContentUI), priced ? Tile : LuckyBoxScreen.Tile, filled: true);
        Transform plate = made.button.plate!.transform;
        var tile = made.button.sceneObject.AddComponent<LuckyBoxContentUI>();
        // The strip for the price pushes the name and the lower edge of the image up by 34.
        // Without a price both stay at the bottom.
        float below = priced ? PriceHeight : 0;
        tile.button = made.button;
        tile.contentIMG = made.image.Filling(3, 3, 3, ItemTile.NameHeight + below);
        // Without a price the name shares its line with the lock or check icon, which takes 20 +
        // 22 = 42 from the right, hence the margin of 48. With a price the name starts at 40,
        // above the icon's top at 36, and needs only 16.
        tile.contentName = made.name.AcrossBottom(16, 6 + below, priced ? 16 : 48, 34);
        // Without a price, priceText is not set here, so code that uses it must allow for that.
        if (priced)
            tile.priceText = Widgets.Label(plate, "Price", "", Style.Hint with { size = 22, weight = FontWeight.SemiBold }).AcrossBottom(16, 10, 48, 32);
        made.locked.color = Style.Text2;
        tile.lockedUI = made.locked.At(Corner.BottomRight, 20, 14, 22, 22).sceneObject;
        // Uses the same spot as the lock, so the two icons must not be shown together.
        tile.ownedUI = Widgets.Icon(plate, "check", Style.Signal).At(Corner.BottomRight, 20, 14, 22, 22).sceneObject;
        (tile.rarityImg, tile.highlightIMG) = (FinishScreen.RarityBar(made), FinishScreen.SelectionOutline(made));
        return tile.sceneObject;
    }
}
