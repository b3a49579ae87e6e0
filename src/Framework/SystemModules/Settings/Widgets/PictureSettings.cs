/*
 * Offers picture options as dropdown words and writes the matching value to Graphics. Tables or
 * word fields supply Options, and Apply searches the same source, so labels and values stay
 * together. The inherited OnSave applies the selected word, while OnLoad applies the stored one
 * and then selects it. No type here sets a default, so it comes from the fields of the base class.
 */
namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Dynamic shadow quality.</summary>
public sealed class ShadowSettingsProcessor : DropdownSettingsProcessor
{
    /// <summary>
    /// Shared by all instances; the order of the rows is the order in the dropdown. A row's name is
    /// also what is saved, so a renamed row no longer matches files that hold the former name.
    /// </summary>
    public static readonly (string name, ShadowDetail detail)[] levels =
        [("Disabled", new(0, false, 0)), ("Low", new(512, false, 35)), ("Medium", new(1024, false, 75)),
            ("High", new(2048, true, 100)), ("Ultra", new(4096, true, 125))];

    protected override IEnumerable<string> Options => levels.Select(static level => level.name);
    protected override void Apply(string word) { foreach ((string name, ShadowDetail detail) in levels) if (name == word) Graphics.shadows = detail; }
}

/// <summary>Anti-aliasing mode.</summary>
public sealed class AntialiasingSettingsProcessor : DropdownSettingsProcessor
{
    /// <summary>
    /// Both serve as label and saved word, so changing one affects stored settings too.
    /// </summary>
    public const string Off = "Disabled", Fast = "FXAA";
    private static readonly (string name, Antialiasing mode)[] ways =
        [(Off, Antialiasing.None), (Fast, Antialiasing.Fast), ("SMAA", Antialiasing.Morphological), ("TAA", Antialiasing.Temporal)];

    protected override IEnumerable<string> Options => ways.Select(static way => way.name);
    protected override void Apply(string word) { foreach ((string name, Antialiasing way) in ways) if (name == word) Graphics.antialiasing = way; }
}

/// <summary>An on/off graphics effect.</summary>
public abstract class EffectSettingsProcessor : DropdownSettingsProcessor
{
    public string toggleOn = "On", toggleOff = "Off";

    protected override IEnumerable<string> Options => [toggleOn, toggleOff];
    /// <summary>
    /// Unknown text is ignored rather than read as "off": Switch runs only for one of the two
    /// words.
    /// </summary>
    protected override void Apply(string word) { if (word == toggleOn || word == toggleOff) Switch(word == toggleOn); }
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
    protected override void Apply(string word)
    {
        // Counts from the best level down: level4 gives 0 and level1 gives 3. An unknown word
        // gives -1, which must not reach textureLimit.
        int level = Array.IndexOf([level4, level3, level2, level1], word);
        if (level >= 0) Graphics.textureLimit = level;
    }
}

/// <summary>Anisotropic filtering.</summary>
public sealed class AnisoLevelSettingsProcessor : DropdownSettingsProcessor
{
    public static readonly (string name, int level)[] levels = [("Disabled", 1), ("Low", 3), ("Medium", 7), ("High", 16)];

    protected override IEnumerable<string> Options => levels.Select(static level => level.name);
    protected override void Apply(string word) { foreach ((string name, int level) in levels) if (name == word) Graphics.anisotropy = level; }
}
