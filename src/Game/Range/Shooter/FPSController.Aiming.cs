/*
 * Moves the equipped gun between the hip and its two aiming poses and changes the view to match.
 * SetUpSight has to run for a gun before it is aimed: it reads the gun's sight, clears the aim
 * state and puts gun and camera at the hip. The aim buttons then pass through MayAim and start or
 * end a mode, which tweens fpsGunHolder and, for the primary mode, the main camera's field of
 * view. ShowAim copies the flags isZooming, isZooming2 and specialZoom to the HUD, so they must be
 * set before it is called.
 */
using System.Numerics;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Game;

// Aiming down the primary and secondary sights, magnifiers and scope zoom.
public sealed partial class FPSController
{
    private const float defaultZoomSensitivity = 0.75f, scopeZoomSensitivity = 0.5f;
    /// <summary>A special sight's magnification, and the time to flip its magnifier.</summary>
    private const float MagnifierPower = 3, MagnifierSeconds = 0.25f;

    /// <summary>The field of view at the hip, and when aiming without a sight that sets its own.</summary>
    public FieldOfViewSettings defaultFOVSettings = new(80, 0.25f, Curve.Linear()), defaultZoomSettings = new(60, 0.25f, Curve.Linear());
    /// <summary>Aiming down the primary sight, or over the top of a gun without one.</summary>
    public bool isZooming { get; private set; }
    public bool isZooming2 { get; private set; }
    /// <summary>
    /// Stays set when aiming ends, so the next primary aim opens magnified again. DoZoom flips it
    /// and SetUpSight clears it.
    /// </summary>
    private bool specialZoom;
    [NotCloned] private GunPartData? currentSight;
    private FieldOfViewSettings zoomSettings = null!;
    private float currentSightZoomMultiplier = 1;
    /// <summary>The zoom slider's value, and the field of view in degrees from which it is taken off.</summary>
    private float sightFOVSliderValue, sightStartingFOV;
    [NotCloned] private Tween? gunAimDownSightHingeTween, gunAimDownRotateSightTween, gunAimDownSightFOVTween;

    private bool HasSlider => currentSight is { extraInteraction: true, extraInteractionType: SightExtraInteractionType.ZOOM_SLIDER };

    private void SetUpSight(GunObject gun)
    {
        // A tween still running for the last gun would go on moving the holder and the field of
        // view after the resets below.
        foreach (Tween? running in (Tween?[])[gunAimDownSightHingeTween, gunAimDownRotateSightTween, gunAimDownSightFOVTween]) running?.Kill();
        currentSight = gun.GetCurrentActiveSight();
        Log.Info(currentSight is null ? "currentSight is null" : "currentSight is not null");
        currentSightZoomMultiplier = currentSight?.customizeType == ReticleType.SCOPED_STYLE ? scopeZoomSensitivity : defaultZoomSensitivity;
        UpdateZoomSettings(currentSight);
        gun.ToggleCustomCamLens(false);
        (isZooming, isZooming2, specialZoom) = (false, false, false);
        SetCameraViewport(fpsMainCam); // the last gun's scope camera is gone
        if (currentSight is { } sight) Prepare(gun, sight);
        (fpsGunHolder.localPosition, fpsGunHolder.localRotation) = (gun.fpsGunHingePos, Quaternion.Identity);
        fpsMainCam.fieldOfView = defaultFOVSettings.GetValue();
        ShowAim();
    }

    private void UpdateZoomSettings(GunPartData? _sightPartData) =>
        zoomSettings = _sightPartData is { customZoomSettings: true } ? _sightPartData.sightZoomSettings : defaultZoomSettings;

    /// <summary>
    /// Puts the sight's parts in the state that matches an unmagnified hip pose. HasSlider reads
    /// currentSight, not the parameter, so the field must be assigned before this call.
    /// </summary>
    private void Prepare(GunObject gun, GunPartData sight)
    {
        if (sight.movesForCloserLook) gun.mechanism.Set(Moves.Magnifier, 0);
        if (sight.customCamLens)
        {
            gun.ToggleCurrentActiveSightLensCover(sight, true);
            gun.SetSniperCam(sight);
            // The scope camera costs a second view, so it renders only while aiming.
            gun.sniperCamera!.enabled = false;
        }
        // The starting angle is one degree above the scope's own because the slider starts at 1:
        // with a scopeCameraFOV of 20 it is 21, so step 1 gives 21 - 1 = 20 degrees and step 4
        // gives 17.
        if (HasSlider)
        {
            (zoomSlider.minValue, zoomSlider.maxValue, zoomSlider.step) = (1, sight.zoomSliderMaxVal, 1);
            // Raises no event, so OnZoomSlid neither ticks nor changes the camera; the value it
            // compares with is set by hand next.
            zoomSlider.SetValueWithoutNotify(1);
            (sightFOVSliderValue, sightStartingFOV) = (1, sight.scopeCameraFOV + 1);
            zoomSliderMaxValText.text = $"{sight.zoomSliderMaxVal:0}x";
        }
        if (sight is { extraInteraction: true, extraInteractionType: SightExtraInteractionType.FLASHLIGHT }) sight.flashlightObj?.ToggleAccessory(true);
        if (sight is { extraInteraction: true, extraInteractionType: SightExtraInteractionType.LASER }) sight.laserObj?.ToggleAccessory(true);
    }

    public void OnADSButton()
    {
        if (!MayAim(controls.canADS1)) return;
        if (isZooming2) ZoomOut2();
        if (isZooming) ZoomOut(); else ZoomIn();
    }

    public void OnADS2Button()
    {
        if (!MayAim(controls.canADS2)) return;
        if (isZooming) ZoomOut();
        if (isZooming2) ZoomOut2(); else ZoomInAds2();
    }

    /// <summary>
    /// Guards leaving an aim as well as entering one, since both buttons ask before they toggle.
    /// While isReloading is set, just a gun that loads single rounds may pass. With a round in it
    /// the reload is cut short; with none, loading goes on during the aim.
    /// </summary>
    private bool MayAim(bool allowed)
    {
        if (!equippedGun.IsAlive() || traits.IsThrown || isInspecting || !allowed) return false;
        if (!isReloading) return true;
        if (!traits.LoadsSingleRounds) return false;
        if (currentBulletCount > 0) equippedGun.gunAnim.SetTrigger("SkipReload");
        return true;
    }

    /// <summary>
    /// Leaves a gun at the hip alone. The flag checks matter because Inspect calls this before it
    /// knows that there is a gun, and both ZoomOut methods need one.
    /// </summary>
    private void StopAiming()
    {
        if (isZooming) ZoomOut();
        if (isZooming2) ZoomOut2();
    }

    private void ZoomIn()
    {
        isZooming = true;
        GunObject gun = equippedGun!;
        if (currentSight is { } sight)
        {
            Log.Info($"[Sight Debug] - sight is not null, sight = {sight.name}");
            OpenLens(gun, sight, true);
            if (sight.customCamLens && gun.sniperCamera.IsAlive()) SetCameraViewport(gun.sniperCamera); // shots follow the scope's camera
            DoGunADSHingeTween(specialZoom ? sight.aimDownSightSpecialGunPos : sight.aimDownSightGunPos, sight.aimDownSightGunRot);
        }
        else
        {
            Log.Info("[Sight Debug] - sight is null, getting available sight cat");
            // A gun without a sight takes its pose from the sight category. If it has none either,
            // the gun stays put and the field of view still changes.
            if (gun.GetAvailableSightCategory() is { } top) DoGunADSHingeTween(top.aimDownNoSightGunPos, top.aimDownNoSightGunRot);
        }
        DoGunADSFOVTween(AimFov);
        ShowAim();
    }

    private void ZoomOut()
    {
        isZooming = false;
        SetCameraViewport(fpsMainCam);
        if (currentSight is { } sight) OpenLens(equippedGun!, sight, false);
        DoGunADSHingeTween(equippedGun!.fpsGunHingePos, equippedGun.fpsGunHingeRot);
        DoGunADSFOVTween(defaultFOVSettings);
        ShowAim();
    }

    /// <summary>
    /// Changes the pose and the lens but, unlike ZoomIn, neither the main camera's field of view
    /// nor the viewport camera, so ZoomOut2 has neither to restore.
    /// </summary>
    private void ZoomInAds2()
    {
        isZooming2 = true;
        if (currentSight is { } sight)
        {
            OpenLens(equippedGun!, sight, true);
            DoGunADSHingeTween(sight.aimDownSight2GunPos, sight.aimDownSight2GunRot);
        }
        else if (equippedGun!.GetAvailableSightCategory() is { } top) DoGunADSHingeTween(top.aimDownNoSight2GunPos, top.aimDownNoSight2GunRot);
        ShowAim();
    }

    private void ZoomOut2()
    {
        isZooming2 = false;
        if (currentSight is { } sight) OpenLens(equippedGun!, sight, false);
        DoGunADSHingeTween(equippedGun!.fpsGunHingePos, equippedGun.fpsGunHingeRot);
        ShowAim();
    }

    /// <summary>Uncovers a scope's lens, which shows the image of the scope's camera, or covers it again.</summary>
    private void OpenLens(GunObject gun, GunPartData sight, bool open)
    {
        if (!sight.customCamLens || !gun.sniperCamera.IsAlive()) return;
        gun.MatchScopeCamera(fpsMainCam);
        gun.sniperCamera.enabled = open;
        sight.customCamLensObj?.SetActive(true);
        sight.camLensCover?.SetActive(!open);
    }

    /// <summary>
    /// Magnifying divides the tangent of half the angle, not the angle itself. For 60 degrees, tan
    /// 30 = 0.577, a third of that is 0.192, and twice its arctangent is about 21.8 degrees, not
    /// 20.
    /// </summary>
    private FieldOfViewSettings AimFov => !specialZoom ? zoomSettings
        : new(2 * MathF.Atan(MathF.Tan(zoomSettings.GetValue() * Angles.ToRadians / 2) / MagnifierPower) * Angles.ToDegrees, zoomSettings.GetDuration());

    /// <summary>Tweens the gun to a camera-space position and rotation.</summary>
    private void DoGunADSHingeTween(Vector3 to, Vector3 rotation)
    {
        GunObject gun = equippedGun!;
        gunAimDownSightHingeTween = fpsGunHolder.TweenLocalPosition(to, Tweens.SecondsFor(fpsGunHolder.localPosition, to, gun.gunADSSpeed));
        DoGunAdsRotateTween(rotation);
    }

    private void DoGunAdsRotateTween(Vector3 _targetRot)
    {
        GunObject gun = equippedGun!;
        // The holder turns relative to the gun's hip rotation, so that is taken out of the target.
        // A target equal to the hip rotation gives identity, the value SetUpSight starts from;
        // about a single axis, 10 degrees at the hip and a target of 4 give -6.
        Quaternion holder = Quaternion.Normalize(Angles.ToRotation(_targetRot) * Quaternion.Conjugate(Angles.ToRotation(gun.fpsGunHingeRot)));
        gunAimDownRotateSightTween = fpsGunHolder.TweenLocalRotation(holder, gun.gunADSRotateSpeed);
    }

    private void DoGunADSFOVTween(FieldOfViewSettings settings)
    {
        // Aiming in and out quickly would otherwise leave two tweens writing to the same field of
        // view.
        gunAimDownSightFOVTween?.Kill();
        gunAimDownSightFOVTween = Tweens.To(() => fpsMainCam.fieldOfView, value => fpsMainCam.fieldOfView = value,
            settings.CalculateFieldOfView(fpsMainCam.fieldOfView), settings.GetDuration(), fpsMainCam, "opening");
    }

    /// <summary>Updates the HUD, camera shake and hands for the aim state.</summary>
    private void ShowAim()
    {
        bool aims = isZooming || isZooming2;
        if (hands is not null) hands.aims = aims;
        camShaker.Strength = aims ? adsCamShakeStrength : hipFireCamShakeStrength;
        aimDownSightButton1.highlighted = isZooming;
        aimDownSightButton2.highlighted = isZooming2;
        ToggleCrosshair(!aims);
        zoom3xButton.highlighted = specialZoom;
        // Magnification belongs to the primary aim. HasSlider decides which of the two buttons a
        // special sight gets, and an open slider closes on each change of aim.
        bool special = isZooming && currentSight is { isSpecialSight: true };
        zoom3xButton.sceneObject.SetActive(special && !HasSlider);
        openZoomSliderButton.sceneObject.SetActive(special && HasSlider);
        ShowSlider(false);
    }

    /// <summary>Toggles a special sight's magnification.</summary>
    private void DoZoom()
    {
        if (!isZooming || currentSight is not { } sight) return;
        specialZoom = !specialZoom;
        zoom3xButton.highlighted = specialZoom;
        if (sight.movesForCloserLook) HandleSpecialZoomInteraction(equippedGun!.mechanism, specialZoom ? 1 : 0);
        DoGunADSFOVTween(AimFov);
        DoGunADSHingeTween(specialZoom ? sight.aimDownSightSpecialGunPos : sight.aimDownSightGunPos, sight.aimDownSightGunRot);
    }

    private static void HandleSpecialZoomInteraction(GunMechanism mechanism, float to)
    {
        AudioManager.instance.PlayScope();
        // Starts from the magnifier's present share, so a toggle halfway through turns back from
        // there without a jump.
        Tweens.Value(mechanism.Get(Moves.Magnifier), to, MagnifierSeconds, share => mechanism.Set(Moves.Magnifier, share), mechanism, "magnifier");
    }

    private void ShowSlider(bool shown) => zoomSlider.transform.parent!.sceneObject.SetActive(shown);

    private void ToggleSlider(bool open)
    {
        // Just opening needs permission, so an open slider can still be closed after zooming is
        // disallowed.
        if (open && !controls.canZoom) return;
        AudioManager.instance.PlayScope();
        openZoomSliderButton.sceneObject.SetActive(!open);
        ShowSlider(open);
    }

    private void OnZoomSlid(float value)
    {
        if (MathF.Abs(value - sightFOVSliderValue) < 1) return;
        AudioManager.instance.PlayTick();
        sightFOVSliderValue = value;
        SetFOVSniperCamera(value);
    }

    /// <param name="_value">The slider's value: each step takes a degree off the scope's view.</param>
    private void SetFOVSniperCamera(float _value) { if (equippedGun.IsAlive()) equippedGun.SetSniperCamFOV(sightStartingFOV - _value); }

    /// <summary>Mouse wheel: steps the scope's zoom or toggles the magnifier.</summary>
    public void ScrollZoom(float notches)
    {
        if (!isZooming || notches == 0 || !controls.canZoom) return;
        // Moves one step however many notches came in; the change reaches OnZoomSlid through its
        // listener. A magnifier follows the direction instead: up switches it on, down off, and a
        // turn toward the state it already has does nothing.
        if (HasSlider) zoomSlider.value += MathF.Sign(notches);
        else if (currentSight is { isSpecialSight: true } && notches > 0 != specialZoom) DoZoom();
    }
}
