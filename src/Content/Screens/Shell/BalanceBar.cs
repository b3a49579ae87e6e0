/*
 * Builds the bar of three currency chips and stores each button and its text in the shell, which
 * updates them. Build finishes by hiding the bar through the shell's own toggle, which therefore
 * has to come after the canvas and holder are assigned.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>Cash, gold and tickets at the upper right of every page that spends them.</summary>
internal static class BalanceBar
{
    public static void Build(UIManager shell)
    {
        shell.cashGoldCanvas = Canvas.Make("Balance Canvas", shell.cashGoldCanvasOriginalSortOrder, shell.transform);
        // The alignment's x of 1 keeps the chips at the right end, so a growing amount pushes its
        // neighbours to the left.
        var row = Widgets.Group(shell.cashGoldCanvas.transform, "Balances").At(Corner.TopRight, Style.MarginSide, 48, 900, 64).sceneObject.AddComponent<HorizontalLayout>();
        (row.spacing, row.alignment) = (14, Vector2.UnitX);
        shell.cashGoldHolder = row.sceneObject;
        (shell.cashButton, shell.cashText) = Chip(row.transform, "Cash Button", Util.CASH_SPRITE);
        (shell.goldButton, shell.goldText) = Chip(row.transform, "Gold Button", Util.GOLD_SPRITE);
        (shell.ticketButton, shell.ticketText) = Chip(row.transform, "Ticket Button", Util.TICKET_SPRITE);
        shell.TogglePlayerCashGoldCanvas(false);
    }

    private static (Button, Text) Chip(Transform row, string name, string icon)
    {
        Button chip = Widgets.BareButton(row, name, ButtonLook.Dark, Style.ChipCut);
        // The chip is as wide as its amount: the inner row tells, the hit area and the plate follow.
        var content = Widgets.Group(chip.transform, "Content").Filling().sceneObject.AddComponent<HorizontalLayout>();
        (content.padding, content.spacing, content.alignment, content.stretch) = (new(18, 0, 14, 0), 20, new(0.5f), false);
        chip.sceneObject.AddComponent<HorizontalLayout>();
        // The plate is a child of the chip too; left in the layout, it would take up room beside
        // the content instead of lying behind it.
        chip.plate!.sceneObject.AddComponent<LayoutElement>().ignoreLayout = true;
        // The icon is part of the text, so an update must write it again before the number.
        Text amount = Widgets.Label(content.transform, "Amount", icon + "0", Style.Value with { size = 28 });
        Icon plus = Widgets.Icon(content.transform, "plus", Style.Text2).At(Corner.Left, 0, 0, 20, 20);
        chip.content = [amount, plus];
        return (chip, amount);
    }
}
