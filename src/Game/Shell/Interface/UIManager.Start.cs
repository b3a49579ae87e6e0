/*
 * Connects the shell to the window, the keyboard, the managers and its buttons. Created binds the
 * shared popup alone, so that it doesn't depend on Initialize, which binds the rest; Ended takes
 * back the window and keyboard handlers.
 */
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game;

public sealed partial class UIManager
{
    protected override void Created() => BindPopup();

    /// <summary>Binds the shell to the game. To be called once, before the login screen is shown.</summary>
    public Task Initialize()
    {
        // Has to fill canvasScalers before AspectRatioHandling goes through that list. Inactive
        // pages count too, so they already fit when first opened.
        sceneObject.GetComponentsInChildren(canvasScalers, includeInactive: true);
        AspectRatioHandling();
        Screen.Resized += AspectRatioHandling;
        Input.KeyPressed += LeaveByKey;
        PlayFabManager.instance.screen = this;
        BindName();
        BindProfile();
        BindDeletion();
        BindShopPopups();
        AvatarManager.instance.Initialize();
        guestButton.onClick.AddListener(() => SignIn(PlayFabManager.instance.GuestLogin));
        googlePlayGamesButton.onClick.AddListener(() => SignIn(GooglePlayGamesManager.instance.StartPlayGamesLogin));
        debugButton.onClick.AddListener(DeveloperController.Press);
        goldButton.onClick.AddListener(() => OpenShop(ShopTab.Gold));
        cashButton.onClick.AddListener(() => OpenShop(ShopTab.Cash));
        ticketButton.onClick.AddListener(() => OpenShop(ShopTab.Tickets));
        ShowVersion(GameManager.instance.version, GameManager.instance.androidBuildNo);
        return Task.CompletedTask;
    }

    protected override void Ended()
    {
        // Without this, Screen and Input would go on calling a shell that has ended.
        Screen.Resized -= AspectRatioHandling;
        Input.KeyPressed -= LeaveByKey;
    }

    private void SignIn(Func<Task> login)
    {
        AudioManager.instance.PlayButton1SFX();
        ToggleLoginScreen(true, true);
        ShowLoginProgress(0, "Logging in...");
        // Not awaited: the click returns at once, with the progress already on screen.
        login().Forget("The login");
    }

    private static void OpenShop(ShopTab tab)
    {
        // During the tutorial or while the shop is locked, the click does nothing.
        if (!GameManager.instance.tutorialActive && !MainMenuManager.instance.shopLocked) ShopManager.instance.OpenShop(tab);
    }
}
