using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>
/// Translates keys to what the player's keyboard has printed on them. A <see cref="KeyCode"/> is a place on the keyboard: where a US one has the Q, a French
/// one has the A. macOS isn't asked: there, keys keep their US names.
/// </summary>
public static unsafe partial class KeyboardLayout
{
    /// <summary>What is printed on a US keyboard, in the order of the keys' hardware codes. Spaces stand for the keys between the rows.</summary>
    internal const string Us = "  1234567890-=  QWERTYUIOP[]  ASDFGHJKL;'` \\ZXCVBNM,./";
    private static readonly Lazy<string> players = new(Read);

    /// <summary>The key that has this name on the player's own keyboard, to be shown or to be taken for a letter.</summary>
    public static KeyCode Printed(KeyCode key) => Screen.window is null ? key : Printed(key, players.Value);

    internal static KeyCode Printed(KeyCode key, string keyboard)
    {
        int code = CodeOf(key);
        // Russian keyboards print the Latin letters second, but players call the keys by them.
        return code < 0 || keyboard[code] == ' ' || !Us.Contains(keyboard[code]) ? key : (KeyCode)keyboard[code];
    }

    /// <summary>The letter that the player's own keyboard has printed on a key, if a US one has it nowhere: Ö, Ä or ß.</summary>
    public static string? OwnLetter(KeyCode key) => Screen.window is null ? null : OwnLetter(key, players.Value);

    // X11 numbers further letters in its own way.
    internal static string? OwnLetter(KeyCode key, string keyboard) =>
        CodeOf(key) is >= 0 and var code && keyboard[code] is >= 'À' and <= 'ÿ' and var letter && char.IsLetter(letter) ? $"{letter}" : null;

    // French keyboards print the digits second, but players call the keys by them.
    private static int CodeOf(KeyCode key) => key == KeyCode.Space || char.IsAsciiDigit((char)key) ? -1 : Us.IndexOf((char)key);

    private static string Read()
    {
        const uint CodeToKey = 3, KeyToCharacter = 2, CoreKeyboard = 0x100;
        if (OperatingSystem.IsMacOS()) return Us;
        if (OperatingSystem.IsWindows()) return All(static code => MapVirtualKeyW(MapVirtualKeyW(code, CodeToKey), KeyToCharacter));
        nint display = XOpenDisplay(0);
        if (display == 0) return Us;
        byte* state = stackalloc byte[32]; // begins with the active layout's index
        XkbGetState(display, CoreKeyboard, state);
        int layout = *state;
        string read = All(code => (uint)XkbKeycodeToKeysym(display, (byte)(code + 8), layout, 0));
        XCloseDisplay(display);
        return read;

        static string All(Func<uint, uint> characterOf) => string.Concat(Us.Select((_, code) => char.ToUpperInvariant((char)characterOf((uint)code))));
    }

    [LibraryImport("user32.dll")] private static partial uint MapVirtualKeyW(uint code, uint conversion);
    [LibraryImport("libX11.so.6")] private static partial nint XOpenDisplay(nint name);
    [LibraryImport("libX11.so.6")] private static partial int XCloseDisplay(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XkbGetState(nint display, uint device, byte* state);
    [LibraryImport("libX11.so.6")] private static partial nuint XkbKeycodeToKeysym(nint display, byte key, int layout, int level);
}
