using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Exploded view: each group of parts moves away from its mount, with whatever is mounted on it, and can be picked.</summary>
public sealed class ExplodedGun
{
    private const float Seconds = 0.5f, UsualLength = 0.8f, MinScale = 0.62f, Clearance = 0.012f;

    private readonly GunObject gun;
    /// <summary>Each category's offset at full explosion, and its collider's position then and at rest; in the gun's space.</summary>
    private readonly (Vector3 Offset, Vector3 Apart, Vector3 Home)[] groups;
    /// <summary>0 for the assembled gun, 1 for the exploded one.</summary>
    private float explosion;

    public IReadOnlyList<QuickBuildCollider> colliders { get; }
    /// <summary>Bounds of the exploded gun, in gun space.</summary>
    public Bounds bounds { get; private set; }

    public ExplodedGun(GunObject gun)
    {
        this.gun = gun;
        groups = new (Vector3, Vector3, Vector3)[gun.partsCategories.Count];
        colliders = [.. gun.partsCategories.Select((category, index) =>
        {
            var collider = new SceneObject(category.partCategory + " Collider", gun.transform).AddComponent<QuickBuildCollider>();
            collider.categoryIndex = index;
            return collider;
        })];
    }

    /// <summary>Explosion offset in metres, for a gun of typical length. The receiver stays in place.</summary>
    private static Vector3 OffsetOf(PART_CATEGORY category) => category switch
    {
        PART_CATEGORY.BARREL => new(0, 0, 0.1f),
        PART_CATEGORY.HANDGUARD => new(0, -0.07f, 0.04f),
        PART_CATEGORY.MUZZLE => new(0, 0, 0.06f),
        PART_CATEGORY.BUTTSTOCK or PART_CATEGORY.HILT => new(0, 0, -0.08f),
        PART_CATEGORY.GRIP => new(0, -0.04f, -0.08f),
        PART_CATEGORY.MAGAZINE => new(0, -0.07f, 0),
        PART_CATEGORY.CYLINDER => new(0, -0.085f, 0.085f),
        PART_CATEGORY.TRIGGER => new(0, -0.065f, 0.01f),
        PART_CATEGORY.SIGHT or PART_CATEGORY.SLIDE or PART_CATEGORY.TOP_RAIL => new(0, 0.07f, 0),
        PART_CATEGORY.IRON_SIGHT => new(0, 0.035f, -0.03f),
        PART_CATEGORY.BOTTOM_RAIL or PART_CATEGORY.QUIVER => new(0, -0.06f, 0),
        PART_CATEGORY.SIDE_RAIL => new(0, 0.02f, 0.06f),
        PART_CATEGORY.HAMMER => new(0, 0.02f, -0.05f),
        PART_CATEGORY.LIMB or PART_CATEGORY.HEAD => new(0, 0, 0.1f),
        PART_CATEGORY.ARROW => new(0, 0.07f, 0.04f),
        PART_CATEGORY.GEAR => new(0, -0.07f, 0.02f),
        _ => Vector3.Zero,
    };

    /// <summary>A part that was just fitted slides in from the side to which it would explode.</summary>
    public static void SlideIn(GunObject gun, GunPartCategoryData category)
    {
        const float seconds = 0.2f, fraction = 0.4f;
        Transform group = category.workshopSettings.quickBuildDetachableObj!.transform;
        Vector3 position = group.localPosition, from = position + InGroup(gun, group, OffsetOf(category.partCategory) * fraction);
        new Tween(seconds, progress => group.localPosition = Vector3.Lerp(from, position, progress), target: group, channel: "position").SetEase(Ease.OutCubic);
        group.localPosition = from;
    }

    /// <summary>Converts a direction from gun space to the space of a group's socket.</summary>
    private static Vector3 InGroup(GunObject gun, Transform group, Vector3 direction) =>
        Vector3.Transform(Vector3.Transform(direction, gun.transform.rotation), Quaternion.Conjugate(group.parent!.rotation));

    /// <summary>Moves the groups out, or back.</summary>
    public void ToggleQuickBuildTween(bool _state)
    {
        if (_state) Refresh();
        Tweens.Value(explosion, _state ? 1 : 0, Seconds, SetExplosion, this, "explosion");
    }

    /// <summary>Recomputes offsets and bounds; call it after changing a part.</summary>
    public void Refresh()
    {
        float shown = explosion, scale = MathF.Max(MinScale, gun.bounds.Size.Z / UsualLength);
        SetExplosion(0);
        for (int i = 0; i < groups.Length; i++)
        {
            GunPartCategoryData category = gun.partsCategories[i];
            colliders[i].part.Shade(PartShading.Normal);
            colliders[i].part = new(category.activePart?.model);
            Bounds box = BoundsOf(i);
            Vector3 offset = OffsetOf(category.partCategory) * scale;
            if (category.partCategory == PART_CATEGORY.MAGAZINE && IsInGrip(box)) offset = new Vector3(0, -1, -0.2f) * (box.Size.Y + Clearance);
            groups[i] = (offset, default, box.Center);
        }
        SetExplosion(1);
        bounds = gun.bounds;
        for (int i = 0; i < groups.Length; i++)
        {
            Bounds box = BoundsOf(i);
            groups[i].Apart = box.Center + (gun.partsCategories[i].activePart is null ? groups[i].Offset : default);
            bounds = bounds.Including(box).Including(new(groups[i].Apart - new Vector3(Clearance), groups[i].Apart + new Vector3(Clearance)));
        }
        SetExplosion(shown);
    }

    /// <summary>Where a category's collider is on the exploded gun, in the gun's space.</summary>
    public Vector3 PositionOf(int category) => groups[category].Apart;

    private bool IsInGrip(Bounds magazine) =>
        gun.GetPoint("hand") is { } hand && MathF.Abs(gun.transform.InverseTransformPoint(hand.position).Z - magazine.Center.Z) < magazine.Size.Z / 2;

    /// <summary>Bounds of an equipped part, or the point of an empty mount.</summary>
    private Bounds BoundsOf(int category)
    {
        PART_CATEGORY kind = gun.partsCategories[category].partCategory;
        // Iron sights sit at both ends of the gun with nothing between them, so use the rear sight's position.
        if (kind != PART_CATEGORY.IRON_SIGHT && colliders[category].part.Measure(gun.transform.worldToLocal) is { } box) return box;
        Transform? mount = gun.partsCategories[category].activePart?.model.transform ?? gun.GetPoint(kind.ToString());
        Vector3 point = mount is null ? gun.bounds.Center : gun.transform.InverseTransformPoint(mount.position);
        return new(point, point);
    }

    private void SetExplosion(float fraction)
    {
        explosion = fraction;
        if (!gun.IsAlive()) return;
        for (int i = 0; i < groups.Length; i++)
        {
            WorkshopGunSettingsData settings = gun.partsCategories[i].workshopSettings;
            Transform group = settings.quickBuildDetachableObj!.transform;
            group.localPosition = settings.quickBuildOriPos + InGroup(gun, group, groups[i].Offset * fraction);
            colliders[i].transform.localPosition = Vector3.Lerp(groups[i].Home, groups[i].Apart, fraction);
        }
    }

    /// <summary>The category under a screen point; of several the smallest, which is hardest to hit by accident. -1 for none.</summary>
    public int CategoryAt(Camera camera, Vector2 point)
    {
        (int found, float smallest) = (-1, float.PositiveInfinity);
        for (int i = 0; i < colliders.Count; i++)
            if (colliders[i].AreaAt(camera, point) is var area && area < smallest) (found, smallest) = (i, area);
        return found;
    }

    /// <param name="open">The category whose carousel takes its place, or -1. The others are translucent behind it.</param>
    public void Shade(int hovered, int open)
    {
        for (int i = 0; i < colliders.Count; i++)
            colliders[i].part.Shade(i == open ? PartShading.Hidden : i == hovered ? PartShading.Highlighted
                : open >= 0 ? PartShading.Ghosted : PartShading.Normal);
    }
}
