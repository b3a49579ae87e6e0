using System.Globalization;
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>A line of text.</summary>
public class InputFieldSettingsProcessor : SettingsProcessor
{
    public InputField inputField = null!;
    public string defaultValue = "";

    protected override void Awake()
    {
        base.Awake();
        inputField.onEndEdit.AddListener(_ => Keep());
    }

    protected override object OnSave() => inputField.text;
    protected override void OnLoad(object value) => inputField.SetTextWithoutNotify(Convert.ToString(value, CultureInfo.InvariantCulture) ?? "");
    protected override object GetDefaultValue() => defaultValue;
}

/// <summary>Pictures a second at most. What is no such number leaves the last one in force.</summary>
public sealed class FrameRateSettingsProcessor : InputFieldSettingsProcessor
{
    public const int Slowest = 10, Usual = 60;

    protected override object OnSave()
    {
        if (int.TryParse(inputField.text, CultureInfo.InvariantCulture, out int wanted)) Screen.targetFrameRate = Math.Clamp(wanted, Slowest, Usual);
        Show();
        return Screen.targetFrameRate;
    }
    protected override void OnLoad(object value)
    {
        int rate = Convert.ToInt32(value, CultureInfo.InvariantCulture);
        Screen.targetFrameRate = rate is >= Slowest and <= Usual ? rate : throw new OverflowException();
        Show();
    }
    protected override object GetDefaultValue() => Usual;
    private void Show() => inputField.SetTextWithoutNotify(Screen.targetFrameRate.ToString(CultureInfo.InvariantCulture));
}
