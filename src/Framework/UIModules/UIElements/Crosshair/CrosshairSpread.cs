using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.UIModules.UIElements.Crosshair;

/// <summary>How far open a crosshair wants to be, in canvas units, and how fast it gets there.</summary>
public readonly record struct CrosshairSpread(float value, float speed)
{
    public static readonly CrosshairSpread zero = new(0, 0);

    public float GetValue() => value;
    public float GetSpeed() => speed;
    /// <summary>One frame nearer.</summary>
    public float From(float now) => now + Math.Clamp(speed * Time.deltaTime, 0, 1) * (value - now);
}

/// <summary>The spread that belongs to what the player is doing.</summary>
public sealed record CrosshairState(ControllerState state, CrosshairSpread spread)
{
    public CrosshairState() : this(default, new(30, 7)) { }
    public ControllerState GetState() => state;
    public CrosshairSpread GetCrosshairSpread() => spread;
}
