using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Game;

/// <summary>Whether pulling the mouse back lifts the view, as a stick would.</summary>
public sealed class InvertLookSettingsProcessor : ToggleSettingsProcessor
{
    protected override void Apply(bool on) => SettingsManager.instance.invertsLook = on;
}
