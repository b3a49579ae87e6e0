/*
 * Completes a scene change from inside the loading scene. Awake starts Load, which takes the
 * target index from the preferences, raises the displayed progress until it reaches 1, waits for
 * the transition if there is one, and then activates the target. The target must be stored before
 * this component awakes.
 */
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace VantorFPSRuntime.CoreModules.SceneManagement;

/// <summary>Lives in the loading scene: loads the target scene and reports smoothed progress.</summary>
public sealed class SceneLoader : Component
{
    private Transition? transition;
    /// <summary>Maximum increase of the displayed progress per second.</summary>
    private float timeMultiplier = 0.5f;
    [NotCloned] private float loadingProgress;
    [NotCloned] private CoroutineObject? loading;

    /// <summary>From 0 to 1.</summary>
    public float GetLoadingProgress() => loadingProgress;
    public Transition? GetTransition() => transition;
    public void SetTransition(Transition? value) => transition = value;
    public float GetTimeMultiplier() => timeMultiplier;
    public void SetTimeMultiplier(float value) => timeMultiplier = value;

    protected override void Awake()
    {
        loading = new(this);
        loading.Start(Load);
    }

    private IEnumerator Load()
    {
        int target = SceneManager.GetTargetScene();
        // Deleted only after it is read, so a later visit cannot pick up an old target.
        SceneManager.DeleteSceneGUID();
        // An unset target is -1 and becomes 0, the first scene in the list.
        var pending = new PendingSceneLoad(Math.Max(target, 0));
        while (loadingProgress < 1)
        {
            float goal = pending.Progress / PendingSceneLoad.Ready, step = timeMultiplier * Time.deltaTime;
            // Snapping to the goal within one step lands exactly on 1, which ends the loop. At 0.5
            // per second that takes about two seconds; a multiplier of 0 would never get there.
            loadingProgress = MathF.Abs(goal - loadingProgress) <= step ? goal : loadingProgress + MathF.CopySign(step, goal - loadingProgress);
            yield return null;
        }
        if (transition.IsAlive()) yield return transition.WaitForFadeIn();
        pending.Activate();
    }
}
