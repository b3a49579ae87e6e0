using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>What a shared popup shows, and what happens after it has closed by a button.</summary>
public sealed class PopupData
{
    public bool okButtonType;
    public bool okButtonDisplay = true;
    public string? popupDesc, popupYesButtonString, popupNoButtonString, popupOkButtonString;
    /// <summary>The missing amount, where money is short.</summary>
    public int priceDiff;
    public string? popUpHeader;
    public Sprite? yesSprite, noSprite, okSprite;
    public Color headerTextColor = Color.white, descTextColor = Color.white;
    public Color yesButtonTextColor = LabelColor, noButtonTextColor = LabelColor, okButtonTextColor = LabelColor;
    public Action? popupYesButtonCallback, popupNoButtonCallback, popupOkButtonCallback;

    public static readonly Color LabelColor = new(0.1725f, 0.9529f, 0.9411f);
}

/// <summary>
/// Plates for popup buttons. The main one is light and stands at the right; the grave one, for what can't be undone, is dark with a red
/// label and never answers to Enter. Without a plate the yes button is the main one.
/// </summary>
public static class PopupPlate
{
    public static readonly Sprite Main = Marker(), Dark = Marker(), Grave = Marker();
    private static Sprite Marker() => new(new PixelTexture(1, 1));
}
