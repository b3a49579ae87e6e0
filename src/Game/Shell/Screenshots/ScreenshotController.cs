using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Takes, previews and shares screenshots of the menu's gun. The first share earns gold.</summary>
public sealed class ScreenshotController : Singleton<ScreenshotController>
{
    private const string SeenKey = "mainMenuScreenshot";
    private const float FlashSeconds = 0.3f, FlashAlpha = 0.85f, ShutterSeconds = 0.1f, PayoutSeconds = 2;

    public IScreenshotService? service;
    public Canvas screenshotReviewCanvas = null!;
    public RectTransform screenshotPreviewBG = null!, screenshotReviewUI = null!, screenshotReviewRT = null!;
    public RawImage screenshotRawImage = null!;
    public Button screenshotReviewShareButton = null!, screenshotReviewCloseButton = null!;
    /// <summary>The full-screen shutter flash.</summary>
    public Graphic flash = null!;
    public SceneObject shareBonusUI = null!, mainMenuFTUETextObj = null!;
    public int firstShareBonusGold = GameTables.Shipped.Wallet.Bonuses.FirstShareBonusGold;
    private Camera? view;

    public Task Initialize()
    {
        UIManager.instance.IndividualCanvasAspectHandling(screenshotReviewCanvas);
        MainMenuManager menu = MainMenuManager.instance;
        ShowAlert();
        PlayFabManager.instance.LoginSettled += ShowAlert;
        menu.shareScreenshot.onClick.AddListener(() => CaptureMenu().Forget("Taking a screenshot"));
        screenshotReviewCloseButton.OnClick(AudioManager.instance.PlayButtonBack, OnCloseScreenshotReview);
        screenshotReviewShareButton.OnClick(AudioManager.instance.PlayButton1SFX, () => OnShareScreenshot().Forget("Sharing a screenshot"));
        screenshotReviewCloseButton.interactable = screenshotReviewShareButton.interactable = false;
        PlayFabManager.instance.FlagsChanged += ToggleScreenshotShareBonusUI;
        ToggleScreenshotShareBonusUI();
        return Task.CompletedTask;
    }

    /// <summary>Sets the camera to capture; null for the menu's.</summary>
    public void SetupScreenshotCam(Camera? camera) => view = camera;

    public void ToggleScreenshotShareBonusUI() => shareBonusUI.SetActive(PlayFabManager.instance.sharedBonus);

    private static void ShowAlert() => MainMenuManager.instance.ActivateAlert(MainMenuManager.instance.screenshortAlert, Preferences.GetInt(SeenKey) == 0);

    private async Task CaptureMenu()
    {
        bool first = Preferences.GetInt(SeenKey) == 0;
        Preferences.SetInt(SeenKey, 1);
        ShowAlert();
        await OnCapture();
        mainMenuFTUETextObj.SetActive(first);
    }

    /// <summary>Takes a screenshot and shows the preview.</summary>
    public Task OnCapture() => OnCapture(view.IsAlive() ? view : MenuStage.current?.mainMenuCamera);

    /// <summary>The same with a specific camera.</summary>
    public async Task OnCapture(Camera? camera)
    {
        if (service is null || camera is null) { UIManager.instance.ShowTryAgain(); return; }
        await Flash(); // the flash covers the hitch of rendering the screenshot
        if (await service.Capture(camera, camera == MenuStage.current?.mainMenuCamera ? MenuStage.current?.subject : null) is { } screenshot)
            OnCaptureEndDelegate(screenshot);
        else UIManager.instance.ShowTryAgain();
    }

    private void OnCaptureEndDelegate(Texture screenshot)
    {
        mainMenuFTUETextObj.SetActive(false);
        screenshotRawImage.texture = screenshot;
        float scale = screenshotReviewRT.height / screenshot.height;
        screenshotRawImage.rectTransform.SetSize(new System.Numerics.Vector2(screenshot.width, screenshot.height) * scale);
        screenshotReviewCanvas.enabled = true;
        screenshotReviewCloseButton.interactable = screenshotReviewShareButton.interactable = true;
        screenshotPreviewBG.DoExpandUIAnimation(0.04f, null);
        screenshotReviewUI.DoOpenPanelAnimation(null, 0.2f);
    }

    /// <summary>Completes once the flash has been on screen.</summary>
    private Task Flash()
    {
        AudioManager.instance.PlayTick();
        flash.SetActive(true);
        flash.alpha = FlashAlpha;
        Tweens.To(() => flash.alpha, flash.SetIMGAlpha, 0, FlashSeconds, flash, "alpha")
            .SetDelay(ShutterSeconds).OnComplete(() => flash.SetActive(false));
        return Wait.Seconds(ShutterSeconds);
    }

    public void OnCloseScreenshotReview()
    {
        if (!screenshotReviewCanvas.enabled) return;
        screenshotReviewCloseButton.interactable = screenshotReviewShareButton.interactable = false;
        screenshotReviewUI.DOClosePanelAnimation(() => screenshotPreviewBG.DoExpandCloseUIAnimation(0.04f, () => screenshotReviewCanvas.enabled = false), 0.2f);
    }

    /// <summary>The backend pays the bonus atomically, once per account; the reward is shown only after it confirms.</summary>
    public async Task OnShareScreenshot()
    {
        // The spinner blocks a second click from requesting the bonus again.
        using IDisposable waiting = UIManager.instance.ShowWaiting();
        string? path = service is null ? null : await service.Share();
        Log.Info($"Can share screenshot: {path is not null}");
        if (path is null) { UIManager.instance.ToggleSimplePopupUI("Can't save to the pictures folder"); return; }
        Clipboard.text = path;
        UIManager.instance.ToggleSimplePopupUI("Screenshot saved, path copied");
        await ShareScreenshotCallback();
    }

    private async Task ShareScreenshotCallback()
    {
        Log.Info("Final destination");
        if (!PlayFabManager.instance.sharedBonus || !await PlayFabManager.instance.UpdateFirstSharedBonus()) return;
        await Wait.Seconds(PayoutSeconds); // until the notice has gone
        ShopManager.instance.itemGainAnimation.AssignIAPItemGain(ShopItemData.Of(PAYOUT.PREMIUM_CURRENCY, firstShareBonusGold));
    }

    // The game does not call this: sharing saves the screenshot too.
    /// <summary>Exports the stored screenshot to a file, without the share bonus. Returns its path, or null.</summary>
    public async Task<string?> OnSaveScreenshot() => service is null ? null : await service.Share();
}
