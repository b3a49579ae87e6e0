using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.UIModules.UIElements.Crosshair;

/// <summary>A crosshair below its player: it opens as he moves and fires, and marks hits and kills for a moment.</summary>
public partial class Crosshair : Component
{
    private const float UsualSpeed = 7;

    /// <summary>Something that pushes it open, or shows a mark, whenever another component raises the event of that name.</summary>
    public class SpreadEvent : CallbackEvent<CrosshairSpread>;

    public CrosshairPreset? crosshairPreset, hitPreset, killPreset;
    public CrosshairState[] crosshairStates =
        [.. new[] { (ControllerState.Idle, 30), (ControllerState.Walking, 50), (ControllerState.Running, 80), (ControllerState.Sprinting, 120),
            (ControllerState.Crouched, 15) }
            .Select(static entry => new CrosshairState(entry.Item1, new(entry.Item2, UsualSpeed)))];
    public SpreadEvent fireEvent = new(), hitEvent = new(), killEvent = new();
    /// <summary>Below this spread a mark is gone; the speed with which it gets there.</summary>
    public float hitHideValue, killHideValue, hitHideSpeed = UsualSpeed, killHideSpeed = UsualSpeed;

    public float spread { get; set; }
    /// <summary>The player above it, if none is named.</summary>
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

    /// <summary>Changes for another one, which knows its player already.</summary>
    public void SetCrosshairPreset(CrosshairPreset? value)
    {
        if (value == crosshairPreset) return;
        crosshairPreset?.SetVisibility(false);
        crosshairPreset = value;
    }

    /// <summary>A shot pushes it open.</summary>
    public void ApplyCustomSpread(CrosshairSpread wanted) => spread = wanted.From(spread);
    public void ShowHitEffect(CrosshairSpread wanted) => storedHitSpread = wanted.From(storedHitSpread);
    /// <summary>Takes the place of a hit's mark.</summary>
    public void ShowKillEffect(CrosshairSpread wanted)
    {
        storedHitSpread = -1;
        storedKillSpread = wanted.From(storedKillSpread);
    }

    protected override void Update()
    {
        OnBasePresetGUI();
        OnHitPresetGUI();
        OnKillPresetGUI();
    }
    protected virtual void OnBasePresetGUI() => crosshairPreset?.DrawElements(GetSpreadValue());
    protected virtual void OnHitPresetGUI() => Mark(hitPreset, ref storedHitSpread, hitHideValue, hitHideSpeed);
    protected virtual void OnKillPresetGUI() => Mark(killPreset, ref storedKillSpread, killHideValue, killHideSpeed);

    private float GetSpreadValue()
    {
        foreach (CrosshairState entry in crosshairStates)
            if (controller?.CompareState(entry.state) == true) spread = entry.spread.From(spread);
        return spread;
    }

    private static void Mark(CrosshairPreset? preset, ref float shown, float hideValue, float hideSpeed)
    {
        if (preset is null) return;
        if (shown < hideValue) { preset.SetVisibility(false); return; }
        shown *= 1 - Steps.Smooth(hideSpeed * Time.deltaTime);
        preset.DrawElements(shown);
    }
}
