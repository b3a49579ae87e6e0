namespace Tolerance.Engine;

/// <summary>The system clipboard, or an in-process one when there is no window.</summary>
public static class Clipboard
{
    /// <summary>The platform's clipboard functions, set by the window.</summary>
    public static (Func<string?> Read, Action<string> Write)? System { get; set; }
    private static string own = "";

    public static string text
    {
        get => System is { } system ? system.Read() ?? "" : own; // none while it is empty or holds an image
        set { own = value; System?.Write(value); }
    }
}
