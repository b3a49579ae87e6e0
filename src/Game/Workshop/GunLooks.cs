using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Camera framing for the gun on the bench. Distances are computed from the subject's bounds; only the viewing angles are hand-tuned.</summary>
/// <param name="place">Gun-to-world matrix with the gun at rest.</param>
public sealed class GunLooks(Camera camera, Func<Matrix4x4> place)
{
    private const float OverviewShare = 0.96f, PartShare = 0.92f, InspectionShare = 1.12f;
    /// <summary>Small parts are framed with their surroundings.</summary>
    private const float LeastPart = 0.085f;
    private static readonly Vector3 Inspecting = new(10, 24, 0);

    /// <summary>Pitch of the overview, in degrees. From the side, a crossbow's limbs would be slivers.</summary>
    public static float PitchOf(GunID gun) => gun == GunID.CROSSBOW ? 30 : 0;
    public static Vector3 OverviewAngle(GunObject gun) => new(PitchOf(gun.itemID), 0, 0);

    /// <summary>Pitch and yaw of a category's close-up. Positive yaw views the gun's right side from the rear, negative from the front.</summary>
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

    /// <summary>Bounds of a category's equipped part, or of its empty mount.</summary>
    public static Bounds BoxOf(GunObject gun, GunPartCategoryData category)
    {
        Vector3? mount = gun.GetPoint(category.partCategory.ToString()) is { } socket ? gun.transform.InverseTransformPoint(socket.position) : null;
        Bounds box = category.activePart is { } part && gun.Measure(part) is { } size ? size : mount is { } empty ? new(empty, empty) : gun.bounds;
        // Iron sights span the whole gun, so frame only the rear sight.
        if (category.partCategory == PART_CATEGORY.IRON_SIGHT && mount is { } rear)
            box = new(box.Min with { Z = MathF.Max(box.Min.Z, rear.Z - LeastPart / 2) }, box.Max with { Z = MathF.Min(box.Max.Z, rear.Z + LeastPart / 2) });
        Vector3 half = Vector3.Max(box.Size, new(0, LeastPart * 0.6f, LeastPart)) / 2;
        return new(box.Center - half, box.Center + half);
    }

    /// <summary>Looks straight through a sight, close enough for its lens to appear large.</summary>
    public View ThroughSight(GunPartData sight)
    {
        const float glassShare = 0.21f, nearest = 0.11f, farthest = 0.42f;
        Matrix4x4 held = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(sight.aimDownSightGunRot)) * Matrix4x4.CreateTranslation(sight.aimDownSightGunPos);
        Matrix4x4.Invert(held, out Matrix4x4 eye);
        eye *= place();
        Vector3 forward = Vector3.TransformNormal(Vector3.UnitZ, eye), at = eye.Translation;
        float glass = sight.lensRenderer is MeshRenderer { mesh: { } mesh } ? mesh.bounds.Size.Y : 0.03f;
        float distance = Math.Clamp(glass / glassShare / (2 * MathF.Tan(camera.fieldOfView / 2 * Angles.ToRadians)), nearest, farthest);
        // The aiming pose gives the line of sight; the distance to the lens is chosen for framing.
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
