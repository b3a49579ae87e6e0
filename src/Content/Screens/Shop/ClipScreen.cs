/*
 * Builds the house ad's canvas, hidden, and hands its parts to a HouseClip that shares its object
 * with the AdsManager.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shop;

/// <summary>Builds the full-screen house ad: a gun, a tip and a countdown.</summary>
internal static class ClipScreen
{
    public static void Build()
    {
        var ads = new SceneObject(nameof(AdsManager)).AddComponent<AdsManager>();
        // Four above the popup order, so the ad covers open popups.
        Canvas canvas = Canvas.Make("House Clip Canvas", CanvasOrder.Popup + 4, ads.transform);
        HouseClip clip = ads.houseClip = ads.sceneObject.AddComponent<HouseClip>();
        clip.canvas = canvas;
        Transform page = canvas.transform;
        // Fills the page and comes first, so it catches touches meant for what lies behind, while
        // the button added later stays on top of it.
        Widgets.Add<HitArea>(page, "Nothing Else").Filling();
        Shade.FromBottom(page, 0.5f);
        clip.gunFrame = PageWidgets.Frame(page, "Gun Frame").Filling(260, 150, 260, 320);
        RectTransform caption = Widgets.Group(page, "Words").AcrossBottom(Style.MarginSide, 130, Style.MarginSide, 170);
        clip.caption = caption.sceneObject.AddComponent<CanvasGroup>();
        // Gun name, line and time are created empty, since they depend on the ad being shown.
        clip.titleText = Widgets.Label(caption, "Gun", "", Style.Wordmark with { size = 64, capitals = false, spacing = 0, align = TextAlign.Center })
            .AcrossTop(0, 0, 0, 80);
        clip.lineText = Widgets.Label(caption, "Line", "", Style.Body with { align = TextAlign.Center }, Style.Text2).AcrossBottom(0, 0, 0, 60);
        clip.progress = Widgets.Bar(page, "Progress").AcrossBottom(Style.MarginSide, Style.MarginBottom, Style.MarginSide, 8);
        // The offset of 200 clears the Cancel button, 180 wide, with a gap of 20.
        clip.timeText = Widgets.Label(page, "Time", "", Style.Value with { size = 28, align = TextAlign.Right, tabularDigits = true })
            .At(Corner.TopRight, Style.MarginSide + 200, Style.MarginTop, 120, 72);
        clip.leaveButton = Widgets.Button(page, "Leave Clip", "Cancel").At(Corner.TopRight, Style.MarginSide, Style.MarginTop, 180, 72);
        clip.leaveButton.shortcut = KeyCode.Escape;
        canvas.enabled = false;
    }
}
