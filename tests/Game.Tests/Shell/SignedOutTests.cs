/*
 * Ends the session, or lets a login or an account fail, while something else is open or under way,
 * and checks what the player sees then. Pages lists ways to open a page from the menu; the first
 * test works through them in a single game, so each round has to end in the menu again. The other
 * tests cover an animation about to start, a save that is refused, a login that is refused and an
 * account deleted on the server. Sign-outs and travel are started without being awaited, so the
 * tests advance the game to let them finish.
 */
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game.Tests.Shell;

/// <summary>A newer login elsewhere can end the session at any moment, whatever page is open.</summary>
public sealed class SignedOutTests : MenuGame
{
    /// <summary>
    /// Each action starts from the main menu and may finish only after some frames; the key names
    /// the page in a failure.
    /// </summary>
    private static readonly Dictionary<string, Action> Pages = new()
    {
        ["level track"] = static () => WithGun(static workshop => workshop.OpenGunTrack()),
        ["gun tutorial"] = static () => WithGun(static workshop => workshop.ToggleGunTutorial(true)),
        ["new parts"] = static () => WithGun(static workshop =>
            workshop.gunLevelUpAnimation.SetupAnimation(workshop.activeGunRefData!.gunRefPartUnlocks.partUnlockData[0])),
        ["small shop"] = static () => ShopManager.instance.ToggleMiniShop(true, ShopTab.Gold),
        ["shop over the workshop"] = static () => OpenShopOver(GameArea.GunSelection),
        ["shop over the racks"] = static () => OpenShopOver(GameArea.GunRacks),
        ["shop over the missions"] = static () => { DailyMissionsManager.instance.OpenDailyMissions(); ShopManager.instance.OpenShop(ShopTab.Gold); },
        ["clip over the shop"] = static () =>
        {
            ShopManager.instance.OpenShop(ShopTab.Cash);
            AdsManager.instance.ShowRewardedAds(static () => { });
        },
        ["question"] = static () => UIManager.instance.ShowInsufficientGold(5),
        ["settings"] = static () => SettingsManager.instance.ToggleSettingsUI(true, true),
        ["deletion"] = static () => UIManager.instance.ToggleDeleteAccount(),
        ["player's name"] = static () => UIManager.instance.SetChangeDisplayNamePanelState(true),
        ["entry's name"] = static () => ContestManager.instance.ToggleSubmitGunNameUI(true),
    };

    /// <summary>
    /// Returns to the caller at the first await that has to wait, so the shop opens while the test
    /// advances the game, once the area has been reached.
    /// </summary>
    private static async void OpenShopOver(GameArea area)
    {
        await AreaRouter.instance.Go(area);
        ShopManager.instance.OpenShop(ShopTab.Gold);
    }

    private static async void WithGun(Action<WorkshopManager> open)
    {
        await AreaRouter.instance.Go(GameArea.GunSelection);
        // The gun has to be on show before open runs: the new parts entry, for one, reads
        // activeGunRefData from the workshop.
        var gun = new GunSelectionData();
        gun.CopyStats(GunManager.instance.GetGunReferenceData(GunID.APC)!);
        WorkshopManager.instance.ShowcaseSelectedGunInWorkshop(gun);
        open(WorkshopManager.instance);
    }

    [Fact]
    public void Signing_out_leaves_no_page_open_over_the_login_screen()
    {
        foreach ((string page, Action open) in Pages)
        {
            open();
            online.Game.Advance(3);
            online.Online.LogOut(null, fromSettings: false).Forget();
            Until(static () => ScriptedInput.ShowsText("Play as guest"));
            online.Game.Advance(1);
            // Everything described on a canvas other than the login one counts as left open.
            string[] others = [.. ScriptedInput.Describe().Split('\n').Where(static line => line.Contains(" Canvas/") && !line.Contains("Login Canvas/"))];
            // On failure the first line left over stands in the place of the actual value, so the
            // message names both the page and the culprit.
            Assert.Equal(page + " is closed", others.Length == 0 ? page + " is closed" : others[0]);
            Tap("Guest Button");
            Until(static () => MainMenuManager.instance.mainMenuCanvas.enabled);
        }
    }

    [Fact]
    public void A_supply_drop_that_is_opening_is_not_shown_over_the_login_screen()
    {
        ShopManager.instance.OpenShop(ShopTab.SupplyDrop);
        Tap("Claim Supply");
        online.Online.LogOut(null, fromSettings: false).Forget();
        online.Game.Advance(2);
        Assert.False(ShopManager.instance.itemGainAnimation.isShown);
    }

    [Fact]
    public void Signing_out_for_a_linked_account_warns_of_unsaved_changes()
    {
        // Refusals are planned before the record is saved, so the change is still pending when the
        // popup is answered.
        online.Faults.Plan("UpdateUserData", FaultKind.Refuse, times: 9);
        online.Online.SaveRecord("MenuData", "{}").Forget();
        UIManager.instance.ShowAccountAlreadyLinked(Platform.GooglePlayGames);
        Tap("Popup Yes");
        Assert.True(ScriptedInput.ShowsText("Your latest changes are not saved yet"));
    }

    [Fact]
    public void A_player_who_must_log_in_again_sees_only_the_login_screen_and_another_account_starts_in_the_menu()
    {
        AreaRouter.instance.Go(GameArea.GunSelection).Forget();
        online.Game.Advance(1);
        UIManager.instance.ShowInsufficientGold(5);
        online.Online.faults!.Plan("LoginWithCustomID", FaultKind.Refuse);
        online.Online.ReAuthenticatePlayer().Forget();
        Until(static () => Focus.CanReach(UIManager.instance.login.Guest));
        Assert.True(UIManager.instance.login.Cover.isActiveAndEnabled);
        Assert.False(UIManager.instance.popup.IsShown);
        Tap("Google Play Games Button");
        Until(static () => ScriptedInput.ShowsText("Choose your name"));
        Assert.Equal((GameArea.Menu, SceneId.Menu), (AreaRouter.instance.Current, GameManager.instance.currentSceneIndex));
    }

    [Fact]
    public void A_purchase_for_a_deleted_account_ends_at_a_working_login_screen()
    {
        ShopManager.instance.OpenShop(ShopTab.Cash);
        online.Game.Advance(1);
        // The using block closes the store on the game's own folder before the purchase is sent,
        // so the purchase meets an account that no longer exists.
        using (Store store = Store.Open(online.Folder, GameTitle.Create(GameTables.Shipped), Clock.UtcNow)) store.Clear(Clock.UtcNow);
        PlayFabManager.instance.PurchaseCash(GameTables.Shipped.Exchanges.CashItems[0].Price).Forget();
        Until(static () => ScriptedInput.ShowsText("Play as guest"));
        Tap("Guest Button");
        Until(static () => ScriptedInput.ShowsText("Choose your name"));
    }
}
