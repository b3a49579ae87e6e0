using System.Numerics;
using Raylib_cs;

namespace Tolerance.Engine;

/// <summary>The one window: its size, its picture and what the player's devices do in it.</summary>
public sealed class GameWindow : IDisposable
{
    public const int MinimumWidth = 1280, MinimumHeight = 720;

    private readonly List<KeyboardKey> heldKeys = [];
    private readonly bool[] heldButtons = new bool[3];
    private Vector2 pointer;
    private bool focused = true, captured;

    public int width => Raylib.GetRenderWidth();
    public int height => Raylib.GetRenderHeight();
    public bool closeRequested => Raylib.WindowShouldClose();
    public bool minimized => Raylib.IsWindowMinimized();

    /// <summary>Holds the pointer in the window and hides it, so that the mouse can turn the view without end.</summary>
    public bool captureMouse
    {
        get => captured;
        set
        {
            if (captured == value) return;
            captured = value;
            if (value) Raylib.DisableCursor(); else Raylib.EnableCursor();
        }
    }

    /// <summary>Opens the window, or says in one line why it can't.</summary>
    public static GameWindow? TryOpen(string title, int width, int height, out string problem)
    {
        problem = "";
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
        Screen.SetSize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        return new GameWindow();
    }

    /// <summary>Shows what the last frame drew.</summary>
    public void Present() => Raylib.SwapScreenBuffer();

    /// <summary>Collects what happened since the last call, in order.</summary>
    public void ReadInput(List<RawInput> events)
    {
        Raylib.PollInputEvents();
        Screen.SetSize(width, height);
        if (Raylib.IsWindowFocused() != focused)
        {
            focused = !focused;
            events.Add(new(focused ? RawInputKind.Focus : RawInputKind.Blur));
        }
        ReadKeys(events);
        ReadMouse(events);
    }

    public void Dispose() => Raylib.CloseWindow();

    private void ReadKeys(List<RawInput> events)
    {
        for (var i = heldKeys.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(heldKeys[i])) continue;
            events.Add(new(RawInputKind.KeyUp, (int)heldKeys[i]));
            heldKeys.RemoveAt(i);
        }
        while (Raylib.GetKeyPressed() is var key && key != 0)
        {
            events.Add(new(RawInputKind.KeyDown, key));
            heldKeys.Add((KeyboardKey)key);
        }
        foreach (var key in heldKeys)
            if (Raylib.IsKeyPressedRepeat(key)) events.Add(new(RawInputKind.KeyDown, (int)key));
        while (Raylib.GetCharPressed() is var letter && letter != 0) events.Add(new(RawInputKind.Text, letter));
    }

    private void ReadMouse(List<RawInput> events)
    {
        var delta = Raylib.GetMouseDelta();
        if (!captured) pointer = Raylib.GetMousePosition();
        if (delta != Vector2.Zero) events.Add(new(RawInputKind.MouseMove, 0, pointer, delta));
        for (var button = 0; button < heldButtons.Length; button++)
        {
            var down = Raylib.IsMouseButtonDown((MouseButton)button);
            if (down == heldButtons[button]) continue;
            heldButtons[button] = down;
            events.Add(new(down ? RawInputKind.MouseDown : RawInputKind.MouseUp, button, pointer));
        }
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != Vector2.Zero) events.Add(new(RawInputKind.Wheel, 0, pointer, wheel));
    }
}
