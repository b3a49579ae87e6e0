using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The content and button callbacks of the shared popup.</summary>
public sealed class PopupData
{
    public bool okButtonType;
    public bool okButtonDisplay = true;
    public string? popupDesc, popupYesButtonString, popupNoButtonString, popupOkButtonString;
    /// <summary>The missing amount in a "not enough" popup.</summary>
    public int priceDiff;
    public string? popUpHeader;
    public Sprite? yesSprite, noSprite, okSprite;
    public Color headerTextColor = Color.white, descTextColor = Color.white;
    public Color yesButtonTextColor = LabelColor, noButtonTextColor = LabelColor, okButtonTextColor = LabelColor;
    public Action? popupYesButtonCallback, popupNoButtonCallback, popupOkButtonCallback;

    public static readonly Color LabelColor = new(0.1725f, 0.9529f, 0.9411f);
}

/// <summary>
/// Marker sprites that select a popup button's style. The primary button is light and on the right; the destructive one is dark with a red label and never
/// responds to Enter. By default the yes button is the primary one.
/// </summary>
public static class PopupPlate
{
    public static readonly Sprite Main = Marker(), Dark = Marker(), Destructive = Marker();
    private static Sprite Marker() => new(new PixelTexture(1, 1));
}
