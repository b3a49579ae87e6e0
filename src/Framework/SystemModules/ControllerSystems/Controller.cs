/*
 * Probes the ground below the object once per physics step and reports changes. FixedUpdate stores
 * the probe's result and hit, then compares the result with the previous step's to raise the
 * leaving or landing event. Derived classes supply the velocity and can replace the probe by
 * overriding CalculateGrounded.
 */
namespace VantorFPSRuntime.SystemModules.ControllerSystems;

public interface IControllerVelocity { Vector3 GetVelocity(); }
public interface IControllerGrounded { bool IsGrounded(); }

/// <summary>Base controller: ground detection, with events for leaving the ground and landing.</summary>
public abstract class Controller : Component, IControllerVelocity, IControllerGrounded
{
    public float groundCheckRadius = 0.3f, groundCheckRange = 0.85f;
    public int groundCullingLayer = 1;
    [NotCloned] protected internal bool isGrounded;
    /// <summary>
    /// Starts as true, so a body that begins on the ground raises no landing event, while one that
    /// begins in the air raises the leaving event in its first step.
    /// </summary>
    [NotCloned] private bool previouslyGrounded = true;
    [NotCloned] private RaycastHit groundHitInfo;

    public event Action? OnBecomeAirCallback, OnGroundedCallback;

    public virtual bool IsGrounded() => isGrounded;
    public abstract Vector3 GetVelocity();
    public RaycastHit GetGroundHitInfo() => groundHitInfo;

    protected override void FixedUpdate()
    {
        isGrounded = CalculateGrounded(transform.position, out RaycastHit hit);
        groundHitInfo = hit;
        bool before = previouslyGrounded;
        // Stored before the events run, so handlers already see this step's state and hit.
        previouslyGrounded = isGrounded;
        if (before && !isGrounded) OnBecomeAirCallback?.Invoke();
        if (!before && isGrounded) OnGroundedCallback?.Invoke();
    }

    protected virtual bool CalculateGrounded(Vector3 origin, out RaycastHit hit) =>
        Physics.SphereCast(origin, groundCheckRadius, -transform.up, groundCheckRange, out hit, groundCullingLayer);

    public float GetGroundCheckRadius() => groundCheckRadius;
    public void SetGroundCheckRadius(float value) => groundCheckRadius = value;
    public float GetGroundCheckRange() => groundCheckRange;
    public void SetGroundCheckRange(float value) => groundCheckRange = value;
    public int GetGroundCullingLayer() => groundCullingLayer;
    public void SetGroundCullingLayer(int value) => groundCullingLayer = value;
}
