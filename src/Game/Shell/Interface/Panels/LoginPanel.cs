using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The first thing a player sees: ways to sign in, or how far the game has got.</summary>
public sealed class LoginPanel
{
    public required Canvas Canvas { get; init; }
    public required CanvasGroup Page { get; init; }
    public required Button Guest { get; init; }
    public required Button GooglePlayGames { get; init; }
    /// <summary>Over the version number: opens the developers' console, where there is one.</summary>
    public required Button Developers { get; init; }
    public required Text Progress { get; init; }
    public required Text Version { get; init; }
    public required SlotBar Bar { get; init; }
    public required Image Title { get; init; }
    public List<Sprite> Titles { get; } = [];
    private int nextTitle;

    /// <summary>The player may choose how to sign in.</summary>
    public bool Offers => Canvas.enabled && Guest.sceneObject.activeInHierarchy;

    /// <summary>With its buttons or with its progress; hiding it brings the menu's music.</summary>
    public void Toggle(bool shown, bool loading)
    {
        // Only a change of place changes the music: the steps of a login call here several times.
        if (Canvas.enabled != shown) AudioManager.instance.PlayGameBGM(menu: !shown);
        Canvas.enabled = shown;
        Graphics.supersampleStills = !loading;
        Page.alpha = 1;
        Guest.SetActive(!loading);
        GooglePlayGames.SetActive(!loading);
        Progress.SetActive(loading);
        Bar.SetActive(loading);
    }

    public void ShowProgress(float share, string text)
    {
        Bar.value = MathF.Floor(share * Bar.count + 0.001f);
        Progress.text = text;
    }

    /// <summary>Shows the next of the title pictures, the first again after the last.</summary>
    public void ChangeTitle()
    {
        if (Titles.Count == 0) return;
        Title.sprite = Titles[nextTitle];
        Title.SetNativeSize();
        nextTitle = (nextTitle + 1) % Titles.Count;
    }
}
