/*
 * Joins the look input with aiming, one-off rotations and a list of camera effects. Awake hands
 * the effects their controller and camera, and OnEnable then resumes the zoom, subscribes to the
 * aiming key and starts the effects' coroutines. Zoom calls pass through ConfiguredZoom, which
 * supplies the current camera and settings first. One-off rotations gather in customRotation until
 * a subclass applies them.
 */
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.CameraSystems.Effects;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules.CameraSystems;

public interface IPlayerCamera { PlayerCamera GetPlayerCamera(); }

/// <summary>The player's camera, with zoom, recoil and camera effects.</summary>
public abstract class PlayerCamera : PawnCamera, IAimCamera
{
    public Camera camera = null!;
    public PlayerController controller = null!;
    public List<PlayerCameraEffect> cameraEffects = [];
    public FieldOfViewSettings zoomSettings = FieldOfViewSettings.DefaultZoom(), defaultFOVSettings = new(85, 0.25f, Curve.Linear());
    /// <summary>Hold to aim; otherwise each press toggles.</summary>
    public bool zoomHoldInteraction = true;
    public bool overrideZoomSensitivity = true;
    public Vector2 zoomSensitivity = new(10, 10);
    [NotCloned] private CameraZoom? zoom;
    /// <summary>
    /// Pending rotation in degrees, X to the right and Y up. The subclass that applies an axis must
    /// also zero it, as FirstPersonCamera does, or the same kick would be added again each frame.
    /// </summary>
    [NotCloned] protected Vector2 customRotation;

    // Created lazily: others may subscribe before Awake.
    private CameraZoom Zoom => zoom ??= new();
    public event Action<float>? OnFOVProgressCallback { add => Zoom.Progress += value; remove => Zoom.Progress -= value; }
    public event Action? OnStartZoomCallback { add => Zoom.Started += value; remove => Zoom.Started -= value; }
    public event Action? OnStopZoomCallback { add => Zoom.Stopped += value; remove => Zoom.Stopped -= value; }
    /// <summary>Any subscriber can veto aiming.</summary>
    public event Func<bool>? ZoomConditionCallback { add => Zoom.Conditions += value; remove => Zoom.Conditions -= value; }

    protected override void Awake()
    {
        ConfiguredZoom();
        // Has to come before Begin in OnEnable, because the effects' coroutines read the
        // controller and camera set here. An effect added to the list later needs its own
        // Initialization call.
        foreach (PlayerCameraEffect effect in cameraEffects) effect.Initialization(controller, this);
    }
    private CameraZoom ConfiguredZoom()
    {
        // The fields and setters can replace the camera or the settings without telling the zoom,
        // so they are passed again before each operation.
        Zoom.Configure(this, camera, zoomSettings, defaultFOVSettings);
        return Zoom;
    }
    protected override void OnEnable()
    {
        ConfiguredZoom().Resume();
        RegisterInputActions();
        // Runs on each enabling, not just the first, so every effect with a Processing sequence
        // gets a fresh one.
        foreach (PlayerCameraEffect effect in cameraEffects) effect.Begin(this);
    }
    protected override void OnDisable() => RemoveInputActions();

    /// <summary>
    /// An override that adds handlers needs a matching removal in RemoveInputActions; otherwise
    /// disabling and enabling again would subscribe them twice, and one press would be handled
    /// twice.
    /// </summary>
    protected virtual void RegisterInputActions()
    {
        InputReceiver.ZoomAction.performed += ZoomAction;
        InputReceiver.ZoomAction.canceled += ZoomAction;
    }
    protected virtual void RemoveInputActions()
    {
        InputReceiver.ZoomAction.performed -= ZoomAction;
        InputReceiver.ZoomAction.canceled -= ZoomAction;
    }
    /// <summary>
    /// Serves both press and release; the context tells them apart.
    /// </summary>
    private void ZoomAction(InputContext context) => ConfiguredZoom().OnKey(context, zoomHoldInteraction);

    public void ZoomIn() => ConfiguredZoom().Begin();
    public void ZoomOut() => ConfiguredZoom().End();
    public void ChangeFieldOfView(FieldOfViewSettings? settings, bool force) => ConfiguredZoom().Change(settings, force);
    /// <summary>
    /// Reads Zoom directly, since a query needs neither camera nor settings.
    /// </summary>
    public bool IsZooming() => Zoom.IsZooming;

    /// <summary>
    /// The zoom sensitivity replaces the normal one instead of scaling it: with the defaults, full
    /// input turns 10 degrees per second while aiming and 175 otherwise. Inversion still applies,
    /// as ReadInput multiplies it in afterwards.
    /// </summary>
    protected override Vector2 CalculateSensitivity() => IsZooming() && overrideZoomSensitivity ? zoomSensitivity : sensitivity;

    /// <summary>Adds a one-off rotation in degrees, right and up.</summary>
    public virtual void AddRotation(Vector2 rotation) => customRotation += rotation;
    /// <summary>
    /// FirstPersonCamera includes the pending customRotation.Y, so a kick shows here before
    /// LateUpdate applies it.
    /// </summary>
    public abstract float Pitch { get; }

    public override void Restore()
    {
        base.Restore();
        ConfiguredZoom().Restore();
        // Drops rotation not yet applied, which would otherwise turn the restored camera in the
        // next LateUpdate.
        customRotation = default;
    }

    /// <summary>
    /// Shares zoomSettings with the public accessors, so a value set through the interface is what
    /// the next ZoomIn passes on.
    /// </summary>
    FieldOfViewSettings IAimCamera.AimSettings { get => zoomSettings; set => zoomSettings = value; }
    public Camera GetCamera() => camera;
    public void SetCamera(Camera value) => camera = value;
    public PlayerController GetPlayerController() => controller;
    public FieldOfViewSettings GetZoomFOVSettings() => zoomSettings;
    public void SetZoomFOVSettings(FieldOfViewSettings value) => zoomSettings = value;
    public FieldOfViewSettings GetDefaultFOVSettings() => defaultFOVSettings;
    public void SetDefaultFOVSettings(FieldOfViewSettings value) => defaultFOVSettings = value;
    public bool ZoomHoldInteraction() => zoomHoldInteraction;
    public void ZoomHoldInteraction(bool value) => zoomHoldInteraction = value;
    public bool GetOverrideZoomSensitivity() => overrideZoomSensitivity;
    public void SetOverrideZoomSensitivity(bool value) => overrideZoomSensitivity = value;
    public Vector2 GetZoomSensitivity() => zoomSensitivity;
    public void SetZoomSensitivity(Vector2 value) => zoomSensitivity = value;
    public Vector2 GetCustomRotation() => customRotation;
    public void SetCustomRotation(Vector2 value) => customRotation = value;
}
