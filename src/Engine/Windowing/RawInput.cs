using System.Numerics;

namespace Tolerance.Engine;

public enum RawInputKind { KeyDown, KeyUp, Text, MouseDown, MouseUp, MouseMove, MouseLeave, Wheel, Focus, Blur, TouchDown, TouchUp, TouchMove }

/// <summary>One input event.</summary>
/// <param name="Code">
/// The <see cref="KeyCode"/>, the mouse button (0 left, 1 right, 2 middle, 3 and 4 at the thumb), the finger or the typed character (a Unicode scalar).
/// </param>
/// <param name="Position">Of the pointer, in pixels from the window's top left corner.</param>
/// <param name="Delta">Pointer movement, also while captured, or wheel notches (y up).</param>
public readonly record struct RawInput(RawInputKind Kind, int Code = 0, Vector2 Position = default, Vector2 Delta = default)
{
    public KeyCode Key => (KeyCode)Code;
}

/// <summary>Physical keys, named by their position on a US keyboard.</summary>
public enum KeyCode
{
    None = 0, Space = 32, Quote = 39, Comma = 44, Minus = 45, Period = 46, Slash = 47,
    Digit0 = 48, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Semicolon = 59, Equals = 61,
    A = 65, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    LeftBracket = 91, Backslash = 92, RightBracket = 93, Backquote = 96,
    Escape = 256, Enter, Tab, Backspace, Insert, Delete, RightArrow, LeftArrow, DownArrow, UpArrow, PageUp, PageDown, Home, End,
    CapsLock = 280, ScrollLock, NumLock, PrintScreen, Pause, F1 = 290, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Numpad0 = 320, Numpad1, Numpad2, Numpad3, Numpad4, Numpad5, Numpad6, Numpad7, Numpad8, Numpad9, NumpadPeriod, NumpadDivide,
    NumpadMultiply, NumpadMinus, NumpadPlus, NumpadEnter, NumpadEquals,
    LeftShift = 340, LeftControl, LeftAlt, LeftMeta, RightShift, RightControl, RightAlt, RightMeta, Menu,
}
