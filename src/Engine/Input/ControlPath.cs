namespace Tolerance.Engine;

/// <summary>Names of keys and buttons such as "&lt;Keyboard&gt;/w", as bindings and stored settings spell them. Letter case doesn't matter.</summary>
public static class ControlPath
{
    public const string MouseX = "<Mouse>/delta/x", MouseY = "<Mouse>/delta/y", Wheel = "<Mouse>/scroll/y";
    private static readonly string[] Buttons = ["<Mouse>/leftButton", "<Mouse>/rightButton", "<Mouse>/middleButton"];
    private static readonly Dictionary<KeyCode, string> Keys = Enum.GetValues<KeyCode>().Distinct().ToDictionary(key => key, key => "<Keyboard>/" + NameOf(key));

    public static string Of(KeyCode key) => Keys.GetValueOrDefault(key, "");
    public static string OfButton(int button) => Buttons[button];
    /// <summary>The control's own name: the part after the last slash.</summary>
    public static string Name(string path) => path[(path.LastIndexOf('/') + 1)..];

    private static string NameOf(KeyCode key)
    {
        string name = key.ToString().Replace("Digit", "");
        return char.ToLowerInvariant(name[0]) + name[1..];
    }
}
