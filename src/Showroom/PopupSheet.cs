/*
 * Lays the shell's popups out on one page so that their wording and size can be compared. Build
 * makes the shell, overwrites some popup texts with fixed examples, then runs each listed
 * PopupData through the shell's one popup plate and clones that plate onto the page. As the same
 * plate serves them all, a clone has to be taken before the next SetupPopup call. The tops array
 * holds the next free height of each column and decides where a clone goes.
 */
using Tolerance.Content.Screens;
using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Showroom;

/// <summary>Every popup of the shell on one sheet, to compare wording and size.</summary>
internal static class PopupSheet
{
    private const int Columns = 4;
    private const float Scale = 0.56f;

    public static void Build()
    {
        UIManager shell = ShellScreens.Build();
        shell.insufficientGoldPopupData.popupDesc = shell.insufficientGoldMiniPopupData.popupDesc =
            "You need <color=yellow>335</color> more Gold.\n Would you like to get more?";
        shell.insufficientCashPopupData.popupDesc = shell.insufficientCashMiniPopupData.popupDesc =
            "You need <color=yellow>1200</color> more Cash.\n Would you like to get more?";
        shell.newAccountLinkedPopupData.popUpHeader = "Account Not Found";
        shell.newAccountLinkedPopupData.popupDesc = "No account was found linked to your Google Play Games.\nWould you like to link your current account to Google Play Games now?\nLinking lets you access your account on any device.";
        shell.accountLinkedPopupData.popupDesc = "We are unable to link your account because your Google Play Games is already connected to another account.\nTo access that account, please sign out and log in again using Google Play Games.";
        (shell.accountLinkedPopupData.popupYesButtonString, shell.accountLinkedPopupData.popupNoButtonString) = ("Sign Out", "Back");
        (shell.gameMaintenanceInProgress.okButtonType, shell.gameMaintenanceInProgress.okButtonDisplay) = (true, false);
        shell.gameMaintenanceInProgress.popupDesc = "New guns are on their way.\n<color=#00C6FF>1h 12m 9s</color>";
        PopupData[] all = [shell.insufficientGoldPopupData, shell.insufficientCashPopupData, shell.insufficientTicketPopupData,
            shell.insufficientMedalPopupData, shell.purchaseErrorPopupData,
            shell.newAccountLinkedPopupData, shell.accountLinkedPopupData, shell.sucessfulAccountLinkedPopupData, shell.existingAccountPopupData,
            shell.gameMaintenanceInProgress,
            shell.refocusFromWeeklyEvent, shell.refocusFromPVPEvent];

        // One step above CanvasOrder.Universal, so that the page sorts over canvases of that
        // order.
        Transform page = Widgets.Scrim(Canvas.Make("Popup Sheet", CanvasOrder.Universal + 1).transform, Style.OnBone).transform;
        var tops = new float[Columns];
        Array.Fill(tops, 24f);
        foreach (PopupData popup in all)
        {
            shell.SetupPopup(popup);
            // Switched on before cloning, so that the clone shows on the page.
            shell.popup.Plate.SetActive(true);
            // The shortest column takes the next one.
            int column = Array.IndexOf(tops, tops.Min());
            var copy = (RectTransform)SceneObject.Instantiate(shell.popup.Plate.sceneObject, page).transform;
            copy.localScale = new(Scale, Scale, 1);
            // Anchored to the top left, where going down means a negative y. Columns are 470
            // apart, so column 2 starts at 24 + 2 * 470 = 964. The size stays unscaled because
            // localScale already shrinks the clone.
            copy.Anchor(new(0, 1), new(0, 1), new(24 + column * 470, -tops[column]), shell.popup.Plate.size);
            // A plate 500 high takes 500 * 0.56 = 280 plus a gap of 20, so the next one in this
            // column starts 300 lower.
            tops[column] += shell.popup.Plate.height * Scale + 20;
        }
    }
}
