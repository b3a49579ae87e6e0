/*
 * Frames gun and part thumbnails and hands their requests to ThumbnailRenderer. Assign wraps each
 * request in a factory, so rendering starts only when a thumbnail is first asked for. Small
 * pictures are taken of the display model, large ones of the gun's own part model.
 */
using System.Numerics;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>Thumbnails of guns and their parts for lists.</summary>
internal static class ModelThumbnails
{
    public static readonly (int Width, int Height) GunSize = (512, 224), PartSize = (160, 112), LargePartSize = (720, 480);
    public static readonly Vector2 ThreeQuarterView = new(12, 25);

    public static Vector2 SideViewOf(GunID gun) => new(GunFraming.PitchOf(gun), 0);

    /// <summary>
    /// Gives a gun and its parts lazy thumbnails. They show the display model, whose parts are in the same order; only the large ones need the full detail.
    /// </summary>
    public static void Assign(GunObject gun, GunDisplay display)
    {
        string name = gun.itemID.ToString();
        // The query is deferred: it picks the parts that are active when the renderer enumerates
        // it, not when Assign runs.
        IEnumerable<PartModel> shown = display.gunDisplayParts.Select(part => part.activePart?.model).OfType<PartModel>();
        gun.thumbnail = new(() =>
            ThumbnailRenderer.Of(new(name, display.sceneObject, shown, GunSize, SideViewOf(gun.itemID)) { PlaceholderIcon = GunKits.All[gun.itemID].Icon }));
        for (int i = 0; i < gun.partsCategories.Count; i++)
            for (int k = 0; k < gun.partsCategories[i].gunParts.Count; k++)
            {
                PART_CATEGORY category = gun.partsCategories[i].partCategory;
                string icon = category.ToString().ToLowerInvariant();
                // The same i and k index both lists, so a display with its parts in another order
                // would give parts the wrong picture, and a shorter one would throw.
                PartModel model = display.gunDisplayParts[i].parts[k].model;
                GunPartData part = gun.partsCategories[i].gunParts[k];
                Vector2 angle = category == PART_CATEGORY.LIMB ? new(48, 62) : ThreeQuarterView;
                var request = new ThumbnailRequest($"{name} {icon} {model.name}", model.sceneObject, [model], PartSize, angle)
                {
                    PlaceholderIcon = icon,
                    HidesCompanions = category is PART_CATEGORY.IRON_SIGHT or PART_CATEGORY.BARREL,
                };
                part.thumbnail = new(() => ThumbnailRenderer.Of(request));
                // The name suffix gives the large picture its own cache file; with a shared name
                // the two sizes would keep overwriting each other.
                part.largeThumbnail = new(() => ThumbnailRenderer.Of(
                    request with { Name = request.Name + " large", Model = part.model.sceneObject, Parts = [part.model], Size = LargePartSize }));
            }
    }
}
