using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Competitions;

/// <summary>Widgets shared by the weekly event and PVP pages.</summary>
internal static class EventWidgets
{
    /// <summary>Matches the chips of the currency bar.</summary>
    private const float ChipHeight = 64;

    /// <summary>The row that continues the currency bar to the left.</summary>
    public static Transform TopBar(Transform page) =>
        PageWidgets.Row(page, "Top", 14, new(1, 0.5f)).At(Corner.TopRight, Style.MarginSide, 48, 700, ChipHeight)
            .sceneObject.AddComponent<CurrencyBarAnchor>().transform;

    /// <summary>The medal balance chip, which opens the medal shop.</summary>
    public static (Button Shop, Text Balance) Medals(Transform topBar)
    {
        (Button chip, Text amount) = BalanceBar.Chip(topBar, "Medal Shop", Util.MEDAL_SPRITE);
        chip.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, ChipHeight);
        return (chip, amount);
    }

    public static Button WithChipSize(this Button button, float width = ChipHeight)
    {
        button.sceneObject.AddComponent<LayoutElement>().preferred = new(width, ChipHeight);
        Anchoring.RectOf(button).SetSize(new(width, ChipHeight));
        return button;
    }

    /// <summary>Today's free entries and the cost of the next entry, placed above a panel's button.</summary>
    public static (Text Remaining, SceneObject Free, SceneObject Ticket) EntryCost(Transform panel)
    {
        RectTransform line = Widgets.Group(panel, "Entry Cost").AcrossBottom(36, 146, 36, 34);
        TextStyle cost = Style.Label with { weight = FontWeight.SemiBold, align = TextAlign.Right };
        return (Widgets.Label(line, "Free Entries", "", Style.Label, Style.Text2).Filling(),
            Widgets.Label(line, "Free", "Free", cost, Style.Gain).Filling().sceneObject,
            Widgets.Label(line, "Ticket", Util.TICKET_SPRITE + " 1 ticket", cost).Filling().sceneObject);
    }

    /// <summary>The info popup with the rules and a prize table. It has its own canvas, above the currency bar, and starts hidden.</summary>
    public static (Canvas Canvas, SceneObject Scrim, RectTransform Panel, Button Close) Info(
        Transform owner, string rules, IEnumerable<(string For, int Medals)> prizes)
    {
        Canvas canvas = Canvas.Make("Info Canvas", CanvasOrder.Page, owner);
        Plate scrim = Widgets.Scrim(canvas.transform);
        (RectTransform panel, VerticalLayout column) = Popups.Panel(scrim.transform, "Info", 980);
        Widgets.Label(column.transform, "Title", "How it works", Style.PopupTitle);
        Widgets.Label(column.transform, "Text", rules, Style.Body with { size = 28 });
        var table = Widgets.Group(column.transform, "Prizes").sceneObject.AddComponent<GridLayout>();
        (table.cellSize, table.spacing, table.columns) = (new(422, 44), new(24, 6), 2);
        foreach ((string earnedBy, int medals) in prizes)
        {
            RectTransform line = Widgets.Group(table.transform, "Prize");
            Widgets.Label(line, "Earned By", earnedBy, Style.Label with { size = 26 }, Style.Text2).Filling();
            Widgets.Label(line, "Medals", CompetitionText.Medals(medals),
                Style.Label with { size = 26, weight = FontWeight.SemiBold, tabularDigits = true, align = TextAlign.Right }).Filling();
            Widgets.Hairline(line).AcrossBottom(0, 0, 0, 2);
        }
        Button close = PageWidgets.OnlyButton(column, "Close Info", "Close");
        (close.shortcut, close.altShortcut) = (KeyCode.Escape, KeyCode.Enter);
        Popups.Fit(panel, column);
        scrim.sceneObject.SetActive(false);
        return (canvas, scrim.sceneObject, panel, close);
    }

    /// <summary>The full-screen viewer for a leaderboard row's gun.</summary>
    public static GunViewer Viewer(Transform canvas)
    {
        RectTransform viewer = Widgets.Group(canvas, "Gun Viewer").Filling();
        viewer.sceneObject.SetActive(false);
        var shown = viewer.sceneObject.AddComponent<GunViewer>();
        shown.swipeDetector = PageWidgets.TurnArea(viewer, "Turn");
        Shade.FromBottom(viewer, 0.3f);
        (shown.closeButton, shown.gunName) = PageWidgets.Header(viewer, "Gun");
        shown.ownerName = Widgets.Label(viewer, "Owner", "", Style.PlayerName with { size = 36, weight = FontWeight.SemiBold, align = TextAlign.Center })
            .AcrossBottom(200, 90, 200, 60);
        Widgets.Label(viewer, "Hint", "Drag to rotate. Double-click to reset.", Style.Label with { align = TextAlign.Center }, Style.Text2)
            .AcrossBottom(200, 52, 200, 36);
        shown.frame = PageWidgets.Frame(viewer, "Gun Frame").Filling(240, 230, 240, 230);
        shown.closeButton.shortcut = KeyCode.Escape;
        return shown;
    }
}
