using System.Globalization;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

public sealed partial class UIManager
{
    public Canvas loginCanvas = null!;
    public CanvasGroup loginScreen = null!;
    public Button guestButton = null!, googlePlayGamesButton = null!, appleButton = null!;
    /// <summary>Over the version number: opens the developers' console, where there is one.</summary>
    public Button debugButton = null!;
    public Text loginLoadingText = null!, versionText = null!;
    /// <summary>The progress in sixteenths, and what is being loaded.</summary>
    public SlotBar loginLoadingBar = null!;
    public Image loginTitle = null!;
    public List<Sprite> titleSprites = [];
    private int spriteIndex;

    public Text playerNameText = null!, profileNameText = null!;

    /// <summary>The login screen with its buttons or with its progress; hiding it brings the menu's music.</summary>
    public void ToggleLoginScreen(bool showLoginBG, bool showLoading)
    {
        // Only a change of place changes the music: the steps of a login call here several times.
        if (loginCanvas.enabled != showLoginBG) AudioManager.instance.PlayGameBGM(menu: !showLoginBG);
        loginCanvas.enabled = showLoginBG;
        Graphics.refinesStills = !showLoading;
        loginScreen.alpha = 1;
        guestButton.SetActive(!showLoading);
        googlePlayGamesButton.SetActive(!showLoading);
        loginLoadingText.SetActive(showLoading);
        loginLoadingBar.SetActive(showLoading);
    }

    public void ShowLoginProgress(float share, string text)
    {
        loginLoadingBar.value = MathF.Floor(share * loginLoadingBar.count + 0.001f);
        loginLoadingText.text = text;
    }

    /// <summary>Shows the next of the title pictures, the first again after the last.</summary>
    public void ChangeTitleSprite()
    {
        if (titleSprites.Count == 0) return;
        loginTitle.sprite = titleSprites[spriteIndex];
        loginTitle.SetNativeSize();
        spriteIndex = (spriteIndex + 1) % titleSprites.Count;
    }

    public void UpdatePlayerStatsText(string name, string level) => playerNameText.text = name;
    public void UpdatePlayerNameUI(string? name)
    {
        Log.Info("Player Name: " + name);
        if (string.IsNullOrEmpty(name)) return;
        profileNameText.text = name;
    }

    private void ShowVersion(string version, int build) => versionText.text = string.Format(CultureInfo.InvariantCulture, versionStringFormat, version, build);
}
