namespace Tolerance.Game;

/// <summary>Opens the game's first scene when everything that stays for the whole run is there.</summary>
public sealed class TestScript : Component
{
    protected override void Start() => Open(Place.Menu.SceneName()).Forget("Opening the game");

    private static async Task Open(string address)
    {
        // The loading screen is seen before the room is built.
        for (int frame = 0; frame < 3; frame++) await Wait.NextFrame();
        Log.Info($"LoadScene: Loading scene '{address}'");
        await Scenes.Load(address);
        Log.Info("Scene loaded successfully!");
    }
}
