using System.Globalization;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Windowed or fullscreen. Also tracks changes made through the window manager.</summary>
public sealed class DisplayModeSettingsProcessor : DropdownSettingsProcessor
{
    public static readonly (string name, WindowMode mode)[] displayModes =
        [("Fullscreen", WindowMode.FullScreen), ("Maximized window", WindowMode.Maximized), ("Windowed", WindowMode.Windowed)];

    protected override IEnumerable<string> Options => displayModes.Select(static mode => mode.name);
    protected override void Apply(string option) { foreach ((string name, WindowMode mode) in displayModes) if (name == option) Screen.mode = mode; }

    protected override void OnEnable() => Screen.ModeChanged += OnModeChanged;
    protected override void OnDisable() => Screen.ModeChanged -= OnModeChanged;
    private void OnModeChanged()
    {
        Show(Array.Find(displayModes, static known => known.mode == Screen.mode).name);
        SaveSection();
    }
}

/// <summary>The window's resolution. A size set by dragging the window is added to the list.</summary>
public sealed class ResolutionSettingsProcessor : DropdownSettingsProcessor
{
    private static readonly (int Width, int Height)[] CommonResolutions =
        [(1280, 720), (1280, 800), (1366, 768), (1440, 900), (1600, 900), (1600, 1200), (1680, 1050), (1920, 1080), (1920, 1200), (2340, 1080), (2560, 1080),
            (2560, 1440), (3440, 1440), (3840, 2160)];

    /// <summary>The smallest and largest resolutions offered; the largest defaults to the desktop's.</summary>
    public (int Width, int Height) minResolution = (1280, 720), maxResolution;
    public (int Width, int Height)[] exceptResolutions = [];

    protected override IEnumerable<string> Options
    {
        get
        {
            (int width, int height) = maxResolution == default ? Screen.desktop : maxResolution;
            return CommonResolutions.Where(size => size.Width >= minResolution.Width && size.Height >= minResolution.Height
                && size.Width <= width && size.Height <= height)
                .Except(exceptResolutions).Append(Screen.windowedSize).Distinct().Order()
                .Select(static size => Format(size.Item1, size.Item2));
        }
    }

    protected override void Apply(string option) { if (Parse(option) is var (width, height)) Screen.SetResolution(width, height); }

    /// <summary>Accepts any size from the minimum window size to the desktop's.</summary>
    protected override bool Accepts(string option) =>
        Parse(option) is var (width, height) && width >= GameWindow.MinimumWidth && height >= GameWindow.MinimumHeight
        && width <= Screen.desktop.Width && height <= Screen.desktop.Height;

    private static (int Width, int Height)? Parse(string option) => option.Split('x') is [var first, var second]
        && int.TryParse(first, CultureInfo.InvariantCulture, out int width) && int.TryParse(second, CultureInfo.InvariantCulture, out int height)
        ? (width, height) : null;
    protected override object GetDefaultValue() => Format(Screen.windowedSize.Width, Screen.windowedSize.Height);

    protected override void OnEnable() => Screen.Resized += OnResized;
    protected override void OnDisable() => Screen.Resized -= OnResized;
    private void OnResized()
    {
        if (Screen.mode != WindowMode.Windowed) return;
        dropdown.options = [.. Options];
        Show(Format(Screen.width, Screen.height));
        SaveSection();
    }

    private static string Format(int width, int height) => string.Create(CultureInfo.InvariantCulture, $"{width}x{height}");
}

/// <summary>Vertical sync.</summary>
public sealed class VSyncSettingsProcessor : DropdownSettingsProcessor
{
    private const string Off = "Disabled", On = "Enabled";

    public VSyncSettingsProcessor() => defaultValue = Off;
    protected override IEnumerable<string> Options => [Off, On];
    protected override void Apply(string option) { if (option is Off or On) Screen.verticalSync = option == On; }
}
