/*
 * Decides what happens when the player returns to the game after its window has lost focus. The
 * loss is timed; on return, a valid session goes straight to DelayedSceneReload, and any other is
 * authenticated again first. That routine then picks a way out of the current scene, by the time
 * away in two scenes and by reLoad in the others.
 */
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
            // Noted even before the login has completed, since checkForFocus only holds back the
            // return.
            focusLostTime = Clock.UtcNow;
            return;
        }
        if (!checkForFocus) return;
        Log.Info("App regained focus");
        OnFocusRegained().Forget("Returning to the game");
    }

    private async Task OnFocusRegained()
    {
        if (PlayFabManager.instance.isClientLoggedIn)
        {
            // Without the waiting indicator: it would swallow the click that has brought the player back.
            Log.Info("Session still valid. Reloading main menu");
            // With reLoad false, only the Rooftop and Sniper cases can apply; every other scene is
            // left as it is.
            StartRoutine(DelayedSceneReload(reLoad: false));
            return;
        }
        Log.Info("Session expired or not logged in. Logging in again...");
        // If this throws, the indicator is still removed, but no reload follows.
        using (UIManager.instance.ShowWaiting()) await PlayFabManager.instance.ReAuthenticatePlayer();
        Log.Info("Session reauthenticated. Reloading main menu");
        StartRoutine(DelayedSceneReload(reLoad: true));
    }

    private IEnumerator DelayedSceneReload(bool reLoad)
    {
        yield return new WaitEndOfFrame();
        // Measured after any new login, whose duration therefore counts: 170 seconds away and 15
        // for the login make 185, above the default threshold.
        double away = (Clock.UtcNow - focusLostTime).TotalSeconds;
        switch (currentSceneIndex)
        {
            // The condition covers both scenes and is strict, so exactly 180 seconds falls through
            // to the next case, which must stay below this one.
            case SceneId.Rooftop or SceneId.Sniper when away > backgroundThresholdSeconds:
                Log.Info("More than threshold time spent in background. Resuming with PVP event popup.");
                ShootingRangeManager.instance.OnQuitShootingRange(null);
                UIManager.instance.ShowPopup(UIManager.instance.refocusFromPVPEvent);
                break;
            case SceneId.Rooftop or SceneId.Sniper: Log.Info("Background time too short. Skipping PVP popup."); break;
            case SceneId.Menu when reLoad: Managers.SessionPages.FirstOrDefault(static page => page.IsShown)?.Close(); break;
            case SceneId.Practice or SceneId.Destruction or SceneId.Aimbot or SceneId.Moving or SceneId.Melon when reLoad:
                ShootingRangeManager.instance.OnQuitShootingRange(null);
                UIManager.instance.ShowPopup(UIManager.instance.refocusFromWeeklyEvent);
                break;
            case SceneId.Between or SceneId.RackRoom when reLoad: GunRackManager.instance.CloseGunRack(); break;
            case SceneId.Workshop when reLoad: WorkshopManager.instance.ExitWorkshop(true); break;
            case SceneId.Simulator when reLoad: GunSimulatorManager.instance.ExitGunSimulator(); break;
        }
    }
}
