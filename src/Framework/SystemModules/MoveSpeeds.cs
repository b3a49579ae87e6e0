using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules;

/// <summary>Selects the player's speed and derives the movement state from it. Shared by both controller families.</summary>
/// <param name="RunsByDefault">Run by default and sprint with the sprint key; otherwise walk by default and run with it.</param>
internal readonly record struct MoveSpeeds(float Walk, float Run, float Sprint, float Crouch,
    float Zoom, float CrouchZoom, float Backward, float Sideways, bool RunsByDefault)
{
    private float TopSpeed => RunsByDefault ? Sprint : Run;

    /// <param name="sprints">Sprinting is both requested and allowed.</param>
    public float Select(Vector2 input, bool sprints, bool walksLightly, bool isCrouched, bool isZooming)
    {
        if (input.LengthSquared() < 1e-10f) return 0;
        float speed = sprints ? TopSpeed : !RunsByDefault || walksLightly ? Walk : Run;
        if (isCrouched) speed = Crouch;
        if (isZooming) speed = isCrouched ? CrouchZoom : Zoom;
        if (input.Y < 0) speed *= Backward;
        return input.X != 0 && input.Y == 0 ? speed * Sideways : speed;
    }

    /// <summary>Eases from a speed to the top speed along a curve.</summary>
    public float Accelerate(float speed, float reached, Curve curve)
    {
        float progress = speed == TopSpeed ? 0 : Math.Clamp((reached - speed) / (TopSpeed - speed), 0, 1);
        return speed + curve.Evaluate(progress) * (TopSpeed - speed);
    }

    /// <summary>Whether sprinting is allowed in the input's direction.</summary>
    public static bool AllowsSprint(PlayerController.AccelerationDirection allowed, Vector2 input) => allowed switch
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
    public ControllerState StateFor(ControllerState state, bool isGrounded, float speed, bool canSprint, bool isCrouched, bool isJumped, bool isZooming)
    {
        if (!isGrounded) state = ControllerState.InAir;
        else if (speed == 0) state = ControllerState.Idle;
        else
        {
            state &= ~(ControllerState.Idle | ControllerState.InAir);
            Set(ControllerState.Walking, IsGait(speed, Walk) || IsGait(speed, Crouch) || IsGait(speed, Zoom));
            Set(ControllerState.Running, IsGait(speed, Run));
            Set(ControllerState.Sprinting, speed == Sprint ? canSprint : IsGait(speed, Sprint));
        }
        Set(ControllerState.Crouched, isCrouched);
        Set(ControllerState.Jumped, isJumped);
        Set(ControllerState.Zooming, isZooming);
        return state;

        void Set(ControllerState flag, bool on) => state = on ? state | flag : state & ~flag;
    }
    private bool IsGait(float speed, float gaitSpeed) => speed == gaitSpeed || speed == gaitSpeed * Backward || speed == gaitSpeed * Sideways;
}
