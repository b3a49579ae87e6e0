using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Game;

/// <summary>Applies the "Invert Y axis" option.</summary>
public sealed class InvertLookSettingsProcessor : ToggleSettingsProcessor
{
    protected override void Apply(bool on) => SettingsManager.instance.invertsLook = on;
}
