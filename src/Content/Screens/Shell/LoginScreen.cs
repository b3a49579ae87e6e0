/*
 * Builds the title screen and passes its parts to the shell as shell.login. A full-size cover lies
 * at the back, and above it a page with its own CanvasGroup holds the shades, the column of
 * buttons and the version text, so the page can fade while the cover stays. The canvas starts
 * disabled. HiddenButton is also open to other screens that want an invisible button over a text.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The title screen with the sign-in buttons.</summary>
internal static class LoginScreen
{
    /// <summary>
    /// The column and the version text share this left margin.
    /// </summary>
    private const float Left = 120, ButtonWidth = 520;

    public static void Build(UIManager shell)
    {
        Canvas canvas = Canvas.Make("Login Canvas", CanvasOrder.Login, shell.transform);
        Image cover = Widgets.Add<Image>(canvas.transform, "Cover").Filling();
        cover.color = Style.Ink9;
        // Blocks pointer input to the menu behind it.
        RectTransform page = Widgets.Add<HitArea>(canvas.transform, "Login").Filling().rectTransform;
        Shade.FromLeft(page, 0.62f);
        Shade.FromBottom(page);
        RectTransform column = Widgets.Group(page, "Column").At(Corner.Left, Left, 0, 700, 640);
        Widgets.Label(column, "Wordmark", "Tolerance", Style.Wordmark).At(Corner.TopLeft, -4, 60, 700, 130);
        Text version = Widgets.Label(page, "Version", "", Style.Hint, Style.Text2).At(Corner.BottomLeft, Left, Style.MarginBottom, 500, 28);
        // The progress bar (340 to 358) and its text (from 374) share the space of the guest
        // button (300 to 396), so the buttons and the progress are not meant to be visible
        // together.
        shell.login = new()
        {
            Canvas = canvas, Page = page.sceneObject.AddComponent<CanvasGroup>(), Cover = cover, CoveringOrder = CanvasOrder.Waiting + 1,
            Title = Widgets.Add<Image>(column, "Title Picture").At(Corner.TopLeft, 0, 0, 10, 10),
            Guest = Widgets.Button(column, "Guest Button", "Play as guest", main: true, icon: "player").At(Corner.TopLeft, 0, 300, ButtonWidth, 96),
            GooglePlayGames = Widgets.Button(column, "Google Play Games Button", "Google Play Games", icon: "link").At(Corner.TopLeft, 0, 416, ButtonWidth, 96),
            Bar = Widgets.Slots(column, "Login Progress", 16, 0).At(Corner.TopLeft, 0, 340, 564, 18),
            Progress = Widgets.Label(column, "Login Progress Text", "", Style.Label, Style.Text2).At(Corner.TopLeft, 0, 374, 700, 40),
            Version = version, Developers = HiddenButton(version),
        };
        // A child of the Google Play Games button, so it is hidden along with it. The button is 96
        // high, which puts the note 10 units below its lower edge.
        shell.testSignInNote = Widgets.Label(shell.login.GooglePlayGames.transform, "Test Sign-in", "Test sign-in, on this computer only", Style.Hint,
            Style.Text2).At(Corner.TopLeft, 0, 106, ButtonWidth, 28);
        shell.login.Title.enabled = false;
        shell.login.Guest.shortcut = KeyCode.Enter;
        canvas.enabled = false;
    }

    /// <summary>An invisible button over a text.</summary>
    public static Button HiddenButton(Text text)
    {
        // The hit area is a child that fills the text's rectangle, so the clickable area follows
        // the text when that is moved or resized.
        Button button = Widgets.Add<HitArea>(text.transform, "Debug Button").Filling().sceneObject.AddComponent<Button>();
        // Keeps keyboard or controller focus from landing on a button that cannot be seen.
        button.takesFocus = false;
        return button;
    }
}
