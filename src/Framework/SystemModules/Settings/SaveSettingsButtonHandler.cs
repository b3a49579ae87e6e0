namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Save actions for the buttons of a settings page.</summary>
public sealed class SaveSettingsButtonHandler : Component
{
    public void SaveSection(string section) => SettingsSystem.Save(section);
    public void SaveAll() => SettingsSystem.SaveAll();
}
