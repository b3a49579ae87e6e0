using System.Collections;
using System.Numerics;
using System.Runtime.CompilerServices;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The shell's API for the game's pages.</summary>
public sealed partial class UIManager
{
    // Spinner, loading screen and toast
    /// <summary>Shows the spinner until the result is disposed: <c>using IDisposable waiting = UIManager.instance.ShowWaiting();</c></summary>
    public IDisposable ShowWaiting() => spinner.Show();
    /// <param name="pos">With an icon: true puts it in the middle, false at the bottom.</param>
    public void ToggleLoadingScreen(bool state, bool loadingIcon = true, bool pos = false, [CallerMemberName] string caller = "")
    {
        Log.Info($"[LoadingScreen] ToggleLoadingScreen({state}) called\n{caller}");
        if (state) loading.Show(loadingIcon, pos); else loading.Hide();
    }
    public bool CheckLoadingScreenActive() => loading.IsShown;
    /// <summary>Shows the loading screen for a time. Each callback runs once, when the screen is hidden.</summary>
    public void SetLoadingScreenWithTimer(float timer, Action? callback = null, bool icon = true) => loading.ShowFor(timer, callback, icon);
    /// <summary>Shows a toast.</summary>
    public void ToggleSimplePopupUI(string text) => toast.Show(text);

    // The shared popup
    /// <summary>Fills the shared popup; <see cref="TogglePopupUI"/> shows it.</summary>
    public void SetupPopup(PopupData data) => popup.Fill(data);
    public void TogglePopupUI(bool state)
    {
        Log.Info($"TogglePopupUI called with state: {state}");
        if (state) popup.Open(); else popup.Close();
    }

    /// <summary>Closes the popup without a callback if it is showing this data.</summary>
    public void WithdrawPopup(PopupData data) { if (popup.IsShown && popup.Current == data) popup.Close(answering: false); }

    /// <summary>Fills the shared popup and shows it.</summary>
    public void ShowPopup(PopupData data)
    {
        SetupPopup(data);
        TogglePopupUI(true);
    }

    // Balances
    public Canvas cashGoldCanvas => balances.Canvas;
    public Text playerGoldText => balances.Gold.Label;
    public int cashGoldCanvasOriginalSortOrder = 3;
    /// <summary>Canvases that raise a single balance above a page.</summary>
    public Canvas? cashOverrideCanvas, goldOverrideCanvas;
    public void UpdatePlayerCashUI(string balance) => balances.Cash.Show(balance);
    public void UpdatePlayerGoldUI(string balance) => balances.Gold.Show(balance);
    public void UpdatePlayerTicketUI(string balance) => balances.Tickets.Label.text = Util.TICKET_SPRITE + balance;
    /// <summary>Does nothing: medals are shown on their own page, not in the bar.</summary>
    public void UpdatePlayerEventMedalsUI(string balance) { }
    public void TogglePlayerCashGoldCanvas(bool state) => balances.Toggle(state);
    public void TogglePlayerCashGoldButton(bool state) => balances.ToggleButtons(state);
    public void SetPlayerCashGoldCanvasOrder(int order) => balances.Canvas.sortingOrder = order;
    public void ResetPlayerCashGoldCanvasOrder() => balances.Canvas.sortingOrder = cashGoldCanvasOriginalSortOrder;
    public void RefreshPlayerCashOverrideCanvas() { if (cashOverrideCanvas is not null) StartRoutine(Resort(cashOverrideCanvas)); }
    private static IEnumerator Resort(Canvas canvas)
    {
        int order = canvas.sortingOrder;
        canvas.overrideSorting = false;
        canvas.sortingOrder = order - 1;
        yield return new WaitSeconds(0.02f);
        canvas.overrideSorting = true;
        canvas.sortingOrder = order;
    }

    // The player
    /// <summary>A player who has to log in again during play sees nothing of the place that waits behind the screen.</summary>
    public void ToggleLoginScreen(bool showLoginBG, bool showLoading)
    {
        bool covering = showLoginBG && GameManager.instance.checkForFocus;
        if (covering && popup.IsShown) popup.Close(answering: false);
        login.Toggle(showLoginBG, showLoading, covering);
    }
    public void UpdateProgressBar(float progress, string text) => login.ShowProgress(progress, text);
    public void ToggleDeleteAccount() => deletion.Show();
    public void SetChangeDisplayNamePanelState(bool state) { if (state) naming.Show(); else naming.Hide(); }
    public void UpdatePlayerStatsText(string name, string level) => playerNameText.text = name;
    public void UpdatePlayerNameUI(string? name)
    {
        Log.Info("Player Name: " + name);
        if (!string.IsNullOrEmpty(name)) profile.PlayerName.text = name;
    }
    public void UpdatePlayerAvatar(int index) => ShowSprite(playerAvatarImage, avatarSprites, index);
    public void UpdatePlayerFrame(int index) => ShowSprite(playerFrameImage, avatarFrameSprites, index);
    private static void ShowSprite(Image image, List<Sprite> sprites, int index)
    {
        if (index >= 0 && index < sprites.Count) (image.sprite, image.preserveAspect) = (sprites[index], true);
    }
    public void SetAvatarHighlight(AvatarUI? item)
    {
        if (item is null) return;
        profile.HighlightedAvatar.sprite = item.avatarIMG.sprite;
        profile.Describe(item, item == AvatarManager.instance.avatarUIEquipped);
    }
    public void SetFrameHighlight(FrameUI? item)
    {
        if (item is null) return;
        profile.HighlightedFrame.sprite = item.frameIMG.sprite;
        profile.Describe(item, item == AvatarManager.instance.frameUIEquipped);
    }
    public void ToggleProfile(bool state)
    {
        // Hide the menu's UI; only the 3D scene stays behind the page.
        MainMenuManager.instance.mainMenuCanvas.enabled = playerStatsCanvas.enabled = !state;
        TogglePlayerCashGoldCanvas(!state);
        if (state) profile.Open(); else HideProfile();
    }
    /// <summary>Closes the page without bringing the menu back.</summary>
    public void HideProfile() => profile.Canvas.enabled = false;

    // The navigation strip
    public Button editGunButton => navigation.Edit;
    public Toggle gunDisplayToggle => navigation.InMenu;
    public Button shootingRangeCloseSceneNavi => navigation.Close;
    public UI_StatsRadarChart statsRadarChart => navigation.Profile;
    /// <summary>Runs whenever the strip is hidden.</summary>
    public Action? hideNaviCallback;
    public void AssignHideNaviCallback(Action call) => hideNaviCallback = call;
    public void ClearHideNaviCallBack() => hideNaviCallback = null;
    public void UpdateNaviUI() => navigation.Fill();
    /// <inheritdoc cref="NavigationPanel.Show"/>
    public void ShowNaviUI(bool enableLoading, bool sceneNaviButton) => navigation.Show(enableLoading, sceneNaviButton);
    public void HideNaviUI()
    {
        hideNaviCallback?.Invoke();
        navigation.Hide();
    }

    // Aspect ratio
    public List<RectTransform> notchedUI => fit.SafeAreas;
    public void AspectRatioHandling() => fit.FitAll();
    /// <summary>Adapts a page's canvas, now and on every resize.</summary>
    public void IndividualCanvasAspectHandling(Canvas canvas) => fit.Add(canvas);
    /// <summary>Cameras whose field of view follows the aspect ratio.</summary>
    public List<CameraFOVSettings> fovSettings => fit.Cameras;
    public float GetCurrentAspectRatio() => fit.AspectRatio;

    // The game doesn't call these: no page raises the gold balance above itself, and a desktop window has no notch.
    public void RefreshPlayerGoldOverrideCanvas() { if (goldOverrideCanvas is not null) StartRoutine(Resort(goldOverrideCanvas)); }
    public void ChangeTitleSprite() => login.ChangeTitle();
    public Action? showNaviCallback;
    public void AssignShowNaviCallback(Action call) => showNaviCallback = call;
    public void DummyFunction()
    {
        UpdateNaviUI();
        ShowNaviUI(false, false);
    }
    public Vector2 notchedOffset { get => fit.NotchOffset; set => fit.NotchOffset = value; }
    public Vector2 GetNotchedOffset() => fit.NotchOffset;
    public void IndividualNotchedUI(RectTransform area) => fit.Fit(area);
    public void HandleCamera(Camera camera, float slimFOV, float wideFOV) => fit.Fit(camera, slimFOV, wideFOV);
}
