using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Engine;

/// <summary>
/// Player input. Devices and scripts feed the same raw events; once per frame they are dispatched to the UI first, then to the input actions. Events that the
/// UI consumes trigger no action.
/// </summary>
public static class Input
{
    private static readonly List<RawInput> queue = [], events = [];
    private static readonly HashSet<KeyCode> keys = [], keysDown = [];
    /// <summary>Keys pressed this frame that the UI did not consume.</summary>
    private static readonly HashSet<KeyCode> gameKeysDown = [];
    private static readonly bool[] buttons = new bool[ControlPath.ButtonCount], buttonsDown = new bool[ControlPath.ButtonCount];
    private static readonly bool[] consumed = new bool[ControlPath.ButtonCount];
    private static Graphic? backdrop;

    /// <summary>Window pixels, y up.</summary>
    public static Vector2 mousePosition { get; private set; }
    /// <summary>Movement this frame in pixels, y up; also reported while the mouse is captured.</summary>
    public static Vector2 mouseDelta { get; private set; }
    /// <summary>Wheel notches this frame that the UI did not consume.</summary>
    public static Vector2 scroll { get; private set; }
    /// <summary>Whether the player's last pointer was a finger.</summary>
    public static bool touching { get; private set; }
    /// <summary>Hides the cursor and locks it to the window, for mouse look.</summary>
    public static bool captureMouse
    {
        get;
        set
        {
            field = value;
            if (value) PointerDispatcher.Leave();
        }
    }
    /// <summary>Raised for every key press that the UI did not consume.</summary>
    public static event Action<KeyCode>? KeyPressed;

    public static bool GetKey(KeyCode key) => keys.Contains(key);
    public static bool GetKeyDown(KeyCode key) => keysDown.Contains(key);
    /// <summary>0 left, 1 right, 2 middle, 3 and 4 at the thumb.</summary>
    public static bool GetMouseButton(int button) => buttons[button];
    public static bool GetMouseButtonDown(int button) => buttonsDown[button];
    /// <summary>Whether the mouse is over a UI element, which would consume its clicks.</summary>
    public static bool pointerOverUI => !captureMouse && PointerDispatcher.IsOverUI(mousePosition);

    /// <summary>Queues an event from a device or a script. It takes effect in the next input phase.</summary>
    public static void Feed(in RawInput input) => queue.Add(input);

    static Input() => World.AddModule(new Module());
    /// <summary>Runs the static constructor, which registers the input module.</summary>
    public static void Start() { }

    private sealed class Module : IEngineModule
    {
        void IEngineModule.Input() => Dispatch();
        void IEngineModule.Reset() => Reset();
    }

    private static void Dispatch()
    {
        keysDown.Clear();
        gameKeysDown.Clear();
        Array.Clear(buttonsDown);
        mouseDelta = scroll = Vector2.Zero;
        InputActions.BeginFrame();
        // Events that a handler feeds belong to the next frame.
        events.Clear();
        events.AddRange(queue);
        queue.Clear();
        if (events.Count > 0) UISystem.LayOut();
        DoubleClickGuard.Update();
        ReleaseUnderPopup();
        // A throwing listener must not drop the remaining events: a key would get stuck.
        for (int i = 0; i < events.Count; i++)
        {
            // Defer a release in the frame of its press, or code that polls once per frame would miss the click.
            if (IsSameFrameRelease(events[i]))
            {
                queue.InsertRange(0, events[i..]);
                break;
            }
            try { Handle(events[i]); } catch (Exception e) { Log.Error($"An input listener failed: {e}"); }
        }
        // A spinner that a click has just opened may be gone by the next frame.
        if (events.Count > 0) DoubleClickGuard.Update();
        if (Focus.visible) Focus.Update();
        InputActions.EndFrame();
    }

    private static bool IsSameFrameRelease(in RawInput input) => input.Kind switch
    {
        RawInputKind.MouseUp => buttonsDown[input.Code] && buttons[input.Code] && !consumed[input.Code],
        RawInputKind.KeyUp => gameKeysDown.Contains(input.Key) && keys.Contains(input.Key),
        _ => false,
    };

    private static void Handle(in RawInput input)
    {
        Vector2 position = new(input.Position.X, Screen.height - input.Position.Y);
        switch (input.Kind)
        {
            case RawInputKind.KeyDown: HandleKeyDown(input.Key); break;
            case RawInputKind.KeyUp: HandleKeyUp(input.Key); break;
            case RawInputKind.Text: if (Focus.IsTyping) ((InputField)Focus.current!).Type(input.Code); break;
            case RawInputKind.MouseMove:
                touching = false;
                mousePosition = position;
                mouseDelta += input.Delta with { Y = -input.Delta.Y };
                InputActions.Move(input.Delta with { Y = -input.Delta.Y });
                if (captureMouse) break;
                Focus.PointerMoved();
                PointerDispatcher.Move(0, position);
                break;
            case RawInputKind.MouseLeave: PointerDispatcher.Leave(); break;
            case RawInputKind.MouseDown: HandleButton(input.Code, position, down: true); break;
            case RawInputKind.MouseUp: HandleButton(input.Code, position, down: false); break;
            case RawInputKind.Wheel:
                if (!captureMouse && PointerDispatcher.Wheel(position, input.Delta)) break;
                scroll += input.Delta;
                InputActions.Scroll(input.Delta);
                break;
            case RawInputKind.TouchDown: touching = true; PointerDispatcher.Down(input.Code, position); break;
            case RawInputKind.TouchMove: PointerDispatcher.Move(input.Code, position); break;
            case RawInputKind.TouchUp: PointerDispatcher.Up(input.Code, position); break;
            case RawInputKind.Focus: World.SetFocus(true); break;
            case RawInputKind.Blur: ReleaseAll(); World.SetFocus(false); break;
        }
    }

    private static void HandleKeyDown(KeyCode key)
    {
        if (ControlPath.Of(key).Length == 0) return; // keys without a control path are ignored
        bool repeats = !keys.Add(key);
        if (!repeats) keysDown.Add(key);
        if (!repeats && DoubleClickGuard.Suppresses(key)) return;
        if (InputActions.Rebinding is { } rebinding) { if (!repeats) rebinding.Complete(ControlPath.Of(key)); return; }
        // The standard full-screen shortcuts take priority over game bindings.
        if (key == KeyCode.F11 || key == KeyCode.Enter && (keys.Contains(KeyCode.LeftAlt) || keys.Contains(KeyCode.RightAlt)))
        {
            if (!repeats) Screen.ToggleFullScreen();
            return;
        }
        if (Focus.KeyDown(key, repeats) || repeats || Focus.IsTyping && key != KeyCode.Escape) return;
        gameKeysDown.Add(key);
        KeyPressed?.Invoke(key);
        InputActions.Press(ControlPath.Of(key));
    }

    private static void HandleKeyUp(KeyCode key, bool click = true)
    {
        if (!keys.Remove(key)) return;
        Focus.KeyUp(key, click);
        InputActions.Release(ControlPath.Of(key));
    }

    private static void HandleButton(int button, Vector2 position, bool down)
    {
        touching = false;
        mousePosition = position;
        if (buttons[button] == down) return;
        buttons[button] = down;
        buttonsDown[button] |= down;
        if (down)
        {
            consumed[button] = true;
            if (button == 0 && DoubleClickGuard.Suppresses(position)) return;
            // While rebinding, a left click on the focused control binds that button. Anywhere else it cancels and is an ordinary click.
            if (button == 0 && Focus.current is { } waiting && PointerDispatcher.ControlAt(position) != waiting.sceneObject) InputActions.Rebinding?.Cancel();
            if (InputActions.Rebinding is { } rebinding) { rebinding.Complete(ControlPath.OfButton(button)); return; }
            consumed[button] = !captureMouse && (button == 0 ? PointerDispatcher.Down(0, position) : PointerDispatcher.IsOverUI(position));
            if (!consumed[button]) InputActions.Press(ControlPath.OfButton(button));
            return;
        }
        if (button == 0) PointerDispatcher.Up(0, position);
        if (!consumed[button]) InputActions.Release(ControlPath.OfButton(button));
        consumed[button] = false;
    }

    /// <summary>
    /// Releases all held input when a popup opens. Once it has closed, keys that are still down move the player on; everything else must be pressed again.
    /// </summary>
    private static void ReleaseUnderPopup()
    {
        bool anyHeld = keys.Count > 0 || buttons.Contains(true);
        if (!anyHeld && events.Count == 0) return;
        Graphic? before = backdrop;
        backdrop = PointerDispatcher.Backdrop();
        if (backdrop is null && before is not null) foreach (KeyCode key in keys) InputActions.Resume(ControlPath.Of(key));
        if (!anyHeld || backdrop is null || backdrop == before) return;
        // A backdrop uncovered by closing the one above it is not a new popup.
        if (before.IsAlive() && !(PointerDispatcher.IsBackdrop(before) && before.GetComponentInParent<Canvas>() is { enabled: true })) return;
        PointerDispatcher.Cancel();
        foreach (KeyCode key in keys)
        {
            Focus.KeyUp(key, click: false);
            InputActions.Release(ControlPath.Of(key));
        }
        for (int button = 0; button < buttons.Length; button++) InputActions.Release(ControlPath.OfButton(button));
    }

    /// <summary>Releases everything when the window loses focus.</summary>
    private static void ReleaseAll()
    {
        foreach (KeyCode key in keys.ToArray()) HandleKeyUp(key, click: false);
        PointerDispatcher.Cancel();
        for (int button = 0; button < buttons.Length; button++) if (buttons[button]) HandleButton(button, mousePosition, down: false);
    }

    private static void Reset()
    {
        queue.Clear(); events.Clear(); keys.Clear(); keysDown.Clear(); gameKeysDown.Clear();
        Array.Clear(buttons); Array.Clear(buttonsDown); Array.Clear(consumed);
        mousePosition = mouseDelta = scroll = Vector2.Zero;
        touching = captureMouse = false;
        (KeyPressed, backdrop) = (null, null);
        InputActions.Reset();
        UISystem.Reset();
    }
}
