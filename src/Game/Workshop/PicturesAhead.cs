using System.Collections;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>
/// While the player stands in the menu, the pictures for the workshop's lists are taken one after the other, so that he finds them there:
/// all guns first, then the parts of his own.
/// </summary>
internal sealed class PicturesAhead : Component
{
    private const float Pause = 0.3f;

    protected override void Start() => StartRoutine(Take());

    private static IEnumerator Take()
    {
        while (true)
        {
            yield return new WaitSeconds(Pause);
            if (Roads.instance is { Current: Area.Menu, IsTravelling: false }) _ = Next()?.Value;
        }
    }

    private static Lazy<Sprite>? Next()
    {
        List<GunReferenceData> guns = GunManager.instance.allGunsData;
        foreach (GunReferenceData gun in guns) if (gun.gunRef.picture is { IsValueCreated: false } missing) return missing;
        foreach (GunReferenceData gun in guns)
        {
            if (!gun.unlocked) continue;
            foreach (GunPartCategoryData category in gun.gunRef.partsCategories)
                foreach (GunPartData part in category.gunParts) if (part.picture is { IsValueCreated: false } missing) return missing;
        }
        return null;
    }
}
