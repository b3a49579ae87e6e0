namespace Tolerance.Engine;

/// <summary>Text that is carried between programs; without a window it stays in the game.</summary>
public static class Clipboard
{
    /// <summary>How the window's system reads and writes its clipboard.</summary>
    public static (Func<string> Read, Action<string> Write)? System { get; set; }
    private static string own = "";

    public static string text
    {
        get => System is { } system ? system.Read() : own;
        set { own = value; System?.Write(value); }
    }
}
