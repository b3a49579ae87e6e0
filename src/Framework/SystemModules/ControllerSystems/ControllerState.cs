namespace VantorFPSRuntime.SystemModules.ControllerSystems;

/// <summary>What the shooter is doing. Recoil, bob and weapon poses depend on it.</summary>
[Flags]
public enum ControllerState
{
    Disabled = 0, Idle = 1, Walking = 2, Running = 4, Sprinting = 8, Jumped = 16, InAir = 32, Crouched = 64, Climbing = 128, Zooming = 256,
    /// <summary>A gun tried out in the simulator, without a shooter.</summary>
    Simulator = 512,
    /// <summary>A gun in the hands of the range's player.</summary>
    FPS = 1024,
    All = -1,
}
