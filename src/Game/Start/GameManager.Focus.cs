using System.Collections;
using Tolerance.Game.Online;

namespace Tolerance.Game;

public sealed partial class GameManager
{
    /// <summary>Set once the login has completed; until then regaining focus is ignored.</summary>
    public bool checkForFocus;
    public float backgroundThresholdSeconds = 180;
    private DateTime focusLostTime;

    private void OnApplicationFocus(bool focused)
    {
        if (!focused)
        {
            Log.Info("App lost focus");
            focusLostTime = Clock.UtcNow;
            return;
        }
        if (!checkForFocus) return;
        Log.Info("App regained focus");
        OnFocusRegained().Forget("Returning to the game");
    }

    private async Task OnFocusRegained()
    {
        bool lapsed = !PlayFabManager.instance.isClientLoggedIn;
        // No spinner while the session is valid, or the screen would flicker on every refocus.
        using IDisposable? waiting = lapsed ? UIManager.instance.ShowWaiting() : null;
        Log.Info(lapsed ? "Session expired or not logged in. Logging in again..." : "Session still valid. Reloading main menu");
        if (lapsed) await PlayFabManager.instance.ReAuthenticatePlayer();       // SessionLapsed then ends the current activity
        else StartRoutine(DelayedSceneReload(reLoad: false));
    }

    private IEnumerator DelayedSceneReload(bool reLoad)
    {
        yield return new WaitEndOfFrame();
        double away = (Clock.UtcNow - focusLostTime).TotalSeconds;
        switch (currentSceneIndex)
        {
            case SceneId.Rooftop or SceneId.Sniper when reLoad || away > backgroundThresholdSeconds:
                Log.Info("More than threshold time spent in background. Resuming with PVP event popup.");
                ShootingRangeManager.instance.OnQuitShootingRange(null);
                ShowPopup(UIManager.instance.refocusFromPVPEvent);
                break;
            case SceneId.Rooftop or SceneId.Sniper: Log.Info("Background time too short. Skipping PVP popup."); break;
            case SceneId.Menu when reLoad: Managers.Shown?.Close(); break;
            case SceneId.Practice or SceneId.Destruction or SceneId.Aimbot or SceneId.Moving or SceneId.Melon when reLoad:
                ShootingRangeManager.instance.OnQuitShootingRange(null);
                ShowPopup(UIManager.instance.refocusFromWeeklyEvent);
                break;
            case SceneId.Between or SceneId.RackRoom when reLoad: GunRackManager.instance.CloseGunRack(); break;
            case SceneId.Workshop when reLoad: WorkshopManager.instance.ExitWorkshop(true); break;
            case SceneId.Simulator when reLoad: GunSimulatorManager.instance.ExitGunSimulator(); break;
        }
    }

    private static void ShowPopup(PopupData popup)
    {
        UIManager.instance.SetupPopup(popup);
        UIManager.instance.TogglePopupUI(true);
    }
}
