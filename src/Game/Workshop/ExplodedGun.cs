using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A gun whose groups of parts stand off from it, each with what is mounted on it, and can be pointed at.</summary>
public sealed class ExplodedGun(GunObject gun)
{
    private const float Seconds = 0.5f, UsualLength = 0.8f;

    /// <summary>How far apart they stand now: 0 for a whole gun.</summary>
    private float apart;

    /// <summary>Metres up and ahead, on a gun of the usual length. What carries the others stays.</summary>
    private static Vector2 WayOf(PART_CATEGORY category) => category switch
    {
        PART_CATEGORY.BARREL => new(0, 0.1f),
        PART_CATEGORY.HANDGUARD => new(-0.07f, 0.04f),
        PART_CATEGORY.MUZZLE => new(0, 0.05f),
        PART_CATEGORY.BUTTSTOCK or PART_CATEGORY.HILT => new(0, -0.08f),
        PART_CATEGORY.GRIP => new(-0.05f, -0.03f),
        PART_CATEGORY.MAGAZINE or PART_CATEGORY.CYLINDER or PART_CATEGORY.HAFT => new(-0.09f, 0),
        PART_CATEGORY.TRIGGER => new(-0.05f, 0.01f),
        PART_CATEGORY.SIGHT or PART_CATEGORY.SLIDE or PART_CATEGORY.TOP_RAIL or PART_CATEGORY.QUIVER => new(0.06f, 0),
        PART_CATEGORY.IRON_SIGHT => new(0.035f, -0.03f),
        PART_CATEGORY.BOTTOM_RAIL => new(-0.05f, 0),
        PART_CATEGORY.SIDE_RAIL => new(0.02f, 0.05f),
        PART_CATEGORY.HAMMER => new(0.03f, -0.04f),
        PART_CATEGORY.LIMB or PART_CATEGORY.ARROW => new(0.03f, 0.07f),
        PART_CATEGORY.GEAR => new(-0.05f, 0.02f),
        _ => Vector2.Zero,
    };

    /// <summary>The room that the gun takes with its groups apart, in its own space.</summary>
    public Bounds bounds
    {
        get
        {
            Bounds whole = gun.bounds;
            Vector3 half = whole.Size / 2 * new Vector3(1, 1.35f, 1.24f) + new Vector3(0, 0.03f, 0.02f);
            return new(whole.Center - half, whole.Center + half);
        }
    }

    /// <summary>A part that was just fitted comes in from where it would stand apart, and clicks into its place.</summary>
    public static void SlideIn(GunObject gun, GunPartCategoryData category)
    {
        const float seconds = 0.2f, share = 0.4f;
        Transform group = category.workshopSettings.quickBuildDetachableObj!.transform;
        Vector3 place = group.localPosition, from = place + InGroup(gun, group, WayOf(category.partCategory) * share);
        new Tween(seconds, progress => group.localPosition = Vector3.Lerp(from, place, progress), target: group, channel: "position").SetEase(Ease.OutCubic);
        group.localPosition = from;
    }

    /// <summary>Groups hang on sockets that look their own ways.</summary>
    private static Vector3 InGroup(GunObject gun, Transform group, Vector2 way) =>
        Vector3.Transform(Vector3.Transform(new(0, way.X, way.Y), gun.transform.rotation), Quaternion.Conjugate(group.parent!.rotation));

    public void Open() => Tweens.Value(apart, 1, Seconds, Place, this, "apart");
    /// <summary>Puts the gun together again.</summary>
    public void Close() => Tweens.Value(apart, 0, Seconds, Place, this, "apart");

    /// <summary>Takes it apart anew after a part was changed, which puts everything back in its place.</summary>
    public void Refresh() => Place(apart);

    private void Place(float share)
    {
        apart = share;
        if (!gun.IsAlive()) return;
        float size = gun.bounds.Size.Z / UsualLength;
        foreach (GunPartCategoryData category in gun.partsCategories)
        {
            Transform group = category.workshopSettings.quickBuildDetachableObj!.transform;
            group.localPosition = category.workshopSettings.quickBuildOriPos + InGroup(gun, group, WayOf(category.partCategory) * size * share);
        }
    }

    /// <summary>The kind of part that a ray meets; of several the smallest, which the player can't mean by accident. -1 for none.</summary>
    public int CategoryAt(Ray ray)
    {
        Vector3 from = gun.transform.InverseTransformPoint(ray.Origin), to = gun.transform.InverseTransformPoint(ray.At(10));
        int found = -1;
        float smallest = float.MaxValue;
        for (int i = 0; i < gun.partsCategories.Count; i++)
        {
            if (gun.partsCategories[i].activePart is not { } part || gun.Measure(part) is not { } box || !Meets(box, from, to - from)) continue;
            float size = box.Size.Y * box.Size.Z;
            if (size < smallest) (found, smallest) = (i, size);
        }
        return found;
    }

    private static bool Meets(Bounds box, Vector3 from, Vector3 way)
    {
        Vector3 a = (box.Min - from) / way, b = (box.Max - from) / way, near = Vector3.Min(a, b), far = Vector3.Max(a, b);
        return MathF.Max(near.X, MathF.Max(near.Y, near.Z)) <= MathF.Min(far.X, MathF.Min(far.Y, far.Z));
    }
}
