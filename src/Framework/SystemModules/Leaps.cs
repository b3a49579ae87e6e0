namespace VantorFPSRuntime.SystemModules;

/// <summary>When a player on foot may jump, and the jump that he has asked for. Both families of controllers keep to it.</summary>
internal sealed class Leaps
{
    private enum LeftBy { Nothing, Jump, Fall }

    private LeftBy becomeInAirState;
    private int storedJumpCount;
    private float leftGroundAt, storedJumpForce;
    private Vector3 storedJumpDirection;
    private bool storedSaveVelocity;

    /// <summary>Asked for and not yet begun.</summary>
    public bool IsWanted { get; private set; }

    public void Land() => (storedJumpCount, becomeInAirState) = (0, LeftBy.Nothing);
    public void LeaveGround()
    {
        leftGroundAt = Time.time;
        if (becomeInAirState == LeftBy.Nothing) becomeInAirState = LeftBy.Fall;
    }

    /// <param name="inAir">Whether one may jump again in the air, and how often between two landings.</param>
    /// <param name="indulgence">For so many seconds after walking off an edge one may still jump.</param>
    public bool IsAllowed(bool isGrounded, bool inAir, int most, float indulgence) => !IsWanted && (inAir && storedJumpCount < most || !inAir && isGrounded
        || becomeInAirState == LeftBy.Fall && indulgence > 0 && Time.time - leftGroundAt <= indulgence);
    public void Count() => storedJumpCount++;

    public void Want(float force, Vector3 direction, bool saveVelocity)
    {
        if (becomeInAirState == LeftBy.Nothing) becomeInAirState = LeftBy.Jump;
        (storedJumpForce, storedJumpDirection, storedSaveVelocity, IsWanted) = (force, direction, saveVelocity, true);
    }

    /// <summary>Hands over the jump, which happens once.</summary>
    public void Take(out float force, out Vector3 direction, out bool saveVelocity) =>
        (force, direction, saveVelocity, IsWanted) = (storedJumpForce, storedJumpDirection, storedSaveVelocity, false);

    /// <returns>The velocity of one who jumps: his way goes on, his fall doesn't.</returns>
    public static Vector3 Begin(Vector3 velocity, float force, Vector3 direction, bool saveVelocity) =>
        (saveVelocity ? velocity with { Y = 0 } : default) + direction * force;

    public void Forget()
    {
        Land();
        IsWanted = false;
    }
}
