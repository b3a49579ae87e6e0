using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>How guns and their parts look in lists.</summary>
internal static class ModelPictures
{
    public static readonly (int Width, int Height) GunSize = (512, 224), PartSize = (160, 112), LargePartSize = (720, 480);
    public static readonly Vector2 Side = Vector2.Zero, BeforeAndAbove = new(12, 25);

    /// <summary>Pictures show the light model, whose parts stand in the same order.</summary>
    public static void Give(GunObject gun, GunDisplay display)
    {
        string name = gun.itemID.ToString();
        gun.picture = new(() => PictureBooth.Of(name, display.sceneObject, display.gunDisplayParts.Select(part => part.activePart?.model).OfType<PartModel>(), GunSize, Side));
        for (int i = 0; i < gun.partsCategories.Count; i++)
            for (int k = 0; k < gun.partsCategories[i].gunParts.Count; k++)
            {
                PartModel model = display.gunDisplayParts[i].parts[k].model;
                gun.partsCategories[i].gunParts[k].picture = new(() => PictureBooth.Of($"{name} {model.name}", model.sceneObject, [model], PartSize, BeforeAndAbove));
                gun.partsCategories[i].gunParts[k].largePicture = new(() => PictureBooth.Of($"{name} {model.name} large", model.sceneObject, [model], LargePartSize, BeforeAndAbove));
            }
    }
}
