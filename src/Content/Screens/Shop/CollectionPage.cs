using System.Numerics;
using Tolerance.Content.Screens.Workshop;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shop;

/// <summary>Finishes and reticles to buy, the chosen one worn by a gun that can be turned. For gold and cash, and once more for medals.</summary>
internal static class CollectionPage
{
    private const float ListWidth = FinishScreen.ListWidth;

    public static void BuildFinishes(ShopManager shop, RectTransform page)
    {
        (shop.customizationUI, shop.customization) = (page.sceneObject, Build(page, "Shop"));
        shop.luckyBoxButton = Widgets.Button(page, "Lucky Box", "Lucky box").At(Corner.BottomLeft, Style.MarginSide + 434, Style.MarginBottom, 260, 100);
    }

    public static void BuildMedals(ShopManager shop, RectTransform page)
    {
        (shop.medalUI, shop.medalShop) = (page.sceneObject, Build(page, "Medal"));
        shop.currentSeasonHeader = Widgets.Label(page, "Season", "", Style.Heading with { size = 28 })
            .At(Corner.TopLeft, Style.MarginSide, ShopScreen.Top, 420, 40);
        var row = PageParts.Row(page, "Season Time", 10, Vector2.Zero).At(Corner.TopLeft, Style.MarginSide, ShopScreen.Top + 42, 700, 34);
        shop.currentSeasonTimerHeader = Widgets.Label(row.transform, "Next", "", Style.Label, Style.Text2);
        shop.currentSeasonTimerText = Widgets.Label(row.transform, "Time", "", Style.Label);
        Plate balance = Widgets.Panel(page, "Medals", Style.ChipCut).At(Corner.TopLeft, Style.MarginSide, ShopScreen.Top + 92, 210, 64);
        balance.color = Style.Ink7;
        shop.medalAmountText = Widgets.Label(balance.transform, "Amount", "", Style.Value with { size = 28, align = TextAlign.Center }).Filling();
    }

    private static PreviewPage Build(RectTransform page, string name)
    {
        var preview = page.sceneObject.AddComponent<PreviewPage>();
        preview.swipeDetector = Widgets.Add<HitArea>(page, "Turn").Filling().sceneObject.AddComponent<SwipeDetector>();
        preview.gunFrame = PageParts.Frame(page, "Gun Frame").Filling(Style.MarginSide + 20, ShopScreen.Top + 90, ListWidth + 130, 300);
        preview.reticleImage = PageParts.Picture(page, "Reticle").Filling(Style.MarginSide + 20, ShopScreen.Top + 30, ListWidth + 130, 280);
        preview.itemNameText = Widgets.Label(page, "Item Name", "", Style.Wordmark with { size = 60, capitals = false, smallest = 0.7f, spacing = 0 })
            .At(Corner.BottomLeft, Style.MarginSide, 184, 900, 76);
        preview.itemRarityText = Widgets.Label(page, "Item Rarity", "", Style.Heading with { size = 26 }).At(Corner.BottomLeft, Style.MarginSide, 264, 600, 36);
        (preview.buyButton, preview.priceText) = PageParts.PriceButton(page, name + " Buy", "Buy", main: true);
        preview.buyButton.At(Corner.BottomLeft, Style.MarginSide, Style.MarginBottom, 420, 100);
        preview.buyButton.shortcut = KeyCode.Enter;
        var owned = PageParts.Row(page, "Owned", 14, new(0, 0.5f)).At(Corner.BottomLeft, Style.MarginSide, Style.MarginBottom, 420, 100);
        Widgets.Icon(owned.transform, "check", Style.Signal).At(Corner.Left, 0, 0, 34, 34);
        Widgets.Label(owned.transform, "Label", "Yours", Style.Button with { size = 30 });
        preview.ownedUI = owned.sceneObject;

        RectTransform side = Widgets.Group(page, "Items").DownRight(Style.MarginSide - 12, ShopScreen.Top, 0, ListWidth + 24);
        (preview.camoButton, preview.camoHighlight) = Choice("Finishes", Corner.TopLeft);
        (preview.reticleButton, preview.reticleHighlight) = Choice("Reticles", Corner.TopRight);
        ScrollRect list = preview.list = Widgets.Grid(side, name + " List", FinishScreen.FinishTile, new(14)).Filling(0, 76, 0, 0);
        var grid = list.content!.GetComponent<GridLayout>()!;
        (grid.padding, grid.columns) = (new(12, 12, 12, 40), 2);
        ((RectTransform)list.barHandle!.parent!).DownRight(-2, 12, 0, 4);
        return preview;

        (Button, SceneObject) Choice(string word, Corner corner)
        {
            Button choice = Widgets.BareButton(side, $"{name} {word}", ItemTile.Look, Style.ChipCut).At(corner, 12, 0, FinishScreen.FinishTile.X, 64);
            SceneObject lit = PageParts.Chosen(choice.plate!);
            Widgets.Label(choice.plate!.transform, "Label", word, Style.Button with { size = 22 }).Filling();
            return (choice, lit);
        }
    }

    public static SceneObject Item()
    {
        ItemTile made = new ItemTile(null, nameof(LuckyBoxContentUI), FinishScreen.FinishTile, filled: true).WithPrice();
        var tile = made.button.sceneObject.AddComponent<LuckyBoxContentUI>();
        (tile.button, tile.contentIMG, tile.contentName, tile.priceUI, tile.priceText) = (made.button, made.picture, made.name, made.price, made.priceText);
        (tile.rarityImg, tile.highlightIMG) = (FinishScreen.Bar(made), FinishScreen.Over(made));
        Plate owned = Widgets.Panel(made.button.plate!.transform, "Owned", 10).At(Corner.TopRight, 10, 10, 54, 34);
        (owned.color, owned.raycastTarget, tile.ownedUI) = (Style.Ink7, false, owned.sceneObject);
        Widgets.Icon(owned.transform, "check", Style.Signal).At(Corner.Center, 0, 0, 24, 24);
        return tile.sceneObject;
    }
}
