using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.SystemModules.Settings;
using VantorFPSRuntime.UIModules.UIElements;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The general page: volumes, sensitivity, Y inversion and the quality in use.</summary>
internal static class GeneralPage
{
    private const float RowHeight = 100, SliderWidth = 420, ValueWidth = 100, SwitchWidth = 76, ValueRight = SwitchWidth + 32;

    public const string InvertY = "5c0e7d42-91ab-4f36-b0d8-6e2a4c8f1b93";

    public static RectTransform Build(SettingsManager settings, RectTransform page, Transform options)
    {
        settings.musicSwitch = VolumeRow<MusicVolumeSettingsProcessor>("Music", "2f8c1f0e-6a55-4a0b-9c59-0b7f3f2d9a11");
        settings.soundSwitch = VolumeRow<EffectsVolumeSettingsProcessor>("Sound", "b0a3c6f2-13c7-4a4e-8d0a-5e1c9d7b6f22");
        RectTransform row = Row("Master volume");
        VolumeSlider<GlobalVolumeSettingsProcessor>(row, "Overall", "7d1e5a94-02b8-4c1f-b7c3-91f4a6e0d833");
        row = Row("Sensitivity");
        settings.sensitivityValueText = Widgets.Label(row, "Sensitivity Value", "", Style.Value with { align = TextAlign.Right })
            .At(Corner.Right, ValueRight, 0, ValueWidth, 48);
        settings.sensitivitySlider = Widgets.Slider(row, "Sensitivity Slider", 0, 1, 0.1f).At(Corner.Right, ValueRight + ValueWidth + 24, -4, SliderWidth, 56);
        SettingsScreen.AddProcessor<InvertLookSettingsProcessor>(options, "Invert Y axis", "Input", InvertY).toggle =
            Widgets.Switch(Row("Invert Y axis"), "Invert Y axis Switch").At(Corner.Right, 0, 0, SwitchWidth, 40).Clicking();
        settings.qualityText = Widgets.Label(page, "Quality", "", Style.Label with { anchor = TextAnchor.Bottom }, Style.Text2);
        settings.qualityText.sceneObject.AddComponent<LayoutElement>().preferred = new(-1, 52);
        return page;

        RectTransform Row(string text) => SettingsScreen.Row(page, text, height: RowHeight);

        Toggle VolumeRow<T>(string what, string guid) where T : SliderSettingsProcessor, new()
        {
            RectTransform line = Row(what);
            Toggle toggle = Widgets.Switch(line, what + " Switch", on: true).At(Corner.Right, 0, 0, SwitchWidth, 40);
            VolumeSlider<T>(line, what, guid);
            return toggle;
        }

        void VolumeSlider<T>(Transform line, string what, string guid) where T : SliderSettingsProcessor, new()
        {
            var volume = SettingsScreen.AddProcessor<T>(options, what + " Volume", "Audio", guid);
            volume.slider = Widgets.Slider(line, what + " Volume", 0, 1, 0.05f)
                .At(Corner.Right, ValueRight + ValueWidth + 24, -4, SliderWidth, 56);
            InputField percent = Widgets.Field(line, what + " Percent").At(Corner.Right, ValueRight, 0, ValueWidth, 52);
            percent.characterLimit = 3;
            var number = percent.sceneObject.AddComponent<SliderField>();
            (number.slider, number.editNormalized, number.asPercent, number.decimalPoint) = (volume.slider, true, true, 0);
        }
    }
}
