/*
 * Builds the page of number options for the proving ground, each with a slider and a field for
 * typing the value. Number creates the row, the processor that holds the option and both controls,
 * and ties the field to the slider. SignSizeSettingsProcessor changes what is stored for the HUD
 * scale by converting between a percentage and its reciprocal.
 */
using System.Globalization;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.Settings;
using VantorFPSRuntime.UIModules.UIElements;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The gameplay page: options for the proving ground. The player's components look them up by GUID.</summary>
public static class WalkingPage
{
    /// <summary>
    /// These guids are the link between this page and the components that read the options, so both
    /// sides must use the same constant.
    /// </summary>
    public const string View = "b6a1f2c0-0101-4d00-9b00-000000000101", Sideways = "b6a1f2c0-0102-4d00-9b00-000000000102",
        UpAndDown = "b6a1f2c0-0103-4d00-9b00-000000000103", Softness = "b6a1f2c0-0104-4d00-9b00-000000000104",
        Signs = "b6a1f2c0-0105-4d00-9b00-000000000105", Steps = "b6a1f2c0-0106-4d00-9b00-000000000106";
    /// <summary>
    /// Defaults in the units of their sliders: UsualSteps is a fraction, so 0.8 stands for 80
    /// percent.
    /// </summary>
    public const float UsualView = 60, UsualForce = 15, UsualSoftness = 45, UsualSteps = 0.8f;
    /// <summary>
    /// Slider, field and the gap of 24 add up to 420, just what Row leaves free at the right:
    /// ControlWidth + 20.
    /// </summary>
    private const float SliderWidth = 300, FieldWidth = 96;

    internal static RectTransform Build(Transform inside, Transform options)
    {
        ScrollRect page = SettingsScreen.List(inside, "Walking", 0, SettingsScreen.RowHeight);
        SettingsScreen.Heading(page.content!, "Proving ground");
        Number<SliderSettingsProcessor>("Field of view", "In degrees", "Video", View, 45, 85, 5, UsualView);
        Number<SliderSettingsProcessor>("Horizontal sensitivity", null, "Input", Sideways, 5, 30, 1, UsualForce);
        Number<SliderSettingsProcessor>("Vertical sensitivity", null, "Input", UpAndDown, 5, 30, 1, UsualForce);
        Number<SliderSettingsProcessor>("Mouse smoothing", null, "Input", Softness, 0, 90, 5, UsualSoftness);
        // The range is in percent, but the default of 1 is in the stored form, which OnLoad turns
        // into 100 / 1 = 100.
        Number<SignSizeSettingsProcessor>("HUD scale", "In percent", "General", Signs, 70, 130, 10, 1);
        Number<SliderSettingsProcessor>("Footstep volume", null, "Audio", Steps, 0, 1, 0.1f, UsualSteps, inPercent: true);
        return (RectTransform)page.transform;

        void Number<T>(string text, string? explained, string section, string guid, float least, float most, float step, float usual, bool inPercent = false)
            where T : SliderSettingsProcessor, new()
        {
            RectTransform row = SettingsScreen.Row(page.content!, text, explained);
            T keeper = SettingsScreen.Keep<T>(options, text, section, guid);
            keeper.slider = Widgets.Slider(row, text + " Slider", least, most, step).At(Corner.Right, FieldWidth + 24, -4, SliderWidth, 56);
            keeper.defaultValue = usual;
            InputField typed = Widgets.Field(row, text + " Number").At(Corner.Right, 0, 0, FieldWidth, 52);
            // Three characters are enough for the largest value on this page, 130.
            typed.characterLimit = 3;
            var number = typed.sceneObject.AddComponent<SliderField>();
            (number.slider, number.decimalPoint, number.editNormalized, number.asPercent) = (keeper.slider, 0, inPercent, inPercent);
        }
    }
}

/// <summary>Shown as a percentage, stored as the reciprocal factor that the HUD's canvas needs.</summary>
internal sealed class SignSizeSettingsProcessor : SliderSettingsProcessor
{
    /// <summary>
    /// A slider at 80 is stored as 100 / 80 = 1.25. The range starts at 70, so the divisor is not
    /// zero.
    /// </summary>
    protected override object OnSave() => 100 / slider.value;
    /// <summary>
    /// The same division undoes the one in OnSave: 1.25 becomes 80 again. The invariant culture
    /// reads a stored text with a decimal point, whatever the system's language.
    /// </summary>
    protected override void OnLoad(object value) => base.OnLoad(100 / Convert.ToSingle(value, CultureInfo.InvariantCulture));
}
