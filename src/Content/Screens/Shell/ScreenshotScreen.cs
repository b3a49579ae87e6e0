using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The preview of a new screenshot, with its share button.</summary>
internal static class ScreenshotScreen
{
    public static void Build()
    {
        var top = new SceneObject("Screenshots");
        var controller = top.AddComponent<ScreenshotController>();
        controller.service = new DesktopScreenshots();
        Canvas canvas = controller.screenshotReviewCanvas = Canvas.Make("Screenshot Canvas", CanvasOrder.Page + 2, top.transform);
        Plate scrim = Widgets.Scrim(canvas.transform, Style.Ink9);
        controller.screenshotPreviewBG = scrim.rectTransform;
        controller.screenshotReviewUI = Widgets.Group(canvas.transform, "Review").Filling();
        Plate frame = Widgets.Panel(controller.screenshotReviewUI, "Picture Frame", Style.PopupCut).At(Corner.Center, 0, -44, 1384, 789);
        frame.edge = Style.LineStrong;
        controller.screenshotReviewRT = Widgets.Group(frame.transform, "Picture Area").Filling(12, 12, 12, 12);
        controller.screenshotRawImage = Widgets.Add<RawImage>(frame.transform, "Picture").At(Corner.Center, 0, 0, 1360, 765);
        controller.screenshotRawImage.cut = Style.PopupCut;
        controller.screenshotReviewCloseButton = Widgets.Button(controller.screenshotReviewUI, "Close Picture", "Back").At(Corner.Bottom, -200, 64, 300, 92);
        controller.screenshotReviewCloseButton.shortcut = KeyCode.Escape;
        controller.screenshotReviewShareButton = Widgets.Button(controller.screenshotReviewUI, "Share Picture", "Save and share", main: true, icon: "save")
            .At(Corner.Bottom, 170, 64, 420, 92);
        controller.screenshotReviewShareButton.shortcut = KeyCode.Enter;
        controller.shareBonusUI = Widgets.Tag(controller.screenshotReviewShareButton.transform, "Share Bonus", Util.GOLD_SPRITE + "100", dark: true)
            .transform.parent!.At(Corner.TopRight, 12, -24, 110, 34).sceneObject;
        controller.mainMenuFTUETextObj =
            Widgets.Label(controller.screenshotReviewUI, "First Picture Hint", "Your first screenshot. Share it with your friends!",
            Style.Label with { align = TextAlign.Center }).At(Corner.Center, 0, -472, 900, 36).sceneObject;
        canvas.enabled = false;
        controller.flash = Widgets.Scrim(Canvas.Make("Flash Canvas", CanvasOrder.Toast + 2, top.transform).transform, Color.white);
        controller.flash.alpha = 0;
        controller.flash.sceneObject.SetActive(false);
    }
}
