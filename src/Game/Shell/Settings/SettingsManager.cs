/*
 * Drives the settings panel, tying its tabs, switches, sliders and drop-downs to the stored
 * preferences and to sound, graphics and look sensitivity. Initialize adds the listeners, after
 * which ToggleSettingsUI and CloseSettings show and hide the panel. A changed switch or quality
 * choice is written to Preferences first; ApplyPreferences then reads the values back and updates
 * both the game and the controls. It sets the controls without notifying, so that a refresh
 * doesn't set off their listeners and store again. A dragged sensitivity is applied directly
 * instead.
 */
using System.Globalization;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;
using VantorFPSRuntime.SystemModules.Settings;

namespace Tolerance.Game;

/// <summary>The settings panel: audio, input, graphics, account, FAQ and support.</summary>
public sealed partial class SettingsManager : Singleton<SettingsManager>
{
    /// <summary>
    /// MinChange is measured on the sensitivity's own scale: a smaller step of the slider is
    /// applied, but neither ticks nor is stored.
    /// </summary>
    private const float OpenSeconds = 0.04f, MinChange = 0.01f;

    public Canvas settingCanvas = null!;
    public SceneObject settingsBG = null!;
    public RectTransform settingsUI = null!;
    public Button closeSettingsButton = null!;
    public Toggle generalTab = null!, graphicsTab = null!, controlsTab = null!, gameplayTab = null!, accountTab = null!, faqTab = null!, supportTab = null!;
    public RectTransform generalPanel = null!, graphicsPanel = null!, controlsPanel = null!, gameplayPanel = null!, accountPanel = null!,
        faqPanel = null!, supportPanel = null!;
    public Toggle musicSwitch = null!, soundSwitch = null!;
    public Slider sensitivitySlider = null!;
    public Text sensitivityValueText = null!, qualityText = null!;
    public Dropdown qualityDropdown = null!;
    /// <summary>The options that the quality preset resets.</summary>
    public DropdownSettingsProcessor[] qualityDetails = [];
    public Button resetControlsButton = null!;
    public SettingsProcessor[] bindingProcessors = [];

    /// <summary>
    /// Keep it between 0 and 1, since ApplyPreferences falls back on it without a further check.
    /// </summary>
    public float defaultSensitivity = 0.4f;

    public float currentSensitivity { get; private set; }
    /// <summary>Whether the Y axis is inverted.</summary>
    public bool invertsLook { get; set; }
    /// <summary>Raised with the sensitivity factor, 0.1 to 10.</summary>
    public event Action<float>? SwipeForceChanged;

    public Task Initialize()
    {
        UIManager.instance.IndividualCanvasAspectHandling(settingCanvas);
        closeSettingsButton.OnClick(AudioManager.instance.PlayButtonBack, CloseSettings);
        foreach ((Toggle tab, RectTransform page) in Pages)
            tab.onValueChanged.AddListener(on => { if (on) SwitchTab(page, tab, playAudio: true); });
        // BindSwitch adds its listener before the one below, because it is the one that lifts the
        // mute through ApplyPreferences; the fade is of use only after that.
        BindSwitch(musicSwitch, OnlineKeys.Music);
        musicSwitch.onValueChanged.AddListener(static on => { if (on) AreaRouter.instance.FadeMusic(); }); // muted music ignores fades
        BindSwitch(soundSwitch, OnlineKeys.Sound);
        sensitivitySlider.onValueChanged.AddListener(OnSensitivityDragged);
        // The options' own components make no sound.
        foreach (Slider slider in settingCanvas.sceneObject.GetComponentsInChildren<Slider>(includeInactive: true))
            if (slider != sensitivitySlider) slider.onValueChanged.AddListener(static _ => AudioManager.instance.PlayTick());
        foreach (Dropdown choice in settingCanvas.sceneObject.GetComponentsInChildren<Dropdown>(includeInactive: true))
            choice.onValueChanged.AddListener(static _ => AudioManager.instance.PlayButton1SFX());
        BindQuality();
        // Comes after BindQuality, which fills the drop-down with the names from which this
        // selects one by index.
        ApplyPreferences();
        resetControlsButton.OnClick(AudioManager.instance.PlayButton1SFX, () =>
        {
            foreach (SettingsProcessor control in bindingProcessors) control.Restore();
        });
        BindAccount();
        BindQuestions();
        BindSupport();
        SwitchTab(generalPanel, generalTab, playAudio: false);
        return Task.CompletedTask;
    }

    /// <summary>
    /// The one list of tabs and pages, built anew at each read. A page missing here would get no
    /// tab listener, and SwitchTab would neither show nor hide it.
    /// </summary>
    private (Toggle Tab, RectTransform Page)[] Pages =>
    [
        (generalTab, generalPanel), (graphicsTab, graphicsPanel), (controlsTab, controlsPanel), (gameplayTab, gameplayPanel),
        (accountTab, accountPanel), (faqTab, faqPanel), (supportTab, supportPanel),
    ];

    /// <param name="fromMenu">The account tab is available only from the menu.</param>
    public void ToggleSettingsUI(bool state, bool fromMenu)
    {
        if (!state) { CloseSettings(); return; }
        settingCanvas.enabled = true;
        settingsBG.SetActive(true);
        settingsUI.SetActive(true);
        accountTab.SetActive(fromMenu);
        LoadAccountDetails();
        settingsUI.DoExpandUIAnimation(OpenSeconds, null);
    }

    /// <summary>Closes the panel, which next opens on its first page.</summary>
    public void CloseSettings()
    {
        // Done before the check below, so that a call on a closed panel also resets the page.
        SwitchTab(generalPanel, generalTab, playAudio: false);
        if (!settingCanvas.enabled) return;
        // Switching the objects off is left to the callback, so that the panel stays visible while
        // it animates.
        settingsUI.DoExpandCloseUIAnimation(OpenSeconds, () =>
        {
            settingCanvas.enabled = false;
            settingsBG.SetActive(false);
            settingsUI.SetActive(false);
        });
    }

    /// <summary>Shows one page and selects its tab.</summary>
    public void SwitchTab(RectTransform page, Toggle tab, bool playAudio)
    {
        if (playAudio) AudioManager.instance.PlayButton1SFX();
        // With a notification, the tab's own listener would call SwitchTab again, this time with
        // sound.
        tab.SetIsOnWithoutNotify(true);
        foreach ((_, RectTransform other) in Pages) other.SetActive(other == page);
    }

    /// <summary>Applies and shows the stored settings, or the defaults of those that aren't stored.</summary>
    private void ApplyPreferences()
    {
        AudioManager sounds = AudioManager.instance;
        (sounds.BgmMute, sounds.SfxMute) = (Preferences.GetInt(OnlineKeys.Music) != 0, Preferences.GetInt(OnlineKeys.Sound) != 0);
        musicSwitch.SetIsOnWithoutNotify(!sounds.BgmMute);
        soundSwitch.SetIsOnWithoutNotify(!sounds.SfxMute);
        // A stored value outside 0 to 1, or one that is not a number, fails the pattern and gives
        // way to the default: 0.7 is kept, while 1.5 becomes defaultSensitivity.
        currentSensitivity = Preferences.GetFloat(OnlineKeys.Sensitivity, defaultSensitivity) is >= 0 and <= 1 and var stored ? stored : defaultSensitivity;
        sensitivitySlider.SetValueWithoutNotify(currentSensitivity);
        ApplySensitivity();
        // The list counts from 0 and the stored quality from 1, so BindQuality adds the 1 that is
        // taken off here: the third choice has index 2, is stored as 3 and is shown again at 2.
        // The values of Quality must therefore run from 1 without gaps.
        qualityDropdown.SetValueWithoutNotify((int)Graphics.quality - 1);
        qualityText.text = $"Quality Settings : {Graphics.quality}";
    }

    /// <summary>The preference stores "muted"; the switch shows the opposite.</summary>
    private void BindSwitch(Toggle toggle, string key) => toggle.onValueChanged.AddListener(on =>
    {
        Preferences.SetInt(key, on ? 0 : 1);
        // Reads back the value just stored and sets the mute, so that the click after it already
        // follows the new state.
        ApplyPreferences();
        AudioManager.instance.PlayButton1SFX();
    });

    private void BindQuality()
    {
        qualityDropdown.options = [.. Enum.GetNames<Quality>()];
        qualityDropdown.onValueChanged.AddListener(chosen =>
        {
            Preferences.SetInt(OnlineKeys.Quality, chosen + 1);
            ApplyPreset();
        });
        PlayFabManager.instance.PreferencesCleared += ApplyPreset;
    }

    /// <summary>Applies the stored or default quality with all the options that it presets.</summary>
    private void ApplyPreset()
    {
        // Must come first, since ApplyPreferences shows whatever Graphics.quality holds at that
        // moment.
        GameManager.instance.DetermineQuality();
        ApplyPreferences();
        foreach (DropdownSettingsProcessor detail in qualityDetails) detail.Restore();
    }

    private void OnSensitivityDragged(float value)
    {
        if (MathF.Abs(value - currentSensitivity) >= MinChange)
        {
            AudioManager.instance.PlayTick();
            StoreSensitivity(value);
        }
        currentSensitivity = value;
        ApplySensitivity();
    }

    private static void StoreSensitivity(float value)
    {
        Preferences.SetFloat(OnlineKeys.Sensitivity, value);
        Log.Info($"Saved: {value.ToString(CultureInfo.InvariantCulture)}");
    }

    /// <summary>Resets the sensitivity for a new account.</summary>
    public void OnNewPlayer()
    {
        // Stored before it is applied, because ApplyPreferences takes the sensitivity from
        // Preferences and would otherwise bring back the old one.
        StoreSensitivity(defaultSensitivity);
        ApplyPreferences();
    }

    private void ApplySensitivity()
    {
        // A sensitivity of 0.4 gives a factor of 4 and is shown as "4.0". The lower bound turns 0
        // into 0.1, so that listeners never receive a factor of 0. The event isn't repeated for
        // those who subscribe later; they hear of the next change.
        float force = Math.Clamp(currentSensitivity * 10, 0.1f, 10);
        sensitivityValueText.text = force.ToString("F1", CultureInfo.InvariantCulture);
        SwipeForceChanged?.Invoke(force);
    }
}
