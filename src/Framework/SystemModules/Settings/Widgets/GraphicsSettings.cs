/*
 * Turns the text chosen in graphics dropdowns into values of the static Graphics class. The base
 * class fills each dropdown from Options, and calls Apply both when a section is saved and when a
 * stored value is loaded. An option's name is both the label on screen and the saved value, so
 * after a rename a saved choice no longer matches. Text that matches no name leaves Graphics as it
 * was.
 */
namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Dynamic shadow quality.</summary>
public sealed class ShadowSettingsProcessor : DropdownSettingsProcessor
{
    /// <summary>
    /// The flag of Medium is worked out when the processor is constructed, so a later change of
    /// Graphics.isSoftware doesn't reach this table.
    /// </summary>
    public (string name, ShadowDetail detail)[] levels =
        [("Disabled", new(0, false, 0)), ("Low", new(512, false, 35)), ("Medium", new(1024, !Graphics.isSoftware, 75)),
            ("High", new(2048, true, 100)), ("Ultra", new(4096, true, 125))];

    /// <summary>
    /// GetDefaultValue returns this only while defaultByQuality is empty.
    /// </summary>
    public ShadowSettingsProcessor() => defaultValue = "High";
    protected override IEnumerable<string> Options => levels.Select(static level => level.name);
    protected override void Apply(string option) { foreach ((string name, ShadowDetail detail) in levels) if (name == option) Graphics.shadows = detail; }
}

/// <summary>Anti-aliasing mode.</summary>
public sealed class AntialiasingSettingsProcessor : DropdownSettingsProcessor
{
    public const string Off = "Disabled", Fast = "FXAA";
    private static readonly (string name, Antialiasing mode)[] modes =
        [(Off, Antialiasing.None), (Fast, Antialiasing.Fast), ("SMAA", Antialiasing.Morphological), ("TAA", Antialiasing.Temporal)];

    public AntialiasingSettingsProcessor() => defaultValue = Fast;
    protected override IEnumerable<string> Options => modes.Select(static mode => mode.name);
    protected override void Apply(string option) { foreach ((string name, Antialiasing mode) in modes) if (name == option) Graphics.antialiasing = mode; }
}

/// <summary>An on/off graphics effect.</summary>
public abstract class EffectSettingsProcessor : DropdownSettingsProcessor
{
    public string toggleOn = "On", toggleOff = "Off";

    protected override IEnumerable<string> Options => [toggleOn, toggleOff];
    /// <summary>
    /// Other text must not be read as "off", hence the test for both words before Switch.
    /// </summary>
    protected override void Apply(string option) { if (option == toggleOn || option == toggleOff) Switch(option == toggleOn); }
    protected abstract void Switch(bool on);
}

/// <summary>Ambient occlusion.</summary>
public sealed class AOSettingsProcessor : EffectSettingsProcessor { protected override void Switch(bool on) => Graphics.ambientOcclusion = on; }

/// <summary>Camera motion blur.</summary>
public sealed class MotionBlurSettingsProcessor : EffectSettingsProcessor { protected override void Switch(bool on) => Graphics.motionBlur = on; }

/// <summary>Texture quality.</summary>
public sealed class TexturesSettingsProcessor : DropdownSettingsProcessor
{
    public string level1 = "Low", level2 = "Medium", level3 = "High", level4 = "Ultra";

    protected override IEnumerable<string> Options => [level1, level2, level3, level4];
    protected override void Apply(string option)
    {
        // Runs from best to worst because textureLimit grows as quality falls: Ultra gives 0 and
        // Low gives 3. Unknown text gives -1 and is skipped.
        int level = Array.IndexOf([level4, level3, level2, level1], option);
        if (level >= 0) Graphics.textureLimit = level;
    }
}

/// <summary>Anisotropic filtering.</summary>
public sealed class AnisoLevelSettingsProcessor : DropdownSettingsProcessor
{
    /// <summary>
    /// High and Ultra share level 16 and differ only in the forced flag.
    /// </summary>
    public (string name, int level, bool forced)[] levels =
        [("Disabled", 1, false), ("Low", 3, false), ("Medium", 7, false), ("High", 16, false), ("Ultra", 16, true)];

    public AnisoLevelSettingsProcessor() => defaultValue = "High";
    protected override IEnumerable<string> Options => levels.Select(static level => level.name);
    protected override void Apply(string option)
    {
        foreach ((string name, int level, bool forced) in levels) if (name == option) Graphics.anisotropy = (level, forced);
    }
}
