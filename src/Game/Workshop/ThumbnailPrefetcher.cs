using System.Collections;
using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Renders the workshop's thumbnails ahead of time while the player idles in the main menu: all guns first, then the parts of owned guns.</summary>
internal sealed class ThumbnailPrefetcher : Component
{
    private const float Pause = 0.4f;

    protected override void Start() => StartRoutine(Prefetch());

    // With software rendering a thumbnail takes several frames, so wait until the pointer is still.
    private static IEnumerator Prefetch()
    {
        var pause = new WaitSeconds(Pause);
        for (Vector2 pointer = default; ;)
        {
            Vector2 before = pointer;
            yield return pause;
            pointer = Input.mousePosition;
            if (pointer == before && AreaRouter.instance is { Current: GameArea.Menu, IsTransitioning: false }) _ = Next()?.Value;
        }
    }

    private static Lazy<Sprite>? Next()
    {
        List<GunReferenceData> guns = GunManager.instance.allGunsData;
        foreach (GunReferenceData gun in guns) if (gun.gunRef.thumbnail is { IsValueCreated: false } missing) return missing;
        foreach (GunReferenceData gun in guns)
        {
            if (!gun.unlocked) continue;
            foreach (GunPartCategoryData category in gun.gunRef.partsCategories)
                foreach (GunPartData part in category.gunParts) if (part.thumbnail is { IsValueCreated: false } missing) return missing;
        }
        return null;
    }
}
