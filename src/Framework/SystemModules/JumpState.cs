namespace VantorFPSRuntime.SystemModules;

/// <summary>Jump rules (air jumps, coyote time) and the pending jump. Shared by both controller families.</summary>
internal sealed class JumpState
{
    private enum AirborneCause { Nothing, Jump, Fall }

    private AirborneCause becomeInAirState;
    private int storedJumpCount;
    private float leftGroundAt, storedJumpForce;
    private Vector3 storedJumpDirection;
    private bool storedSaveVelocity;

    /// <summary>A jump was requested and hasn't started yet.</summary>
    public bool IsPending { get; private set; }

    public void Land() => (storedJumpCount, becomeInAirState) = (0, AirborneCause.Nothing);
    public void LeaveGround()
    {
        leftGroundAt = Time.time;
        if (becomeInAirState == AirborneCause.Nothing) becomeInAirState = AirborneCause.Fall;
    }

    /// <param name="inAir">Whether air jumps are allowed, up to the maximum between two landings.</param>
    /// <param name="coyoteTime">Seconds after walking off a ledge in which a jump is still allowed.</param>
    public bool IsAllowed(bool isGrounded, bool inAir, int maxJumps, float coyoteTime) =>
        !IsPending && (inAir && storedJumpCount < maxJumps || !inAir && isGrounded
        || becomeInAirState == AirborneCause.Fall && coyoteTime > 0 && Time.time - leftGroundAt <= coyoteTime);
    public void CountJump() => storedJumpCount++;

    public void Request(float force, Vector3 direction, bool saveVelocity)
    {
        if (becomeInAirState == AirborneCause.Nothing) becomeInAirState = AirborneCause.Jump;
        (storedJumpForce, storedJumpDirection, storedSaveVelocity, IsPending) = (force, direction, saveVelocity, true);
    }

    public void GetPending(out float force, out Vector3 direction, out bool saveVelocity) =>
        (force, direction, saveVelocity) = (storedJumpForce, storedJumpDirection, storedSaveVelocity);
    /// <summary>Call after the jump's listeners: to them the jump is still pending.</summary>
    public void Complete() => IsPending = false;

    /// <returns>The take-off velocity: horizontal velocity can be kept, vertical velocity never is.</returns>
    public static Vector3 TakeOffVelocity(Vector3 velocity, float force, Vector3 direction, bool saveVelocity) =>
        (saveVelocity ? velocity with { Y = 0 } : default) + direction * force;

    public void Reset()
    {
        Land();
        Complete();
    }
}
