using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The windows that stand over every page: popups, toast, waiting indicator.</summary>
internal static class Popups
{
    private const float Width = 800, Inset = 56;

    public static void Build(UIManager shell)
    {
        Shared(shell);
        Universal(shell);
        Toast(shell);
        Waiting(shell);
    }

    private static void Shared(UIManager shell)
    {
        Plate scrim = Backdrop(shell, "Popup Canvas", Order.Popup);
        shell.popupBG = scrim.sceneObject;
        (shell.popupPanel, shell.popupContent) = Panel(scrim.transform, "Popup");
        Transform column = shell.popupContent.transform;
        shell.popupHeaderText = Widgets.Label(column, "Popup Title", "", Style.PopupTitle with { wrap = true });
        shell.popupFade = Widgets.Group(column, "Fade").sceneObject.AddComponent<CanvasGroup>();
        shell.popupDescText = Body(shell.popupFade, "Popup Text");
        HorizontalLayout row = ButtonRow(shell.popupFade.transform);
        (shell.popupYesButton, shell.popupNoButton) = (PopupButton(row, "Popup Yes"), PopupButton(row, "Popup No"));
        shell.popupOkButton = PopupButton(row, "Popup OK");
        shell.popupOkButton.GetComponent<LayoutElement>()!.flexible = Vector2.Zero; // alone it keeps to the right
        scrim.sceneObject.SetActive(false);
    }

    private static void Universal(UIManager shell)
    {
        Plate scrim = Backdrop(shell, "Universal Popup Canvas", Order.Universal);
        shell.universalPopupBG = scrim.sceneObject;
        (shell.universalPopupPanel, shell.universalPopupContent) = Panel(scrim.transform, "Universal Popup");
        shell.universalPopupFade = shell.universalPopupContent.sceneObject.AddComponent<CanvasGroup>();
        shell.universalPopupHeaderText = Widgets.Label(shell.universalPopupContent.transform, "Universal Title", "", Style.PopupTitle with { wrap = true });
        RectTransform rest = Widgets.Group(shell.universalPopupContent.transform, "Rest");
        shell.universalPopupDescText = Body(rest.sceneObject.AddComponent<CanvasGroup>(), "Universal Text");
        HorizontalLayout row = ButtonRow(rest);
        shell.universalPopupButton2 = PopupButton(row, "Universal Quit");
        shell.universalPopupButton1 = PopupButton(row, "Universal Action", main: true);
        shell.universalPopupButton1.shortcut = KeyCode.Enter;
        Widgets.LabelOf(shell.universalPopupButton2).color = Style.Signal;
        scrim.sceneObject.SetActive(false);
    }

    private static void Toast(UIManager shell)
    {
        Canvas canvas = Canvas.Make("Toast Canvas", Order.Toast, shell.transform);
        shell.simplePopupBG = Widgets.Group(canvas.transform, "Toast").Filling().sceneObject;
        (Plate plate, shell.simplePopupContent, shell.simplePopupText) = Widgets.Toast(shell.simplePopupBG.transform, "Toast Plate", "", "info");
        shell.simplePopup = plate.rectTransform;
        shell.simplePopupBG.SetActive(false);
    }

    private static void Waiting(UIManager shell)
    {
        Canvas canvas = Canvas.Make("Waiting Canvas", Order.Waiting, shell.transform);
        Plate scrim = Widgets.Scrim(canvas.transform, Style.WaitingScrim);
        Widgets.Waiting(scrim.transform);
        scrim.sceneObject.SetActive(false);
        shell.waitingRing = new(scrim.sceneObject);
    }

    private static Plate Backdrop(UIManager shell, string name, int order) => Widgets.Scrim(Canvas.Make(name, order, shell.transform).transform);

    /// <summary>A panel that opens sideways around a column of fixed width.</summary>
    public static (RectTransform Panel, VerticalLayout Content) Panel(Transform parent, string name, float width = Width)
    {
        Plate panel = Widgets.Panel(parent, name, Style.PopupCut).At(Corner.Center, 0, 0, width, 400);
        (panel.color, panel.edge) = (Style.Ink7, Style.LineStrong);
        panel.sceneObject.AddComponent<RectMask>();
        var column = Widgets.Group(panel.transform, "Content").At(Corner.Center, 0, 0, width, 400).sceneObject.AddComponent<VerticalLayout>();
        (column.padding, column.spacing, column.fitHeight) = (new(Inset, 48, Inset, 52), 24, true);
        return (panel.rectTransform, column);
    }

    private static Text Body(CanvasGroup owner, string name)
    {
        var column = owner.sceneObject.AddComponent<VerticalLayout>();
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
        var size = button.sceneObject.AddComponent<LayoutElement>();
        (size.preferred, size.flexible) = (new(260, 92), Vector2.UnitX);
        return button;
    }
}
