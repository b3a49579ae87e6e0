using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.UIModules.UIElements.Crosshair;

/// <summary>How far open a crosshair wants to be, in canvas units, and how fast it gets there.</summary>
public record struct CrosshairSpread(float value, float speed)
{
    public static readonly CrosshairSpread zero = new(0, 0);

    public readonly float GetValue() => value;
    public void SetValue(float wanted) => value = wanted;
    public readonly float GetSpeed() => speed;
    public void SetSpeed(float wanted) => speed = wanted;
    /// <summary>One frame nearer.</summary>
    public readonly float From(float now) => now + Math.Clamp(speed * Time.deltaTime, 0, 1) * (value - now);
}

/// <summary>The spread that belongs to what the player is doing.</summary>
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
