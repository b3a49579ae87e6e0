using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>From where the workshop and the simulator look at a gun that lies at the origin of their holder.</summary>
public sealed partial class GunObject
{
    /// <summary>What a camera needs to show a length of 1 across its picture with the workshop's long lens.</summary>
    private const float LensLength = 1.25f;
    private const float NearestLook = 0.3f;

    public Vector3 viewScreenCamPos, viewScreenCamRot, classicCamModePos, classicCamModeRot, inspectCamModePos, inspectCamModeRot;
    /// <summary>The middle of the simulator's orbit across and above the gun, and the camera's distance.</summary>
    public Vector2 simGunOffsetXY;
    public float simGunOffsetZ;

    // Every view is framed around the present build, so a long silencer moves the camera back.
    private void FrameViews()
    {
        (viewScreenCamPos, viewScreenCamRot) = Framed(bounds, 0, 0, 1.5f);
        (classicCamModePos, classicCamModeRot) = Framed(bounds, 0, 0, 1.7f);
        (inspectCamModePos, inspectCamModeRot) = Framed(bounds, 25, 12, 1.25f);
        (simGunOffsetXY, simGunOffsetZ) = (new(0, bounds.Center.Y), MathF.Max(bounds.Size.Z * LensLength * 1.5f, NearestLook));
        foreach (GunPartCategoryData category in partsCategories)
        {
            if (category.activePart is not { } part || Measure(part.model) is not { } size) continue;
            WorkshopGunSettingsData settings = category.workshopSettings;
            (settings.basicBuildModeCamPos, settings.basicBuildModeCamRot) = Framed(size, 18, 8, 2.2f);
        }
    }

    /// <summary>The camera's place and angles, looking at the gun's right side with its muzzle to the right.</summary>
    private static (Vector3 Position, Vector3 Degrees) Framed(Bounds what, float yaw, float pitch, float room)
    {
        var degrees = new Vector3(pitch, 270 + yaw, 0);
        float length = MathF.Max(what.Size.Z, what.Size.Y * 16 / 9) * LensLength * room;
        return (what.Center - Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(degrees)) * MathF.Max(length, NearestLook), degrees);
    }

    private Bounds? Measure(PartModel part)
    {
        Bounds? size = null;
        Matrix4x4 toGun = transform.worldToLocal;
        foreach (List<Renderer> cover in part.covers)
            foreach (Renderer renderer in cover)
            {
                if (renderer is not MeshRenderer { mesh: { } mesh }) continue;
                Bounds own = mesh.bounds.Transform(renderer.transform.localToWorld * toGun);
                size = size?.Including(own) ?? own;
            }
        return size;
    }
}
