using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Engine;

/// <summary>
/// What the player does. Devices and scripts hand in the same raw events; once a frame they go to the interface first, then to the
/// game's actions. What the interface took is not seen as an action.
/// </summary>
public static class Input
{
    private static readonly List<RawInput> queue = [], events = [];
    private static readonly HashSet<KeyCode> keys = [], keysDown = [], keysUp = [];
    /// <summary>Those pressed in this frame that the interface had no use for.</summary>
    private static readonly HashSet<KeyCode> playedKeys = [];
    private static readonly bool[] buttons = new bool[3], buttonsDown = new bool[3];
    private static readonly bool[] taken = new bool[3];
    private static Graphic? backdrop;

    /// <summary>Window pixels, y up.</summary>
    public static Vector2 mousePosition { get; private set; }
    /// <summary>Movement in this frame in pixels, y up; it goes on while the mouse is captured.</summary>
    public static Vector2 mouseDelta { get; private set; }
    /// <summary>Notches of the wheel in this frame that no element of the interface used.</summary>
    public static Vector2 scroll { get; private set; }
    /// <summary>Whether the player's last pointer was a finger.</summary>
    public static bool touching { get; private set; }
    /// <summary>Hides the pointer and holds it in the window, so that the mouse turns the view.</summary>
    public static bool captureMouse { get; set; }
    /// <summary>Raised for every key that the interface left to the game.</summary>
    public static event Action<KeyCode>? KeyPressed;

    public static bool GetKey(KeyCode key) => keys.Contains(key);
    public static bool GetKeyDown(KeyCode key) => keysDown.Contains(key);
    public static bool GetKeyUp(KeyCode key) => keysUp.Contains(key);
    /// <summary>0 left, 1 right, 2 middle.</summary>
    public static bool GetMouseButton(int button) => buttons[button];
    public static bool GetMouseButtonDown(int button) => buttonsDown[button];
    /// <summary>Whether an element of the interface lies under the mouse, and so takes its presses.</summary>
    public static bool pointerOverInterface => !captureMouse && Pointers.IsOverInterface(mousePosition);

    /// <summary>Hands in an event, from a device or a script alike. It takes effect in the next frame's turn for input.</summary>
    public static void Feed(in RawInput input) => queue.Add(input);

    static Input() => World.Use(new Module());
    /// <summary>Gives input its turn in the frame.</summary>
    public static void Start() { }

    private sealed class Module : IEngineModule
    {
        void IEngineModule.Input() => Dispatch();
        void IEngineModule.Reset() => Reset();
    }

    private static void Dispatch()
    {
        keysDown.Clear();
        keysUp.Clear();
        playedKeys.Clear();
        Array.Clear(buttonsDown);
        mouseDelta = scroll = Vector2.Zero;
        InputActions.BeginFrame();
        // Events that a handler hands in belong to the next frame.
        events.Clear();
        events.AddRange(queue);
        queue.Clear();
        if (events.Count > 0) Interface.LayOut();
        DoublePress.Watch();
        ReleaseUnderPopup();
        // A listener that fails must not cost the player the events after it: a key would stay pressed.
        for (int i = 0; i < events.Count; i++)
        {
            // A click shorter than a picture lasts one frame, or the game, which looks at its buttons once a frame, would miss it.
            if (EndsWhatJustBegan(events[i]))
            {
                queue.InsertRange(0, events[i..]);
                break;
            }
            try { Take(events[i]); } catch (Exception e) { Log.Error($"A listener to the player's input failed: {e}"); }
        }
        // A spinner that a click has just raised may be gone by the next frame.
        if (events.Count > 0) DoublePress.Watch();
        InputActions.EndFrame();
    }

    private static bool EndsWhatJustBegan(in RawInput input) => input.Kind switch
    {
        RawInputKind.MouseUp => buttonsDown[input.Code] && buttons[input.Code] && !taken[input.Code],
        RawInputKind.KeyUp => playedKeys.Contains(input.Key) && keys.Contains(input.Key),
        _ => false,
    };

    private static void Take(in RawInput input)
    {
        Vector2 position = new(input.Position.X, Screen.height - input.Position.Y);
        switch (input.Kind)
        {
            case RawInputKind.KeyDown: TakeKeyDown(input.Key); break;
            case RawInputKind.KeyUp: TakeKeyUp(input.Key); break;
            case RawInputKind.Text: if (Focus.IsTyping) ((InputField)Focus.current!).Type(input.Code); break;
            case RawInputKind.MouseMove:
                touching = false;
                mousePosition = position;
                mouseDelta += input.Delta with { Y = -input.Delta.Y };
                InputActions.Move(input.Delta with { Y = -input.Delta.Y });
                if (captureMouse) break;
                Focus.PointerMoved();
                Pointers.Move(0, position);
                break;
            case RawInputKind.MouseDown: TakeButton(input.Code, position, down: true); break;
            case RawInputKind.MouseUp: TakeButton(input.Code, position, down: false); break;
            case RawInputKind.Wheel:
                if (!captureMouse && Pointers.Wheel(position, input.Delta)) break;
                scroll += input.Delta;
                InputActions.Scroll(input.Delta);
                break;
            case RawInputKind.TouchDown: touching = true; Pointers.Down(input.Code, position); break;
            case RawInputKind.TouchMove: Pointers.Move(input.Code, position); break;
            case RawInputKind.TouchUp: Pointers.Up(input.Code, position); break;
            case RawInputKind.Focus: World.SetFocus(true); break;
            case RawInputKind.Blur: ReleaseAll(); World.SetFocus(false); break;
        }
    }

    private static void TakeKeyDown(KeyCode key)
    {
        if (ControlPath.Of(key).Length == 0) return; // a key that nobody can name does nothing
        bool repeats = !keys.Add(key);
        if (!repeats) keysDown.Add(key);
        if (!repeats && DoublePress.Swallows(key)) return;
        if (InputActions.Rebinding is { } rebinding) { if (!repeats) rebinding.Take(ControlPath.Of(key)); return; }
        // What the whole desktop knows comes before all that the game may use the key for.
        if (key == KeyCode.F11 || key == KeyCode.Enter && (keys.Contains(KeyCode.LeftAlt) || keys.Contains(KeyCode.RightAlt)))
        {
            if (!repeats) Screen.ToggleFullScreen();
            return;
        }
        if (Focus.KeyDown(key, repeats) || repeats || Focus.IsTyping) return;
        playedKeys.Add(key);
        KeyPressed?.Invoke(key);
        InputActions.Press(ControlPath.Of(key));
    }

    private static void TakeKeyUp(KeyCode key, bool click = true)
    {
        if (!keys.Remove(key)) return;
        keysUp.Add(key);
        Focus.KeyUp(key, click);
        InputActions.Release(ControlPath.Of(key));
    }

    private static void TakeButton(int button, Vector2 position, bool down)
    {
        touching = false;
        mousePosition = position;
        if (buttons[button] == down) return;
        buttons[button] = down;
        buttonsDown[button] |= down;
        if (down)
        {
            taken[button] = true;
            if (button == 0 && DoublePress.Swallows(position)) return;
            // The left button is bound by a click on the waiting control itself. Anywhere else it is an ordinary click, and cancels.
            if (button == 0 && Focus.current is { } waiting && Pointers.ControlAt(position) != waiting.sceneObject) InputActions.Rebinding?.Cancel();
            if (InputActions.Rebinding is { } rebinding) { rebinding.Take(ControlPath.OfButton(button)); return; }
            taken[button] = !captureMouse && (button == 0 ? Pointers.Down(0, position) : Pointers.IsOverInterface(position));
            if (!taken[button]) InputActions.Press(ControlPath.OfButton(button));
            return;
        }
        if (button == 0) Pointers.Up(0, position);
        if (!taken[button]) InputActions.Release(ControlPath.OfButton(button));
        taken[button] = false;
    }

    /// <summary>Whatever is held when a popup opens is released, and has to be pressed anew once the popup has gone.</summary>
    private static void ReleaseUnderPopup()
    {
        bool anyHeld = keys.Count > 0 || buttons.Contains(true);
        if (!anyHeld && events.Count == 0) return;
        Graphic? before = backdrop;
        backdrop = Pointers.Backdrop();
        if (!anyHeld || backdrop is null || backdrop == before) return;
        // A backdrop that shows because the one above it has gone is no popup.
        if (before.IsAlive() && !(Pointers.IsBackdrop(before) && before.GetComponentInParent<Canvas>() is { enabled: true })) return;
        Pointers.Cancel();
        foreach (KeyCode key in keys)
        {
            Focus.KeyUp(key, click: false);
            InputActions.Release(ControlPath.Of(key));
        }
        for (int button = 0; button < buttons.Length; button++) InputActions.Release(ControlPath.OfButton(button));
    }

    /// <summary>Nothing stays pressed while the player is elsewhere.</summary>
    private static void ReleaseAll()
    {
        foreach (KeyCode key in keys.ToArray()) TakeKeyUp(key, click: false);
        Pointers.Cancel();
        for (int button = 0; button < buttons.Length; button++) if (buttons[button]) TakeButton(button, mousePosition, down: false);
    }

    private static void Reset()
    {
        queue.Clear(); events.Clear(); keys.Clear(); keysDown.Clear(); keysUp.Clear(); playedKeys.Clear();
        Array.Clear(buttons); Array.Clear(buttonsDown); Array.Clear(taken);
        mousePosition = mouseDelta = scroll = Vector2.Zero;
        touching = captureMouse = false;
        (KeyPressed, backdrop) = (null, null);
        InputActions.Reset();
        Interface.Reset();
    }
}
