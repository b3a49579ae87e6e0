/*
 * Checks layout by numbers that can be worked out by hand: canvas scaling, anchors, cloning under
 * another parent and nested groups. Positions count from the centre of the parent with Y upwards,
 * while the margins given to At and Filling count inwards from the edges. Layout takes effect
 * through UISystem.LayOut or RebuildNow, which the scaling and group tests call before they read
 * sizes.
 */
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Engine.Tests.UI;

public class LayoutTests
{
    /// <summary>
    /// The match value chooses which side sets the scale. At 0 it is the width: 1600 pixels for
    /// 1920 units is 0.833, so 1200 pixels are 1440 units. At 1 it is the height: 1080 pixels for
    /// 1080 units is 1, so the width stays 2340.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 0.5f, 1920, 1080)]
    [InlineData(2340, 1080, 1, 2340, 1080)]
    [InlineData(1600, 1200, 0, 1920, 1440)]
    public void A_canvas_grows_with_the_window(int width, int height, float match, float unitsWide, float unitsHigh)
    {
        using var game = new HeadlessGame();
        Canvas canvas = Canvas.Make("Canvas");
        canvas.GetComponent<CanvasScaler>()!.matchWidthOrHeight = match;
        Screen.SetSize(width, height);
        UISystem.LayOut();
        Assert.Equal(unitsWide, canvas.rectTransform.width, 1f);
        Assert.Equal(unitsHigh, canvas.rectTransform.height, 1f);
        var corners = new Vector3[4];
        canvas.rectTransform.GetWorldCorners(corners);
        // Corner 0 is the lower left and corner 2 the upper right. In world space the canvas
        // covers the window pixel by pixel, whatever its size in units.
        Assert.True((corners[0] - Vector3.Zero).Length() < 0.01f && (corners[2] - new Vector3(width, height, 0)).Length() < 0.01f);
    }

    [Fact]
    public void Anchors_hold_while_the_parent_changes()
    {
        using var game = new HeadlessGame();
        RectTransform parent = RectTransform.Make("Parent"), corner = RectTransform.Make("Corner", parent), wide = RectTransform.Make("Wide", parent);
        parent.SetSize(new(400, 200));
        corner.At(Corner.TopRight, 10, 20, 50, 30);
        wide.Filling(10, 20, 30, 40);
        parent.SetSize(new(600, 300));
        Assert.Equal(new Rect(new(-50, -30), new(50, 30)), corner.rect);
        // The parent's upper right corner is now at (300, 150), and the margins of 10 and 20 lead
        // to (290, 130). The rect above lies wholly to the lower left, as the pivot is in that
        // same corner.
        Assert.Equal(new Vector3(290, 130, 0), corner.localPosition);
        // Filling takes left, top, right and bottom: 600 - 10 - 30 is 560 and 300 - 20 - 40 is
        // 240.
        Assert.Equal(new Vector2(560, 240), wide.size);
        Assert.Equal((new Vector2(10, 40), new Vector2(-30, -20)), (wide.offsetMin, wide.offsetMax));
    }

    [Fact]
    public void A_clone_keeps_its_anchored_position_under_another_parent()
    {
        using var game = new HeadlessGame();
        RectTransform small = RectTransform.Make("Small"), large = RectTransform.Make("Large");
        large.SetSize(new(1000, 1000));
        RectTransform tile = RectTransform.Make("Tile", small).At(Corner.BottomLeft, 5, 7, 40, 40);
        var copy = (RectTransform)SceneObject.Instantiate(tile.sceneObject, large).transform;
        Assert.Equal(new Vector2(5, 7), copy.anchoredPosition);
        // The lower left corner of the large parent is at (-500, -500), and the kept offset of (5,
        // 7) is added to it.
        Assert.Equal(new Vector3(-495, -493, 0), copy.localPosition);
        Vector3 before = tile.position;
        tile.SetParent(large);
        // Unlike cloning, SetParent keeps the place in the world, so here the anchored position
        // has to give way.
        Assert.Equal(before, tile.position);
    }

    [Fact]
    public void Nested_groups_fit_their_texts()
    {
        using var game = new HeadlessGame();
        Canvas canvas = Canvas.Make("Canvas");
        var list = Widgets.Add<VerticalLayout>(canvas.transform, "List").At(Corner.TopLeft, 0, 0, 300, 10);
        (list.fitHeight, list.spacing, list.padding) = (true, 10, new(20));
        Text text = Widgets.Label(list.transform, "Text", "A sentence that is too long for one line of this list", Style.Body);
        RectTransform tile = RectTransform.Make("Tile", list.transform);
        tile.SetSize(new(10, 60));
        list.RebuildNow();
        // The list is 300 wide and has a padding of 20 on both sides. The width must be known
        // first, as the text's line breaks and height depend on it.
        Assert.Equal(260, text.rectTransform.width);
        Assert.True(text.lineCount > 1);
        Assert.Equal(text.HeightFor(260) + 60 + 10 + 40, ((RectTransform)list.transform).height, 1f);
        // The tile's position is that of its centre, so half its height is added to get the top
        // edge, which follows the padding, the text and one gap.
        Assert.Equal(-20 - text.rectTransform.height - 10, tile.anchoredPosition.Y + tile.height / 2, 1f);
        text.sceneObject.SetActive(false);
        list.RebuildNow();
        // An inactive child takes neither height nor spacing: 60 for the tile and 40 of padding
        // remain.
        Assert.Equal(100, ((RectTransform)list.transform).height);
    }
}
