using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.CameraSystems.Effects;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules.CameraSystems;

public interface IPlayerCamera { PlayerCamera GetPlayerCamera(); }

/// <summary>The player's camera, with zoom, recoil and camera effects.</summary>
public abstract class PlayerCamera : PawnCamera, IWalkerView
{
    public Camera camera = null!;
    public PlayerController controller = null!;
    public List<PlayerCameraEffect> cameraEffects = [];
    public FieldOfViewSettings zoomSettings = FieldOfViewSettings.Closer(), defaultFOVSettings = new(85, 0.25f, Curve.Linear());
    /// <summary>Hold to aim; otherwise each press toggles.</summary>
    public bool zoomHoldInteraction = true;
    public bool overrideZoomSensitivity = true;
    public Vector2 zoomSensitivity = new(10, 10);
    [NotCloned] private Zoom? zoom;
    [NotCloned] protected Vector2 customRotation;

    // Created lazily: others may subscribe before Awake.
    private Zoom View => zoom ??= new();
    public event Action<float>? OnFOVProgressCallback { add => View.Progress += value; remove => View.Progress -= value; }
    public event Action? OnStartZoomCallback { add => View.Started += value; remove => View.Started -= value; }
    public event Action? OnStopZoomCallback { add => View.Stopped += value; remove => View.Stopped -= value; }
    /// <summary>Any subscriber can veto aiming.</summary>
    public event Func<bool>? ZoomConditionCallback { add => View.Conditions += value; remove => View.Conditions -= value; }

    protected override void Awake()
    {
        Prepare();
        foreach (PlayerCameraEffect effect in cameraEffects) effect.Initialization(controller, this);
    }
    private Zoom Prepare()
    {
        View.Set(this, camera, zoomSettings, defaultFOVSettings);
        return View;
    }
    protected override void OnEnable()
    {
        Prepare().Resume();
        RegisterInputActions();
        foreach (PlayerCameraEffect effect in cameraEffects) effect.Begin(this);
    }
    protected override void OnDisable() => RemoveInputActions();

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
    private void ZoomAction(InputContext context) => Prepare().OnKey(context, zoomHoldInteraction);

    public void ZoomIn() => Prepare().Begin();
    public void ZoomOut() => Prepare().End();
    public void ChangeFieldOfView(FieldOfViewSettings? settings, bool force) => Prepare().Change(settings, force);
    public bool IsZooming() => View.IsZooming;

    protected override Vector2 CalculateSensitivity() => IsZooming() && overrideZoomSensitivity ? zoomSensitivity : sensitivity;

    /// <summary>Adds a one-off rotation in degrees, right and up.</summary>
    public virtual void AddRotation(Vector2 rotation) => customRotation += rotation;

    public override void Restore()
    {
        base.Restore();
        Prepare().Restore();
        customRotation = default;
    }

    FieldOfViewSettings IWalkerView.Aimed { get => zoomSettings; set => zoomSettings = value; }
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
