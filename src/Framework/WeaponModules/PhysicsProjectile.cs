/*
 * Replaces the bullet's impact with an explosion, so the decal, impact impulse and collision event
 * of the base class are not used. OnCollisionEnter freezes the body and starts Explode, which
 * damages and pushes what is in range, waits for the effect and the sound, and returns the object
 * to the pool. OnBeforePush undoes the changes made on impact. If the inherited lifetime ends
 * before any impact, the projectile goes back without exploding.
 */
using Tolerance.Engine.Audio;
using VantorFPSRuntime.CoreModules.Coroutines;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>A projectile that explodes on impact. Every matching distance band applies.</summary>
public class PhysicsProjectile : PhysicsBullet
{
    public SceneObject? projectileMesh;
    public ParticleSystem? explosionEffect;
    public float coverageRadius = 10;
    public int cullingLayer = Layers.All;
    public DistanceSettings[] distanceSettings = [new()];
    /// <summary>Played while it flies.</summary>
    public ParticleSystem[] effects = [];
    [NotCloned] private AudioSource? audioSource;
    [NotCloned] private CollisionDetectionMode storedCollisionDetectionMode;
    [NotCloned] private CoroutineObject? explodeCoroutine;

    protected override void Awake()
    {
        base.Awake();
        (audioSource, explodeCoroutine) = (GetComponent<AudioSource>(), new(this));
        // Stored early, so that OnBeforePush has a valid mode to restore even if the projectile
        // hits nothing.
        storedCollisionDetectionMode = GetRigidbody()?.collisionDetectionMode ?? default;
    }

    /// <summary>
    /// Runs on each activation, so a reused projectile gets its flight effects back.
    /// </summary>
    protected override void OnEnable() { foreach (ParticleSystem effect in effects) effect.Play(); }
    protected override void OnDisable()
    {
        base.OnDisable();
        explodeCoroutine!.Stop();
    }

    public override void OnCollisionEnter(Collision collision)
    {
        if (rigidbody!.isKinematic) return; // exploding already
        // Read again before it is overwritten with Discrete, in case the mode was changed after
        // Awake.
        storedCollisionDetectionMode = rigidbody.collisionDetectionMode;
        (rigidbody.collisionDetectionMode, rigidbody.isKinematic, collider!.isTrigger) = (CollisionDetectionMode.Discrete, true, true);
        explodeCoroutine!.Start(Explode);
    }

    public virtual IEnumerator Explode()
    {
        // Hides the mesh object and leaves this one active, because the coroutine and the sound
        // still run on it.
        projectileMesh?.SetActive(false);
        audioSource?.Play();
        Vector3 center = transform.position;
        var hurt = new HashSet<Transform>();
        foreach (Collider reached in Blast.Overlap(this, coverageRadius, cullingLayer).ToArray())
        {
            float distance = Vector3.Distance(center, reached.transform.position);
            // Decided once per collider, outside the band loop, so each matching band can add its
            // damage. Further colliders of the same victim get the shake and the impulse alone.
            bool hurts = hurt.Add(Blast.VictimOf(reached));
            // Bands add up: with 0 to 5 m and 0 to 10 m, a target at 4 m receives both and one at
            // 8 m the second.
            foreach (DistanceSettings band in distanceSettings)
                if (FMath.InRange(distance, band.GetDistance())) Hit(reached, band, hurts);
        }
        explosionEffect?.Play();
        while (Blast.IsPlaying(explosionEffect) || audioSource is { isPlaying: true }) yield return null;
        Push();
    }

    private void Hit(Collider reached, DistanceSettings band, bool hurts)
    {
        Blast.ShakePlayer(reached, band);
        if (hurts)
        {
            // Goes through the bullet's SendDamage, so its listeners get the hit or kill event for
            // explosions too.
            SendDamage(Blast.VictimOf(reached), band.GetDamage());
            var targets = new List<IBlastTarget>();
            // Looks on the collider's own object, not on the victim, which may be a different
            // transform.
            reached.sceneObject.GetComponents(targets);
            foreach (IBlastTarget target in targets) target.ReceiveDamage(band.GetDamage());
        }
        // Last, because a frozen prop is set free by the damage.
        SendExplosionImpulse(reached.transform, band.GetImpulse(), band.GetUpwardsModifier());
    }

    protected virtual void SendExplosionImpulse(Transform other, float impulse, float upwardsModifier) =>
        other.GetComponent<Rigidbody>()?.AddExplosionForce(impulse, transform.position, coverageRadius, upwardsModifier, ForceMode.Impulse);

    /// <summary>
    /// Needed before reuse: a body left kinematic would make OnCollisionEnter return at once, and a
    /// collider left as a trigger would not collide.
    /// </summary>
    protected override void OnBeforePush()
    {
        base.OnBeforePush();
        if (rigidbody is not null) (rigidbody.isKinematic, rigidbody.collisionDetectionMode) = (false, storedCollisionDetectionMode);
        if (collider is not null) collider.isTrigger = false;
        foreach (ParticleSystem effect in effects) effect.Stop();
        explodeCoroutine?.Stop();
        projectileMesh?.SetActive(true);
    }
}
