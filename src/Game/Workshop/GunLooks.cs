using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>
/// From where the workshop looks at the gun on its bench. Every look comes from the size of what is looked at; only the sides from which kinds
/// of parts are seen best are written down.
/// </summary>
/// <param name="place">From the gun's space to the world, with the gun at rest.</param>
public sealed class GunLooks(Camera camera, Func<Matrix4x4> place)
{
    private const float OverviewShare = 0.96f, PartShare = 0.92f, InspectionShare = 1.12f;
    /// <summary>Small parts are shown with what is around them.</summary>
    private const float LeastPart = 0.085f;
    private static readonly Vector3 Inspecting = new(10, 24, 0);

    /// <summary>Degrees from above at which a whole gun is seen. From the side, a crossbow's limbs would be slivers.</summary>
    public static float PitchOf(GunID gun) => gun == GunID.CROSSBOW ? 30 : 0;
    public static Vector3 OverviewAngle(GunObject gun) => new(PitchOf(gun.itemID), 0, 0);

    /// <summary>Degrees down and around the upright: positive ones stand behind the gun's right side, negative ones before it.</summary>
    private static Vector3 SideOf(PART_CATEGORY category) => category switch
    {
        PART_CATEGORY.MUZZLE => new(7, -34, 0),
        PART_CATEGORY.BARREL or PART_CATEGORY.HANDGUARD => new(9, -16, 0),
        PART_CATEGORY.SIGHT => new(13, 32, 0),
        PART_CATEGORY.IRON_SIGHT => new(12, 52, 0),
        PART_CATEGORY.TOP_RAIL => new(20, -18, 0),
        PART_CATEGORY.BOTTOM_RAIL => new(-8, -22, 0),
        PART_CATEGORY.SIDE_RAIL => new(8, -26, 0),
        PART_CATEGORY.BUTTSTOCK or PART_CATEGORY.HAMMER => new(10, 28, 0),
        PART_CATEGORY.LIMB => new(42, -35, 0),
        PART_CATEGORY.ARROW => new(34, -10, 0),
        PART_CATEGORY.MAGAZINE => new(-3, 14, 0),
        _ => new(8, 14, 0),
    };

    public View Overview(GunObject gun, RectTransform frame) => View.Filling(frame, camera, gun.bounds, place(), OverviewAngle(gun), OverviewShare);
    public View Inspection(GunObject gun, RectTransform frame) =>
        View.Filling(frame, camera, gun.bounds, place(), Inspecting + OverviewAngle(gun), InspectionShare);

    public View Exploded(GunObject gun, ExplodedGun parts, RectTransform frame) => View.Filling(frame, camera, parts.bounds, place(), OverviewAngle(gun), 1);

    public View Carousel(GunObject gun, CarouselController carousel, RectTransform frame) =>
        View.Filling(frame, camera, carousel.bounds, carousel.transform.localToWorld, OverviewAngle(gun), 1);

    public View CloseUp(GunObject gun, GunPartCategoryData category, RectTransform frame) =>
        View.Filling(frame, camera, BoxOf(gun, category), place(), SideOf(category.partCategory), PartShare);

    /// <summary>The box around a kind of part, or around the place where it would be.</summary>
    public static Bounds BoxOf(GunObject gun, GunPartCategoryData category)
    {
        Vector3? mount = gun.GetPoint(category.partCategory.ToString()) is { } socket ? gun.transform.InverseTransformPoint(socket.position) : null;
        Bounds box = category.activePart is { } part && gun.Measure(part) is { } size ? size : mount is { } empty ? new(empty, empty) : gun.bounds;
        // Iron sights stand at both ends of the gun; the rear one is looked at, with the other behind it.
        if (category.partCategory == PART_CATEGORY.IRON_SIGHT && mount is { } rear)
            box = new(box.Min with { Z = MathF.Max(box.Min.Z, rear.Z - LeastPart / 2) }, box.Max with { Z = MathF.Min(box.Max.Z, rear.Z + LeastPart / 2) });
        Vector3 half = Vector3.Max(box.Size, new(0, LeastPart * 0.6f, LeastPart)) / 2;
        return new(box.Center - half, box.Center + half);
    }

    /// <summary>Straight through a sight, so that its glass is large in the picture.</summary>
    public View ThroughSight(GunPartData sight)
    {
        const float glassShare = 0.21f, nearest = 0.11f, farthest = 0.42f;
        Matrix4x4 held = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(sight.aimDownSightGunRot)) * Matrix4x4.CreateTranslation(sight.aimDownSightGunPos);
        Matrix4x4.Invert(held, out Matrix4x4 eye);
        eye *= place();
        Vector3 forward = Vector3.TransformNormal(Vector3.UnitZ, eye), at = eye.Translation;
        float glass = sight.lensRenderer is MeshRenderer { mesh: { } mesh } ? mesh.bounds.Size.Y : 0.03f;
        float distance = Math.Clamp(glass / glassShare / (2 * MathF.Tan(camera.fieldOfView / 2 * Angles.ToRadians)), nearest, farthest);
        // The eye of an aiming shooter tells the line; how far behind the glass the camera stands is for the picture.
        float fromEye = sight.lensRenderer is { } lens
            ? Vector3.Dot(Vector3.Transform(lens is MeshRenderer { mesh: { } glassMesh } ? glassMesh.bounds.Center : default, LensPlace(lens))
            - at, forward) : 0;
        return new(at + forward * (fromEye - distance), Angles.FromRotation(Quaternion.CreateFromRotationMatrix(eye)), distance);
    }

    private Matrix4x4 LensPlace(Renderer lens)
    {
        Transform gun = lens.GetComponentInParent<GunObject>()!.transform;
        return lens.transform.localToWorld * gun.worldToLocal * place();
    }
}
