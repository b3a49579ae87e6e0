namespace Tolerance.Game;

/// <summary>Loads the menu scene once the persistent objects exist.</summary>
public sealed class TestScript : Component
{
    protected override void Start() => LoadScene(SceneId.Menu.SceneName()).Forget("Opening the game");

    private static async Task LoadScene(string address)
    {
        // Let the loading screen render before the room is built.
        for (int frame = 0; frame < 3; frame++) await Wait.NextFrame();
        Log.Info($"LoadScene: Loading scene '{address}'");
        Log.Info($"sceneAddress: {address}");
        try { await Scenes.Load(address); }
        catch (Exception e)
        {
            Log.Error($"Failed to load scene. {e.Message}");
            return;
        }
        Log.Info("Scene loaded successfully!");
    }
}
