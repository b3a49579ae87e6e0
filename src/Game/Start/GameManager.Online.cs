using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

public sealed partial class GameManager
{
    /// <summary>Subscribes the shell to the online layer's events.</summary>
    private void SubscribeToOnlineEvents()
    {
        PlayFabManager online = PlayFabManager.instance;
        NewPlayerCreation.instance.NewPlayer += WelcomeNewPlayer;
        // Once for each player: a renewed login must not open news over what the player is doing.
        bool newsPrepared = false;
        online.DailiesReady += () =>
        {
            if (!newsPrepared) PrepareNews().Forget("Preparing the day's news");
            newsPrepared = true;
        };
        online.GunSaved += RequestRateApp;
        online.SignedIn += () => GameStart().Forget("Fetching the store URL");
        online.LoginSettled += () => checkForFocus = true;
        online.LoggedOut += () =>
        {
            newsPrepared = checkForFocus = false;
            // Close these first: each restores the page under it, which is closed below.
            AdsManager.current?.houseClip.Leave();
            ShopManager.current?.CloseShop(returning: false);
            AreaRouter.instance.Reset();
            NewsManager.instance.HideNews();
            UIManager.instance.ForgetPlayer();
            SettingsManager.instance.CloseSettings();
            ScreenshotController.current?.OnCloseScreenshotReview();
            EngagementProfileManager.current?.ForgetPlayer();
            GunManager.instance.ForgetPlayer().Forget("Forgetting the player's guns");
        };
    }

    private static void WelcomeNewPlayer()
    {
        SettingsManager.instance.OnNewPlayer();
        MainMenuManager.instance.Step1Ftue();
    }

    private async Task PrepareNews()
    {
        await Created(Managers.Of<NewsManager>());
        if (NewsManager.Exists) await NewsManager.instance.Initialize();
    }
}
