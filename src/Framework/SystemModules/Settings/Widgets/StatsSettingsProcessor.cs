using VantorFPSRuntime.CoreModules;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Shows the FPS counter.</summary>
public sealed class StatsSettingsProcessor : ToggleSettingsProcessor
{
    private bool shown;

    // Only on a change, so that the overlay isn't created until it is needed.
    protected override void Apply(bool on)
    {
        if (on != shown) GameStatsAnalyst.GetRuntimeInstance()?.ShowFPS(shown = on);
    }
}
