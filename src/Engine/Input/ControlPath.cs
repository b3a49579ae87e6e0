namespace Tolerance.Engine;

/// <summary>Paths of keys and buttons, such as "&lt;Keyboard&gt;/w", as used in bindings and saved settings. Case-insensitive.</summary>
public static class ControlPath
{
    public const string MouseX = "<Mouse>/delta/x", MouseY = "<Mouse>/delta/y", Wheel = "<Mouse>/scroll/y";
    private static readonly string[] Buttons =
        ["<Mouse>/leftButton", "<Mouse>/rightButton", "<Mouse>/middleButton", "<Mouse>/backButton", "<Mouse>/forwardButton"];
    public static int ButtonCount => Buttons.Length;
    private static readonly Dictionary<KeyCode, string> Keys = Enum.GetValues<KeyCode>().Distinct()
        .ToDictionary(key => key, key => "<Keyboard>/" + NameOf(key));

    public static string Of(KeyCode key) => Keys.GetValueOrDefault(key, "");
    /// <summary>The key at a path, or none for other controls.</summary>
    public static KeyCode KeyOf(string path) => Keys.FirstOrDefault(key => string.Equals(key.Value, path, StringComparison.OrdinalIgnoreCase)).Key;
    /// <summary>Whether a path names a key or a mouse button that exists.</summary>
    public static bool IsButton(string path) => KeyOf(path) != KeyCode.None || Buttons.Contains(path, StringComparer.OrdinalIgnoreCase);
    public static string OfButton(int button) => Buttons[button];
    /// <summary>The mouse button at a path, or -1 for other controls.</summary>
    public static int ButtonOf(string path) => Array.IndexOf(Buttons, path);
    /// <summary>The control's own name: the part after the last slash, for a key the one that the player's keyboard has printed on it.</summary>
    private static string Name(string path)
    {
        if (KeyOf(path) is not KeyCode.None and var key) path = Of(KeyboardLayout.Printed(key));
        return path[(path.LastIndexOf('/') + 1)..];
    }
    /// <summary>The name in lists and hints for the player, such as LEFT SHIFT or LEFT MOUSE.</summary>
    public static string DisplayName(string path) => path switch
    {
        MouseX or MouseY => "MOUSE",
        Wheel => "WHEEL",
        "<Keyboard>/escape" => "ESC",
        _ when KeyboardLayout.OwnLetter(KeyOf(path)) is { } letter => letter,
        _ => string.Concat(Name(path).Replace("Button", "Mouse").Select(static letter => char.IsUpper(letter) ? $" {letter}" : $"{letter}")).ToUpperInvariant(),
    };

    private static string NameOf(KeyCode key)
    {
        string name = key.ToString().Replace("Digit", "");
        return char.ToLowerInvariant(name[0]) + name[1..];
    }
}
