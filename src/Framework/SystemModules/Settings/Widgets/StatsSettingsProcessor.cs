using VantorFPSRuntime.CoreModules;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>The number of pictures a second in the corner of the screen.</summary>
public sealed class StatsSettingsProcessor : ToggleSettingsProcessor
{
    private bool shown;

    // The overlay is made for the first who wants it.
    protected override void Apply(bool on)
    {
        if (on != shown) GameStatsAnalyst.GetRuntimeInstance()?.ShowFPS(shown = on);
    }
}
