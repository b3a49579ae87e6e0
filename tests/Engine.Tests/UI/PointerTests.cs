/*
 * Plays scripted mouse, touch and keyboard input into real widgets and checks which of them react.
 * ScriptedInput queues the input and game.Frame or game.Advance makes the UI handle it, so results
 * are read only after a frame. The tests cover the order of pointer events, dragging and stacking,
 * the guard against double presses, gameplay keys, keyboard focus, text fields, a colour picker
 * and a dropdown. Canvases with a higher order lie on top, and a scrim closes off what is below.
 */
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Engine.Tests.UI;

public class PointerTests
{
    /// <summary>
    /// Writes down the order in which the handlers are called.
    /// </summary>
    private sealed class Recorder : Component, IPointerDown, IPointerUp, IPointerClick, IBeginDrag, IDrag, IEndDrag
    {
        public readonly List<string> Seen = [];
        public void OnPointerDown(PointerEvent e) => Seen.Add("down");
        public void OnPointerUp(PointerEvent e) => Seen.Add("up");
        public void OnPointerClick(PointerEvent e) => Seen.Add("click");
        public void OnBeginDrag(PointerEvent e) => Seen.Add("begin");
        /// <summary>
        /// Repeated drags are folded into one entry, as their number is of no interest. Looking at
        /// the last entry needs an earlier event, which pointer down provides.
        /// </summary>
        public void OnDrag(PointerEvent e) { if (Seen[^1] != "drag") Seen.Add("drag"); }
        public void OnEndDrag(PointerEvent e) => Seen.Add("end");
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Pointer_up_comes_before_end_drag(bool byFinger)
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        var surface = Widgets.Add<HitArea>(Canvas.Make("Canvas").transform, "Surface").Filling().sceneObject.AddComponent<Recorder>();
        Vector2 from = new(300, 300), to = new(500, 300);
        if (byFinger)
        {
            // All three touches arrive before one frame, so the whole gesture must be unfolded in
            // order even without frames in between.
            player.Touch(0, RawInputKind.TouchDown, from);
            player.Touch(0, RawInputKind.TouchMove, to);
            player.Touch(0, RawInputKind.TouchUp, to);
        }
        else player.Drag(from, to);
        game.Frame();
        // The click is reported although the pointer moved, since it went up over the surface
        // where it went down.
        Assert.Equal(["down", "begin", "drag", "up", "click", "end"], surface.Seen);
    }

    [Fact]
    public void A_list_under_a_button_takes_over_when_it_is_dragged()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        // The window is 400 high and the ten items of 120 need at least 1200, so there is
        // something to scroll.
        ScrollRect list = Widgets.List(Canvas.Make("Canvas").transform, "List").At(Corner.Center, 0, 0, 600, 400);
        int presses = 0;
        for (int i = 0; i < 10; i++)
        {
            Button item = Widgets.Button(list.content!, "Item " + i, "Item " + i);
            item.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 120);
            item.onClick.AddListener(() => presses++);
        }
        game.Frame();
        Vector2 middle = Screen.size / 2;
        player.Tap(middle);
        game.Frame();
        Assert.Equal(1, presses);
        // A position of 1 is the top of the list and 0 its end. The tap must not have moved it.
        Assert.Equal(1, list.verticalNormalizedPosition, 0.001f);
        // The drag starts on a button, so the list has to take the gesture over and the button
        // must not count a press.
        player.Drag(middle, middle + new Vector2(0, 100));
        // Two seconds let the list come to rest after it is let go, and the range below leaves
        // room for how far it glides.
        game.Advance(2);
        Assert.Equal(1, presses);
        Assert.InRange(list.verticalNormalizedPosition, 0.3f, 0.95f);
        player.Wheel(middle, -100);
        game.Advance(2);
        Assert.Equal(0, list.verticalNormalizedPosition, 0.001f);
        Assert.False(player.Tap("Item 0"), "an item outside the list's window can't be pressed");
    }

    [Fact]
    public void What_lies_on_top_takes_the_press()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        int below = 0, above = 0;
        Canvas upper = Canvas.Make("Upper", 5), lower = Canvas.Make("Lower", 1);
        Widgets.Button(lower.transform, "Below", "Below").At(Corner.Center, 0, 0, 300, 80).onClick.AddListener(() => below++);
        Button button = Widgets.Button(upper.transform, "Above", "Above").At(Corner.Center, 0, 0, 300, 80);
        button.onClick.AddListener(() => above++);
        player.Tap(Screen.size / 2);
        game.Frame();
        Assert.Equal((0, 1), (below, above));
        button.interactable = false;
        player.Tap(Screen.size / 2);
        game.Frame();
        // A button that can't be used still covers what lies under it, so the press goes nowhere.
        Assert.Equal((0, 1), (below, above));
        upper.enabled = false;
        // Without this pause the next tap could fall under the guard against double presses on a
        // page that has just appeared.
        game.Advance(0.5f);
        player.Tap(Screen.size / 2);
        game.Frame();
        Assert.Equal((1, 1), (below, above));
    }

    /// <summary>
    /// A second press 0.4 s after the page opens is swallowed and one after 0.6 s is not. Three
    /// presses 0.4 s apart do reach it, as the third comes 0.8 s after opening. Eight presses 0.2 s
    /// apart don't, although the last comes after 1.4 s, so a quick run counts as a whole.
    /// </summary>
    [Theory]
    [InlineData(false, 2, 0.1f, "open"), InlineData(false, 2, 0.4f, "open"), InlineData(false, 2, 0.6f, "open buy")]
    [InlineData(true, 2, 0.1f, "open"), InlineData(true, 2, 0.4f, "open"), InlineData(true, 2, 0.6f, "open buy")]
    [InlineData(false, 8, 0.2f, "open"), InlineData(true, 8, 0.2f, "open"), InlineData(false, 3, 0.4f, "open buy")]
    public void A_double_press_does_not_reach_the_page_that_it_opened(bool byKey, int presses, float gap, string expected)
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        var pressed = new List<string>();
        Canvas menu = Canvas.Make("Menu"), shop = Canvas.Make("Shop", 5);
        Widgets.Scrim(shop.transform);
        shop.enabled = false;
        foreach ((Canvas page, string name) in new[] { (menu, "open"), (shop, "buy") })
        {
            // Both buttons have the same place and shortcut, so the same tap or key meets
            // whichever page is on top.
            Button button = Widgets.Button(page.transform, name, name).At(Corner.Center, 0, 0, 300, 80);
            button.shortcut = KeyCode.Enter;
            // Either button leaves the shop open, so from the first press on, only the shop's
            // button can be reached.
            button.onClick.AddListener(() => { pressed.Add(name); shop.enabled = true; });
        }
        for (int i = 1; i < presses; i++) Press(gap);
        // The last press is followed by a longer pause, which also separates it from the quick
        // presses further down.
        Press(0.6f);
        Assert.Equal(expected, string.Join(' ', pressed));

        // A control that stays reachable accepts presses at any rate.
        pressed.Clear();
        for (int i = 0; i < 3; i++) Press(0.05f);
        Assert.Equal(3, pressed.Count);

        void Press(float thenWait)
        {
            if (byKey) player.Key(KeyCode.Enter, again: true); else player.Tap(Screen.size / 2);
            game.Advance(thenWait);
        }
    }

    [Fact]
    public void Gameplay_keeps_its_keys_while_the_mouse_is_captured_and_loses_them_to_a_popup()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        Canvas hud = Canvas.Make("HUD"), popup = Canvas.Make("Popup", 5);
        Button leave = Widgets.Button(hud.transform, "Leave", "Leave").At(Corner.Center, 0, 0, 300, 80);
        // The button lies under the middle of the screen and would be a target for Tab and Space,
        // so any press of it fails the test.
        leave.onClick.AddListener(static () => Assert.Fail("Pressed"));
        Widgets.Scrim(popup.transform);
        popup.enabled = false;
        InputAction jump = new("Jump", "<Keyboard>/space"), forward = new InputAction("Forward").AddAxis("<Keyboard>/upArrow", "<Keyboard>/downArrow");
        jump.Enable();
        forward.Enable();
        Input.captureMouse = true;
        player.Key(KeyCode.Tab);
        player.KeyDown(KeyCode.UpArrow);
        player.KeyDown(KeyCode.Space);
        game.Advance(0.1f);
        // While the mouse is captured, Tab gives no control the focus, and both actions see their
        // keys.
        Assert.Equal((true, true, null), (jump.IsPressed(), forward.IsPressed(), Focus.current));

        popup.enabled = true;
        game.Frame();
        // The keys are still held down, but the popup takes them away from the game.
        Assert.Equal((false, false), (jump.IsPressed(), forward.IsPressed()));
        popup.enabled = false;
        game.Frame();
        // After the popup closes, the axis reads the held key again at once, while the jump stays
        // released so that closing a popup doesn't set it off.
        Assert.Equal((false, true), (jump.IsPressed(), forward.IsPressed()));
        player.KeyUp(KeyCode.UpArrow);
        game.Frame();
        Assert.False(forward.IsPressed());

        Input.captureMouse = false;
        player.MoveTo(Screen.size / 2);
        player.Key(KeyCode.Tab);
        game.Frame();
        Assert.Equal((true, ControlState.Hover), (Focus.visible, leave.state));
        // Capturing the mouse again must take back both the visible focus and the highlight of the
        // button.
        Input.captureMouse = true;
        game.Frame();
        Assert.Equal((false, ControlState.Normal), (Focus.visible, leave.state));
    }

    [Fact]
    public void Focus_passes_through_a_scrolled_list_and_comes_back_from_the_page_it_opened()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        Canvas page = Canvas.Make("Page"), over = Canvas.Make("Over", 10);
        Widgets.BareButton(page.transform, "Back", ButtonSkin.Dark).At(Corner.TopLeft, 40, 20, 72, 72).shortcut = KeyCode.Escape;
        Widgets.Button(page.transform, "Tab", "Tab").At(Corner.Top, 0, 60, 180, 80);
        // The window of 300 shows three of the eight items of 100, so focus must scroll the list
        // to reach the others.
        ScrollRect list = Widgets.List(page.transform, "List", 0, 100).At(Corner.Top, 0, 200, 400, 300);
        for (int i = 1; i <= 8; i++) Widgets.Button(list.content!, $"Item {i}", "").sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 100);
        Widgets.Button(page.transform, "Below", "Below").At(Corner.Top, 0, 520, 180, 80);
        Widgets.Scrim(over.transform);
        Widgets.BareButton(over.transform, "Close", ButtonSkin.Dark).At(Corner.TopLeft, 40, 20, 72, 72).shortcut = KeyCode.Escape;
        Button other = Widgets.Button(over.transform, "Other", "Other").At(Corner.Center, 0, 0, 180, 80);
        over.enabled = false;

        string[] all = ["Tab", .. Enumerable.Range(1, 8).Select(static i => $"Item {i}"), "Below"];
        // The sequence is lazy: a key is sent whenever the comparison asks for the next name. It
        // must therefore be walked just once and in order.
        Assert.Equal(all, all.Select(_ => Press(KeyCode.DownArrow)));
        // Focus is on the last control by now, so the way up begins with the one before it.
        Assert.Equal(all.Reverse().Skip(1), all.Skip(1).Select(_ => Press(KeyCode.UpArrow)));
        // Tab goes round in a circle: nine controls from Item 1 to Below, then Back, which the
        // arrows did not visit, and Tab again make eleven.
        Assert.Equal([.. all.Skip(1), "Back", "Tab"], Enumerable.Range(0, 11).Select(_ => Press(KeyCode.Tab)));

        Assert.Equal("Item 6", Press(KeyCode.DownArrow)); // the first in view, now that the list is at its end
        over.enabled = true;
        game.Frame();
        // A page that opens while focus is visible receives it, on its central button rather than
        // on the one that closes it.
        Assert.Equal((other, true), (Focus.current, Focus.visible));
        over.enabled = false;
        game.Frame();
        // The focus is remembered for the page, so closing the other one leads back to the same
        // item and not to the first control.
        Assert.Equal("Item 6", Focus.current!.name);

        string Press(KeyCode key)
        {
            player.Key(key);
            game.Frame();
            return Focus.current!.name;
        }
    }

    [Fact]
    public void Keys_reach_every_control_but_nothing_behind_a_popup()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        var pressed = new List<string>();
        Canvas page = Canvas.Make("Page"), over = Canvas.Make("Popup", 10);
        Add(page.transform, "Left", -300, 0);
        Add(page.transform, "Right", 300, 0);
        Add(page.transform, "Below", -300, 200);
        // The first arrow only sets the focus, on Left. Then it goes to Right, which Enter
        // presses, back to Left and down to Below, which is pressed as well.
        Press(KeyCode.DownArrow, KeyCode.RightArrow, KeyCode.Enter, KeyCode.LeftArrow, KeyCode.DownArrow, KeyCode.Enter);
        Assert.Equal(["Right", "Below"], pressed);
        pressed.Clear();
        Widgets.Scrim(over.transform);
        Add(over.transform, "OK", 0, 0).shortcut = KeyCode.Enter;
        Add(over.transform, "Close", 200, 0).shortcut = KeyCode.Escape;
        game.Frame();
        // The mouse moves into a corner, so that it doesn't rest on a control while the keys are
        // tested.
        player.MoveTo(new(5, 5));
        // Enter and Escape work as shortcuts first. The arrows then go left more often than the
        // popup has buttons, and the focus must stop at OK instead of slipping to the page behind.
        Press(KeyCode.Enter, KeyCode.Escape, KeyCode.LeftArrow, KeyCode.LeftArrow, KeyCode.LeftArrow, KeyCode.Enter);
        Assert.Equal(["OK", "Close", "OK"], pressed);

        Button Add(Transform parent, string name, float x, float y)
        {
            Button button = Widgets.Button(parent, name, name).At(Corner.Center, x, y, 180, 80);
            button.onClick.AddListener(() => pressed.Add(name));
            return button;
        }
        // A frame after each key lets the next one start from the focus that the last one left.
        void Press(params KeyCode[] keys) { foreach (KeyCode key in keys) { player.Key(key); game.Frame(); } }
    }

    [Fact]
    public void A_field_takes_letters_selection_and_clipboard()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        InputField field = Widgets.Field(Canvas.Make("Canvas").transform, "Name").At(Corner.Center, 0, 0, 400, 72);
        field.characterLimit = 12;
        game.Frame();
        player.Tap("Name");
        player.Type("Copper Ridge and more");
        game.Frame();
        // The limit of 12 cuts the typed text right after Ridge.
        Assert.Equal("Copper Ridge", field.text);
        player.KeyDown(KeyCode.LeftControl);
        // With Control held, Backspace deletes the whole word, which leaves "Copper " with its
        // space, and that is then selected and copied.
        player.Key(KeyCode.Backspace);
        player.Key(KeyCode.A);
        player.Key(KeyCode.C);
        player.KeyUp(KeyCode.LeftControl);
        player.Key(KeyCode.End);
        player.Type("😀");
        // The emoji takes two chars, and one Backspace must remove both.
        player.Key(KeyCode.Backspace);
        player.KeyDown(KeyCode.LeftControl);
        player.Key(KeyCode.V);
        player.KeyUp(KeyCode.LeftControl);
        game.Frame();
        // The seven characters left plus the seven pasted exceed the limit of 12, so only five of
        // the pasted ones fit.
        Assert.Equal("Copper Coppe", field.text);
        // The taps move across the text in steps of 5, from 22 units inside the left edge, so that
        // the caret is set before, between and after the emoji and also on them.
        for (int x = 0; x < 80; x += 5)
        {
            field.text = "😀 😀";
            player.Tap(Vector2.Transform(new Vector2(x - 178, 0), field.transform.localToWorld));
            player.Type("x");
            game.Frame();
            Assert.Equal(2, field.text.EnumerateRunes().Count(static letter => letter.Value == 0x1F600)); // surrogate pairs are never split
        }
        (field.accepts, field.selectAllOnFocus, field.text) = (char.IsAsciiDigit, true, "80");
        // Focusing selects the whole number. The refused letter must be dropped before it replaces
        // the selection, or the field would end up empty.
        field.Select();
        player.Type("x"); // a letter doesn't replace the number
        game.Frame();
        Assert.Equal("80", field.text);
    }

    [Fact]
    public void Copies_of_a_colour_picker_show_shades_of_their_own()
    {
        using var game = new HeadlessGame();
        Transform canvas = Canvas.Make("Canvas").transform;
        // The second picker is a clone, so its generated texture must not be the one of the first.
        // With a shared texture, both pixels below would have the colour set last.
        ColorPicker first = Widgets.ColorPicker(canvas, "Colour"), second = SceneObject.Instantiate(first, canvas);
        game.Frame();
        (first.color, second.color) = (Color.red, Color.blue);
        Assert.Equal([Color.red.ToRgba32(), Color.blue.ToRgba32()],
            new[] { first, second }.Select(static picker => ((PixelTexture)picker.fieldImage.sprite!.texture!).Pixels[31]));
    }

    [Fact]
    public void A_dropdown_opens_over_everything_and_takes_one_choice()
    {
        using var game = new HeadlessGame();
        var player = new ScriptedInput();
        Icon.Load("down p 2,6 22,6 12,19");
        Dropdown quality = Widgets.Dropdown(Canvas.Make("Canvas").transform, "Quality", "Low", "Medium", "High").At(Corner.Center, 0, 0, 400, 72);
        var chosen = new List<int>();
        quality.onValueChanged.AddListener(chosen.Add);
        game.Frame();
        player.Tap("Quality");
        game.Frame();
        // The options are as far left as the control: it is 400 wide and centred, so its left edge
        // is at -200.
        Assert.Equal(-200, ((RectTransform)SceneObject.Find("Options")!.transform).anchoredPosition.X, 0.1f); // in line with the control
        player.Tap("High");
        game.Frame();
        Assert.Equal((false, "High"), (quality.isOpen, quality.label!.text));
        player.Tap("Quality");
        game.Frame();
        // Escape closes the options without a choice, so the listener must not be called a second
        // time.
        player.Key(KeyCode.Escape);
        game.Frame();
        Assert.False(quality.isOpen);
        Assert.Equal([2], chosen);
        quality.options = [];
        // An empty list has no valid index, and the value must drop to -1 instead of staying at 2.
        Assert.Equal(-1, quality.value);
    }
}
