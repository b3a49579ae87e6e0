using Tolerance.Content.Guns;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Tests.Guns;

/// <summary>Test fixture: the gun catalogue in a headless game.</summary>
public abstract class GunFixture : IDisposable
{
    protected readonly HeadlessGame game = new();

    protected GunFixture()
    {
        new Content.Sounds.SoundSet().Register();
        Effects.ShotEffects.Register();
        Effects.ImpactMarks.Register();
        GunCatalogue.Register();
        Assets.Instantiate(GunManager.Address);
        _ = GunManager.instance.Initialize();
    }

    public void Dispose() => game.Dispose();

    protected static GunManager Guns => GunManager.instance;
    protected static GunDisplay NewDisplay(GunID id) => SceneObject.Instantiate(Guns.gunAssets.displays[id]);

    public static TheoryData<GunID> All => [.. GameTables.GunIds];
}
