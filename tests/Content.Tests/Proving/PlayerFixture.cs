using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace Tolerance.Content.Tests.Proving;

/// <summary>What a player on the proving ground needs, and the keys to steer with.</summary>
public abstract class PlayerFixture : IDisposable
{
    protected readonly HeadlessGame game = new();
    protected readonly ScriptedInput keys = new();

    protected PlayerFixture()
    {
        Catalogue.Register();
        InputReceiver.Initialize();
        new SceneObject("Audio").AddComponent<AudioManager>();
        Assets.Instantiate(GunManager.Address);
    }

    public void Dispose() => game.Dispose();
}
