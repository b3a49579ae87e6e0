namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>
/// Stands behind a control of a settings page: shows and applies what is stored when the game starts, applies each change at once and keeps it.
/// It belongs on an object that is always active, or the option would wait until the player opens its page.
/// </summary>
public abstract class SettingsProcessor : Component
{
    public string section = "";
    /// <summary>Under this the value is kept. Whoever follows the option has the same section and identifier.</summary>
    public string guid = Guid.NewGuid().ToString();

    /// <summary>Before that the control shows nothing worth keeping.</summary>
    private bool loaded;

    protected override void Awake() => SettingsSystem.OnBeforeSaveCallback += OnSaveBuffer;
    protected override void Start()
    {
        SettingsValue.Use(this, section, guid, OnLoad, GetDefaultValue);
        loaded = true;
    }
    protected override void OnDestroy() => SettingsSystem.OnBeforeSaveCallback -= OnSaveBuffer;

    /// <summary>What the control shows now.</summary>
    protected abstract object OnSave();
    /// <summary>Applies a value and shows it on the control.</summary>
    /// <exception cref="OverflowException">The value is outside the control's range: the default takes its place.</exception>
    protected abstract void OnLoad(object value);
    protected abstract object GetDefaultValue();

    /// <summary>To call after the player's change has been applied.</summary>
    protected void Keep() => SettingsSystem.Save(section);

    /// <summary>Back to what the option was before anybody touched it.</summary>
    public void Restore()
    {
        OnLoad(GetDefaultValue());
        Keep();
    }

    private void OnSaveBuffer(string saved) { if (loaded && saved == section) SettingsSystem.AddValue(section, guid, OnSave()); }
}

/// <summary>Follows an option: a camera, a canvas, a source of sound. It hears of every change that is kept.</summary>
public abstract class SettingsReceiver : Component
{
    public string section = "";
    public string guid = Guid.NewGuid().ToString();

    protected override void Awake() => SettingsSystem.OnSaveCallback += OnSaveBuffer;
    protected override void Start() => SettingsValue.Use(this, section, guid, OnLoad, GetDefaultValue);
    protected override void OnDestroy() => SettingsSystem.OnSaveCallback -= OnSaveBuffer;

    protected abstract void OnLoad(object value);
    protected abstract object GetDefaultValue();

    private void OnSaveBuffer(string saved) { if (saved == section) SettingsValue.Use(this, section, guid, OnLoad, GetDefaultValue); }
}

internal static class SettingsValue
{
    /// <summary>Applies what is stored, or the default where nothing is or where it can't be meant for this option.</summary>
    public static void Use(Component user, string section, string guid, Action<object> apply, Func<object> byDefault)
    {
        if (SettingsSystem.TryGetValue(section, guid, out object? stored))
            try { apply(stored); return; }
            catch (Exception e) when (e is FormatException or InvalidCastException or OverflowException)
            {
                Log.Warning($"{user.sceneObject.name}: \"{stored}\" is no value for {user.GetType().Name}");
                // Only the widget knows the option's range. Its receivers must not find what it has refused.
                if (user is SettingsProcessor) SettingsSystem.RemoveValue(section, guid);
            }
        apply(byDefault());
    }
}
