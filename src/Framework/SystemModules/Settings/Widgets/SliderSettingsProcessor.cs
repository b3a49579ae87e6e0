/*
 * Links a slider to a setting: a change saves the section, and both saving and loading pass the
 * value to Apply, which subclasses override to set a volume. With the empty Apply of the base
 * class, the value only reaches receivers through the settings buffer.
 */
using System.Globalization;
using Tolerance.Engine.UI;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>A slider setting, applied by a subclass or by receivers.</summary>
public class SliderSettingsProcessor : SettingsProcessor
{
    public Slider slider = null!;
    public float defaultValue;

    protected override void Awake()
    {
        base.Awake();
        slider.onValueChanged.AddListener(_ => SaveSection());
    }

    protected virtual void Apply(float value) { }

    protected override object OnSave()
    {
        Apply(slider.value);
        return slider.value;
    }
    protected override void OnLoad(object value)
    {
        // Lets a stored number miss the range by a rounding error: with a maximum of 1, 1.0005
        // loads and 1.01 throws.
        const float rounding = 0.001f;
        float number = Convert.ToSingle(value, CultureInfo.InvariantCulture);
        // Negated as a whole so that NaN, which fails both comparisons, throws too.
        if (!(number >= slider.minValue - rounding && number <= slider.maxValue + rounding)) throw new OverflowException();
        slider.SetValueWithoutNotify(number);
        // Reads the slider back, so that the applied value is the one it holds and a later save
        // would store.
        Apply(slider.value);
    }
    protected override object GetDefaultValue() => defaultValue;
}

/// <summary>Music volume.</summary>
public sealed class MusicVolumeSettingsProcessor : SliderSettingsProcessor
{
    public MusicVolumeSettingsProcessor() => defaultValue = 1;
    protected override void Apply(float value) => Tolerance.Engine.Audio.AudioListener.musicVolume = value;
}

/// <summary>Sound effects volume.</summary>
public sealed class EffectsVolumeSettingsProcessor : SliderSettingsProcessor
{
    public EffectsVolumeSettingsProcessor() => defaultValue = 1;
    protected override void Apply(float value) => Tolerance.Engine.Audio.AudioListener.effectsVolume = value;
}

/// <summary>Master volume.</summary>
public sealed class GlobalVolumeSettingsProcessor : SliderSettingsProcessor
{
    public GlobalVolumeSettingsProcessor() => defaultValue = 1;
    protected override void Apply(float value) => Tolerance.Engine.Audio.AudioListener.volume = value;
}
