namespace Tolerance.Game;

/// <summary>Loads the menu scene once the persistent objects exist.</summary>
public sealed class TestScript : Component
{
    protected override void Start() => Open(SceneId.Menu.SceneName()).Forget("Opening the game");

    private static async Task Open(string address)
    {
        // Let the loading screen render before the room is built.
        for (int frame = 0; frame < 3; frame++) await Wait.NextFrame();
        Log.Info($"LoadScene: Loading scene '{address}'");
        await Scenes.Load(address);
        Log.Info("Scene loaded successfully!");
    }
}
