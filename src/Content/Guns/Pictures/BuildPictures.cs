using System.Security.Cryptography;
using System.Text;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>Thumbnails of players' gun builds.</summary>
internal sealed class BuildPictures : IBuildPictures
{
    /// <summary>Size of the in-memory cache. Evicted thumbnails are reloaded from the disk cache.</summary>
    private const int Kept = 128;
    private const int PortraitSize = 256;
    private static readonly Color PortraitGround = Color.Hex("#3B4348");
    private readonly Dictionary<(GunBuild, bool), Sprite> taken = [];

    public Sprite Of(GunBuild build) => Take(build, portrait: false);
    public Sprite PortraitOf(GunBuild build) => Take(build, portrait: true);

    private Sprite Take(GunBuild build, bool portrait)
    {
        if (taken.TryGetValue((build, portrait), out Sprite? picture)) return picture;
        // The default build already has a catalogue icon.
        if (!portrait && build == GunBuild.AsNew(build.Gun) && GunManager.instance.GetGunData(build.Gun)?.icon is { } known) return known;
        if (taken.Count >= Kept) taken.Clear();
        GunDisplay display = GunManager.instance.gunAssets.displays[build.Gun];
        IEnumerable<PartModel> parts = display.gunDisplayParts.Select(part => part.parts.ElementAtOrDefault(build[part.partCategory].Index)?.model)
            .OfType<PartModel>();
        string name = $"{build.Gun} {Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(build.Save(0).ToJson())).AsSpan(0, 8))}";
        Sitting sitting = portrait
            ? new(name + " portrait", display.sceneObject, parts, (PortraitSize, PortraitSize), new(8, 38)) { Ground = PortraitGround, Tilt = 32 }
            : new(name, display.sceneObject, parts, ModelPictures.GunSize, ModelPictures.SideOf(build.Gun));
        return taken[(build, portrait)] = PictureBooth.Of(sitting with
        {
            Meanwhile = ModelPictures.IconOf(build.Gun), Wardrobe = () => FinishesOf(build), Dress = model => model.GetComponent<GunDisplay>()!.Show(build),
        });
    }

    /// <summary>Generates the build's finish textures ahead of time. The caller must hold the result, since they are only weakly cached.</summary>
    private static object FinishesOf(GunBuild build) =>
        Enum.GetValues<PART_CATEGORY>().SelectMany(kind => build[kind].Finishes).Distinct()
            .Select(finish => Finishes.Finishes.Maps(finish.Camo, finish.Variant)).ToArray();
}
