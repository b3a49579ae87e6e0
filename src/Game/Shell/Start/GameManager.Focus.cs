/*
 * Decides what happens when the player comes back to the game's window. OnApplicationFocus notes
 * the time of leaving and, on return, starts Return, which logs in again if the session has
 * lapsed. DelayedSceneReload then closes or leaves what the player was in, depending on the
 * current scene, the time away and whether a new login was needed. Explain shows a popup where a
 * range was left.
 */
using System.Collections;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game;

public sealed partial class GameManager
{
    /// <summary>Set when the login has settled; before that a return to the window means nothing.</summary>
    public bool checkForFocus;
    /// <summary>
    /// Matters only in the Rooftop and Sniper scenes, and must be exceeded: exactly 180 seconds
    /// still counts as short.
    /// </summary>
    public float backgroundThresholdSeconds = 180;
    private DateTime focusLostTime;

    private void OnApplicationFocus(bool focused)
    {
        if (!focused)
        {
            Log.Info("App lost focus");
            // Noted even while checkForFocus is off, so that the time is right if it is switched
            // on before the return.
            focusLostTime = Clock.UtcNow;
            return;
        }
        if (!checkForFocus) return;
        Log.Info("App regained focus");
        Return().Forget("Returning to the game");
    }

    private async Task Return()
    {
        // Read once, before the login below changes the answer; the later steps need to know how
        // things stood on return.
        bool lapsed = !PlayFabManager.instance.isClientLoggedIn;
        // Who is still logged in has nothing to wait for: the picture must not flicker at every return.
        if (lapsed) UIManager.instance.ToggleSemiTransparentLoadingUI(true);
        // The loading picture is removed in one of two places: by DelayedSceneReload after a
        // successful login, or by the catch, which passes the exception on.
        try
        {
            Log.Info(lapsed ? "Session expired or not logged in. Logging in again..." : "Session still valid. Reloading main menu");
            if (lapsed) await PlayFabManager.instance.ReAuthenticatePlayer();
            StartRoutine(DelayedSceneReload(lapsed));
        }
        catch { UIManager.instance.ToggleSemiTransparentLoadingUI(false); throw; }
    }

    private IEnumerator DelayedSceneReload(bool reLoad)
    {
        yield return new WaitEndOfFrame();
        if (reLoad) UIManager.instance.ToggleSemiTransparentLoadingUI(false);
        // Measured after any new login, whose duration is therefore included: 170 seconds away and
        // 15 of login make 185.
        double away = (Clock.UtcNow - focusLostTime).TotalSeconds;
        // The order of the cases counts. The second takes Rooftop and Sniper whenever the first
        // doesn't, so there only the time away decides, even after a new login. The other scenes
        // react only to a new login; without one, nothing is closed.
        switch (currentSceneIndex)
        {
            case SceneTable.Rooftop or SceneTable.Sniper when away > backgroundThresholdSeconds:
                Log.Info("More than threshold time spent in background. Resuming with PVP event popup.");
                ShootingRangeManager.instance.OnQuitShootingRange(null);
                Explain(UIManager.instance.refocusFromPVPEvent);
                break;
            case SceneTable.Rooftop or SceneTable.Sniper: Log.Info("Background time too short. Skipping PVP popup."); break;
            case SceneTable.MainMenu when reLoad: CloseMenuPage(); break;
            case 1 or 5 or 6 or 7 or 8 when reLoad:
                ShootingRangeManager.instance.OnQuitShootingRange(null);
                Explain(UIManager.instance.refocusFromWeeklyEvent);
                break;
            case -1 or SceneTable.GunRack when reLoad: GunRackManager.instance.CloseGunRack(true); break;
            case SceneTable.GunBuilding when reLoad: WorkshopManager.instance.ExitWorkshop(true); break;
            case SceneTable.GunSimulation when reLoad: GunSimulatorManager.instance.ExitGunSimulator(); break;
        }
    }

    private static void CloseMenuPage()
    {
        // Closes at most one page, the first found open in this order.
        if (WeeklyEventManager.instance.EventActive) WeeklyEventManager.instance.CloseWeeklyEventPage();
        else if (ContestManager.instance.fromContestPage) ContestManager.instance.ExitContestPage();
        else if (PVPEventManager.instance.pvpEventActive) PVPEventManager.instance.ClosePVPEvent();
        else if (DailyMissionsManager.instance.dailyMissionOpen) DailyMissionsManager.instance.CloseDailyMissions();
        else if (ShopManager.instance.isOpen) ShopManager.instance.CloseShop();
        else if (SettingsManager.instance.settingCanvas.enabled) SettingsManager.instance.CloseSettings();
    }

    private static void Explain(PopupData popup)
    {
        // The popup is filled before it is shown, so that it doesn't appear with earlier contents.
        UIManager.instance.SetupPopup(popup);
        UIManager.instance.TogglePopupUI(true);
    }
}
