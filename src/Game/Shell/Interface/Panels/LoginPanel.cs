using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The title screen: sign-in buttons or loading progress.</summary>
public sealed class LoginPanel
{
    public required Canvas Canvas { get; init; }
    public required CanvasGroup Page { get; init; }
    /// <summary>Hides what lies behind the screen. Without it, that is the menu's room.</summary>
    public required Graphic Cover { get; init; }
    /// <summary>The canvas's order while it covers a page: above the page's own dialogs and the spinner.</summary>
    public required int CoveringOrder { get; init; }
    public required Button Guest { get; init; }
    public required Button GooglePlayGames { get; init; }
    /// <summary>Hidden button over the version number: opens the developer console, if present.</summary>
    public required Button Developers { get; init; }
    public required Text Progress { get; init; }
    public required Text Version { get; init; }
    public required SlotBar Bar { get; init; }
    public required Image Title { get; init; }
    public List<Sprite> Titles { get; } = [];
    private int nextTitle;
    private int? order;
    private bool? wasShown;

    /// <summary>Shows the screen with either buttons or progress, to its own music. Hiding it starts the menu theme, which is silent in a range.</summary>
    /// <param name="covering">Whether a page or a run is waiting behind the screen.</param>
    public void Toggle(bool shown, bool loading, bool covering)
    {
        order ??= Canvas.sortingOrder;
        Canvas.sortingOrder = covering ? CoveringOrder : order.Value;
        Cover.SetActive(covering);
        // The music plays on while the buttons make way for the progress.
        if (shown != wasShown) AudioManager.instance.PlayGameBGM(menu: !shown, shown ? 1 : AreaRouter.instance.MusicVolume);
        wasShown = shown;
        Canvas.enabled = shown;
        Graphics.supersampleStills = !loading;
        Page.alpha = 1;
        Guest.SetActive(!loading);
        GooglePlayGames.SetActive(!loading);
        Progress.SetActive(loading);
        Bar.SetActive(loading);
    }

    public void ShowProgress(float progress, string text)
    {
        Bar.value = MathF.Floor(progress * Bar.count + 0.001f);
        Progress.text = text;
    }

    /// <summary>Cycles to the next title image.</summary>
    public void ChangeTitle()
    {
        if (Titles.Count == 0) return;
        Title.sprite = Titles[nextTitle];
        Title.SetNativeSize();
        nextTitle = (nextTitle + 1) % Titles.Count;
    }
}
