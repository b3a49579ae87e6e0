/*
 * Plays one clip per knock by matching the squared impact speed against a list of ranges, with a
 * short pause after each match so that simultaneous contacts do not stack.
 */
using Tolerance.Engine.Audio;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.SystemModules;

/// <summary>Plays a collision sound chosen by impact speed.</summary>
public class PhysicsCollisionSound : Component, ICollisionEnter
{
    /// <param name="velocity">The range of squared impact speeds.</param>
    public record struct CollisionEvent(AudioClip? clip, float volume, Vector2 velocity);

    /// <summary>
    /// The first entry with a clip and a matching range wins. Ranges are squared: an impact of 3
    /// m/s is compared as 9.
    /// </summary>
    public CollisionEvent[] collisionEvents = [];
    private const float MinGap = 0.06f;
    [NotCloned] private AudioSource? audioSource;
    /// <summary>
    /// Minus infinity makes the elapsed time infinite, so the first collision passes the gap test.
    /// </summary>
    [NotCloned] private float lastHeard = float.NegativeInfinity;

    protected override void Awake() => audioSource = GetComponent<AudioSource>();

    public void OnCollisionEnter(Collision collision)
    {
        if (Time.time - lastHeard < MinGap) return; // one knock, however many things it touches at once
        float speed = collision.relativeVelocity.LengthSquared();
        foreach (CollisionEvent impact in collisionEvents)
        {
            if (impact.clip is null || !FMath.InRange(speed, impact.velocity.X, impact.velocity.Y)) continue;
            audioSource?.PlayOneShot(impact.clip, impact.volume);
            // Set only on a match, so an impact outside the ranges does not delay the next sound.
            lastHeard = Time.time;
            return;
        }
    }

    public CollisionEvent[] GetCollisionEvents() => collisionEvents;
    public void SetCollisionEvents(CollisionEvent[] value) => collisionEvents = value;
    public AudioSource? GetAudioSource() => audioSource;
}
