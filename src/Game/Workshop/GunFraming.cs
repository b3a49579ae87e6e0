using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Camera framing for the gun on the bench. Distances are computed from the subject's bounds; only the viewing angles are hand-tuned.</summary>
/// <param name="gunToWorld">Gun-to-world matrix with the gun at rest.</param>
public sealed class GunFraming(Camera camera, Func<Matrix4x4> gunToWorld)
{
    private const float OverviewFill = 0.96f, PartFill = 0.92f, InspectionFill = 1.12f;
    /// <summary>Small parts are framed with their surroundings.</summary>
    private const float MinPartSize = 0.085f;
    private static readonly Vector3 InspectionAngles = new(10, 24, 0);

    /// <summary>Pitch of the overview, in degrees. From the side, a crossbow's limbs would be slivers.</summary>
    public static float PitchOf(GunID gun) => gun == GunID.CROSSBOW ? 30 : 0;
    public static Vector3 OverviewAngle(GunObject gun) => new(PitchOf(gun.itemID), 0, 0);

    /// <summary>Pitch and yaw of a category's close-up. Positive yaw views the gun's right side from the rear, negative from the front.</summary>
    private static Vector3 CloseUpAngles(PART_CATEGORY category) => category switch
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

    public CameraShot Overview(GunObject gun, RectTransform frame) => CameraShot.Fit(frame, camera, gun.bounds, gunToWorld(), OverviewAngle(gun), OverviewFill);
    public CameraShot Inspection(GunObject gun, RectTransform frame) =>
        CameraShot.Fit(frame, camera, gun.bounds, gunToWorld(), InspectionAngles + OverviewAngle(gun), InspectionFill);

    public CameraShot Exploded(GunObject gun, ExplodedGun parts, RectTransform frame) =>
        CameraShot.Fit(frame, camera, parts.bounds, gunToWorld(), OverviewAngle(gun), 1);

    /// <param name="mount">Where the carousel stands on the exploded gun, in gun space.</param>
    public CameraShot Carousel(GunObject gun, CarouselController carousel, Vector3 mount, RectTransform frame) =>
        CameraShot.Fit(frame, camera, carousel.places, Matrix4x4.CreateFromQuaternion(Angles.ToRotation(OverviewAngle(gun)))
            * Matrix4x4.CreateTranslation(Vector3.Transform(mount, gunToWorld())), OverviewAngle(gun), 1);

    public CameraShot CloseUp(GunObject gun, GunPartCategoryData category, RectTransform frame) =>
        CameraShot.Fit(frame, camera, BoundsOf(gun, category), gunToWorld(), CloseUpAngles(category.partCategory), PartFill);

    /// <summary>Bounds of a category's equipped part, or of its empty mount.</summary>
    public static Bounds BoundsOf(GunObject gun, GunPartCategoryData category)
    {
        Vector3? mount = gun.GetPoint(category.partCategory.ToString()) is { } socket ? gun.transform.InverseTransformPoint(socket.position) : null;
        Bounds box = category.activePart is { } part && gun.Measure(part) is { } size ? size : mount is { } empty ? new(empty, empty) : gun.bounds;
        // Iron sights span the whole gun, so frame only the rear sight.
        if (category.partCategory == PART_CATEGORY.IRON_SIGHT) box = new(box.Min, box.Max with { Z = MathF.Min(box.Max.Z, box.Min.Z + MinPartSize / 2) });
        Vector3 half = Vector3.Max(box.Size, new(0, MinPartSize * 0.6f, MinPartSize)) / 2;
        return new(box.Center - half, box.Center + half);
    }

    /// <summary>Looks straight through a sight, close enough for its lens to appear large.</summary>
    public CameraShot ThroughSight(GunPartData sight)
    {
        const float glassShare = 0.21f, nearest = 0.11f, farthest = 0.42f;
        Matrix4x4 held = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(sight.aimDownSightGunRot)) * Matrix4x4.CreateTranslation(sight.aimDownSightGunPos);
        Matrix4x4.Invert(held, out Matrix4x4 eye);
        eye *= gunToWorld();
        Vector3 forward = Vector3.TransformNormal(Vector3.UnitZ, eye), at = eye.Translation;
        float glass = sight.lensRenderer is MeshRenderer { mesh: { } mesh } ? mesh.bounds.Size.Y : 0.03f;
        float distance = Math.Clamp(glass / glassShare / (2 * MathF.Tan(camera.fieldOfView / 2 * Angles.ToRadians)), nearest, farthest);
        // The aiming pose gives the line of sight; the distance to the lens is chosen for framing.
        float fromEye = sight.lensRenderer is { } lens
            ? Vector3.Dot(Vector3.Transform(lens is MeshRenderer { mesh: { } glassMesh } ? glassMesh.bounds.Center : default, LensToWorld(lens))
            - at, forward) : 0;
        return new(at + forward * (fromEye - distance), Angles.FromRotation(Quaternion.CreateFromRotationMatrix(eye)), distance);
    }

    private Matrix4x4 LensToWorld(Renderer lens)
    {
        Transform gun = lens.GetComponentInParent<GunObject>()!.transform;
        return lens.transform.localToWorld * gun.worldToLocal * gunToWorld();
    }
}
