namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>What a button of a settings page can do.</summary>
public sealed class SaveSettingsButtonHandler : Component
{
    public void SaveSection(string section) => SettingsSystem.Save(section);
    public void SaveAll() => SettingsSystem.SaveAll();
}
