using System.Security.Cryptography;
using System.Text;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>Thumbnails of players' gun builds.</summary>
internal sealed class BuildThumbnails : IBuildThumbnails
{
    /// <summary>Size of the in-memory cache. Evicted thumbnails are reloaded from the disk cache.</summary>
    private const int MaxCached = 128;
    private readonly Dictionary<GunBuild, Sprite> cache = [];

    public Sprite Of(GunBuild build)
    {
        if (cache.TryGetValue(build, out Sprite? thumbnail)) return thumbnail;
        // The default build already has a catalogue icon.
        if (build == GunBuild.Default(build.Gun) && GunManager.instance.GetGunData(build.Gun)?.icon is { } known) return known;
        if (cache.Count >= MaxCached) cache.Clear();
        GunDisplay display = GunManager.instance.gunAssets.displays[build.Gun];
        IEnumerable<PartModel> parts = display.gunDisplayParts.Select(part => part.parts.ElementAtOrDefault(build[part.partCategory].Index)?.model)
            .OfType<PartModel>();
        string name = $"{build.Gun} {Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(build.Save(0).ToJson())).AsSpan(0, 8))}";
        var request = new ThumbnailRequest(name, display.sceneObject, parts, ModelThumbnails.GunSize, ModelThumbnails.SideViewOf(build.Gun));
        return cache[build] = ThumbnailRenderer.Of(request with
        {
            PlaceholderIcon = GunKits.All[build.Gun].Icon, Preload = () => FinishesOf(build), Setup = model =>
                model.GetComponent<GunDisplay>()!.Show(build),
        });
    }

    /// <summary>Generates the build's finish textures ahead of time. The caller must hold the result, since they are only weakly cached.</summary>
    private static object FinishesOf(GunBuild build) =>
        Enum.GetValues<PART_CATEGORY>().SelectMany(kind => build[kind].Finishes).Distinct()
            .Select(finish => Finishes.FinishCache.Maps(finish.Camo, finish.Variant)).ToArray();
}
