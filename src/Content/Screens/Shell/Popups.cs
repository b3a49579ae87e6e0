/*
 * Builds the overlays that the shell shows above its pages: a shared popup, a universal popup, a
 * toast, a pending banner, a waiting spinner and a server time display. Each gets its own canvas,
 * whose order decides what covers what, and starts hidden. The two popups are put together from
 * the same helpers: Backdrop, Panel, Body, ButtonRow and PopupButton. Panels start at a
 * provisional height, and Fit sets the real one once the content is filled in.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>Overlays shown above every page: popups, toast and spinner.</summary>
internal static class Popups
{
    private const float Width = 800, Inset = 56;

    public static void Build(UIManager shell)
    {
        Shared(shell);
        Universal(shell);
        shell.toast = Toast(Canvas.Make("Toast Canvas", CanvasOrder.Toast, shell.transform).transform);
        PendingBanner(shell);
        Waiting(shell);
        ServiceOverlay(shell);
    }

    /// <summary>
    /// The header stays outside the fade group, so the text and buttons can fade without it.
    /// </summary>
    private static void Shared(UIManager shell)
    {
        Plate scrim = Backdrop(shell, "Popup Canvas", CanvasOrder.SharedPopup);
        (RectTransform plate, VerticalLayout column) = Panel(scrim.transform, "Popup");
        Text header = Widgets.Label(column.transform, "Popup Title", "", Style.PopupTitle with { wrap = true });
        var fade = Widgets.Group(column.transform, "Fade").sceneObject.AddComponent<CanvasGroup>();
        // Body must come before ButtonRow: it gives the group its vertical layout, and the order
        // of creation puts the text above the buttons.
        Text body = Body(fade, "Popup Text");
        HorizontalLayout row = ButtonRow(fade.transform);
        shell.popup = new()
        {
            Root = scrim.sceneObject, Plate = plate, Content = column, Header = header, Body = body, Fade = fade,
            Yes = PopupButton(row, "Popup Yes"), No = PopupButton(row, "Popup No"), Ok = PopupButton(row, "Popup OK"),
        };
        // PopupButton has just added the LayoutElement, so it cannot be null here.
        shell.popup.Ok.GetComponent<LayoutElement>()!.flexible = Vector2.Zero; // aligned right instead of stretched
        scrim.sceneObject.SetActive(false);
    }

    private static void Universal(UIManager shell)
    {
        Plate scrim = Backdrop(shell, "Universal Popup Canvas", CanvasOrder.Universal);
        (RectTransform plate, VerticalLayout column) = Panel(scrim.transform, "Universal Popup");
        // Here the fade group is on the whole column, so the header fades too, unlike in the
        // shared popup.
        var fade = column.sceneObject.AddComponent<CanvasGroup>();
        Text header = Widgets.Label(column.transform, "Universal Title", "", Style.PopupTitle with { wrap = true });
        RectTransform rest = Widgets.Group(column.transform, "Rest");
        // This second CanvasGroup is there because Body takes one as its owner; fading goes
        // through the outer group.
        Text body = Body(rest.sceneObject.AddComponent<CanvasGroup>(), "Universal Text");
        HorizontalLayout row = ButtonRow(rest);
        shell.universal = new()
        {
            Root = scrim.sceneObject, Plate = plate, Content = column, Header = header, Body = body, Fade = fade,
            Quit = PopupButton(row, "Universal Quit"), Action = PopupButton(row, "Universal Action", main: true),
        };
        shell.universal.Action.shortcut = KeyCode.Enter;
        Widgets.LabelOf(shell.universal.Quit).color = Style.Signal;
        scrim.sceneObject.SetActive(false);
    }

    /// <summary>
    /// Also used by the main menu for its reminder. The full-size ground is the object to switch on
    /// and off; the plate inside it is returned separately so that it can be moved.
    /// </summary>
    public static ToastPanel Toast(Transform parent)
    {
        SceneObject ground = Widgets.Group(parent, "Toast").Filling().sceneObject;
        (Plate plate, LayoutGroup content, Text line) = Widgets.Toast(ground.transform, "Toast Plate", "", "info");
        ground.SetActive(false);
        return new() { Root = ground, Plate = plate.rectTransform, Content = content, Line = line };
    }

    private static void PendingBanner(UIManager shell)
    {
        Canvas canvas = Canvas.Make("Pending Canvas", CanvasOrder.Toast, shell.transform);
        (Plate plate, _, Text line) = Widgets.Toast(canvas.transform, "Pending Banner", "", "info");
        plate.At(Corner.Top, 0, 12, 560, 52);
        (shell.pendingBanner, shell.pendingText) = (plate.sceneObject, line);
        // The canvas stays enabled; the banner is shown by activating the plate.
        plate.sceneObject.SetActive(false);
    }

    private static void Waiting(UIManager shell)
    {
        Canvas canvas = Canvas.Make("Waiting Canvas", CanvasOrder.Waiting, shell.transform);
        Plate scrim = Widgets.Scrim(canvas.transform, Style.WaitingScrim);
        Widgets.Spinner(scrim.transform);
        scrim.sceneObject.SetActive(false);
        // The spinner wrapper gets the scrim's object, so showing it also lays the scrim over the
        // screen.
        shell.spinner = new(scrim.sceneObject);
    }

    private static void ServiceOverlay(UIManager shell)
    {
        Canvas canvas = Canvas.Make("Service Overlay Canvas", CanvasOrder.Toast, shell.transform);
        (Plate plate, _, shell.serverTimeText) = Widgets.Toast(canvas.transform, "Server Time", "--:--:--", "info");
        plate.At(Corner.Bottom, 0, 12, 240, 52);
        // Unlike the other overlays here, this one is hidden through its canvas: the plate stays
        // active, and activating the plate would have no visible effect.
        canvas.enabled = false;
        shell.serviceOverlay = canvas;
    }

    private static Plate Backdrop(UIManager shell, string name, int order) => Widgets.Scrim(Canvas.Make(name, order, shell.transform).transform);

    /// <summary>A panel that expands horizontally around a column of fixed width.</summary>
    public static (RectTransform Panel, VerticalLayout Content) Panel(Transform parent, string name, float width = Width)
    {
        // The height of 400 is provisional for both panel and column; call Fit after setting the
        // texts.
        Plate panel = Widgets.Panel(parent, name, Style.PopupCut).At(Corner.Center, 0, 0, width, 400);
        (panel.color, panel.edge) = (Style.Ink7, Style.LineStrong);
        // Clips the column to the panel, so that content does not stick out while the panel is
        // narrower or lower than its content.
        panel.sceneObject.AddComponent<RectMask>();
        var column = Widgets.Group(panel.transform, "Content").At(Corner.Center, 0, 0, width, 400).sceneObject.AddComponent<VerticalLayout>();
        (column.padding, column.spacing, column.fitHeight) = (new(Inset, 48, Inset, 52), 24, true);
        return (panel.rectTransform, column);
    }

    /// <summary>Sizes a finished panel to the height of its content.</summary>
    public static void Fit(RectTransform panel, VerticalLayout content)
    {
        // Must come before the height is read. Otherwise the panel would get the height from
        // before the latest text or button change.
        content.RebuildNow();
        panel.SetHeight(((RectTransform)content.transform).height);
    }

    private static Text Body(CanvasGroup owner, string name)
    {
        var column = owner.sceneObject.AddComponent<VerticalLayout>();
        // The button row is added to this same column, so this is the space between the text and
        // the buttons.
        column.spacing = 44;
        return Widgets.Label(owner.transform, name, "", Style.Body);
    }

    public static HorizontalLayout ButtonRow(Transform column)
    {
        var row = Widgets.Group(column, "Buttons").sceneObject.AddComponent<HorizontalLayout>();
        (row.spacing, row.alignment) = (16, Vector2.UnitX);
        return row;
    }

    public static Button PopupButton(HorizontalLayout row, string name, string text = "", bool main = false)
    {
        Button button = Widgets.Button(row.transform, name, text, main);
        // The preferred width is a starting size, and the flexible share lets buttons grow to fill
        // the row. In an 800-wide popup the row has 800 - 2 * 56 = 688 units, so two buttons get
        // (688 - 16) / 2 = 336 each.
        var size = button.sceneObject.AddComponent<LayoutElement>();
        (size.preferred, size.flexible) = (new(260, 92), Vector2.UnitX);
        return button;
    }
}
