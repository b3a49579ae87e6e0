using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.CameraSystems;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace VantorFPSRuntime;

/// <summary>The first-person camera of the self-contained controllers. New code uses PlayerCamera.</summary>
[Obsolete("Use Player Camera implementation instead.", DiagnosticId = "SupersededController")]
public class FPCameraControl : CameraControl, IWalkerView
{
    public Camera camera = null!;
    public Transform hinge = null!;
    /// <summary>Degrees per second per unit of input, horizontal and vertical.</summary>
    public Vector2 sensitivity = new(175, 175);
    public Vector2 rotationSmooth = new(20, 20);
    public Vector2 verticalRotationLimits = new(-90, 90);
    public bool clampVerticalRotation = true;
    public InputHandleType zoomHandleType = InputHandleType.Hold;
    public FieldOfViewSettings zoomSettings = FieldOfViewSettings.Closer();
    public FieldOfViewSettings defaultFOVSettings = new(85, 0.25f, Curve.Linear());

    public Camera GetCamera() => camera;
    public void SetCamera(Camera value) => camera = value;
    public Transform GetHinge() => hinge;
    public void SetHinge(Transform value) => hinge = value;
    public Vector2 GetSensitivity() => sensitivity;
    public void SetSensitivity(Vector2 value) => sensitivity = value;
    public Vector2 GetRotationSmooth() => rotationSmooth;
    public void SetRotationSmooth(Vector2 value) => rotationSmooth = value;
    public Vector2 GetVerticalRotationLimits() => verticalRotationLimits;
    public void SetVerticalRotationLimits(Vector2 value) => verticalRotationLimits = value;
    public bool ClampVerticalRotation() => clampVerticalRotation;
    public void ClampVerticalRotation(bool value) => clampVerticalRotation = value;
    public InputHandleType GetZoomHandleType() => zoomHandleType;
    public void SetZoomHandleType(InputHandleType value) => zoomHandleType = value;
    public FieldOfViewSettings GetZoomSettings() => zoomSettings;
    public void SetZoomSettings(FieldOfViewSettings value) => zoomSettings = value;
    public FieldOfViewSettings GetDefaultFOVSettings() => defaultFOVSettings;
    public void SetDefaultFOVSettings(FieldOfViewSettings value) => defaultFOVSettings = value;

    private Vector2 invertRotation = Vector2.One;
    [NotCloned] private Vector2 input, addCustomRotationCache;
    [NotCloned] private Look look = new();
    [NotCloned] private Zoom? zoom;

    public event Action<float>? OnFOVProgressCallback { add => View.Progress += value; remove => View.Progress -= value; }
    public override event Action? OnStartZoomCallback { add => View.Started += value; remove => View.Started -= value; }
    public override event Action? OnStopZoomCallback { add => View.Stopped += value; remove => View.Stopped -= value; }
    public override event Func<bool>? ZoomConditionCallback { add => View.Conditions += value; remove => View.Conditions -= value; }

    private Zoom View => zoom ??= new();
    private Zoom Prepare()
    {
        View.Set(controller, camera, zoomSettings, defaultFOVSettings);
        return View;
    }

    FieldOfViewSettings IWalkerView.Aimed { get => zoomSettings; set => zoomSettings = value; }
    Vector2 IWalkerView.GetControlInput() => input;
    public Vector2 GetInput() => input;
    public void InvertRotation(bool x, bool y) => invertRotation = new(x ? -1 : 1, y ? -1 : 1);
    public bool IsHorizontalRotationInverted() => invertRotation.X < 0;
    public bool IsVerticalRotationInverted() => invertRotation.Y < 0;

    // Called from the controller's OnEnable and OnDisable.
    public void OnEnable_Internal()
    {
        Prepare().Resume();
        RegisterInputActions();
    }

    public void OnDisable_Internal() => RemoveInputActions();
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
    private void ZoomAction(InputContext context) => Prepare().OnKey(context, zoomHandleType == InputHandleType.Hold);

    public override void ZoomIn() => Prepare().Begin();
    public override void ZoomOut() => Prepare().End();
    public override bool IsZooming() => View.IsZooming;
    public void ChangeFieldOfView(FieldOfViewSettings? settings, bool force) => Prepare().Change(settings, force);

    /// <summary>Adds a one-off rotation in degrees, right and up.</summary>
    public virtual void AddRotation(Vector2 rotation) => addCustomRotationCache += rotation;

    protected override void Update()
    {
        input = new(InputReceiver.CameraHorizontalAction.ReadValue(), InputReceiver.CameraVerticalAction.ReadValue());
        Vector2 turned = input * sensitivity * invertRotation * Time.deltaTime + addCustomRotationCache;
        addCustomRotationCache = default;
        hinge.localRotation = look.Raise(turned.Y, clampVerticalRotation ? verticalRotationLimits : null, rotationSmooth.Y);
        controller.transform.localRotation *= Angles.ToRotation(0, look.Turn(turned.X, rotationSmooth.X), 0);
    }
}
