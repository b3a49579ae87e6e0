/*
 * Shows the player's cash, gold and tickets in a bar and controls that bar's visibility, buttons
 * and sorting order. Cash and gold go through ShowBalance, which counts from the number on the
 * label to the new one; tickets are written at once. Each counted label has a Balance that holds
 * its number and its running routine, so a later update can tell whether a count is under way.
 */
using System.Collections;
using System.Globalization;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

public sealed partial class UIManager
{
    private const float CountSeconds = 0.5f;

    public Canvas cashGoldCanvas = null!;
    public SceneObject cashGoldHolder = null!;
    public Text cashText = null!, goldText = null!, ticketText = null!;
    public Button cashButton = null!, goldButton = null!, ticketButton = null!;
    /// <summary>Canvases that lift a single balance over a page.</summary>
    public Canvas? cashOverrideCanvas, goldOverrideCanvas;
    public int cashGoldCanvasOriginalSortOrder = 3;
    private readonly Balance cash = new(), gold = new();

    /// <summary>The number that a label shows now, kept as a number so that no way of writing it can be misread.</summary>
    private sealed class Balance
    {
        [NotCloned] public Routine? Counting;
        /// <summary>
        /// Starts at 0, so a first balance of 500 counts up from 0.
        /// </summary>
        public long Shown;
    }

    public void UpdatePlayerCashUI(string balance) => ShowBalance(cash, cashText, Util.CASH_SPRITE, balance);
    public void UpdatePlayerGoldUI(string balance) => ShowBalance(gold, goldText, Util.GOLD_SPRITE, balance);
    public void UpdatePlayerTicketUI(string balance) => ticketText.text = Util.TICKET_SPRITE + balance;
    /// <summary>The bar has no place for medals; their page shows them.</summary>
    public void UpdatePlayerEventMedalsUI(string balance) { }

    public void TogglePlayerCashGoldCanvas(bool state)
    {
        cashGoldCanvas.enabled = state;
        cashGoldHolder.SetActive(state);
    }
    public void TogglePlayerCashGoldButton(bool state) => goldButton.enabled = cashButton.enabled = ticketButton.enabled = state;
    public void SetPlayerCashGoldCanvasOrder(int order) => cashGoldCanvas.sortingOrder = order;
    public void ResetPlayerCashGoldCanvasOrder() => cashGoldCanvas.sortingOrder = cashGoldCanvasOriginalSortOrder;
    public void RefreshPlayerCashOverrideCanvas() { if (cashOverrideCanvas is not null) StartRoutine(Resort(cashOverrideCanvas)); }
    public void RefreshPlayerGoldOverrideCanvas() { if (goldOverrideCanvas is not null) StartRoutine(Resort(goldOverrideCanvas)); }

    /// <summary>
    /// Drops the canvas's own sorting for about 0.02 seconds with its order one lower, then
    /// restores both, so that the canvas is sorted anew.
    /// </summary>
    private static IEnumerator Resort(Canvas canvas)
    {
        int order = canvas.sortingOrder;
        canvas.overrideSorting = false;
        canvas.sortingOrder = order - 1;
        yield return new WaitSeconds(0.02f);
        canvas.overrideSorting = true;
        canvas.sortingOrder = order;
    }

    private void ShowBalance(Balance balance, Text label, string icon, string text)
    {
        // Group separators aren't accepted: " 1200 " is read as 1200, while "1,200" leaves the
        // label as it is.
        if (!long.TryParse(text, NumberStyles.AllowLeadingSign | NumberStyles.AllowLeadingWhite | NumberStyles.AllowTrailingWhite, CultureInfo.InvariantCulture, out long value)) return;
        // Has to be read before Stop, which may end the routine and so change the answer.
        bool wasCounting = balance.Counting is { IsDone: false };
        balance.Counting?.Stop();
        // A change that arrives during a count jumps straight to its value, so quick updates don't
        // restart the animation again and again.
        if (wasCounting || balance.Shown == value || !isActiveAndEnabled) Write(value);
        else balance.Counting = StartRoutine(Count());

        void Write(long number)
        {
            // Kept in step with the label on every frame, so a stopped count leaves the number
            // last written.
            balance.Shown = number;
            label.text = string.Create(CultureInfo.InvariantCulture, $"{icon}{number:N0}");
        }
        IEnumerator Count()
        {
            long from = balance.Shown;
            for (float elapsed = 0; elapsed < CountSeconds; elapsed += Time.deltaTime)
            {
                // From 1000 to 1500, after 0.25 of the 0.5 seconds, the share is 0.5 and the label
                // shows 1250.
                Write(from + (long)Math.Round((value - from) * (double)(elapsed / CountSeconds), MidpointRounding.ToEven));
                yield return null;
            }
            // The loop ends before it writes a full share, so the exact value is written here.
            Write(value);
        }
    }
}
