/*
 * Keeps a text field and its stored setting in step: finishing an edit saves the section, which
 * reads the text through OnSave, and loading writes it back without notifying. The frame rate
 * version corrects what the player typed but rejects a stored value that is out of range.
 */
using System.Globalization;
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>A text field setting.</summary>
public class InputFieldSettingsProcessor : SettingsProcessor
{
    public InputField inputField = null!;
    public string defaultValue = "";

    protected override void Awake()
    {
        base.Awake();
        inputField.onEndEdit.AddListener(_ => SaveSection());
    }

    protected override object OnSave() => inputField.text;
    protected override void OnLoad(object value) => inputField.SetTextWithoutNotify(Convert.ToString(value, CultureInfo.InvariantCulture) ?? "");
    protected override object GetDefaultValue() => defaultValue;
}

/// <summary>The frame rate limit. Input that isn't a number keeps the current limit.</summary>
public sealed class FrameRateSettingsProcessor : InputFieldSettingsProcessor
{
    public const int MinFrameRate = 10, MaxFrameRate = 60;

    protected override object OnSave()
    {
        // Typing 500 gives 60 and typing 5 gives 10; Show then replaces the typed text with the
        // limit in force.
        if (int.TryParse(inputField.text, CultureInfo.InvariantCulture, out int wanted))
            Screen.targetFrameRate = Math.Clamp(wanted, MinFrameRate, MaxFrameRate);
        Show();
        return Screen.targetFrameRate;
    }
    protected override void OnLoad(object value)
    {
        int rate = Convert.ToInt32(value, CultureInfo.InvariantCulture);
        // A stored value isn't clamped: 61 throws, before the limit or the field has changed.
        Screen.targetFrameRate = rate is >= MinFrameRate and <= MaxFrameRate ? rate : throw new OverflowException();
        Show();
    }
    protected override object GetDefaultValue() => MaxFrameRate;
    private void Show() => inputField.SetTextWithoutNotify(Screen.targetFrameRate.ToString(CultureInfo.InvariantCulture));
}
