using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.UIModules.UIElements.Crosshair;

/// <summary>A dynamic crosshair: it spreads as the player moves and fires, and briefly shows hit and kill markers.</summary>
public partial class Crosshair : Component
{
    private const float DefaultSpeed = 7;

    /// <summary>Applies a spread or shows a marker whenever another component raises the named event.</summary>
    public class SpreadEvent : CallbackEvent<CrosshairSpread>;

    public CrosshairPreset? crosshairPreset, hitPreset, killPreset;
    public CrosshairState[] crosshairStates =
        [.. new[] { (ControllerState.Idle, 30), (ControllerState.Walking, 50), (ControllerState.Running, 80), (ControllerState.Sprinting, 120),
            (ControllerState.Crouched, 15) }
            .Select(static entry => new CrosshairState(entry.Item1, new(entry.Item2, DefaultSpeed)))];
    public SpreadEvent fireEvent = new(), hitEvent = new(), killEvent = new();
    /// <summary>The spread below which a marker is hidden, and the speed at which it shrinks.</summary>
    public float hitHideValue, killHideValue, hitHideSpeed = DefaultSpeed, killHideSpeed = DefaultSpeed;

    public float spread { get; set; }
    /// <summary>Defaults to the controller in its parents.</summary>
    public IPlayerState? controller;
    protected float storedHitSpread, storedKillSpread;

    protected override void Start()
    {
        controller ??= sceneObject.GetComponentInParent<IPlayerState>(includeInactive: true);
        foreach (CrosshairPreset? preset in (CrosshairPreset?[])[crosshairPreset, hitPreset, killPreset]) preset?.Initialize(controller);
        fireEvent.RegisterCallback(ApplyCustomSpread);
        hitEvent.RegisterCallback(ShowHitEffect);
        killEvent.RegisterCallback(ShowKillEffect);
    }

    /// <summary>Switches to another preset, which must already be initialised.</summary>
    public void SetCrosshairPreset(CrosshairPreset? value)
    {
        if (value == crosshairPreset) return;
        crosshairPreset?.SetVisibility(false);
        crosshairPreset = value;
    }

    /// <summary>Widens the crosshair for a shot.</summary>
    public void ApplyCustomSpread(CrosshairSpread wanted) => spread = wanted.Step(spread);
    public void ShowHitEffect(CrosshairSpread wanted) => storedHitSpread = wanted.Step(storedHitSpread);
    /// <summary>Replaces the hit marker.</summary>
    public void ShowKillEffect(CrosshairSpread wanted)
    {
        storedHitSpread = -1;
        storedKillSpread = wanted.Step(storedKillSpread);
    }

    protected override void Update()
    {
        OnBasePresetGUI();
        OnHitPresetGUI();
        OnKillPresetGUI();
    }
    protected virtual void OnBasePresetGUI() => crosshairPreset?.DrawElements(GetSpreadValue());
    protected virtual void OnHitPresetGUI() => UpdateMarker(hitPreset, ref storedHitSpread, hitHideValue, hitHideSpeed);
    protected virtual void OnKillPresetGUI() => UpdateMarker(killPreset, ref storedKillSpread, killHideValue, killHideSpeed);

    private float GetSpreadValue()
    {
        foreach (CrosshairState entry in crosshairStates)
            if (controller?.CompareState(entry.state) == true) spread = entry.spread.Step(spread);
        return spread;
    }

    private static void UpdateMarker(CrosshairPreset? preset, ref float shown, float hideValue, float hideSpeed)
    {
        if (preset is null) return;
        if (shown < hideValue) { preset.SetVisibility(false); return; }
        shown *= 1 - Interpolation.SmoothStep(hideSpeed * Time.deltaTime);
        preset.DrawElements(shown);
    }
}
