/*
 * Builds the scrolling page of display and quality options, one row each, in the order in which
 * the rows are created. Choose pairs a row's dropdown with a processor that lives under options,
 * outside the page. Detail does the same and adds a default for each quality preset. The preset
 * dropdown and the details then go to the SettingsManager, while the other processors are
 * reachable only through options.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.SystemModules.Settings;
using VantorFPSRuntime.UIModules.UIElements;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The graphics page: display and quality options.</summary>
public static class GraphicsPage
{
    /// <summary>
    /// WindowSize is the guid of the resolution option. The other options have theirs as literals
    /// in Build.
    /// </summary>
    public const string Section = "Video", WindowSize = "53a0f7de-7c41-4b7e-a9d6-2e8b4c1f0902";

    internal static RectTransform Build(SettingsManager settings, Transform inside, Transform options)
    {
        ScrollRect page = SettingsScreen.List(inside, "Picture", 0, SettingsScreen.RowHeight);
        Choose<DisplayModeSettingsProcessor>("Display", "e1d6b1c8-9b3f-4f39-8a52-6f0d2b7c1a01", "F11 or Alt+Enter").defaultValue = "Windowed";
        Choose<ResolutionSettingsProcessor>("Resolution", WindowSize, "In a window or exclusive fullscreen");
        Choose<DisplayRefreshRateSettingsProcessor>("Refresh rate", "d2c4b6a8-5e1f-4a37-9c80-7b3e6f1d2a0c", "In exclusive fullscreen");
        // Wired by hand, because this option is typed into a field, while Choose gives its
        // processor a dropdown.
        var rate = SettingsScreen.AddProcessor<FrameRateSettingsProcessor>(options, "Frame rate", Section, "a94c2e17-5d08-4e63-bb21-7c3f9e6d5a03");
        string allowed = $"Limit, {FrameRateSettingsProcessor.MinFrameRate} to {FrameRateSettingsProcessor.MaxFrameRate}";
        rate.inputField = Widgets.Field(SettingsScreen.Row(page.content!, "Frame rate", allowed), "Frame Rate Field")
            .At(Corner.Right, 0, 0, SettingsScreen.ControlWidth, SettingsScreen.ControlHeight);
        // Three characters allow at most 999, so a MaxFrameRate of 1000 or more could not be
        // typed.
        rate.inputField.characterLimit = 3;
        rate.inputField.sceneObject.AddComponent<InputFrameRateValidator>().maxFrameRate = FrameRateSettingsProcessor.MaxFrameRate;
        Choose<VSyncSettingsProcessor>("VSync", "0c7be9f3-84d2-4a15-9e60-d15b3a8f7c04");
        Choose<MotionBlurSettingsProcessor>("Motion blur", "c58a2f16-7e3d-4b90-a6f4-1d9b8e05c70a").defaultValue = "Off";
        // The preset gets no processor here; its dropdown goes straight to the SettingsManager. It
        // is made before the details so that its row stands above them.
        settings.qualityDropdown = Choice("Quality", "Preset for the options below");
        settings.qualityDetails =
        [
            Detail<ShadowSettingsProcessor>("Shadows", "6e2f90ab-1d7c-4c58-8f3e-b94a0d6c2e05", "Low", "Medium", "High"),
            Detail<AntialiasingSettingsProcessor>("Antialiasing", "d83b1f64-c05e-49a7-a12d-5f7e9c3b8406", AntialiasingSettingsProcessor.Off,
                AntialiasingSettingsProcessor.Fast, AntialiasingSettingsProcessor.Fast),
            Detail<AOSettingsProcessor>("Ambient occlusion", "1b9d4c7e-f62a-4380-b5c9-08e3a7d1f607", "Off", "Off", "On"),
            Detail<TexturesSettingsProcessor>("Textures", "97e0a5d2-3b84-4f1c-8d67-c2f60b9e1a08", "High", "Ultra", "Ultra"),
            // Under software rendering it triples the frame time, and enabling it stalls the game for seconds.
            Detail<AnisoLevelSettingsProcessor>("Anisotropic filtering", "4f5c8e3a-a71b-4d96-9b02-e6d38f0c7b09", "Disabled", "Disabled",
                Graphics.isSoftware ? "Disabled" : "High"),
        ];
        return (RectTransform)page.transform;

        // The dropdown takes the right-hand ControlWidth of the row, which Row keeps free of label
        // and hint.
        Dropdown Choice(string name, string? hint = null) =>
            Widgets.Dropdown(SettingsScreen.Row(page.content!, name, hint), name + " Choice")
                .At(Corner.Right, 0, 0, SettingsScreen.ControlWidth, SettingsScreen.ControlHeight).Clicking();

        T Choose<T>(string name, string guid, string? hint = null) where T : DropdownSettingsProcessor, new()
        {
            T processor = SettingsScreen.AddProcessor<T>(options, name, Section, guid);
            processor.dropdown = Choice(name, hint);
            return processor;
        }

        // The values follow the order of the presets: Shadows passes Low, Medium, High.
        // Neighbouring presets may share a value, as Antialiasing does with Fast.
        T Detail<T>(string name, string guid, params string[] byQuality) where T : DropdownSettingsProcessor, new()
        {
            T processor = Choose<T>(name, guid);
            processor.defaultByQuality = byQuality;
            return processor;
        }
    }
}
