using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Engine.Tests.Controls;

public class ActionTests
{
    [Fact]
    public void Actions_start_perform_and_end_with_their_keys()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        var log = new List<string>();
        var map = new InputActionMap("Player");
        InputAction jump = Logged(map.Add(new("Jump", "<Keyboard>/SPACE"))), grab = Logged(map.Add(new("Grab", "<Keyboard>/e", "Hold(duration=0.5)")));
        InputAction move = map.Add(new InputAction("Move").AddAxis("<Keyboard>/d", "<Keyboard>/a"));
        var asset = new InputActionAsset(map);
        Assert.Same(jump, asset.FindAction("Player/Jump"));
        asset.Enable();
        player.KeyDown(KeyCode.Space);
        player.KeyDown(KeyCode.E);
        player.KeyDown(KeyCode.A);
        game.Advance(0.4f);
        Assert.Equal(["Jump Started", "Jump Performed", "Grab Started"], log);
        Assert.Equal(-1, move.ReadValue());
        game.Advance(0.2f);
        Assert.Equal("Grab Performed", log[^1]);
        player.KeyDown(KeyCode.D);
        game.Frame();
        Assert.Equal(0, move.ReadValue());
        map.Disable();
        Assert.Equal(["Jump Canceled", "Grab Canceled"], log[^2..]);
        player.Key(KeyCode.Space);
        game.Frame();
        Assert.Equal(6, log.Count);

        InputAction Logged(InputAction action)
        {
            action.started += c => log.Add($"{c.action.name} {c.phase}");
            action.performed += c => log.Add($"{c.action.name} {c.phase}");
            action.canceled += c => log.Add($"{c.action.name} {c.phase}");
            return action;
        }
    }

    [Fact]
    public void A_button_with_a_modifier_counts_only_while_that_is_held()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        InputAction open = new InputAction("Open").AddButtonWithOneModifier("<Keyboard>/leftShift", "<Keyboard>/o");
        int opened = 0;
        open.performed += _ => opened++;
        open.Enable();
        player.Key(KeyCode.O);
        game.Frame();
        game.Frame();
        Assert.Equal(0, opened);
        player.KeyDown(KeyCode.LeftShift);
        player.Key(KeyCode.O);
        game.Frame();
        Assert.Equal(1, opened);
    }

    [Fact]
    public void A_click_shorter_than_a_frame_is_seen_by_polling()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        var fire = new InputAction("Fire", "<Mouse>/leftButton");
        fire.Enable();
        player.Tap(new Vector2(9, 9));
        player.Key(KeyCode.R);
        game.Frame();
        Assert.True(fire.IsPressed());
        game.Frame();
        Assert.False(fire.IsPressed());
        Assert.True(Input.GetKey(KeyCode.R)); // what came after the click keeps its order
        game.Frame();
        Assert.False(Input.GetKey(KeyCode.R));
    }

    [Fact]
    public void An_action_disabled_on_start_is_not_performed()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        var open = new InputAction("Open", "<Keyboard>/o");
        var heard = new List<InputPhase>();
        open.started += c => { heard.Add(c.phase); open.Disable(); };
        open.performed += c => heard.Add(c.phase);
        open.canceled += c => heard.Add(c.phase);
        open.Enable();
        player.Key(KeyCode.O);
        game.Frame();
        Assert.Equal([InputPhase.Started, InputPhase.Canceled], heard);
        Assert.Equal(InputPhase.Disabled, open.phase);
    }

    [Fact]
    public void The_next_key_or_button_becomes_the_binding_unless_it_cancels()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        var reload = new InputAction("Reload", "<Keyboard>/r");
        reload.Enable();
        string outcome = "";
        void Rebind() => reload.PerformInteractiveRebinding(0).OnComplete(r => outcome = r.selectedControl).OnCancel(_ => outcome = "canceled").Start();
        Rebind();
        player.Key(KeyCode.Escape);
        game.Frame();
        Assert.Equal(("canceled", "<Keyboard>/r"), (outcome, reload.bindings[0].effectivePath));
        Rebind();
        player.Key((KeyCode)161); // one that has no name
        player.Key(KeyCode.LeftShift);
        game.Frame();
        Assert.Equal(("<Keyboard>/leftShift", "<Keyboard>/leftShift"), (outcome, reload.bindings[0].effectivePath));
        Assert.False(reload.IsPressed());
        Rebind();
        player.Press(new(300, 100), button: 3);
        game.Frame();
        Assert.Equal("<Mouse>/backButton", reload.bindings[0].effectivePath);
    }

    [Fact]
    public void Mouse_movement_lasts_one_frame_and_a_click_on_the_UI_fires_no_action()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        InputAction look = new("Look", ControlPath.MouseX), fire = new("Fire", "<Mouse>/leftButton");
        look.Enable();
        fire.Enable();
        Widgets.Button(Canvas.Make("Canvas").transform, "Menu", "Menu").At(Corner.TopLeft, 0, 0, 200, 100);
        player.MoveTo(new(300, 100));
        game.Frame();
        Assert.NotEqual(0, look.ReadValue());
        player.Press(new(50, 700));
        game.Frame();
        Assert.Equal((0, false), (look.ReadValue(), fire.IsPressed()));
        player.Release(new(50, 700));
        player.Press(new(300, 100));
        game.Frame();
        Assert.True(fire.IsPressed());
        Input.Feed(new(RawInputKind.Blur));
        game.Frame();
        Assert.False(fire.IsPressed());
    }

    [Fact]
    public void A_key_held_when_its_map_is_enabled_fires_no_button_but_drives_axes()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        var map = new InputActionMap("Player");
        InputAction fire = map.Add(new("Fire", "<Mouse>/leftButton")), walk = map.Add(new InputAction("Walk").AddAxis("<Keyboard>/w", "<Keyboard>/s"));
        int shots = 0;
        fire.performed += _ => shots++;
        player.Press(new(300, 100));
        player.KeyDown(KeyCode.W);
        game.Frame();
        map.Enable();
        game.Frame();
        Assert.Equal((0, false, 1f), (shots, fire.IsPressed(), walk.ReadValue()));
        player.Release(new(300, 100));
        player.KeyUp(KeyCode.W);
        player.Press(new(300, 100));
        game.Frame();
        Assert.Equal((1, true, 0f), (shots, fire.IsPressed(), walk.ReadValue()));
    }

    [Theory]
    [InlineData("<Mouse>/rightButton", "RIGHT MOUSE")]
    [InlineData("<Mouse>/scroll/y", "WHEEL")]
    [InlineData("<Keyboard>/leftAlt", "LEFT ALT")]
    [InlineData("<Keyboard>/f1", "F1")]
    public void Players_read_a_controls_usual_name(string path, string name) => Assert.Equal(name, ControlPath.DisplayName(path));

    [Theory]
    [InlineData(KeyCode.Q, KeyCode.A)]
    [InlineData(KeyCode.M, KeyCode.Comma)]
    [InlineData(KeyCode.Semicolon, KeyCode.M)]
    [InlineData(KeyCode.Digit6, KeyCode.Digit6)]
    [InlineData(KeyCode.LeftBracket, KeyCode.LeftBracket)]
    [InlineData(KeyCode.Space, KeyCode.Space)]
    [InlineData(KeyCode.F1, KeyCode.F1)]
    public void A_French_player_reads_his_own_keys(KeyCode key, KeyCode printed) =>
        Assert.Equal(printed, KeyboardLayout.Printed(key, "  &É\"'(-È_ÇÀ)=  AZERTYUIOP^$  QSDFGHJKLMÙ² *WXCVBN,;:!"));

    [Theory]
    [InlineData(KeyCode.Semicolon, "Ö")]
    [InlineData(KeyCode.Minus, "ß")]
    [InlineData(KeyCode.Z, null)]
    [InlineData(KeyCode.Digit7, null)]
    [InlineData(KeyCode.Enter, null)]
    public void A_German_player_reads_letters_that_a_US_keyboard_lacks(KeyCode key, string? letter) =>
        Assert.Equal(letter, KeyboardLayout.OwnLetter(key, "  1234567890ß´  QWERTZUIOPÜ+  ASDFGHJKLÖÄ^ #YXCVBNM,.-"));
}
