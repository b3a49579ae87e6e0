/*
 * Small components for scenes, independent of one another: an event relay, a strobe, three
 * mouse-driven cameras and a glow switch. They take their settings from public fields and do their
 * work in engine callbacks, except the relay and the glow, which wait for a call. The cameras
 * scale mouse movement by the window's size, so the same share of the window turns them equally at
 * any resolution.
 */
using System.Collections;
using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Game;

/// <summary>Leads a clip's event to an operation of any component.</summary>
public sealed class AnimationEventRelay : Component
{
    public sealed class EventTarget
    {
        public string eventName = "", methodName = "";
        public Component? targetScript;
    }
    public List<EventTarget> eventTargets = [];

    public void RelayEvent(string eventName)
    {
        // Several entries may share an event name; they run in list order, and one without a
        // living target is passed over silently.
        foreach (EventTarget target in eventTargets)
        {
            if (target.eventName != eventName || !target.targetScript.IsAlive()) continue;
            // Finds public methods without parameters, by exact name. A private method or one that
            // takes an argument ends in the warning below.
            if (target.targetScript.GetType().GetMethod(target.methodName, Type.EmptyTypes) is { } method) method.Invoke(target.targetScript, null);
            else Log.Warning($"Method '{target.methodName}' not found on {target.targetScript.GetType().Name}");
        }
    }
}

/// <summary>Switches lamps on and off in turn.</summary>
public sealed class StrobeLightController : Component
{
    public bool useMultipleFlashlights;
    public SceneObject? flashlightObj;
    public List<SceneObject> flashlightObjs = [];
    public float strobeSpeed = 0.5f;

    protected override void OnEnable() => StartRoutine(Strobe());
    /// <summary>
    /// Stopping leaves the lamps as they are at that moment, and enabling starts a new routine that
    /// goes on from there.
    /// </summary>
    protected override void OnDisable() => StopAllRoutines();

    private IEnumerator Strobe()
    {
        while (true)
        {
            // The wait comes first, so the first switch happens after one interval. At 0.5 seconds
            // a lamp is on for half a second and off for half a second.
            yield return new WaitSeconds(strobeSpeed);
            if (!useMultipleFlashlights) { flashlightObj?.SetActive(!flashlightObj.activeSelf); continue; }
            // Flips each lamp from its own state, so lamps that begin opposite to each other keep
            // alternating.
            foreach (SceneObject lamp in flashlightObjs) lamp.SetActive(!lamp.activeSelf);
        }
    }
}

/// <summary>Circles around something with the mouse.</summary>
public sealed class MoveAroundObject : Component
{
    public Transform? _target;
    public float _mouseSensitivity = 3, _distanceFromTarget = 3, _smoothTime = 0.2f;
    public Vector2 _rotationXMinMax = new(-40, 40);
    /// <summary>
    /// X is the tilt and Y the turn, in degrees. The mouse moves wanted at once, and current
    /// follows it smoothly.
    /// </summary>
    private Vector2 wanted, current;

    protected override void Update()
    {
        if (!_target.IsAlive()) return;
        // At a sensitivity of 3, a movement across the full window height gives 1 * 20 * 3 = 60
        // degrees.
        Vector2 moved = Input.mouseDelta / Screen.height * 20 * _mouseSensitivity;
        wanted = new(Math.Clamp(wanted.X + moved.Y, _rotationXMinMax.X, _rotationXMinMax.Y), wanted.Y + moved.X);
        // The exponential makes the smoothing independent of the frame rate. With a smooth time of
        // 0.2, a frame of 0.02 seconds covers 1 - exp(-0.2), about 18 percent of the remaining
        // way.
        current = Vector2.Lerp(current, wanted, 1 - MathF.Exp(-2 * Time.deltaTime / _smoothTime));
        transform.localEulerAngles = new(current, 0);
        // Must follow the rotation, because forward depends on it; the target then stays in the
        // centre of the view.
        transform.position = _target.position - transform.forward * _distanceFromTarget;
    }
}

/// <summary>Circles a little way around something as the player turns the device; on a desktop, as he moves the mouse sideways.</summary>
public sealed class GyroCamera : Component
{
    private const float DegreesAcrossWindow = 40;

    public Transform? obj;
    public float speedModifier = 1, distance, minGyroTrigger = 0.1f;
    /// <summary>The smallest and the largest turn, in degrees.</summary>
    public Vector2 gyroClamp;
    private Vector3 startingEulerAngle;

    protected override void Start()
    {
        startingEulerAngle = transform.localEulerAngles;
        StandBehind();
    }

    protected override void Update()
    {
        float gyroRate = Input.mouseDelta.X / Screen.width * DegreesAcrossWindow;
        // Filters out tiny movements per frame. In a window 1000 wide, 2 pixels give 0.08 degrees
        // and are ignored, while 5 give 0.2 and count.
        if (MathF.Abs(gyroRate) < minGyroTrigger) return;
        // Tilt and roll come from the starting angles; the turn alone accumulates, within
        // gyroClamp.
        transform.localEulerAngles = startingEulerAngle with { Y = Util.ClampAngle(transform.localEulerAngles.Y + gyroRate * speedModifier, gyroClamp.X, gyroClamp.Y) };
        StandBehind();
    }

    private void StandBehind() { if (obj.IsAlive()) transform.position = obj.position - transform.forward * distance; }
}

/// <summary>Looks around with the mouse.</summary>
public sealed class AIGeneratedCamScript : Component
{
    public float lookSpeed = 2, verticalLookRange = 60;
    private float xRotation, yRotation;

    protected override void Update()
    {
        Vector2 moved = Input.mouseDelta / Screen.height * 20 * lookSpeed;
        // The tilt is held within the range on both sides, so the view can't tip over, while the
        // turn below is free to go round.
        xRotation = Math.Clamp(xRotation - moved.Y, -verticalLookRange, verticalLookRange);
        yRotation += moved.X;
        transform.localEulerAngles = new(xRotation, yRotation, 0);
    }
}

/// <summary>Makes what it is told to glow.</summary>
public sealed class Highlight : Component
{
    public List<Renderer> renderers = [];
    public Color color = Color.white;

    public void ToggleHighlight(bool state)
    {
        foreach (Material material in renderers.SelectMany(renderer => renderer.materials))
        {
            if (state) material.EnableKeyword("_EMISSION"); else material.DisableKeyword("_EMISSION");
            // The colour is set on switching on, so a changed color shows at the next call with
            // true.
            if (state) material.SetColor(Material.EmissionColor, color);
        }
    }
}
