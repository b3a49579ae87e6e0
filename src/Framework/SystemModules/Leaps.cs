namespace VantorFPSRuntime.SystemModules;

/// <summary>Jump rules (air jumps, coyote time) and the pending jump. Shared by both controller families.</summary>
internal sealed class Leaps
{
    private enum LeftBy { Nothing, Jump, Fall }

    private LeftBy becomeInAirState;
    private int storedJumpCount;
    private float leftGroundAt, storedJumpForce;
    private Vector3 storedJumpDirection;
    private bool storedSaveVelocity;

    /// <summary>A jump was requested and hasn't started yet.</summary>
    public bool IsWanted { get; private set; }

    public void Land() => (storedJumpCount, becomeInAirState) = (0, LeftBy.Nothing);
    public void LeaveGround()
    {
        leftGroundAt = Time.time;
        if (becomeInAirState == LeftBy.Nothing) becomeInAirState = LeftBy.Fall;
    }

    /// <param name="inAir">Whether air jumps are allowed, up to the maximum between two landings.</param>
    /// <param name="indulgence">Seconds after walking off a ledge in which a jump is still allowed.</param>
    public bool IsAllowed(bool isGrounded, bool inAir, int most, float indulgence) =>
        !IsWanted && (inAir && storedJumpCount < most || !inAir && isGrounded
        || becomeInAirState == LeftBy.Fall && indulgence > 0 && Time.time - leftGroundAt <= indulgence);
    public void Count() => storedJumpCount++;

    public void Want(float force, Vector3 direction, bool saveVelocity)
    {
        if (becomeInAirState == LeftBy.Nothing) becomeInAirState = LeftBy.Jump;
        (storedJumpForce, storedJumpDirection, storedSaveVelocity, IsWanted) = (force, direction, saveVelocity, true);
    }

    /// <summary>Returns and clears the pending jump.</summary>
    public void Take(out float force, out Vector3 direction, out bool saveVelocity) =>
        (force, direction, saveVelocity, IsWanted) = (storedJumpForce, storedJumpDirection, storedSaveVelocity, false);

    /// <returns>The take-off velocity: horizontal velocity can be kept, vertical velocity never is.</returns>
    public static Vector3 Begin(Vector3 velocity, float force, Vector3 direction, bool saveVelocity) =>
        (saveVelocity ? velocity with { Y = 0 } : default) + direction * force;

    public void Forget()
    {
        Land();
        IsWanted = false;
    }
}
