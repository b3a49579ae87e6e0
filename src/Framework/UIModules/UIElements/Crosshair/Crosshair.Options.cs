/*
 * Gives other code access to the crosshair's controller, presets, state table, spread and marker
 * limits. Update reads these values afresh, so a change takes effect at the next frame without an
 * apply call. The base preset has only a getter here, because SetCrosshairPreset also hides the
 * preset it replaces.
 */
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.UIModules.UIElements.Crosshair;

public partial class Crosshair
{
    public IPlayerState? GetController() => controller;
    /// <summary>
    /// Set this before Start if the presets should use it too: Start keeps a value that is already
    /// set and passes it to them.
    /// </summary>
    public void SetController(IPlayerState? value) => controller = value;
    public CrosshairPreset? GetCrosshairPreset() => crosshairPreset;
    public CrosshairState[] GetCrosshairStates() => crosshairStates;
    public void SetCrosshairStates(CrosshairState[] value) => crosshairStates = value;
    public CrosshairState GetCrosshairState(int index) => crosshairStates[index];
    public void SetCrosshairState(int index, CrosshairState value) => crosshairStates[index] = value;
    public int GetCrosshairStatesLength() => crosshairStates?.Length ?? 0;
    public float GetSpread() => spread;
    public void SetSpread(float value) => spread = value;
    public CrosshairPreset? GetHitPreset() => hitPreset;
    public void SetHitPreset(CrosshairPreset? value) => hitPreset = value;
    public float GetHitHideValue() => hitHideValue;
    public void SetHitHideValue(float value) => hitHideValue = value;
    public float GetHitHideSpeed() => hitHideSpeed;
    public void SetHitHideSpeed(float value) => hitHideSpeed = value;
    public CrosshairPreset? GetKillPreset() => killPreset;
    public void SetKillPreset(CrosshairPreset? value) => killPreset = value;
    public float GetKillHideValue() => killHideValue;
    public void SetKillHideValue(float value) => killHideValue = value;
    public float GetKillHideSpeed() => killHideSpeed;
    public void SetKillHideSpeed(float value) => killHideSpeed = value;
}
