/*
 * Tests popups, balances, the loading screen and the toast on the real shell, with a headless game
 * whose time moves only when a test advances it. Question makes a popup whose buttons bear its
 * name and write their answer to a shared list, and Open shows it and waits until it can be used.
 * Many tests act in the middle of an animation, so the length of each wait is part of the test.
 */
using Tolerance.Content.Screens;
using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;

namespace Tolerance.Game.Tests.Shell;

public sealed class PopupTests : IDisposable
{
    private readonly HeadlessGame game = new();
    private readonly ScriptedInput player = new();
    private readonly UIManager shell;
    private readonly List<string> answers = [];

    /// <summary>
    /// The game is created by its field initialiser, so it exists before the icons are loaded and
    /// the shell is built.
    /// </summary>
    public PopupTests()
    {
        Icons.Load();
        shell = ShellScreens.Build();
    }
    public void Dispose() => game.Dispose();

    private void Open(PopupData data) { shell.SetupPopup(data); shell.TogglePopupUI(true); game.Advance(0.2f); }
    private PopupData Question(string name) => new()
    {
        popUpHeader = name, popupYesButtonString = "Yes " + name, popupNoButtonString = "No " + name,
        popupYesButtonCallback = () => answers.Add("yes " + name), popupNoButtonCallback = () => answers.Add("no " + name),
    };

    [Fact]
    public void A_double_tap_answers_once_and_after_the_popup_has_closed()
    {
        // Starts as true, so the test also fails if the answer never comes.
        bool openAtAnswer = true;
        PopupData question = Question("A");
        question.popupNoButtonCallback += () => openAtAnswer = shell.popup.IsShown;
        Open(question);
        player.Tap("No A");
        // The second tap falls into the closing of the popup and must not answer again.
        player.Tap("No A");
        game.Advance(0.2f);
        Assert.Equal(["no A"], answers);
        Assert.False(openAtAnswer);
    }

    [Fact]
    public void An_answer_may_open_the_next_popup()
    {
        PopupData first = Question("A");
        // Opens B from within A's answer, so the popup must be ready for new data when it calls
        // back.
        first.popupYesButtonCallback += () => { shell.SetupPopup(Question("B")); shell.TogglePopupUI(true); };
        Open(first);
        float width = shell.popup.Plate.width;
        player.Key(KeyCode.Enter);
        game.Advance(0.3f);
        Assert.True(ScriptedInput.ShowsText("No B"));
        Assert.Equal(width, shell.popup.Plate.width);
        player.Key(KeyCode.Escape);
        game.Advance(0.2f);
        Assert.Equal(["yes A", "no B"], answers);
    }

    [Fact]
    public void Another_popup_opened_while_one_closes_keeps_both_answers_and_the_size()
    {
        Open(Question("A"));
        float width = shell.popup.Plate.width;
        player.Tap("Yes A");
        // One frame isn't enough to close A. B takes over in mid-animation, and A's answer must
        // still come, before any from B.
        game.Frame();
        Open(Question("B"));
        Assert.Equal(["yes A"], answers);
        // A width measured during the closing animation would make B smaller or larger than A.
        Assert.Equal(width, shell.popup.Plate.width);
        player.Tap("No B");
        game.Advance(0.2f);
        Assert.Equal(["yes A", "no B"], answers);
    }

    [Fact]
    public void Nothing_closes_a_popup_without_buttons_and_Enter_deletes_nothing()
    {
        // Without any button there is nothing to answer, so neither key may close it.
        Open(new() { okButtonType = true, okButtonDisplay = false, popUpHeader = "Maintenance" });
        player.Key(KeyCode.Escape);
        player.Key(KeyCode.Enter);
        game.Advance(0.2f);
        Assert.True(ScriptedInput.ShowsText("Maintenance"));
        PopupData deletion = Question("D");
        (deletion.yesSprite, deletion.noSprite) = (PopupPlate.Destructive, PopupPlate.Dark);
        Open(deletion);
        // The yes button looks destructive, so Enter must not press it; a deletion needs a
        // deliberate tap.
        player.Key(KeyCode.Enter);
        game.Advance(0.2f);
        Assert.Empty(answers);
    }

    [Fact]
    public void Balances_count_up_and_a_second_change_jumps()
    {
        shell.UpdatePlayerCashUI("1234");
        game.Advance(0.25f);
        // After 0.25 seconds the count is still under way; by 0.55 it has arrived.
        Assert.NotEqual(Util.CASH_SPRITE + "1,234", shell.balances.Cash.Label.text);
        game.Advance(0.3f);
        Assert.Equal(Util.CASH_SPRITE + "1,234", shell.balances.Cash.Label.text);
        shell.UpdatePlayerCashUI("5000");
        game.Frame();
        shell.UpdatePlayerCashUI("48250");
        // No time passes here: a change during a running count sets the final value at once.
        Assert.Equal(Util.CASH_SPRITE + "48,250", shell.balances.Cash.Label.text);
        // Text that isn't a number leaves the balance as it was.
        shell.UpdatePlayerCashUI("much");
        Assert.Equal(Util.CASH_SPRITE + "48,250", shell.balances.Cash.Label.text);
    }

    [Fact]
    public void A_loading_screen_shown_again_keeps_every_callback()
    {
        int ended = 0;
        shell.SetLoadingScreenWithTimer(0.5f, () => ended++);
        game.Advance(0.3f);
        shell.SetLoadingScreenWithTimer(0.5f, () => ended++);
        game.Advance(0.6f);
        // At 0.9 seconds, well past the first timer's own end at 0.5, neither callback has run; by
        // 1.2 both have.
        Assert.Equal(0, ended);
        game.Advance(0.3f);
        Assert.Equal(2, ended);
        Assert.False(shell.CheckLoadingScreenActive());
    }

    [Fact]
    public void A_toast_shown_again_in_mid_animation_is_as_wide_as_its_text()
    {
        shell.ToggleSimplePopupUI("Short");
        game.Advance(0.1f);
        shell.ToggleSimplePopupUI("A much longer line of text");
        game.Advance(0.6f);
        // The second text arrives while the plate is still moving, so its final width must fit the
        // new text, within half a unit.
        Assert.Equal(shell.toast.Content.PreferredSize(0).X, shell.toast.Plate.width, 0.5f);
        game.Advance(3);
        Assert.False(shell.toast.Root.activeSelf);
    }
}
