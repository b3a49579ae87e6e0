/*
 * Builds the account dialogs hidden and stores their parts in the shell's naming and deletion
 * fields, from which the shell can show them and answer their buttons. Each dialog has its own
 * canvas with a scrim as its root, and only that root is switched off. The canvases are ordered
 * deletion, naming, then ordinary popups, so an ordinary popup can cover both.
 */
using Tolerance.Backend;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The name entry dialog and the two confirmations for deleting an account.</summary>
internal static class AccountDialogs
{
    public static void Build(UIManager shell)
    {
        Name(shell);
        Deletion(shell);
    }

    private static void Name(UIManager shell)
    {
        Plate scrim = Widgets.Scrim(Canvas.Make("Name Canvas", CanvasOrder.Popup - 1, shell.transform).transform);
        (RectTransform plate, VerticalLayout column) = Popups.Panel(scrim.transform, "Name Panel");
        Widgets.Label(column.transform, "Title", "Choose your name", Style.PopupTitle);
        Widgets.Label(column.transform, "Text", "Other players see it on your guns and scores.", Style.Body, Style.Text2);
        // The hint and the character limit below use the same constant, so they can't disagree.
        // The field also takes only characters the font has, so a name can be drawn.
        InputField field = Widgets.Field(column.transform, "Name Field", $"{DisplayNames.MinLength} to {DisplayNames.MaxLength} characters");
        (field.characterLimit, field.accepts) = (DisplayNames.MaxLength, Font.Has);
        field.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 84);
        // Starts as a space, not as an empty string, and is already in the column when Fit runs.
        Text problem = Widgets.Label(column.transform, "Invalid Name", " ", Style.Label, Style.Loss);
        HorizontalLayout row = Popups.ButtonRow(column.transform);
        shell.naming = new()
        {
            Root = scrim.sceneObject, Plate = plate, Field = field, ErrorText = problem,
            Keep = Popups.PopupButton(row, "Keep Name", "Keep my name"), Confirm = Popups.PopupButton(row, "Confirm Name", "Confirm", main: true),
        };
        (shell.naming.Keep.shortcut, shell.naming.Confirm.shortcut) = (KeyCode.Escape, KeyCode.Enter);
        // Fit comes after the last child is added, since later additions would not be counted in
        // the plate's size.
        Popups.Fit(plate, column);
        scrim.sceneObject.SetActive(false);
    }

    private static void Deletion(UIManager shell)
    {
        Plate scrim = Widgets.Scrim(Canvas.Make("Deletion Canvas", CanvasOrder.Popup - 2, shell.transform).transform);
        // Both questions are built under one scrim and both start active beneath it, so whoever
        // shows the root must also choose which plate is visible.
        shell.deletion = new()
        {
            Root = scrim.sceneObject,
            First = Ask("Delete your account?", "Guns, builds and everything you own will be lost. This can't be undone.", "Delete"),
            Last = Ask("Are you sure?", "The account will be deleted permanently.", "Delete forever"),
        };
        scrim.sceneObject.SetActive(false);

        DeletionQuestion Ask(string title, string text, string action)
        {
            (RectTransform plate, VerticalLayout column) = Popups.Panel(scrim.transform, title);
            Widgets.Label(column.transform, "Title", title, Style.PopupTitle);
            Widgets.Label(column.transform, "Text", text, Style.Body);
            HorizontalLayout row = Popups.ButtonRow(column.transform);
            Button keep = Popups.PopupButton(row, "Keep my account", "Keep my account"), delete = Popups.PopupButton(row, action, action);
            // Escape keeps the account. The delete button gets no shortcut here, so Enter is not
            // bound to it as it is to Confirm in the name dialog.
            keep.shortcut = KeyCode.Escape;
            Widgets.LabelOf(delete).color = Style.Loss;
            Popups.Fit(plate, column);
            // The order is plate, delete, keep, the reverse of the buttons' order in the row.
            return new(plate, delete, keep);
        }
    }
}
