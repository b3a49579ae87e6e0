/*
 * Chooses the bench camera's shot and moves the camera there. Wheel, click, pinch, the zoom
 * buttons and the inspect toggle change look or nearer, then MoveCamera gets the shot from
 * CurrentView, applies the zoom and starts the tween. look holds the mode, and classicCamMode and
 * inspectMode are derived from it. ArriveAtGun handles the opening dolly instead of MoveCamera,
 * and FollowWindow frames the gun again with a move of zero seconds.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The bench camera's modes.</summary>
public enum BenchLook { Overview, CloseUp, Inspection }

/// <summary>The bench camera: modes, zoom and gun rotation.</summary>
public sealed partial class WorkshopManager
{
    private const float PageSeconds = 0.3f, ArrivalSeconds = 0.8f, ArrivalDelay = 0.35f, ArrivalFrom = 0.72f;
    private const float viewGunCamTiming = 0.5f, changeCategoryCamTiming = 0.4f, changePartCamTiming = 0.3f, customizeReticleCamTiming = 0.5f;
    private const float NotchCloser = 1.14f, Farthest = 0.85f, Nearest = 2.6f, WheelSeconds = 0.15f;

    public Camera activeGunCam = null!;
    public GunTurntable activeGunHolder = null!;
    public SwipeDetector swipeDetector = null!;
    /// <summary>The screen area left for the gun on each page and in inspect mode.</summary>
    public RectTransform buildGunFrame = null!, finishGunFrame = null!, quickBuildFrame = null!, inspectGunFrame = null!;
    public Button zoomInButton = null!, zoomOutButton = null!;
    public Toggle inspectModeToggle = null!;
    /// <summary>
    /// Made on first use, when activeGunCam has been assigned. The rest place is passed as a
    /// function, so it is read when needed and not fixed at creation.
    /// </summary>
    [field: NotCloned] private GunLooks looks => field ??= new(activeGunCam, () => activeGunHolder.restPlace);
    private BenchLook look;
    /// <summary>Mouse wheel zoom factor.</summary>
    private float nearer = 1;

    /// <summary>
    /// Also true during inspection, since it excludes only the close-up. ToggleClassicCamMode
    /// therefore goes from inspection to the close-up.
    /// </summary>
    public bool classicCamMode => look != BenchLook.CloseUp;
    public bool inspectMode => look == BenchLook.Inspection;
    public bool safeToClick => activeGunHolder.safeToClick;

    private void BindViews()
    {
        activeGunHolder.hand = swipeDetector;
        swipeDetector.Initialize(InspectModePinch);
        swipeDetector.Wheeled += OnWheel;
        swipeDetector.Released += OnClick;
        zoomInButton.onClick.AddListener(ToggleClassicCamMode);
        zoomOutButton.onClick.AddListener(ToggleClassicCamMode);
        inspectModeToggle.onValueChanged.AddListener(_ => ToggleInspectMode());
    }

    /// <summary>
    /// An open carousel takes the wheel and turns one step per event, however many notches.
    /// Otherwise each notch multiplies the zoom by 1.14: from 1, seven notches give about 2.50, and
    /// the eighth would give 2.85 but stops at 2.6. On the reticle page the wheel does nothing.
    /// </summary>
    private void OnWheel(float notches)
    {
        if (carouselController.isOpen) carouselController.Turn(-Math.Sign(notches));
        else if (!reticleChanging) Approach(nearer * MathF.Pow(NotchCloser, notches), WheelSeconds);
    }

    /// <summary>
    /// In quick build a double click does both: it is handled as a click at the finger's end
    /// position, and it resets the view.
    /// </summary>
    private void OnClick(bool twice)
    {
        if (quickBuildMode) CheckForQuickBuildModeClick(swipeDetector.firstFingerEndPos);
        if (twice && !carouselController.isOpen) CheckForBasicBuildClick();
    }

    /// <summary>Toggles between the overview and the selected part's close-up.</summary>
    public void ToggleClassicCamMode() => ChangeLook(classicCamMode ? BenchLook.CloseUp : BenchLook.Overview);
    public void InspectModePinch() { if (!inspectMode && page is BenchPage.Parts or BenchPage.Finishes) ToggleClassicCamMode(); }
    public void ToggleInspectMode() => ChangeLook(inspectModeToggle.isOn ? BenchLook.Inspection : BenchLook.Overview);

    /// <summary>
    /// Asking for the current mode again changes nothing and plays no sound. A real change sets the
    /// zoom back to 1, so that the old mode's zoom isn't carried into the new shot.
    /// </summary>
    private void ChangeLook(BenchLook wanted)
    {
        if (look == wanted) return;
        if (wanted == BenchLook.Overview) Sounds.PlayZoomOut(); else Sounds.PlayZoomIn();
        (look, nearer) = (wanted, 1);
        activeGunHolder.Rest();
        Arrange();
        MoveCamera(changeCategoryCamTiming);
    }

    /// <summary>A double click resets rotation and zoom.</summary>
    public void CheckForBasicBuildClick()
    {
        if (!safeToClick || page is BenchPage.Reticles) return;
        activeGunHolder.Rest();
        Approach(1, viewGunCamTiming);
    }

    private void Approach(float times, float seconds)
    {
        nearer = Math.Clamp(times, Farthest, Nearest);
        MoveCamera(seconds);
    }

    private View CurrentView(GunObject gun)
    {
        RectTransform frame = camoChanging ? finishGunFrame : inspectMode ? inspectGunFrame : buildGunFrame;
        // The order of these checks is the priority: reticle page, open carousel, quick build, and
        // only then look. On the reticle page without a fitted sight, the later cases apply.
        if (reticleChanging && gun.GetCurrentActiveGunPartData(PART_CATEGORY.SIGHT) is { } sight) return looks.ThroughSight(sight);
        if (carouselController.isOpen) return looks.Carousel(gun, carouselController, quickBuildFrame);
        // Needs exploded to be set for as long as quickBuildMode is on.
        if (quickBuildMode) return looks.Exploded(gun, exploded!, quickBuildFrame);
        return look switch
        {
            BenchLook.CloseUp => looks.CloseUp(gun, activeCategory, frame),
            BenchLook.Inspection => looks.Inspection(gun, frame),
            _ => looks.Overview(gun, frame),
        };
    }

    /// <summary>Moves the camera to the shot for the current page and mode, and pivots the gun about the framed subject.</summary>
    private void MoveCamera(float seconds)
    {
        if (activeGun is not { } gun) return;
        View view = CurrentView(gun).From(nearer);
        // The close-up pivots about the box of the active category, the other modes about the
        // whole gun. Turning the gun would otherwise swing the framed part out of the shot.
        activeGunHolder.SetBasicBuildCurrentCustomPivot(classicCamMode ? gun.bounds.Center : GunLooks.BoxOf(gun, activeCategory).Center);
        UpdateWorkshopCam(view.Position, view.Degrees, seconds);
    }

    /// <summary>Replaces any running camera tween.</summary>
    public void UpdateWorkshopCam(Vector3 _toPoint, Vector3 _toRot, float seconds)
    {
        // Both tweens share duration and easing, so position and rotation arrive together.
        activeGunCam.transform.TweenLocalPosition(_toPoint, seconds).SetEase(Ease.InOutQuad);
        activeGunCam.transform.TweenLocalRotation(Angles.ToRotation(_toRot), seconds).SetEase(Ease.InOutQuad);
    }

    /// <summary>Dollies in as the screen fades in.</summary>
    private void ArriveAtGun()
    {
        // Rest and Arrange come before CurrentView, so that the shot is worked out for the settled
        // bench. activeGun must be set by now.
        activeGunHolder.Rest(0);
        Arrange();
        View view = CurrentView(activeGun!), far = view.From(ArrivalFrom);
        // The rotation is set outright and only the position is tweened, which makes the move a
        // straight dolly. It starts at 0.72, farther out than the wheel can go.
        activeGunCam.transform.SetLocalPose(far.Position, Angles.ToRotation(far.Degrees));
        activeGunHolder.SetBasicBuildCurrentCustomPivot(activeGun!.bounds.Center);
        activeGunCam.transform.TweenLocalPosition(view.Position, ArrivalSeconds).SetDelay(ArrivalDelay).SetEase(Ease.OutCubic);
    }

    private void FollowWindow()
    {
        // Outside the bench's build mode there is nothing to frame.
        if (!basicBuildMode) return;
        MoveCamera(0);
        UpdateGunCategoryWheelUI();
    }

    // The game doesn't call this: a double click goes to CheckForBasicBuildClick.
    public void OnDoubleClick() { if (classicCamMode) activeGunHolder.Rest(PageSeconds); }
}
