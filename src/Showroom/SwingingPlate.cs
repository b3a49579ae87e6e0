/*
 * Treats the plate as a damped spring: a hit adds speed by the sign of its Z velocity, and each
 * fixed step pulls the angle towards zero.
 */
using Tolerance.Engine;

namespace Tolerance.Showroom;

/// <summary>A steel plate that hangs from its top edge, swings when hit and comes to rest.</summary>
internal sealed class SwingingPlate : Component, ICollisionEnter
{
    private const float Stiffness = 22, Damping = 1.1f, DegreesPerHit = 55, MaxAngle = 75;
    private float angle, speed;

    public void OnCollisionEnter(Collision collision) => speed += DegreesPerHit * MathF.Sign(collision.relativeVelocity.Z);

    protected override void FixedUpdate()
    {
        if (angle == 0 && speed == 0) return;
        speed += (-Stiffness * angle - Damping * speed) * Time.fixedDeltaTime;
        angle = Math.Clamp(angle + speed * Time.fixedDeltaTime, -MaxAngle, MaxAngle);
        // Snaps to exact zero, which the early return tests for, so a resting plate stops
        // updating.
        if (MathF.Abs(angle) < 0.05f && MathF.Abs(speed) < 0.5f) (angle, speed) = (0, 0);
        transform.localRotation = Angles.ToRotation(-angle, 0, 0);
    }
}
