/*
 * Turns look input into yaw on the controller's body and pitch on the hinge, and passes zoom
 * requests to a CameraZoom. Update runs the steps in a fixed order: read, accumulate, clamp,
 * convert, smooth, apply, with each step leaving its result in a field for the next. Yaw is a
 * per-frame amount that is multiplied onto the body, whereas pitch is an absolute angle that is
 * kept between frames. The controller calls OnEnable_Internal and OnDisable_Internal, which
 * subscribe and unsubscribe the zoom key.
 */
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.CameraSystems;
using VantorFPSRuntime.SystemModules.ControllerModules;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime;

/// <summary>The first-person camera of the self-contained controllers. New code uses PlayerCamera.</summary>
[Obsolete("Use Player Camera implementation instead.", DiagnosticId = "SupersededController")]
public class FPCameraControl : CameraControl, IAimCamera
{
    public Camera camera = null!;
    public Transform hinge = null!;
    /// <summary>Degrees per second per unit of input, horizontal and vertical.</summary>
    public Vector2 sensitivity = new(175, 175);
    public Vector2 rotationSmooth = new(20, 20);
    public Vector2 verticalRotationLimits = new(-90, 90);
    public bool clampVerticalRotation = true;
    public InputHandleType zoomHandleType = InputHandleType.Hold;
    public FieldOfViewSettings zoomSettings = FieldOfViewSettings.DefaultZoom();
    public FieldOfViewSettings defaultFOVSettings = new(85, 0.25f, Curve.Linear());

    private Vector2 invertRotation = Vector2.One;
    [NotCloned] private Vector2 input, addCustomRotationCache;
    /// <summary>In degrees: the yaw of this frame, and the pitch.</summary>
    [NotCloned] private Vector2 desiredVector;
    /// <summary>
    /// Smoothed yaw step in degrees for this frame, not a heading. It carries over between frames,
    /// so the body turns on briefly after the input stops.
    /// </summary>
    [NotCloned] private float xSmoothAngle;
    [NotCloned] private Quaternion yDesiredRotation = Quaternion.Identity, ySmoothRotation = Quaternion.Identity;
    [NotCloned] private CameraZoom? zoom;

    /// <summary>
    /// The events forward to the CameraZoom, and the Zoom property creates it on first use, so
    /// listeners can subscribe before the camera is enabled.
    /// </summary>
    public event Action<float>? OnFOVProgressCallback { add => Zoom.Progress += value; remove => Zoom.Progress -= value; }
    public override event Action? OnStartZoomCallback { add => Zoom.Started += value; remove => Zoom.Started -= value; }
    public override event Action? OnStopZoomCallback { add => Zoom.Stopped += value; remove => Zoom.Stopped -= value; }
    public override event Func<bool>? ZoomConditionCallback { add => Zoom.Conditions += value; remove => Zoom.Conditions -= value; }

    private CameraZoom Zoom => zoom ??= new();
    private CameraZoom ConfiguredZoom()
    {
        // Passing the current fields before each zoom request lets a changed camera or changed
        // settings take effect at the next request. IsZooming skips this step, as it only reads
        // state.
        Zoom.Configure(controller, camera, zoomSettings, defaultFOVSettings);
        return Zoom;
    }

    FieldOfViewSettings IAimCamera.AimSettings { get => zoomSettings; set => zoomSettings = value; }
    Vector2 IAimCamera.GetControlInput() => input;
    /// <summary>
    /// The signs multiply the input in CalculateRotation, so inversion leaves rotations added
    /// through AddRotation untouched.
    /// </summary>
    public void InvertRotation(bool x, bool y) => invertRotation = new(x ? -1 : 1, y ? -1 : 1);
    public bool IsHorizontalRotationInverted() => invertRotation.X < 0;
    public bool IsVerticalRotationInverted() => invertRotation.Y < 0;

    // Called from the controller's OnEnable and OnDisable.
    public void OnEnable_Internal()
    {
        ConfiguredZoom().Resume();
        RegisterInputActions();
    }

    public void OnDisable_Internal() => RemoveInputActions();
    /// <summary>
    /// An override that adds handlers here must drop the same ones in RemoveInputActions, or they
    /// stay subscribed after disabling and are doubled on the next enable.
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
    /// Receives both press and release, and the flag tells CameraZoom whether the key is in hold
    /// mode.
    /// </summary>
    private void ZoomAction(InputContext context) => ConfiguredZoom().OnKey(context, zoomHandleType == InputHandleType.Hold);

    public override void ZoomIn() => ConfiguredZoom().Begin();
    public override void ZoomOut() => ConfiguredZoom().End();
    public override bool IsZooming() => Zoom.IsZooming;
    public void ChangeFieldOfView(FieldOfViewSettings? settings, bool force) => ConfiguredZoom().Change(settings, force);

    /// <summary>Adds a one-off rotation in degrees, right and up.</summary>
    public virtual void AddRotation(Vector2 rotation) => addCustomRotationCache += rotation;
    /// <summary>
    /// Includes rotation that is still waiting for the next Update, so the value can lie outside
    /// the vertical limits until ClampRotation runs.
    /// </summary>
    public float Pitch => desiredVector.Y + addCustomRotationCache.Y;

    protected override void Update()
    {
        ReadInput();
        CalculateRotation();
        ClampRotation();
        CalculateQuaternion();
        SmoothingRotation();
        ApplyRotation();
    }

    protected virtual void ReadInput() =>
        input = new(InputReceiver.CameraHorizontalAction.ReadValue(), InputReceiver.CameraVerticalAction.ReadValue());

    protected virtual void CalculateRotation()
    {
        // X restarts from zero because ApplyRotation adds it to the body's rotation; keeping it
        // would turn the body on and on. Y accumulates. Input 0.5 at sensitivity 175 over 0.02 s
        // adds 1.75 degrees, while the custom rotation is added in plain degrees, unscaled by time
        // or sensitivity.
        desiredVector = desiredVector with { X = 0 } + input * sensitivity * invertRotation * Time.deltaTime + addCustomRotationCache;
        // Cleared once consumed, otherwise a one-off rotation would repeat every frame.
        addCustomRotationCache = default;
    }

    /// <summary>
    /// Clamps the stored pitch itself, not just the displayed one. With a limit of 90, a pitch
    /// pushed to 95 is kept as 90, so looking back down responds at once.
    /// </summary>
    protected virtual void ClampRotation() { if (clampVerticalRotation) desiredVector.Y = FMath.Clamp(desiredVector.Y, verticalRotationLimits); }
    /// <summary>
    /// The sign flips because desiredVector counts looking up as positive.
    /// </summary>
    protected virtual void CalculateQuaternion() => yDesiredRotation = Angles.ToRotation(-desiredVector.Y, 0, 0);

    /// <summary>Smooths the yaw as a speed and the pitch as an angle.</summary>
    protected virtual void SmoothingRotation()
    {
        // The clamp makes a long frame land on the target instead of overshooting. At rate 20 and
        // 0.02 s the factor is 0.4, so a single 10 degree step is paid out as 4, 2.4, 1.44 and so
        // on, adding up to 10 at a steady frame time.
        xSmoothAngle += (desiredVector.X - xSmoothAngle) * Math.Clamp(rotationSmooth.X * Time.deltaTime, 0, 1);
        ySmoothRotation = Quaternion.Slerp(ySmoothRotation, yDesiredRotation, Math.Clamp(rotationSmooth.Y * Time.deltaTime, 0, 1));
    }

    protected virtual void ApplyRotation()
    {
        // Yaw is multiplied on and pitch is assigned, so other code may turn the body freely, but
        // a rotation written to the hinge is overwritten here.
        controller.transform.localRotation *= Angles.ToRotation(0, xSmoothAngle, 0);
        hinge.localRotation = ySmoothRotation;
    }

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
    public Vector2 GetInput() => input;
}
