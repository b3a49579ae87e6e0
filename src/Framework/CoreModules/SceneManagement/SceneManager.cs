/*
 * Stores the target scene's index in the preferences and opens the loading scene, where
 * SceneLoader reads it. Callers set the target first and then call LoadScene, which runs Load as a
 * coroutine.
 */
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace VantorFPSRuntime.CoreModules.SceneManagement;

public interface ISceneManager { void LoadScene(); }

/// <summary>Changes scene through a loading scene, which reads the target scene from the preferences.</summary>
public sealed class SceneManager : Component, ISceneManager
{
    public const string TARGET_SCENE_GUID = "Target Scene ID";

    /// <summary>Index in the scene list.</summary>
    public int loadingScene;
    private Transition? transition;
    [NotCloned] private CoroutineObject<int>? loading;

    public static void SetTargetScene(int value) => Preferences.SetInt(TARGET_SCENE_GUID, value);
    /// <summary>-1 if no target is set.</summary>
    public static int GetTargetScene() => Preferences.GetInt(TARGET_SCENE_GUID, -1);
    public static void DeleteSceneGUID() => Preferences.DeleteKey(TARGET_SCENE_GUID);
    /// <summary>For UI buttons.</summary>
    public void SetTargetSceneUICallback(int index) => SetTargetScene(index);

    public Transition? GetTransition() => transition;
    public void SetTransition(Transition? value) => transition = value;

    protected override void Awake() => loading = new(this);
    /// <summary>
    /// Stopping before activation leaves the current scene in place and the stored target
    /// untouched.
    /// </summary>
    protected override void OnDisable() => loading!.Stop();

    /// <summary>
    /// Needs Awake to have run, since that creates the coroutine object.
    /// </summary>
    public void LoadScene() => loading!.Start(Load, loadingScene);

    private IEnumerator Load(int scene)
    {
        // Progress is 0 in the frame that creates the load, so the loop yields at least once.
        var pending = new PendingSceneLoad(scene);
        while (pending.Progress < PendingSceneLoad.Ready) yield return null;
        // The fade has to finish before activation, which replaces the scene it covers.
        if (transition.IsAlive()) yield return transition.WaitForFadeIn();
        pending.Activate();
    }
}
