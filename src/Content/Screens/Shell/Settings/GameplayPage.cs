using System.Globalization;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.Settings;
using VantorFPSRuntime.UIModules.UIElements;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The gameplay page: options for the proving ground. The player's components look them up by GUID.</summary>
public static class GameplayPage
{
    public const string FieldOfView = "b6a1f2c0-0101-4d00-9b00-000000000101", HorizontalSensitivity = "b6a1f2c0-0102-4d00-9b00-000000000102",
        VerticalSensitivity = "b6a1f2c0-0103-4d00-9b00-000000000103", MouseSmoothing = "b6a1f2c0-0104-4d00-9b00-000000000104",
        HudScale = "b6a1f2c0-0105-4d00-9b00-000000000105", FootstepVolume = "b6a1f2c0-0106-4d00-9b00-000000000106";
    public const float DefaultFieldOfView = 60, DefaultSensitivity = 15, DefaultSmoothing = 45, DefaultFootstepVolume = 0.8f;
    private const float SliderWidth = 300, FieldWidth = 96;

    internal static RectTransform Build(Transform inside, Transform options)
    {
        ScrollRect page = SettingsScreen.List(inside, "Walking", 0, SettingsScreen.RowHeight);
        SettingsScreen.Heading(page.content!, "Proving ground");
        Number<SliderSettingsProcessor>("Field of view", "In degrees", "Video", FieldOfView, 45, 85, 5, DefaultFieldOfView);
        Number<SliderSettingsProcessor>("Horizontal sensitivity", null, "Input", HorizontalSensitivity, 5, 30, 1, DefaultSensitivity);
        Number<SliderSettingsProcessor>("Vertical sensitivity", null, "Input", VerticalSensitivity, 5, 30, 1, DefaultSensitivity);
        Number<SliderSettingsProcessor>("Mouse smoothing", null, "Input", MouseSmoothing, 0, 90, 5, DefaultSmoothing);
        Number<HudScaleSettingsProcessor>("HUD scale", "In percent", "General", HudScale, 70, 130, 10, 1);
        Number<SliderSettingsProcessor>("Footstep volume", null, "Audio", FootstepVolume, 0, 1, 0.1f, DefaultFootstepVolume, inPercent: true);
        return (RectTransform)page.transform;

        void Number<T>(string text, string? hint, string section, string guid, float min, float max, float step, float defaultValue, bool inPercent = false)
            where T : SliderSettingsProcessor, new()
        {
            RectTransform row = SettingsScreen.Row(page.content!, text, hint);
            T processor = SettingsScreen.AddProcessor<T>(options, text, section, guid);
            processor.slider = Widgets.Slider(row, text + " Slider", min, max, step).At(Corner.Right, FieldWidth + 24, -4, SliderWidth, 56);
            processor.defaultValue = defaultValue;
            InputField typed = Widgets.Field(row, text + " Number").At(Corner.Right, 0, 0, FieldWidth, 52);
            typed.characterLimit = 3;
            var number = typed.sceneObject.AddComponent<SliderField>();
            (number.slider, number.decimalPoint, number.editNormalized, number.asPercent) = (processor.slider, 0, inPercent, inPercent);
        }
    }
}

/// <summary>Shown as a percentage, stored as the reciprocal factor that the HUD's canvas needs.</summary>
internal sealed class HudScaleSettingsProcessor : SliderSettingsProcessor
{
    protected override object OnSave() => 100 / slider.value;
    protected override void OnLoad(object value) => base.OnLoad(100 / Convert.ToSingle(value, CultureInfo.InvariantCulture));
}
