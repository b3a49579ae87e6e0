/*
 * Runs the simulator page and the life of the gun shown on it. Initialize wires the page and hands
 * Show and CloseGunSimulatorUI to the area router; Open and Leave ask that router to change area
 * and stop if it answers false. Open then prepares the chosen build and turns the camera to its
 * default view. While gunSimIsOn is set, Update moves the orbit, polls the fire button and sees to
 * pending reloads and the magazine.
 */
using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>
/// The gun simulator: the player orbits one gun, operates its parts and fires at a paper target. The manager, its camera and its UI are persistent; the room is
/// loaded and unloaded with its scene.
/// </summary>
public sealed partial class GunSimulatorManager : Singleton<GunSimulatorManager>
{
    public GunSimShootingController shootingController = null!;
    public GunPartInteractor interactor = null!;
    public Camera simCam = null!;
    /// <summary>Parent of the gun, whose muzzle points down the tunnel.</summary>
    public Transform simGunHolder = null!;
    public PopupData quitGunSimPopup = new();
    private OrbitCamera orbit = null!;

    /// <summary>The current gun; destroyed on leaving.</summary>
    public GunObject? simGun { get; private set; }
    public bool gunSimIsOn { get; private set; }
    /// <summary>The view is being prepared, and the orbit waits.</summary>
    private bool preppingGunSim;
    private Tween? simCamRotTween;
    public GunSimulatorCollider? currentSimPart => interactor.currentSimPart;

    public Task Initialize()
    {
        UIManager.instance.IndividualCanvasAspectHandling(simCanvas);
        UIManager.instance.fovSettings.Add(new() { cam = simCam, defaultFOV = 30, slimFOV = 30, wideFOV = 38 });
        PostProcessingManager.instance.ToggleCameraPostProcessing(simCam);
        orbit = new(simCam, swipeDetector);
        shootingController.Initialize();
        // Each shot makes the player let go of the part in hand. Handlers are added here and in
        // BindPage without being removed, so a second call would make them run twice.
        shootingController.OnProjectileShotCallback += interactor.LetGo;
        BindPage();
        AreaRouter.instance.Register(GameArea.Simulator, Show, CloseGunSimulatorUI);
        Show(false);
        return Task.CompletedTask;
    }

    private void BindPage()
    {
        // The popup's No answer is the one that leaves the simulator.
        quitGunSimPopup.popupNoButtonCallback = ExitGunSimulator;
        closeSimButton.onClick.AddListener(() => UIManager.instance.ShowPopup(quitGunSimPopup));
        goToRangeButton.OnClick(AudioManager.instance.PlayButton1SFX, () =>
        {
            // The navigation stays hidden until the callback assigned in Show turns it on again.
            ToggleNavigation(false);
            UIManager.instance.ShowNaviUI(enableLoading: false, sceneNaviButton: true);
        });
        reloadButton.onClick.AddListener(OnReloadButton);
        fireModeButton.onClick.AddListener(shootingController.OnChangeFiringModeButton);
        // Pressing and releasing are bound separately, so that the controller learns how long the
        // trigger is held.
        HoldButton trigger = shootButton.sceneObject.GetOrAddComponent<HoldButton>();
        (trigger.Pressed, trigger.Released) = (PullTrigger, ReleaseTrigger);
        screenshotButton.onClick.AddListener(() => ScreenshotController.instance.OnCapture().Forget("Taking a screenshot"));
        BindTarget();
    }

    public void OpenGunSimulator() => Open().Forget("Opening the simulator");

    private async Task Open()
    {
        if (!await AreaRouter.instance.Go(GameArea.Simulator)) return;
        PrepSimulatorGun(GunManager.instance.ChosenBuild);
        UpdateSimulatorCamPosAndRos(simCamDefaultRot, 0.1f, () => preppingGunSim = false);
    }
    private static readonly Vector3 simCamDefaultRot = new(11, 0, 0);

    /// <summary>Turns the camera by itself.</summary>
    private void UpdateSimulatorCamPosAndRos(Vector3 rotation, float seconds, Action callback)
    {
        // Two tweens must not turn the camera at once.
        simCamRotTween?.Kill();
        simCamRotTween = simCam.transform.TweenLocalRotation(Angles.ToRotation(rotation), seconds).OnComplete(callback);
    }

    private void Show(bool shown)
    {
        gunSimIsOn = simCanvas.enabled = shown;
        simCam.sceneObject.SetActive(shown);
        simGunHolder.sceneObject.SetActive(shown);
        // Released on showing as well as on hiding, so that no trigger pull carries over from one
        // visit to the next.
        ReleaseTrigger();
        ScreenshotController.instance.SetupScreenshotCam(shown ? simCam : null);
        if (!shown) return;
        // Read on each showing, so a changed key binding takes effect the next time the page
        // opens.
        BindFireKey();
        UIManager.instance.AssignHideNaviCallback(() => ToggleNavigation(true));
        UIManager.instance.UpdateNaviUI();
        swipeDetector.ResetAll();
        orbit.Stop();
        ReadyTarget();
        ToggleNavigation(true);
    }

    private void ToggleNavigation(bool shown)
    {
        closeSimButton.SetActive(shown);
        goToRangeButton.SetActive(shown);
        screenshotButton.SetActive(shown);
        // PullTrigger checks this flag, so no shot starts while the navigation is hidden.
        // ReleaseTrigger does not check it, so a pull in progress still ends below.
        shootButton.interactable = shown;
        if (!shown)
        {
            ReleaseTrigger();
            ToggleTargetUI(false);
        }
        showTargetUIButton.SetActive(shown && !targetUIBG.sceneObject.activeSelf);
    }

    protected override void Update()
    {
        if (!gunSimIsOn) return;
        orbit.Advance(preppingGunSim || currentSimPart is not null);
        PollFireButton();
        if (reloadsNext && !shootingController.isReloading) OnReloadButton();
        DropMagazine();
    }

    /// <summary>Leaves for the menu.</summary>
    public void ExitGunSimulator() => Leave().Forget("Leaving the simulator");

    private static async Task Leave()
    {
        // The gun is not removed here: that is left to CloseGunSimulatorUI, which the router was
        // given.
        if (!await AreaRouter.instance.Go(GameArea.Menu)) return;
        AudioManager.instance.PlayWoosh();
        UIManager.instance.RefreshPlayerCashOverrideCanvas();
        MainMenuManager.instance.Step4Ftue();
    }

    /// <summary>Removes the gun on show.</summary>
    private void CloseGunSimulatorUI()
    {
        // The interactor, the waiting reload routine and the shooting controller are dealt with
        // first, while the gun they work with still exists.
        interactor.Unbind();
        waitForReloadCompleteCorou?.Stop();
        shootingController.PutAway();
        SceneObject.Destroy(simGun.IsAlive() ? simGun.sceneObject : null);
        simGun = null;
    }
}
