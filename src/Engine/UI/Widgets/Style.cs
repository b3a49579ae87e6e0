namespace Tolerance.Engine.UI;

/// <summary>The UI theme: colours, metrics and text styles.</summary>
public static class Style
{
    /// <summary>In order: backgrounds and fields, panels, buttons and popups, hover, selected, selected and hovered.</summary>
    public static readonly Color Ink9 = Color.Hex(0x0D1012u), Ink8 = Color.Hex(0x15191Cu), Ink7 = Color.Hex(0x1E2428u), Ink6 = Color.Hex(0x2A3237u),
        Selected = Color.Hex(0x273036u), SelectedHover = Color.Hex(0x34414Au);
    public static readonly Color Panel = Ink8.WithAlpha(0.93f);
    public static readonly Color Line = Color.white.WithAlpha(0.13f), LineStrong = Color.white.WithAlpha(0.2f), LineHover = Color.white.WithAlpha(0.42f),
        Track = Color.white.WithAlpha(0.16f), TrackHover = Color.white.WithAlpha(0.26f);
    /// <summary>Hover and press fills for controls without a background.</summary>
    public static readonly Color BareHover = Color.white.WithAlpha(0.1f), BarePressed = Color.black.WithAlpha(0.45f);
    /// <summary>An overlay that makes a panel look selected while its hover state still shows through.</summary>
    public static readonly Color SelectedVeil = new(0.74f, 0.9f, 1, 0.0275f);
    /// <summary>Primary text; labels and inactive tabs; disabled text.</summary>
    public static readonly Color Text1 = Color.Hex(0xF3F4F1u), Text2 = Color.Hex(0xABB8C0u), Text3 = Color.Hex(0x78858Du);
    /// <summary>The primary button's fill and content.</summary>
    public static readonly Color Bone = Color.Hex(0xECEBE3u), OnBone = Color.Hex(0x14181Au);
    /// <summary>Selected or active; new; better; worse.</summary>
    public static readonly Color Signal = Color.Hex(0x2CF3F0u), Alert = Color.Hex(0xFF9256u), Gain = Color.Hex(0x62E08Eu), Loss = Color.Hex(0xFF6B5Eu);
    public static readonly Color Scrim = Color.Hex(0x080A0Bu, 0.74f), WaitingScrim = Color.Hex(0x080A0Bu, 0.5f);

    /// <summary>Chamfer sizes of the lower right corner.</summary>
    public const float ChipCut = 14, ButtonCut = 16, CardCut = 20, PanelCut = 24, PopupCut = 32;
    /// <summary>The space that the focus outline needs around a control.</summary>
    public const float FocusMargin = 13;
    /// <summary>Margins from the screen's edges.</summary>
    public const float MarginSide = 72, MarginTop = 44, MarginBottom = 64;

    public static readonly TextStyle
        Wordmark = new() { size = 104, weight = FontWeight.Bold, capitals = true, spacing = 0.005f },
        ScreenTitle = new() { size = 40, weight = FontWeight.SemiBold, capitals = true, spacing = 0.025f },
        PopupTitle = new() { size = 38, weight = FontWeight.SemiBold, capitals = true, spacing = 0.025f },
        Heading = new() { size = 24, weight = FontWeight.SemiBold, capitals = true, spacing = 0.025f },
        Value = new() { size = 32, weight = FontWeight.SemiBold, tabularDigits = true },
        Button = new() { size = 26, weight = FontWeight.SemiBold, capitals = true, spacing = 0.025f, align = TextAlign.Center, minScale = 0.85f },
        Body = new() { size = 30, lineHeight = 1.5f, wrap = true, anchor = TextAnchor.Top },
        Label = new() { size = 24, weight = FontWeight.Medium },
        Hint = new() { size = 20, weight = FontWeight.Medium },
        // Player names: no rich text, a single line, truncated with an ellipsis.
        PlayerName = new() { size = 26, weight = FontWeight.Medium, richText = false, ellipsis = true };
}
