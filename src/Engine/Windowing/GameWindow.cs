using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tolerance.Engine;

/// <summary>The game's one window: its size and mode, its back buffer and its input. All sizes and positions are in framebuffer pixels.</summary>
public sealed class GameWindow : IDisposable, IWindow
{
    /// <summary>Small enough for a 1366x768 desktop with a title bar and a task bar.</summary>
    public const int MinimumWidth = 1024, MinimumHeight = 576;
    /// <summary>How far a click may move the pointer, in pixels.</summary>
    private const float Tremor = 4;
    /// <summary>Room for the title bar, in points.</summary>
    private const float TitleBar = 32;
    /// <summary>How long after the window's activation a click or a jump of the captured pointer counts as part of it.</summary>
    private static readonly TimeSpan ActivationTime = TimeSpan.FromSeconds(0.2);

    /// <summary>GLFW's codes for an unavailable API, version and pixel format, and a failure to load the functions.</summary>
    private static readonly string[] NoOpenGLWarnings = ["GLFW: Error: 65542", "GLFW: Error: 65543", "GLFW: Error: 65545", "GLAD: Cannot load"];
    private static Action<string>? reportFailure;

    private readonly long opened;
    private readonly List<KeyboardKey> heldKeys = [];
    private readonly bool[] heldButtons = new bool[ControlPath.ButtonCount];
    private readonly QuickClicks? quickClicks = QuickClicks.TryStart();
    private Vector2 pointer, pressedAt;
    private bool focused = true, captured, pointerEntered, pointerInside;
    private long focusedAt;
    /// <summary>The plain window before exclusive full screen: the display's size would leave no room for the title bar.</summary>
    private (int Width, int Height, Vector2 Position) beforeExclusive;

    /// <summary>macOS measures windows and the pointer in points; the other systems in pixels.</summary>
    private static float PixelsPerPoint => OperatingSystem.IsMacOS() ? Raylib.GetWindowScaleDPI().X : 1;

    private GameWindow(long opened) => this.opened = opened;

    public TimeSpan age => Stopwatch.GetElapsedTime(opened);
    public int width => ToPixels(Raylib.GetScreenWidth());
    public int height => ToPixels(Raylib.GetScreenHeight());
    public bool closeRequested => Raylib.WindowShouldClose();
    public bool minimized => Raylib.IsWindowMinimized();

    /// <summary>Presents in step with the display's refresh, against tearing.</summary>
    public bool verticalSync
    {
        get => Raylib.IsWindowState(ConfigFlags.VSyncHint);
        set { if (value) Raylib.SetWindowState(ConfigFlags.VSyncHint); else Raylib.ClearWindowState(ConfigFlags.VSyncHint); }
    }

    public (int Width, int Height) desktop =>
        (ToPixels(Raylib.GetMonitorWidth(Raylib.GetCurrentMonitor())), ToPixels(Raylib.GetMonitorHeight(Raylib.GetCurrentMonitor())));

    public IReadOnlyList<Resolution> resolutions => field ??= DisplayModes.Read() is { Count: > 0 } known ? known : [currentResolution];
    public Resolution currentResolution
    {
        get => new(desktop.Width, desktop.Height, Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()));
        set { if (value != currentResolution) DisplayModes.Set(value); }
    }

    /// <summary>Full screen is a borderless window, so that Alt-Tab is instant.</summary>
    public WindowMode mode
    {
        get => Raylib.IsWindowFullscreen() ? WindowMode.ExclusiveFullScreen
            : Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode) ? WindowMode.FullScreen
            : Raylib.IsWindowMaximized() ? WindowMode.Maximized
            : WindowMode.Windowed;
        set
        {
            if (value == mode) return;
            // Always by way of the plain window, whose size and position the next mode remembers.
            if (mode == WindowMode.ExclusiveFullScreen)
            {
                Raylib.ToggleFullscreen();
                SetSize(beforeExclusive.Width, beforeExclusive.Height);
                Raylib.SetWindowPosition((int)beforeExclusive.Position.X, (int)beforeExclusive.Position.Y);
            }
            if (mode == WindowMode.FullScreen) Resize(Raylib.ToggleBorderlessWindowed);
            if (mode == WindowMode.Maximized) Resize(Raylib.RestoreWindow);
            if (value == WindowMode.Maximized) Resize(Raylib.MaximizeWindow);
            if (value == WindowMode.FullScreen)
                Resize(static () =>
                {
                    Raylib.ToggleBorderlessWindowed();
                    Raylib.ClearWindowState(ConfigFlags.TopmostWindow); // or Alt-Tab would leave the other program hidden below
                });
            if (value == WindowMode.ExclusiveFullScreen)
            {
                beforeExclusive = (width, height, Raylib.GetWindowPosition());
                Resize(Raylib.ToggleFullscreen);
            }
            SetSize(width, height);
        }
    }

    /// <summary>Opens the window. If it can't, the reason is reported and the process exits: Raylib would crash rather than return.</summary>
    public static unsafe GameWindow Open(string title, int width, int height, Action<string> reportFailure)
    {
        GameWindow.reportFailure = reportFailure;
        long opened = Stopwatch.GetTimestamp();
        Gpu.DetailMaps.StartGenerating();
        RuntimeHelpers.RunClassConstructor(typeof(PixelTexture).TypeHandle); // it silences the log, and must not do so during the start
        Raylib.SetTraceLogCallback(&OnRaylibWarning);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // Without AlwaysRunWindow, polling blocks for as long as the window is minimised.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (OperatingSystem.IsMacOS() ? ConfigFlags.HighDpiWindow : 0));
        Raylib.InitWindow(width, height, title);
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.SetWindowMinSize(ToPoints(MinimumWidth), ToPoints(MinimumHeight));
        Raylib.SetExitKey(KeyboardKey.Null);
        Graphics.Start();
        Clipboard.System = (Raylib.GetClipboardText_, Raylib.SetClipboardText);
        var window = new GameWindow(opened);
        Screen.window = window;
        window.SetSize(width, height);
        return window;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void OnRaylibWarning(int level, sbyte* format, sbyte* arguments)
    {
        string warning = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (Array.Exists(NoOpenGLWarnings, start => warning.StartsWith(start, StringComparison.Ordinal)))
            reportFailure!("No window can open: the game needs OpenGL 3.3. Update the graphics driver. Virtual machines and remote desktops often lack it.");
        else if (warning.StartsWith("GLFW: Failed to initialize", StringComparison.Ordinal))
            reportFailure!("No window can open: there is no display. Start the game from a desktop (on Linux it needs X11 or XWayland).");
        else return;
        Environment.Exit(1);
    }

    public unsafe void SetIcon(Stream png)
    {
        var file = new byte[png.Length];
        png.ReadExactly(file);
        PixelTexture icon = PixelTexture.Read(file);
        fixed (uint* pixels = icon.Pixels)
            Raylib.SetWindowIcon(new() { Data = pixels, Width = icon.width, Height = icon.height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 });
    }

    /// <summary>Scales the window by the desktop's DPI factor, but no larger than leaves room for a title bar and a task bar, and centres it.</summary>
    public void FitToDesktop()
    {
        const float maxShare = 0.88f;
        (int desktopWidth, int desktopHeight) = desktop;
        float scale = MathF.Min(Raylib.GetWindowScaleDPI().X, MathF.Min((float)desktopWidth / width, maxShare * desktopHeight / height));
        if (scale is 1 or <= 0) return;
        SetSize(Math.Max((int)(width * scale), MinimumWidth), Math.Max((int)(height * scale), MinimumHeight));
        Centre();
    }

    private Vector2 FreePoints => new(ToPoints(desktop.Width - width), ToPoints(desktop.Height - height));
    private void Centre()
    {
        Vector2 corner = Raylib.GetMonitorPosition(Raylib.GetCurrentMonitor()) + Vector2.Max(FreePoints / 2, new(0, TitleBar));
        Raylib.SetWindowPosition((int)corner.X, (int)corner.Y);
    }

    /// <summary>Shows the last frame, unless it is the one already on screen.</summary>
    public void Present()
    {
        if (Graphics.Module!.HasNewFrame) Raylib.SwapScreenBuffer();
    }

    /// <summary>The last frame. Call it before <see cref="Present"/>.</summary>
    public PixelTexture ReadFrame() => Graphics.Module!.Read();

    /// <summary>Resizes the window, as if the player had dragged its edge.</summary>
    public void SetSize(int newWidth, int newHeight)
    {
        // In a size that the display doesn't have, the image would fill only a corner of it.
        if (mode == WindowMode.ExclusiveFullScreen && !resolutions.Any(known => (known.width, known.height) == (newWidth, newHeight)))
            (newWidth, newHeight) = desktop;
        if ((newWidth, newHeight) != (width, height))
        {
            Resize(() => Raylib.SetWindowSize(ToPoints(newWidth), ToPoints(newHeight)));
            // It grows to the right and down, and not every system keeps it on the screen.
            Vector2 corner = Raylib.GetWindowPosition() - Raylib.GetMonitorPosition(Raylib.GetCurrentMonitor());
            if (mode == WindowMode.Windowed && Vector2.Min(corner, FreePoints) != corner) Centre();
        }
        Screen.SetSize(width, height);
    }

    /// <summary>Makes a request and waits briefly for the new size: the window manager answers when it likes, and may refuse.</summary>
    private void Resize(Action request)
    {
        (int, int) before = (width, height);
        request();
        for (int tries = 0; tries < 100 && (width, height) == before; tries++)
        {
            Sleep(0.002);
            Raylib.PollInputEvents();
        }
        Raylib.SwapScreenBuffer(); // some drivers resize the back buffer only at a swap
    }

    private static int ToPixels(int points) => (int)MathF.Round(points * PixelsPerPoint);
    private static int ToPoints(int pixels) => (int)MathF.Round(pixels / PixelsPerPoint);

    /// <summary>Sleeps. Dynamic resolution doesn't count this as frame time.</summary>
    public void Sleep(double seconds)
    {
        long begun = Stopwatch.GetTimestamp();
        Raylib.WaitTime(seconds);
        Gpu.DynamicResolution.AddIdleTime(Stopwatch.GetElapsedTime(begun));
    }

    /// <summary>Polls the window's events into <see cref="Input"/>, and captures or frees the mouse as the game asks.</summary>
    public void ReadInput()
    {
        quickClicks?.Poll();
        Raylib.PollInputEvents();
        Screen.FollowWindow();
        Screen.SetSize(width, height);
        if (captured != Input.captureMouse)
        {
            captured = !captured;
            if (captured) Raylib.DisableCursor(); else Raylib.EnableCursor();
        }
        if ((Raylib.IsWindowFocused() && !minimized) != focused)
        {
            focused = !focused;
            focusedAt = Stopwatch.GetTimestamp();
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
            // In a slow frame a key may have been released and pressed again since the last poll.
            if (heldKeys.Remove((KeyboardKey)key)) Input.Feed(new(RawInputKind.KeyUp, key));
            Input.Feed(new(RawInputKind.KeyDown, key));
            heldKeys.Add((KeyboardKey)key);
        }
        foreach (var key in heldKeys)
            if (Raylib.IsKeyPressedRepeat(key)) Input.Feed(new(RawInputKind.KeyDown, (int)key));
        while (Raylib.GetCharPressed() is var character && character != 0) Input.Feed(new(RawInputKind.Text, character));
    }

    private void ReadMouse()
    {
        // Raylib doesn't know that the pointer is inside the window until it has entered once.
        pointerEntered |= Raylib.IsCursorOnScreen();
        var wasInside = pointerInside;
        pointerInside = pointerEntered ? Raylib.IsCursorOnScreen() : Raylib.IsWindowFocused();
        var delta = Raylib.GetMouseDelta();
        // In a slow frame the hand may have clicked and moved on since the last poll, which would look like a drag.
        if (!captured && heldButtons[0] && !Raylib.IsMouseButtonDown(MouseButton.Left) && Vector2.Distance(pointer, pressedAt) < Tremor)
        {
            heldButtons[0] = false;
            quickClicks?.Forget(0);
            Input.Feed(new(RawInputKind.MouseUp, 0, pointer));
        }
        if (!captured) pointer = Raylib.GetMousePosition() * PixelsPerPoint;
        // While another window has the focus, a captured mouse is free and may pass over this one. A click that brings the player back to a range only
        // activates the window, and the pointer's jump to its centre must not turn the view.
        var activating = captured && (!focused || Stopwatch.GetElapsedTime(focusedAt) < ActivationTime);
        if (delta != Vector2.Zero && !activating) Input.Feed(new(RawInputKind.MouseMove, 0, pointer, delta));
        // The last move that a fast pointer reports may be well inside.
        if (wasInside && !pointerInside) Input.Feed(new(RawInputKind.MouseLeave));
        for (var button = 0; button < heldButtons.Length; button++)
        {
            var down = Raylib.IsMouseButtonDown((MouseButton)button);
            if (down == heldButtons[button])
            {
                if (down || quickClicks?.Take(button) != true || !pointerInside || !focused || activating) continue;
                Input.Feed(new(RawInputKind.MouseDown, button, pointer));
                Input.Feed(new(RawInputKind.MouseUp, button, pointer));
                continue;
            }
            heldButtons[button] = down;
            quickClicks?.Forget(button);
            if (down && activating) continue;
            if (button == 0 && down) pressedAt = pointer;
            Input.Feed(new(down ? RawInputKind.MouseDown : RawInputKind.MouseUp, button, pointer));
        }
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != Vector2.Zero) Input.Feed(new(RawInputKind.Wheel, 0, pointer, wheel));
    }
}
