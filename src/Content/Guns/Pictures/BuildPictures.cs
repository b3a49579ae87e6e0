using System.Security.Cryptography;
using System.Text;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>Guns as somebody built them, from the side.</summary>
internal sealed class BuildPictures : IBuildPictures
{
    private readonly Dictionary<GunBuild, Sprite> taken = [];

    public Sprite Of(GunBuild build)
    {
        if (taken.TryGetValue(build, out Sprite? picture)) return picture;
        GunDisplay display = GunManager.instance.gunAssets.displays[build.Gun];
        IEnumerable<PartModel> parts = display.gunDisplayParts.Select(part => part.parts.ElementAtOrDefault(build[part.partCategory].Index)?.model).OfType<PartModel>();
        string name = $"{build.Gun} {Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(build.Save(0).ToJson())).AsSpan(0, 8))}";
        return taken[build] = PictureBooth.Of(name, display.sceneObject, parts, ModelPictures.GunSize, ModelPictures.Side, model => model.GetComponent<GunDisplay>()!.Show(build));
    }
}
