namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>
/// Backs a widget of the settings page: shows and applies the stored value at start-up. A change saves the section, and saving applies it. It must be on an
/// object that is always active, or the setting wouldn't apply until its page is opened.
/// </summary>
public abstract class SettingsProcessor : Component
{
    public string section = "";
    /// <summary>The key of the stored value. Receivers use the same section and key.</summary>
    public string guid = Guid.NewGuid().ToString();
    /// <summary>Takes the value out of the store once it is applied, until the next save. Not for a value that several components read.</summary>
    public bool autoRemove = true;

    /// <summary>Until loaded, the widget's value must not be saved.</summary>
    private bool loaded;

    protected override void Awake() => SettingsSystem.OnBeforeSaveCallback += OnSaveBuffer;
    protected override void Start()
    {
        SettingsValue.ApplyStored(this, section, guid, autoRemove, OnLoad, GetDefaultValue);
        loaded = true;
    }
    protected override void OnDestroy() => SettingsSystem.OnBeforeSaveCallback -= OnSaveBuffer;

    /// <summary>Applies the widget's current value and returns it.</summary>
    protected abstract object OnSave();
    /// <summary>Applies a value and shows it in the widget.</summary>
    /// <exception cref="OverflowException">The value is out of the widget's range; the default is used instead.</exception>
    protected abstract void OnLoad(object value);
    protected abstract object GetDefaultValue();

    /// <summary>Call when the player has changed the widget.</summary>
    protected void SaveSection() => SettingsSystem.Save(section);

    /// <summary>Resets the setting to its default.</summary>
    public void Restore()
    {
        OnLoad(GetDefaultValue());
        SaveSection();
    }

    private void OnSaveBuffer(string saved) { if (loaded && saved == section) SettingsSystem.AddValue(section, guid, OnSave()); }
}

/// <summary>Applies a setting to a camera, canvas or audio source, at start-up and whenever its section is saved.</summary>
public abstract class SettingsReceiver : Component
{
    public string section = "";
    public string guid = Guid.NewGuid().ToString();
    /// <inheritdoc cref="SettingsProcessor.autoRemove"/>
    public bool autoRemove = true;

    protected override void Awake() => SettingsSystem.OnSaveCallback += OnSaveBuffer;
    protected override void Start() => SettingsValue.ApplyStored(this, section, guid, autoRemove, OnLoad, GetDefaultValue);
    protected override void OnDestroy() => SettingsSystem.OnSaveCallback -= OnSaveBuffer;

    protected abstract void OnLoad(object value);
    protected abstract object GetDefaultValue();

    private void OnSaveBuffer(string saved)
    {
        if (saved == section) SettingsValue.ApplyStored(this, section, guid, autoRemove, OnLoad, GetDefaultValue);
    }
}

internal static class SettingsValue
{
    /// <summary>Applies the stored value, or the default if it is missing or invalid.</summary>
    public static void ApplyStored(Component user, string section, string guid, bool remove, Action<object> apply, Func<object> byDefault)
    {
        if (SettingsSystem.TryGetValue(section, guid, out object? stored))
            try
            {
                apply(stored);
                if (remove) SettingsSystem.RemoveValue(section, guid);
                return;
            }
            catch (Exception e) when (e is FormatException or InvalidCastException or OverflowException)
            {
                Log.Warning($"{user.sceneObject.name}: \"{stored}\" is not a valid value for {user.GetType().Name}");
                // Only the widget knows the valid range, so remove the rejected value before receivers read it.
                if (user is SettingsProcessor) SettingsSystem.RemoveValue(section, guid);
            }
        apply(byDefault());
    }
}
