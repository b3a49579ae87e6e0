namespace VantorFPSRuntime.SystemModules.ControllerSystems;

/// <summary>The player's movement state. Recoil, head bob and weapon poses depend on it.</summary>
[Flags]
public enum ControllerState
{
    Disabled = 0, Idle = 1, Walking = 2, Running = 4, Sprinting = 8, Jumped = 16, InAir = 32, Crouched = 64, Climbing = 128, Zooming = 256,
    /// <summary>A gun tested in the simulator, without a player.</summary>
    Simulator = 512,
    /// <summary>A gun held by the player on the range.</summary>
    FPS = 1024,
    All = -1,
}
