using System.Diagnostics;
using System.Numerics;
using Raylib_cs;

namespace Tolerance.Engine;

/// <summary>The one window: its size, its picture and what the player's devices do in it.</summary>
public sealed class GameWindow : IDisposable, IWindow
{
    public const int MinimumWidth = 1280, MinimumHeight = 720;

    private readonly List<KeyboardKey> heldKeys = [];
    private readonly bool[] heldButtons = new bool[3];
    private readonly QuickClicks? quickClicks = QuickClicks.TryStart();
    private Vector2 pointer;
    private bool focused = true, captured, pointerEntered;
    /// <summary>How large it was before it filled the screen.</summary>
    private (int, int) framed;

    public int width => Raylib.GetRenderWidth();
    public int height => Raylib.GetRenderHeight();
    public bool closeRequested => Raylib.WindowShouldClose();
    public bool minimized => Raylib.IsWindowMinimized();

    /// <summary>Waits with each picture for the screen's next one, so that none is torn.</summary>
    public bool verticalSync
    {
        get => Raylib.IsWindowState(ConfigFlags.VSyncHint);
        set { if (value) Raylib.SetWindowState(ConfigFlags.VSyncHint); else Raylib.ClearWindowState(ConfigFlags.VSyncHint); }
    }

    public (int Width, int Height) desktop => (Raylib.GetMonitorWidth(Raylib.GetCurrentMonitor()), Raylib.GetMonitorHeight(Raylib.GetCurrentMonitor()));

    /// <summary>A full screen is a window without a frame: other programs stay one key away.</summary>
    public WindowMode mode
    {
        get => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode) ? WindowMode.FullScreen
            : Raylib.IsWindowMaximized() ? WindowMode.Maximized
            : WindowMode.Windowed;
        set
        {
            if (value == mode) return;
            if (mode == WindowMode.FullScreen)
            {
                Raylib.ToggleBorderlessWindowed();
                Await(framed);
            }
            else framed = (width, height);
            if (value == WindowMode.Maximized) Raylib.MaximizeWindow(); else if (Raylib.IsWindowMaximized()) Raylib.RestoreWindow();
            if (value == WindowMode.FullScreen)
            {
                Raylib.ToggleBorderlessWindowed();
                Await(desktop);
            }
            Present(); // or the next picture would still be cut to the old size
            Screen.SetSize(width, height);
        }
    }

    /// <summary>Opens the window, or says in one line why it can't.</summary>
    public static GameWindow? TryOpen(string title, int width, int height, out string problem)
    {
        using Display? display = Display.TryConnect(out problem);
        if (problem != "") return null;
        Gpu.Reliefs.Begin();
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow);
        Raylib.InitWindow(Math.Max(width, MinimumWidth), Math.Max(height, MinimumHeight), title);
        if (!Raylib.IsWindowReady())
        {
            problem = "No window could be opened: there is no display, or its driver lacks OpenGL 3.3";
            return null;
        }
        Raylib.SetWindowMinSize(MinimumWidth, MinimumHeight);
        Raylib.SetExitKey(KeyboardKey.Null);
        Graphics.Start();
        Clipboard.System = (Raylib.GetClipboardText_, Raylib.SetClipboardText);
        Screen.SetSize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        var window = new GameWindow();
        Screen.window = window;
        return window;
    }

    /// <summary>Shows what the last frame drew.</summary>
    public void Present() => Raylib.SwapScreenBuffer();

    /// <summary>Saves what the last frame drew; call it before <see cref="Present"/>.</summary>
    public void SavePicture(string path)
    {
        if (Graphics.Module!.Read().Save(path)) return;
        throw new IOException($"The picture {path} can't be written");
    }

    /// <summary>Gives the window another size, as if the player had drawn its edge.</summary>
    public void SetSize(int newWidth, int newHeight)
    {
        Raylib.SetWindowSize(newWidth, newHeight);
        Await((newWidth, newHeight));
        Screen.SetSize(width, height);
    }

    /// <summary>The desktop answers when it likes, and may grant another size.</summary>
    private void Await((int, int) size)
    {
        for (int tries = 0; tries < 100 && (width, height) != size; tries++)
        {
            Rest(0.002);
            Raylib.PollInputEvents();
        }
    }

    /// <summary>Leaves the processor to others until there is something to do.</summary>
    public void Rest(double seconds)
    {
        long begun = Stopwatch.GetTimestamp();
        Raylib.WaitTime(seconds);
        Gpu.Pace.Rest(Stopwatch.GetElapsedTime(begun));
    }

    /// <summary>Hands on to <see cref="Input"/> what the player's devices did since the last call, and holds the mouse if the game wants it.</summary>
    public void ReadInput()
    {
        quickClicks?.Read();
        Raylib.PollInputEvents();
        Screen.SetSize(width, height);
        if (captured != Input.captureMouse)
        {
            captured = !captured;
            if (captured) Raylib.DisableCursor(); else Raylib.EnableCursor();
        }
        if (Raylib.IsWindowFocused() != focused)
        {
            focused = !focused;
            Input.Feed(new(focused ? RawInputKind.Focus : RawInputKind.Blur));
        }
        ReadKeys();
        ReadMouse();
    }

    public void Dispose()
    {
        Screen.window = null;
        quickClicks?.Dispose();
        Raylib.CloseWindow();
    }

    private void ReadKeys()
    {
        for (var i = heldKeys.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(heldKeys[i])) continue;
            Input.Feed(new(RawInputKind.KeyUp, (int)heldKeys[i]));
            heldKeys.RemoveAt(i);
        }
        while (Raylib.GetKeyPressed() is var key && key != 0)
        {
            // On a slow machine a key may have come up and gone down again since the last look.
            if (heldKeys.Remove((KeyboardKey)key)) Input.Feed(new(RawInputKind.KeyUp, key));
            Input.Feed(new(RawInputKind.KeyDown, key));
            heldKeys.Add((KeyboardKey)key);
        }
        foreach (var key in heldKeys)
            if (Raylib.IsKeyPressedRepeat(key)) Input.Feed(new(RawInputKind.KeyDown, (int)key));
        while (Raylib.GetCharPressed() is var letter && letter != 0) Input.Feed(new(RawInputKind.Text, letter));
    }

    private void ReadMouse()
    {
        // A pointer that was inside when the window opened is only known to be there once it has left and come back.
        pointerEntered |= Raylib.IsCursorOnScreen();
        var pointerInside = pointerEntered ? Raylib.IsCursorOnScreen() : Raylib.IsWindowFocused();
        var delta = Raylib.GetMouseDelta();
        if (!captured) pointer = Raylib.GetMousePosition();
        if (delta != Vector2.Zero) Input.Feed(new(RawInputKind.MouseMove, 0, pointer, delta));
        for (var button = 0; button < heldButtons.Length; button++)
        {
            var down = Raylib.IsMouseButtonDown((MouseButton)button);
            if (down == heldButtons[button])
            {
                if (down || quickClicks?.Take(button) != true || !pointerInside) continue;
                Input.Feed(new(RawInputKind.MouseDown, button, pointer));
                Input.Feed(new(RawInputKind.MouseUp, button, pointer));
                continue;
            }
            heldButtons[button] = down;
            quickClicks?.Forget(button);
            Input.Feed(new(down ? RawInputKind.MouseDown : RawInputKind.MouseUp, button, pointer));
        }
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != Vector2.Zero) Input.Feed(new(RawInputKind.Wheel, 0, pointer, wheel));
    }
}
