/*
 * Builds the news canvas with its NewsManager, and the item panels that appear on it. Build makes
 * an item for each news entry in the shipped texts and keeps it inactive under the top object
 * until it is needed; of the sales it records just the names. Sale builds a sale's panel on
 * request. Both go through Item, which lays out the picture, the text and a close button, and Sale
 * then changes that button and adds one to the shop.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The news panel over the menu: image, headline and text.</summary>
internal static class NewsScreen
{
    public static SceneObject Build()
    {
        var top = new SceneObject("NewsManager");
        var news = top.AddComponent<NewsManager>();
        // One above the ordinary pages, so the news covers a page that is open.
        news.newsCanvas = Canvas.Make("News Canvas", CanvasOrder.Page + 1, top.transform);
        Plate scrim = Widgets.Scrim(news.newsCanvas.transform);
        news.newsBG = scrim.sceneObject;
        news.newsPanel = Widgets.Group(scrim.transform, "News").Filling();
        // The spread runs the query at once, so the panels exist, with their images loaded, before
        // the loop below. The news ID doubles as the image name, so each entry needs an image
        // called by its number.
        news.activeNews = [.. GameTables.Shipped.Texts.News.Select(static entry =>
            new NewsData { newsID = entry.NewsID, newsItemPrefab = Item(entry, entry.NewsID.ToString()).sceneObject })];
        news.activeNewsName = [.. GameTables.Shipped.Texts.SaleNews.Select(static sale => sale.Name!)];
        foreach (NewsData entry in news.activeNews)
        {
            // Item makes panels without a parent. Without the world pose they keep their local
            // placement, and so stay centred in whatever parent they are given.
            entry.newsItemPrefab.transform.SetParent(top.transform, keepWorldPose: false);
            entry.newsItemPrefab.SetActive(false);
        }
        news.newsCanvas.enabled = false;
        return top;
    }

    /// <summary>A sale's panel also has a button to the shop.</summary>
    public static SceneObject Sale(NewsEntry sale)
    {
        NewsItem item = Item(sale, sale.Name!);
        // Makes room for the shop button: its margin of 44, its width of 300 and a gap of 16 add
        // up to 360.
        item.closeNewsItemButton.At(Corner.BottomRight, 44 + 316, 44, 200, 92);
        item.closeNewsItemButton.skin = ButtonSkin.Dark;
        Text later = Widgets.LabelOf(item.closeNewsItemButton);
        (later.text, later.color) = ("Later", Style.Text1);
        (item.closeNewsItemButton.shortcut, item.closeNewsItemButton.altShortcut) = (KeyCode.Escape, KeyCode.None);
        item.goToSaleButton = Widgets.Button(item.transform, "Go To Sale", "Go to shop", main: true).At(Corner.BottomRight, 44, 44, 300, 92);
        // Item had given Enter to the close button. That was replaced by Escape above, so that
        // Enter now goes to the shop and does not also close the panel.
        item.goToSaleButton.shortcut = KeyCode.Enter;
        return item.sceneObject;
    }

    private static NewsItem Item(NewsEntry entry, string image)
    {
        // The picture is a square at the left, and the words and button share the remaining 1180 -
        // 560 = 620 units, less margins of 44.
        const float width = 1180, height = 560, imageSize = 560;
        Plate panel = new SceneObject(entry.Title).AddComponent<Plate>().At(Corner.Center, 0, 0, width, height);
        (panel.color, panel.edge, panel.cut) = (Style.Ink7, Style.LineStrong, Style.PopupCut);
        var item = panel.sceneObject.AddComponent<NewsItem>();
        item.newsImage = Widgets.Add<Image>(panel.transform, "Picture").At(Corner.Left, 2, 0, imageSize - 4, height - 4);
        item.newsImage.sprite = new Sprite(EmbeddedImages.Load(image));
        // The words end at 48 + 370 = 418 and the button starts at 560 - 44 - 92 = 424, so a
        // taller text box would run into the button.
        var words = Widgets.Group(panel.transform, "Words").At(Corner.TopLeft, imageSize + 44, 48, width - imageSize - 88, 370)
            .sceneObject.AddComponent<VerticalLayout>();
        words.spacing = 18;
        Widgets.Label(words.transform, "Title", entry.Title, Style.Wordmark with { size = 44, wrap = true, anchor = TextAnchor.Top, spacing = 0 });
        Widgets.Label(words.transform, "Text", entry.Body, Style.Body);
        item.closeNewsItemButton = Widgets.Button(panel.transform, "Close News", "Continue", main: true)
            .At(Corner.BottomRight, 44, 44, width - imageSize - 88, 92);
        (item.closeNewsItemButton.shortcut, item.closeNewsItemButton.altShortcut) = (KeyCode.Enter, KeyCode.Escape);
        return item;
    }
}
