using Tolerance.Engine;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

public sealed partial class GameManager
{
    /// <summary>What the shell does when the online side has news of the player.</summary>
    private void JoinOnline()
    {
        PlayFabManager online = PlayFabManager.instance;
        NewPlayerCreation.instance.NewPlayer += WelcomeNewPlayer;
        online.DailiesReady += (index, available) => PrepareDay(index, available).Forget("Preparing the day's news");
        online.GunSaved += RequestRateApp;
        online.LoginSettled += () =>
        {
            checkForFocus = true;
            GameStart().Forget("Reading the store's address");
        };
        online.LoggedOut += () =>
        {
            Roads.instance.Forget();
            NewsManager.instance.HideNews();
            UIManager.instance.HideProfile();
            GunManager.instance.ForgetPlayer().Forget("Forgetting the player's guns");
        };
    }

    private static void WelcomeNewPlayer()
    {
        SettingsManager.instance.OnNewPlayer();
        // The guide leads through the workshop, the racks and a range; it can't begin before they are open.
        if (Managers.IsOpen<WorkshopManager>() && Managers.IsOpen<GunRackManager>() && Managers.IsOpen<ShootingRangeManager>()) MainMenuManager.instance.Step1Ftue();
    }

    private async Task PrepareDay(int index, bool available)
    {
        DailyRewardManager.instance.Initialize(index, available);
        await Created(Managers.Of<NewsManager>());
        if (NewsManager.Exists) await NewsManager.instance.Initialize();
    }
}
