/*
 * Fills in the shell's popup texts, one PopupData per situation. Notice makes a message with a
 * single OK button, and Missing makes the two-button question for a currency that has run out. A
 * few entries set just part of the data, and the rest has to be supplied before they are shown.
 */
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>Texts of the shell's own popups. In the "not enough" popups the primary button opens the shop.</summary>
internal static class PopupTexts
{
    public static void Write(UIManager shell)
    {
        shell.purchaseErrorPopupData = Notice("Purchase failed", "Nothing was charged. Check that you have enough gold, then try again.");
        shell.insufficientGoldPopupData = Missing("Not enough gold", Util.GOLD_SPRITE);
        shell.insufficientGoldMiniPopupData = Missing("Not enough gold", Util.GOLD_SPRITE);
        shell.insufficientCashPopupData = Missing("Not enough cash", Util.CASH_SPRITE);
        shell.insufficientCashMiniPopupData = Missing("Not enough cash", Util.CASH_SPRITE);
        // Missing sets no description, so the ticket popup adds its own on the next line.
        shell.insufficientTicketPopupData = Missing("Not enough tickets", Util.TICKET_SPRITE);
        shell.insufficientTicketPopupData.popupDesc = "Each entry costs a ticket.\nWould you like to get more?";
        // Uses Notice instead of Missing, so it offers no way to the shop.
        shell.insufficientMedalPopupData = Notice("Not enough medals", "Earn medals in weekly events and duels.");
        shell.newAccountLinkedPopupData = new() { popupYesButtonString = "Link account", popupNoButtonString = "Not now" };
        // The colours are swapped against the usual meaning: Yes is marked as the destructive
        // choice and No as the main one.
        shell.accountLinkedPopupData = new() { popUpHeader = "Already linked", yesSprite = PopupPlate.Destructive, noSprite = PopupPlate.Main };
        shell.sucessfulAccountLinkedPopupData = Notice("Account linked", "You can now sign in to this account with Google Play Games.");
        shell.existingAccountPopupData = Notice("Sign-in already in use", "This sign-in already belongs to another account.");
        shell.gameMaintenanceInProgress = new() { popUpHeader = "Maintenance" };
        shell.refocusFromWeeklyEvent = Notice("Disconnected", "The connection was lost while you were away. Your best scores were kept.");
        shell.refocusFromPVPEvent = Notice("Duel ended", "You were away for too long, and your opponent left.");
    }

    /// <summary>
    /// okButtonType selects the single OK button in place of Yes and No.
    /// </summary>
    private static PopupData Notice(string title, string text) =>
        new() { okButtonType = true, popUpHeader = title, popupDesc = text, popupOkButtonString = "OK" };

    /// <summary>
    /// The slots are reversed: Yes holds "Back" and No holds "Get more". Code that handles the
    /// answer must treat No as the wish to open the shop. The icon is sprite text placed directly
    /// before the label.
    /// </summary>
    private static PopupData Missing(string title, string icon) => new()
    {
        popUpHeader = title, popupYesButtonString = "Back", popupNoButtonString = icon + "Get more", noSprite = PopupPlate.Main,
    };
}
