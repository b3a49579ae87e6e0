/*
 * Decides where the bench camera stands and moves it there. Wheel, pinch, clicks, buttons and the
 * inspect toggle change cameraMode or zoom; MoveCamera then takes the shot that CurrentShot picks
 * for the page and mode, applies the zoom, sets the turntable's pivot and starts the tweens.
 * BindViews connects the input and has to run first. Without a gun on the bench MoveCamera does
 * nothing.
 */
using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The bench camera's modes.</summary>
public enum BenchCameraMode { Overview, CloseUp, Inspection }

/// <summary>The bench camera: modes, zoom and gun rotation.</summary>
public sealed partial class WorkshopManager
{
    private const float PageSeconds = 0.3f, ArrivalSeconds = 0.8f, ArrivalDelay = 0.35f, ArrivalZoom = 0.72f;
    private const float viewGunCamTiming = 0.5f, changeCategoryCamTiming = 0.4f, changePartCamTiming = 0.3f, customizeReticleCamTiming = 0.5f;
    private const float ZoomPerNotch = 1.14f, MinZoom = 0.85f, MaxZoom = 2.6f, WheelSeconds = 0.15f;

    public Camera activeGunCam = null!;
    public GunTurntable activeGunHolder = null!;
    public SwipeDetector swipeDetector = null!;
    /// <summary>The screen area left for the gun on each page and in inspect mode.</summary>
    public RectTransform buildGunFrame = null!, finishGunFrame = null!, quickBuildFrame = null!, carouselFrame = null!, inspectGunFrame = null!;
    public Button zoomInButton = null!, zoomOutButton = null!;
    public Toggle inspectModeToggle = null!;
    /// <summary>
    /// The rest pose is passed as a function, so it can be read when a shot is worked out instead
    /// of being fixed at creation.
    /// </summary>
    [field: NotCloned] private GunFraming framing => field ??= new(activeGunCam, () => activeGunHolder.restToWorld);
    private BenchCameraMode cameraMode;
    /// <summary>Mouse wheel zoom factor.</summary>
    private float zoom = 1;

    public bool classicCamMode => cameraMode != BenchCameraMode.CloseUp;
    public bool inspectMode => cameraMode == BenchCameraMode.Inspection;
    public bool safeToClick => activeGunHolder.safeToClick;

    private void BindViews()
    {
        activeGunHolder.swipe = swipeDetector;
        swipeDetector.Initialize(InspectModePinch);
        swipeDetector.Wheeled += OnWheel;
        swipeDetector.Released += OnClick;
        zoomInButton.onClick.AddListener(ToggleClassicCamMode);
        zoomOutButton.onClick.AddListener(ToggleClassicCamMode);
        inspectModeToggle.onValueChanged.AddListener(_ => ToggleInspectMode());
    }

    /// <summary>
    /// Steps through an open carousel, and otherwise zooms except on the reticle page. Notches
    /// multiply: two from a zoom of 1 give 1.14 × 1.14, about 1.3, and two back return to 1.
    /// </summary>
    private void OnWheel(float notches)
    {
        if (carouselController.isOpen) { if (notches > 0) carouselController.Back(); else carouselController.Next(); }
        else if (!reticleChanging) SetZoom(zoom * MathF.Pow(ZoomPerNotch, notches), WheelSeconds);
    }

    private void OnClick(bool twice)
    {
        // Quick build comes first, so there a double click is handled like a single one.
        if (quickBuildMode) CheckForQuickBuildModeClick(swipeDetector.firstFingerEndPos);
        else if (twice) CheckForBasicBuildClick();
        else CheckForCamoColorCopyPasteClick();
    }

    /// <summary>Toggles between the overview and the selected part's close-up.</summary>
    public void ToggleClassicCamMode() => SetCameraMode(classicCamMode ? BenchCameraMode.CloseUp : BenchCameraMode.Overview);
    /// <summary>
    /// The "or" belongs to the pattern, so the inspect check holds for both pages.
    /// </summary>
    public void InspectModePinch() { if (!inspectMode && page is BenchPage.Parts or BenchPage.Finishes) ToggleClassicCamMode(); }
    public void ToggleInspectMode() => SetCameraMode(inspectModeToggle.isOn ? BenchCameraMode.Inspection : BenchCameraMode.Overview);

    private void SetCameraMode(BenchCameraMode wanted)
    {
        // Asking for the current mode again also keeps the zoom, which a real change sets back to
        // 1.
        if (cameraMode == wanted) return;
        if (wanted == BenchCameraMode.Overview) Sounds.PlayZoomOut(); else Sounds.PlayZoomIn();
        (cameraMode, zoom) = (wanted, 1);
        activeGunHolder.UpdateActiveGunHolderPosAndRot(PageSeconds);
        // Updates the inspect toggle without notifying it, so this doesn't lead back into
        // ToggleInspectMode.
        RefreshPage();
        // The mode has already changed here: entering inspection takes 0.3 seconds, the other
        // changes 0.4.
        MoveCamera(inspectMode ? PageSeconds : changeCategoryCamTiming);
    }

    /// <summary>A double click resets rotation and zoom, except in a close-up.</summary>
    public void CheckForBasicBuildClick()
    {
        if (!safeToClick || !classicCamMode || page is not (BenchPage.Parts or BenchPage.Finishes)) return;
        activeGunHolder.UpdateActiveGunHolderPosAndRot();
        SetZoom(1, viewGunCamTiming);
    }

    private void SetZoom(float times, float seconds)
    {
        // The limited value is stored, so notches beyond a limit don't add up: 2.5 × 1.14 = 2.85
        // is kept as 2.6, and the next notch back takes effect at once.
        zoom = Math.Clamp(times, MinZoom, MaxZoom);
        MoveCamera(seconds);
    }

    private CameraShot CurrentShot(GunObject gun)
    {
        RectTransform frame = camoChanging ? finishGunFrame : inspectMode ? inspectGunFrame : buildGunFrame;
        // The order of these checks decides. The reticle page without a fitted sight falls through
        // to the later cases, and an open category wins over the exploded gun.
        if (reticleChanging && gun.GetCurrentActiveGunPartData(PART_CATEGORY.SIGHT) is { } sight) return framing.ThroughSight(sight);
        if (categoryOpen) return framing.Carousel(gun, carouselController, exploded!.PositionOf(quickBuildModeLastIndex), carouselFrame);
        if (quickBuildMode) return framing.Exploded(gun, exploded!, quickBuildFrame);
        return cameraMode switch
        {
            BenchCameraMode.CloseUp => framing.CloseUp(gun, activeCategory, frame),
            BenchCameraMode.Inspection => framing.Inspection(gun, frame),
            _ => framing.Overview(gun, frame),
        };
    }

    /// <summary>Moves the camera to the shot for the current page and mode, and pivots the gun about the framed subject.</summary>
    private void MoveCamera(float seconds)
    {
        if (activeGun is not { } gun) return;
        CameraShot view = CurrentShot(gun).Zoomed(zoom);
        // classicCamMode is true in inspection too, so only a close-up pivots about the selected
        // category.
        activeGunHolder.SetBasicBuildCurrentCustomPivot(classicCamMode ? gun.bounds.Center : GunFraming.BoundsOf(gun, activeCategory).Center);
        UpdateWorkshopCam(view.Position, view.Degrees, seconds);
    }

    /// <summary>Replaces any running camera tween.</summary>
    public void UpdateWorkshopCam(Vector3 _toPoint, Vector3 _toRot, float seconds)
    {
        // Both tweens share their time and ease, so that position and rotation stay in step on the
        // way.
        activeGunCam.transform.TweenLocalPosition(_toPoint, seconds).SetEase(Ease.InOutQuad);
        activeGunCam.transform.TweenLocalRotation(Angles.ToRotation(_toRot), seconds).SetEase(Ease.InOutQuad);
    }

    /// <summary>Dollies in as the screen fades in.</summary>
    private void ArriveAtGun()
    {
        activeGunHolder.UpdateActiveGunHolderPosAndRot(0);
        RefreshPage();
        // The zoom field isn't applied here; ClearBench and SaveToRack both set it to 1.
        CameraShot view = CurrentShot(activeGun!), start = view.Zoomed(ArrivalZoom);
        activeGunCam.transform.SetLocalPose(start.Position, Angles.ToRotation(start.Degrees));
        activeGunHolder.SetBasicBuildCurrentCustomPivot(activeGun!.bounds.Center);
        // The camera waits at the start pose first, so it arrives after 0.35 + 0.8 = 1.15 seconds.
        activeGunCam.transform.TweenLocalPosition(view.Position, ArrivalSeconds).SetDelay(ArrivalDelay).SetEase(Ease.OutCubic);
    }

    private void OnWindowResized()
    {
        if (!basicBuildMode) return;
        // The frames depend on the window's size, so the shot is worked out again and taken
        // without a visible move.
        MoveCamera(0);
        UpdateGunCategoryWheelUI();
    }

    // The game doesn't call this: a double click goes to CheckForBasicBuildClick.
    public void OnDoubleClick() { if (classicCamMode) activeGunHolder.UpdateActiveGunHolderPosAndRot(PageSeconds); }
}
