using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules;

/// <summary>Selects the player's speed and derives the movement state from it. Shared by both controller families.</summary>
/// <param name="RunsByItself">Run by default and sprint with the sprint key; otherwise walk by default and run with it.</param>
internal readonly record struct Pace(float Walk, float Run, float Sprint, float Crouch,
    float Zoom, float CrouchZoom, float Backward, float Sideways, bool RunsByItself)
{
    private float Fastest => RunsByItself ? Sprint : Run;

    /// <param name="hurries">Sprinting is both requested and allowed.</param>
    public float Choose(Vector2 input, bool hurries, bool walksLightly, bool isCrouched, bool isZooming)
    {
        if (input.LengthSquared() < 1e-10f) return 0;
        float speed = hurries ? Fastest : !RunsByItself || walksLightly ? Walk : Run;
        if (isCrouched) speed = Crouch;
        if (isZooming) speed = isCrouched ? CrouchZoom : Zoom;
        if (input.Y < 0) speed *= Backward;
        return input.X != 0 && input.Y == 0 ? speed * Sideways : speed;
    }

    /// <summary>Eases from a speed to the top speed along a curve.</summary>
    public float Hurry(float speed, float reached, Curve curve)
    {
        float way = speed == Fastest ? 0 : Math.Clamp((reached - speed) / (Fastest - speed), 0, 1);
        return speed + curve.Evaluate(way) * (Fastest - speed);
    }

    /// <summary>Whether sprinting is allowed in the input's direction.</summary>
    public static bool Leads(PlayerController.AccelerationDirection allowed, Vector2 input) => allowed switch
    {
        PlayerController.AccelerationDirection.All => true,
        PlayerController.AccelerationDirection.Forward => input.Y > 0 && input.X == 0,
        PlayerController.AccelerationDirection.Backword => input.Y < 0 && input.X == 0,
        PlayerController.AccelerationDirection.Side => input.X != 0 && input.Y == 0,
        PlayerController.AccelerationDirection.Forward | PlayerController.AccelerationDirection.Backword => input.Y != 0 && input.X == 0,
        PlayerController.AccelerationDirection.Side | PlayerController.AccelerationDirection.Backword => input.Y < 0,
        PlayerController.AccelerationDirection.Forward | PlayerController.AccelerationDirection.Side => input.Y > 0,
        _ => false,
    };

    /// <param name="state">The previous state; flags not set here are kept.</param>
    public ControllerState Name(ControllerState state, bool isGrounded, float speed, bool canHurry, bool isCrouched, bool isJumped, bool isZooming)
    {
        if (!isGrounded) state = ControllerState.InAir;
        else if (speed == 0) state = ControllerState.Idle;
        else
        {
            state &= ~(ControllerState.Idle | ControllerState.InAir);
            Set(ControllerState.Walking, Goes(speed, Walk) || Goes(speed, Crouch) || Goes(speed, Zoom));
            Set(ControllerState.Running, Goes(speed, Run));
            Set(ControllerState.Sprinting, speed == Sprint ? canHurry : Goes(speed, Sprint));
        }
        Set(ControllerState.Crouched, isCrouched);
        Set(ControllerState.Jumped, isJumped);
        Set(ControllerState.Zooming, isZooming);
        return state;

        void Set(ControllerState flag, bool on) => state = on ? state | flag : state & ~flag;
    }
    private bool Goes(float speed, float pace) => speed == pace || speed == pace * Backward || speed == pace * Sideways;
}
