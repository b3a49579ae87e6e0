/*
 * Builds ready-made scroll areas and the leaderboard row. Each scroller starts from one private
 * skeleton of hit area, masked viewport, content and bar, then adds the layout that sets out the
 * items and fits the content to them along the scrolling axis. Callers parent their items to the
 * content of the returned ScrollRect, not to the ScrollRect itself. Nothing is kept between calls.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

public static partial class Widgets
{
    /// <summary>A vertical scrolling list. Parent the items to its content, which grows to fit; a scrollbar appears on overflow.</summary>
    public static ScrollRect List(Transform parent, string name, float spacing = 12, float itemHeight = 120)
    {
        ScrollRect list = Scroller(parent, name, out RectTransform content);
        // One step covers an item and the gap after it, 120 + 12 = 132 by default. The item height
        // serves only this step; it doesn't size the items.
        list.wheelStep = itemHeight + spacing;
        var column = content.sceneObject.AddComponent<VerticalLayout>();
        (column.spacing, column.fitHeight) = (spacing, true);
        return list;
    }

    /// <summary>A horizontal scrolling list.</summary>
    public static ScrollRect Strip(Transform parent, string name, float spacing = 12, float itemWidth = 156)
    {
        // The skeleton comes set up for vertical scrolling. So the bar goes, and the content is
        // anchored anew to the left edge at full height, to grow to the right.
        ScrollRect strip = Scroller(parent, name, out RectTransform content);
        (strip.horizontal, strip.vertical, strip.wheelStep) = (true, false, itemWidth + spacing);
        // The handle is the only way to its track here, so the track must be hidden before the
        // reference is cleared.
        strip.barHandle!.parent!.sceneObject.SetActive(false);
        strip.barHandle = null;
        (content.anchorMin, content.anchorMax, content.pivot, content.offsetMin, content.offsetMax) =
            (Vector2.Zero, new(0, 1), new(0, 0.5f), Vector2.Zero, Vector2.Zero);
        var row = content.sceneObject.AddComponent<HorizontalLayout>();
        (row.spacing, row.fitWidth) = (spacing, true);
        return strip;
    }

    /// <summary>A scrolling grid of cells of one size.</summary>
    public static ScrollRect Grid(Transform parent, string name, Vector2 cell, Vector2 spacing)
    {
        ScrollRect scroller = Scroller(parent, name, out RectTransform content);
        // A step is one row: cells 200 high with gaps of 10 give 210.
        scroller.wheelStep = cell.Y + spacing.Y;
        var grid = content.sceneObject.AddComponent<GridLayout>();
        (grid.cellSize, grid.spacing, grid.fitHeight) = (cell, spacing, true);
        return scroller;
    }

    /// <summary>
    /// The content spans the viewport's width and hangs from its top edge with the pivot there, so
    /// that added height extends downwards. It has no height until a layout fits it.
    /// </summary>
    private static ScrollRect Scroller(Transform parent, string name, out RectTransform content)
    {
        var scroller = Add<HitArea>(parent, name).sceneObject.AddComponent<ScrollRect>();
        RectTransform viewport = Group(scroller.transform, "Viewport").Filling();
        viewport.sceneObject.AddComponent<RectMask>().focusMargin = Style.FocusMargin;
        content = Group(viewport, "Content");
        (content.anchorMin, content.anchorMax, content.pivot, content.offsetMin, content.offsetMax) =
            (new(0, 1), Vector2.One, new(0.5f, 1), Vector2.Zero, Vector2.Zero);
        // The bar belongs to the scroller, not to the viewport, so it neither moves with the
        // content nor is cut off by the mask.
        Plate track = Add<Plate>(scroller.transform, "Bar").DownRight(-16, 0, 0, 4), handle = Add<Plate>(track.transform, "Handle").Filling();
        (track.raycastTarget, handle.raycastTarget, track.color, handle.color) = (false, false, Style.Track, Style.Text2);
        (scroller.viewport, scroller.content, scroller.barHandle) = (viewport, content, handle.rectTransform);
        return scroller;
    }

    /// <summary>A leaderboard row, 68 high: rank, name and score. The player's own row is highlighted.</summary>
    public static Plate RankRow(Transform parent, string rank, string player, string score, Color color, bool own)
    {
        Plate row = Panel(parent, "Row " + rank, Style.ChipCut);
        CardSkin.Mark(row, own);
        row.rectTransform.SetHeight(68);
        // The height stands both on the rectangle and as the preferred height for a surrounding
        // layout. Change the two together.
        row.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 68);
        // Digits of equal width keep ranks and scores aligned from row to row.
        TextStyle number = Style.Label with { weight = FontWeight.SemiBold, tabularDigits = true };
        Label(row.transform, "Rank", rank, number, color).DownLeft(22, 0, 0, 64);
        // The name starts at 86, where the rank column ends: 22 + 64.
        Label(row.transform, "Name", player, Style.PlayerName with { size = 24 }, color).Filling(86, 0, 130, 0);
        Label(row.transform, "Score", score, number with { align = TextAlign.Right }, color).DownRight(22, 0, 0, 160);
        return row;
    }
}
