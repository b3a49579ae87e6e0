/*
 * Saves the section when a toggle changes, and hands its state to Apply on saving and loading for
 * subclasses to act on.
 */
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>An on/off setting.</summary>
public class ToggleSettingsProcessor : SettingsProcessor
{
    public Toggle toggle = null!;
    public bool defaultValue;

    protected override void Awake()
    {
        base.Awake();
        toggle.onValueChanged.AddListener(_ => SaveSection());
    }

    protected virtual void Apply(bool on) { }

    protected override object OnSave()
    {
        Apply(toggle.isOn);
        return toggle.isOn;
    }
    protected override void OnLoad(object value)
    {
        // The stored value must be a boxed bool; the text "true" would throw an
        // InvalidCastException.
        toggle.SetIsOnWithoutNotify((bool)value);
        Apply(toggle.isOn);
    }
    protected override object GetDefaultValue() => defaultValue;
}
