/*
 * Remembers a prop's world pose in Awake and, once the prop has stayed more than 0.3 away from it
 * for 12 seconds on end, puts it back at rest.
 */
using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Showroom;

/// <summary>Resets a prop to its starting pose some time after it was knocked away.</summary>
internal sealed class Restack : Component
{
    private const float Moved = 0.3f, ResetSeconds = 12;
    private Vector3 startPosition;
    private Quaternion startRotation;
    private float away;

    protected override void Awake() => (startPosition, startRotation) = (transform.position, transform.rotation);

    protected override void Update()
    {
        // Coming back within the distance clears the timer, and so does the reset itself on the
        // next frame.
        away = Vector3.Distance(transform.position, startPosition) > Moved ? away + Time.deltaTime : 0;
        if (away < ResetSeconds) return;
        // The prop must carry a Rigidbody. Its motion is cleared so that it doesn't fly on from
        // the restored pose.
        var body = GetComponent<Rigidbody>()!;
        (body.velocity, body.angularVelocity) = (Vector3.Zero, Vector3.Zero);
        transform.SetPositionAndRotation(startPosition, startRotation);
    }
}
