/*
 * Ties dropdowns to the window's mode, size, refresh rate and vertical sync, all held by the
 * static Screen class. A choice travels from the dropdown through a section save to Apply, which
 * sets Screen. Changes also come the other way: the mode and resolution processors listen to
 * Screen, show the new state and save it. Refresh rates depend on the resolution, so their list is
 * rebuilt after a save. Subscriptions are paired with their removal, as static events would
 * otherwise keep the processors alive.
 */
using System.Globalization;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Windowed or full screen. Also tracks changes made through the window manager.</summary>
public sealed class DisplayModeSettingsProcessor : DropdownSettingsProcessor
{
    public (string name, WindowMode mode)[] displayModes =
    [
        ("Fullscreen", WindowMode.FullScreen), ("Exclusive fullscreen", WindowMode.ExclusiveFullScreen), ("Maximized window", WindowMode.Maximized),
        ("Windowed", WindowMode.Windowed)
    ];

    public DisplayModeSettingsProcessor() => defaultValue = "Fullscreen";
    protected override IEnumerable<string> Options => displayModes.Select(static mode => mode.name);
    protected override void Apply(string option) { foreach ((string name, WindowMode mode) in displayModes) if (name == option) Screen.mode = mode; }

    protected override void OnEnable() => Screen.ModeChanged += OnModeChanged;
    protected override void OnDisable() => Screen.ModeChanged -= OnModeChanged;
    private void OnModeChanged()
    {
        // Comes before the save, which reads the selection: the old choice would otherwise be
        // stored and applied over the new mode.
        Show(Array.Find(displayModes, static known => known.mode == Screen.mode).name);
        SaveSection();
    }
}

/// <summary>
/// The resolution of the window, or of the display in exclusive full screen. The list also has a size set by dragging the window, and the smallest one: some
/// displays know only their own.
/// </summary>
public sealed class ResolutionSettingsProcessor : DropdownSettingsProcessor
{
    /// <summary>Offers only the resolutions that have the display's current refresh rate.</summary>
    public bool filterRefreshRate = true;
    /// <summary>The smallest and largest resolutions offered; the largest is unlimited by default.</summary>
    public (int Width, int Height) minResolution = (1280, 720), maxResolution;
    public (int Width, int Height)[] exceptResolutions = [];

    /// <summary>
    /// Exclusions are taken out before the windowed size and the smallest size are added, so these
    /// two stay in the list even if excluded. A maxResolution of (0, 0) means no upper limit.
    /// </summary>
    protected override IEnumerable<string> Options => Screen.resolutions
        .Where(mode => (!filterRefreshRate || mode.refreshRate == Screen.refreshRate)
            && mode.width >= minResolution.Width && mode.height >= minResolution.Height
            && (maxResolution == default || mode.width <= maxResolution.Width && mode.height <= maxResolution.Height))
        .Select(static mode => (mode.width, mode.height)).Except(exceptResolutions).Append(Screen.windowedSize).Append(minResolution).Distinct()
        .Select(static size => Format(size.Item1, size.Item2));

    protected override void Apply(string option)
    {
        // The size must fit within at least one display mode in both directions but needn't equal
        // one, as a dragged window can be 1500x900. Text that fails a test keeps the current
        // resolution.
        if (Parse(option) is var (width, height) && width >= GameWindow.MinimumWidth && height >= GameWindow.MinimumHeight
            && Screen.resolutions.Any(mode => width <= mode.width && height <= mode.height)) Screen.SetResolution(width, height);
    }

    /// <summary>
    /// Needs exactly two numbers around one x: "1280x720" gives (1280, 720), while "1280" and
    /// "1280x720x60" give null.
    /// </summary>
    private static (int Width, int Height)? Parse(string option) => option.Split('x') is [var first, var second]
        && int.TryParse(first, CultureInfo.InvariantCulture, out int width) && int.TryParse(second, CultureInfo.InvariantCulture, out int height)
        ? (width, height) : null;
    protected override object GetDefaultValue() => Format(Screen.windowedSize.Width, Screen.windowedSize.Height);

    protected override void OnEnable() => Screen.Resized += OnResized;
    protected override void OnDisable() => Screen.Resized -= OnResized;
    private void OnResized()
    {
        if (Screen.mode is WindowMode.FullScreen or WindowMode.Maximized) return;
        // Rebuilt before Show because the new size may be missing from the old list, and Show
        // clears the selection for unlisted text.
        dropdown.options = [.. Options];
        Show(Format(Screen.width, Screen.height));
        SaveSection();
    }

    private static string Format(int width, int height) => string.Create(CultureInfo.InvariantCulture, $"{width}x{height}");
}

/// <summary>The display's refresh rate, of those that it has at the current resolution. It takes effect in exclusive full screen.</summary>
public sealed class DisplayRefreshRateSettingsProcessor : DropdownSettingsProcessor
{
    protected override void Awake()
    {
        base.Awake();
        SettingsSystem.OnSaveCallback += RefreshOptions;
    }
    protected override void OnDestroy()
    {
        base.OnDestroy();
        SettingsSystem.OnSaveCallback -= RefreshOptions;
    }

    // Another resolution may have other rates.
    private void RefreshOptions(string savedSection)
    {
        // Read before the list is replaced, as the selection is an index and could then point to
        // another rate. If the new list lacks the rate, Show clears the selection but remembers
        // the text, and Chosen still returns it.
        string chosen = Chosen;
        dropdown.options = [.. Options];
        Show(chosen);
    }

    protected override IEnumerable<string> Options
    {
        get
        {
            Resolution now = Screen.currentResolution;
            return Screen.resolutions.Where(mode => (mode.width, mode.height) == (now.width, now.height)).Select(static mode => Format(mode.refreshRate));
        }
    }
    protected override void Apply(string option)
    {
        if (int.TryParse(option, CultureInfo.InvariantCulture, out int rate)) Screen.refreshRate = rate;
    }
    protected override object GetDefaultValue() => Format(Screen.refreshRate);
    private static string Format(int rate) => rate.ToString(CultureInfo.InvariantCulture);
}

/// <summary>Vertical sync.</summary>
public sealed class VSyncSettingsProcessor : DropdownSettingsProcessor
{
    public (string name, int count)[] levels = [("Disabled", 0), ("Enabled", 1)];

    /// <summary>
    /// Field initializers run before the constructor body, so the table is ready here.
    /// </summary>
    public VSyncSettingsProcessor() => defaultValue = levels[0].name;
    protected override IEnumerable<string> Options => levels.Select(static level => level.name);
    protected override void Apply(string option) { foreach ((string name, int count) in levels) if (name == option) Screen.verticalSync = count > 0; }
}
