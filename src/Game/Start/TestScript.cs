/*
 * Starts the game's first scene change: Start launches LoadScene without waiting for it, and
 * LoadScene lets three frames pass, loads the scene and logs how that ended.
 */
namespace Tolerance.Game;

/// <summary>Loads the menu scene once the persistent objects exist.</summary>
public sealed class TestScript : Component
{
    protected override void Start() => LoadScene(SceneId.Menu.GetSceneName()).Forget("Opening the game");

    private static async Task LoadScene(string address)
    {
        // Let the loading screen render before the room is built.
        for (int frame = 0; frame < 3; frame++) await Wait.NextFrame();
        Log.Info($"LoadScene: Loading scene '{address}'");
        Log.Info($"sceneAddress: {address}");
        Task loading = Scenes.Load(address);
        Log.Info("LoadScene: sceneHandle assigned and event handler set");
        // WhenAny completes without throwing even if the load fails, so the failure is handled by
        // the status check below.
        await Task.WhenAny(loading);
        Log.Info("OnSceneLoaded: Scene load completed");
        if (!loading.IsCompletedSuccessfully)
        {
            Log.Error($"Failed to load scene. {loading.Exception?.InnerException?.Message}");
            return;
        }
        Log.Info("OnSceneLoaded: Scene load succeeded");
        Log.Info("Scene loaded successfully!");
    }
}
