using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>The active sight, aim-down-sights poses and the scope camera.</summary>
public sealed partial class GunObject
{
    /// <summary>Content address of the scope camera.</summary>
    public const string SniperCameraAddress = "Sniper Camera";

    /// <summary>Distance from the eye to the sights, in metres.</summary>
    public float eyeRelief = 0.12f;
    public Camera? sniperCamera;

    /// <summary>Whether a sight is fitted whose glass shows a reticle.</summary>
    public bool CanCurrentSightBeCustomize() => GetCurrentActiveGunPartData(PART_CATEGORY.SIGHT)?.lensRenderer is not null;

    /// <summary>The fitted sight: the last in the gun's list that can serve as one.</summary>
    public GunPartData? GetCurrentActiveSight()
    {
        GunPartData? sight = null;
        foreach (GunPartCategoryData candidate in partsCategories)
            if (ServesAsSight(candidate) && candidate.activePart is { } part) sight = part;
        if (sight is null) Log.Info("Current equipped sight is null"); else Log.Info($"Current equipped sight : {sight.name}");
        return sight;
    }

    private static bool ServesAsSight(GunPartCategoryData category) =>
        category.partCategory is PART_CATEGORY.SLIDE or PART_CATEGORY.SIGHT or PART_CATEGORY.IRON_SIGHT
            || category is { partCategory: PART_CATEGORY.HANDGUARD, useHandguardAsSight: true };

    /// <summary>The category that holds the aiming pose used without a sight.</summary>
    public GunPartCategoryData? GetAvailableSightCategory()
    {
        if (partsCategories.Find(c => c.partCategory is PART_CATEGORY.SLIDE or PART_CATEGORY.SIGHT) is not { } found) return null;
        Log.Info($"[Sight Debug] - GetAvailableSightCategory, sight = {found.aimDownNoSightGunPos}");
        return found;
    }

    /// <summary>
    /// Computes the gun poses, in camera space, that align each sight line with the view axis. The second view uses canted iron sights, or else holds the
    /// sight further from the eye.
    /// </summary>
    private void UpdateAimPoses()
    {
        // Iron sights fold down when an optic is equipped.
        mechanism.Set(Moves.SightFold, GetCurrentActivePartIndex(PART_CATEGORY.SIGHT) >= 0 ? 1 : 0);
        ShowReticle();
        if (GetPoint("aim") is not { } line) return;
        Transform? irons = GetCurrentActiveGunPartData(PART_CATEGORY.IRON_SIGHT)?.model.Socket("aim")?.transform;
        bool hasCantedSights = irons is not null && MathF.Abs(Vector3.Dot(transform.InverseTransformDirection(irons.up), Vector3.UnitX)) > 0.1f;
        foreach (GunPartCategoryData category in partsCategories)
        {
            if (!ServesAsSight(category)) continue;
            (category.aimDownNoSightGunPos, category.aimDownNoSightGunRot) = AimPose(line, eyeRelief);
            (category.aimDownNoSight2GunPos, category.aimDownNoSight2GunRot) = AimPose(line, eyeRelief + SecondViewRelief);
            if (category.activePart is not { } part) continue;
            Transform own = part.model.Socket("aim")?.transform ?? line;
            float relief = EyeReliefOf(part, own);
            // Unless it is held close for a scope, a pistol is at arm's length already.
            float further = hold == GunHold.Pistol && !part.customCamLens ? -SecondViewRelief : SecondViewRelief;
            (part.aimDownSightGunPos, part.aimDownSightGunRot) = AimPose(own, relief);
            (part.aimDownSightSpecialGunPos, _) = AimPose(own, part.movesForCloserLook ? MagnifierRelief : relief * 0.8f);
            (part.aimDownSight2GunPos, part.aimDownSight2GunRot) = hasCantedSights ? AimPose(irons!, PeepRelief) : AimPose(own, relief + further);
        }
    }

    private const float SecondViewRelief = 0.12f, ScopeRelief = 0.064f, PeepRelief = 0.1f, EyeBehindHand = 0.08f, ArmsLength = 0.42f;
    /// <summary>The camera sits inside a magnifier, past its glass, so that the window of the sight ahead fills the view.</summary>
    private const float MagnifierRelief = -0.046f;
    /// <summary>Sights low on a wide receiver: the eye stays further back, or the receiver hides what is beside the target.</summary>
    private const float EyeBehindTubeGun = 0.2f;

    /// <summary>Short for a scope or an aperture sight. With open sights far forward, long enough to keep the eye behind the grip.</summary>
    private float EyeReliefOf(GunPartData part, Transform line)
    {
        if (part.customCamLens) return ScopeRelief;
        if (part.model.Socket("peep") is not null) return PeepRelief;
        // Without a stock even a carbine is held at arm's length.
        if (hold == GunHold.Pistol) return MathF.Max(eyeRelief, ArmsLength);
        if (hold != GunHold.Shouldered || part.lensRenderer is not null || GetPoint("hand") is not { } hand) return eyeRelief;
        float behind = GunTraits.Of(itemID).LoadsSingleRounds ? EyeBehindTubeGun : EyeBehindHand;
        return MathF.Max(eyeRelief, transform.InverseTransformPoint(line.position).Z - transform.InverseTransformPoint(hand.position).Z + behind);
    }

    private (Vector3 Position, Vector3 Degrees) AimPose(Transform line, float relief)
    {
        Quaternion rotation = Quaternion.Normalize(Quaternion.Conjugate(line.rotation) * transform.rotation);
        Vector3 eye = transform.InverseTransformPoint(line.position);
        return (new Vector3(0, 0, relief) - Vector3.Transform(eye, rotation), Angles.FromRotation(rotation));
    }

    public void ToggleActiveSightLensCover(bool state)
    {
        foreach (GunPartCategoryData category in partsCategories)
            if (category.partCategory == PART_CATEGORY.SIGHT) category.activePart?.camLensCover?.SetActive(state);
    }

    public void ToggleCurrentActiveSightLensCover(GunPartData part, bool state)
    {
        if (!part.customCamLens) return;
        if (state) part.customCamLensObj?.SetActive(true);
        part.camLensCover?.SetActive(state);
    }

    public void ToggleCustomCamLens(bool state)
    {
        foreach (GunPartData part in GetGunPartCategoryData(PART_CATEGORY.SIGHT)?.gunParts ?? [])
            if (part.customCamLens) part.customCamLensObj?.SetActive(state);
    }

    /// <summary>Attaches the scope camera to a sight and shows its render texture on the lens.</summary>
    public void SetSniperCam(GunPartData part)
    {
        if (part.scopeCameraTransformSetup is not { } mount) return;
        if (!sniperCamera.IsAlive()) sniperCamera = Assets.Instantiate(SniperCameraAddress, mount).GetComponent<Camera>()!;
        sniperCamera.transform.SetParent(mount, keepWorldPose: false);
        sniperCamera.transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        sniperCamera.fieldOfView = part.scopeCameraFOV;
        if (Camera.main is { } eye) MatchScopeCamera(eye);
        Util.ChangeTexture(part.lensRenderer, Material.BaseMap, sniperCamera.targetTexture);
    }

    /// <summary>Copies a camera's sky, fog and colour grading to the scope camera.</summary>
    public void MatchScopeCamera(Camera eye)
    {
        if (!sniperCamera.IsAlive()) return;
        (sniperCamera.background, sniperCamera.clear) = (eye.background, eye.clear == ClearMode.Sky ? ClearMode.Sky : ClearMode.Color);
        (sniperCamera.fogColor, sniperCamera.fogDistance, sniperCamera.farClip) = (eye.fogColor, eye.fogDistance, eye.farClip);
        (sniperCamera.exposure, sniperCamera.saturation) = (eye.exposure, eye.saturation);
    }

    public void SetSniperCamFOV(float fov) { if (sniperCamera.IsAlive()) sniperCamera.fieldOfView = fov; }
}
