using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.UIModules.UIElements.Crosshair;

/// <summary>A target spread in canvas units, and the speed at which it is approached.</summary>
public record struct CrosshairSpread(float value, float speed)
{
    public static readonly CrosshairSpread zero = new(0, 0);

    public readonly float GetValue() => value;
    public void SetValue(float wanted) => value = wanted;
    public readonly float GetSpeed() => speed;
    public void SetSpeed(float wanted) => speed = wanted;
    /// <summary>Moves a spread towards the target by one frame.</summary>
    public readonly float Step(float now) => now + Math.Clamp(speed * Time.deltaTime, 0, 1) * (value - now);
}

/// <summary>The spread for one controller state.</summary>
public sealed record CrosshairState(ControllerState state, CrosshairSpread spread)
{
    public CrosshairState() : this(default, new(30, 7)) { }
    public ControllerState state { get; private set; } = state;
    public CrosshairSpread spread { get; private set; } = spread;

    public ControllerState GetState() => state;
    public void SetState(ControllerState value) => state = value;
    public CrosshairSpread GetCrosshairSpread() => spread;
    public void SetCrosshairSpread(CrosshairSpread value) => spread = value;
}
