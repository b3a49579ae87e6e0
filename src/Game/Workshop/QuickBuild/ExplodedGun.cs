using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Exploded view: each detachable group moves away from its mount, with whatever is mounted on it, and every category can be clicked.</summary>
public sealed class ExplodedGun
{
    private const float Seconds = 0.5f, UsualLength = 0.8f, MinScale = 0.62f, Clearance = 0.012f;
    /// <summary>The smallest click target, as a share of the gun's length: 32 pixels in a window 1280 wide.</summary>
    private const float MinTarget = 0.038f;

    private readonly GunObject gun;
    /// <summary>Each category's offset at full explosion, and its collider's position then and at rest; in the gun's space.</summary>
    private readonly (Vector3 Offset, Vector3 Apart, Vector3 Home)[] groups;
    /// <summary>0 for the assembled gun, 1 for the exploded one.</summary>
    private float explosion;

    public IReadOnlyList<QuickBuildCollider> colliders { get; }
    /// <summary>Bounds of the exploded gun, in gun space.</summary>
    public Bounds bounds { get; private set; }

    /// <param name="view">The rotation of the view, in gun space.</param>
    public ExplodedGun(GunObject gun, Quaternion view)
    {
        this.gun = gun;
        groups = new (Vector3, Vector3, Vector3)[gun.partsCategories.Count];
        colliders = [.. gun.partsCategories.Select((category, index) =>
        {
            var collider = new SceneObject(category.partCategory + " Collider", gun.transform).AddComponent<QuickBuildCollider>();
            (collider.categoryIndex, collider.transform.localRotation) = (index, view);
            return collider;
        })];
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

    /// <summary>Recomputes offsets, click targets and bounds; call it after changing a part.</summary>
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
            Vector3 offset = category.workshopSettings.quickBuildDetachable ? category.workshopSettings.quickBuildDetachPos * scale : default;
            if (category.partCategory == PART_CATEGORY.MAGAZINE && IsInGrip(box)) offset = new Vector3(0, -1, -0.2f) * (box.Size.Y + Clearance);
            groups[i] = (offset, default, box.Center);
        }
        SetExplosion(1);
        LiftSightOffSlide();
        bounds = gun.bounds;
        for (int i = 0; i < groups.Length; i++)
        {
            Bounds box = BoundsOf(i);
            groups[i].Apart = box.Center + (gun.partsCategories[i].activePart is null ? groups[i].Offset : default);
            bounds = bounds.Including(box).Including(new(groups[i].Apart - new Vector3(Clearance), groups[i].Apart + new Vector3(Clearance)));
            Quaternion view = colliders[i].transform.localRotation;
            colliders[i].size = Vector3.Max(box.Transform(Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(view))).Size, new(gun.bounds.Size.Z * MinTarget));
        }
        SetExplosion(shown);
    }

    /// <summary>A pistol's sight that stands on the frame or the barrel doesn't rise with the slide, and would lie inside it.</summary>
    private void LiftSightOffSlide()
    {
        int sight = gun.partsCategories.FindIndex(category => category is { partCategory: PART_CATEGORY.SIGHT, activePart: not null });
        int slide = gun.partsCategories.FindIndex(category => category.partCategory == PART_CATEGORY.SLIDE);
        if (sight < 0 || slide < 0) return;
        float lift = BoundsOf(slide).Max.Y - BoundsOf(sight).Min.Y;
        if (lift <= 0) return;
        groups[sight].Offset.Y += lift + Clearance;
        SetExplosion(1);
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
            if (gun.partsCategories[i] is { partCategory: PART_CATEGORY.SIGHT, activePart: { } sight })
                MoveCompanions(sight.model, groups[i].Offset * fraction);
            colliders[i].transform.localPosition = Vector3.Lerp(groups[i].Home, groups[i].Apart, fraction);
        }
    }

    /// <summary>A pistol's sight that bridges the slide stands on the frame, outside its group.</summary>
    private void MoveCompanions(PartModel part, Vector3 offset)
    {
        foreach (PartModel companion in part.companions)
        {
            companion.transform.localPosition = InGroup(gun, companion.transform, offset);
            MoveCompanions(companion, offset);
        }
    }

    /// <summary>Lights up the part that a click would open.</summary>
    public void Highlight(int category)
    {
        for (int i = 0; i < colliders.Count; i++) colliders[i].part.Shade(i == category ? PartShading.Highlighted : PartShading.Normal);
    }
}
