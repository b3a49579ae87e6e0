using System.Globalization;
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>A dropdown setting. Subclasses apply the chosen option.</summary>
public class DropdownSettingsProcessor : SettingsProcessor
{
    public Dropdown dropdown = null!;
    public string defaultValue = "";
    /// <summary>Defaults by graphics quality, from low to high; empty to use the plain default.</summary>
    public string[] defaultByQuality = [];
    private string stored = "";

    protected override void Awake()
    {
        base.Awake();
        if (Options is { } words) dropdown.options = [.. words];
        dropdown.onValueChanged.AddListener(_ => SaveSection());
    }

    /// <summary>The options, if the subclass supplies them.</summary>
    protected virtual IEnumerable<string>? Options => null;
    /// <summary>Text that names no option changes nothing.</summary>
    protected virtual void Apply(string option) { }

    protected string Chosen => dropdown.value < 0 ? stored : dropdown.options[dropdown.value];

    /// <summary>Selects an option without applying it. An unknown one clears the selection.</summary>
    protected void Show(string option) => dropdown.SetValueWithoutNotify(dropdown.options.ToList().IndexOf(stored = option));

    protected override object OnSave()
    {
        Apply(Chosen);
        return Chosen;
    }
    protected override void OnLoad(object value)
    {
        string option = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
        Apply(option);
        Show(option);
    }
    protected override object GetDefaultValue() => defaultByQuality.Length > 0 ? defaultByQuality[(int)Graphics.quality - 1] : defaultValue;
}
