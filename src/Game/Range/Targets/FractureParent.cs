using System.Collections;
using System.Numerics;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

/// <summary>A destructible made of pre-cut fragments. It stands frozen until something with an allowed tag touches it; then the fragments come loose.</summary>
public sealed class FractureParent : Component, ICollisionEnter, ITriggerEnter, IBlastTarget
{
    private const float EventDelay = 0.02f;
    private static readonly Collider[] Reached = new Collider[256];

    /// <summary>The body and the collider of the whole object. Without a body it can't be broken.</summary>
    public Rigidbody? rb;
    public Collider? col;
    public List<string> triggerAllowedTags = [];
    public List<FractureFragment> fragments = [];
    /// <summary>Newtons and metres, each multiplied by <see cref="forceMultiplier"/>.</summary>
    public float explosionForce = 10000, explosionRadius = 1, forceMultiplier = 1;
    /// <summary>Falls as one body when it is broken, with its collider.</summary>
    public bool solid;
    /// <summary>Keeps the body's constraints when it is released.</summary>
    public bool maintainConstrant;
    /// <summary>Raised once when it is broken, and by every blast.</summary>
    public SceneEvent onCollisionCallback = new();
    /// <summary>Content address of the explosion effect.</summary>
    public string? explosionVfxPrefab;
    public bool callbackDone { get; private set; }

    public void OnCollisionEnter(Collision collision) { if (col is not null) OnContact(collision); }
    public void OnTriggerEnter(Collider other) { if (col is not null) BreakBy(other); }
    /// <summary>Also called by colliders that report to this object.</summary>
    public void OnContact(Collision collision) => BreakBy(collision.collider);
    private void BreakBy(Collider other) { if (triggerAllowedTags.Contains(other.sceneObject.tag)) Break(); }

    public void Break()
    {
        if (rb is null) return;
        rb.isKinematic = false;
        UnfreezeFragments();
        if (callbackDone) return;
        callbackDone = true;
        StartRoutine(BreakCorou());
    }

    private IEnumerator BreakCorou()
    {
        if (col is not null) col.enabled = solid;
        (rb!.useGravity, rb.isKinematic) = (solid, !solid);
        yield return new WaitSeconds(EventDelay);
        // A blade or bolt that shattered it would hang in the air.
        if (!solid) foreach (PhysicsBullet stuck in sceneObject.GetComponentsInChildren<PhysicsBullet>()) stuck.Push();
        onCollisionCallback.Invoke();
    }

    private void UnfreezeFragments() { foreach (FractureFragment fragment in fragments) if (fragment.unfreezeAll) fragment.Unfreeze(); }

    /// <summary>A blast frees the fragments directly.</summary>
    public void ReceiveDamage(float damage)
    {
        if (rb is null) return;
        UnfreezeFragments();
        ManualOnCollisionCallback();
    }

    public void ManualOnCollisionCallback() => onCollisionCallback.Invoke();

    /// <summary>Pushes everything near it away.</summary>
    public void Explosion()
    {
        if (col is not null) col.enabled = false;
        int count = Physics.OverlapSphere(transform.position, explosionRadius, Reached);
        foreach (Collider near in Reached.AsSpan(0, count))
        {
            near.GetComponent<OnCollisionEvent>()?.ManualOnCollisionEnter();
            near.attachedRigidbody?.AddExplosionForce(explosionForce * forceMultiplier, transform.position, explosionRadius * forceMultiplier);
        }
    }

    /// <summary>Shows the explosion effect in place of the object.</summary>
    public void PlayExplosionVFX()
    {
        if (col is not null) col.enabled = false;
        if (explosionVfxPrefab is null) { Log.Warning($"[FractureParent] No explosion VFX assigned on '{name}'."); return; }
        SceneObject effect = Assets.Instantiate(explosionVfxPrefab, transform.parent);
        effect.transform.SetPositionAndRotation(transform.position, Quaternion.Identity);
        if (effect.GetComponent<ParticleSystem>() is { } particles)
        {
            particles.Play();
            particles.StartRoutine(DestroyLater(particles));
        }
        Log.Info("[FractureParent] Spawned explosion VFX.");
        sceneObject.SetActive(false);
    }

    private static IEnumerator DestroyLater(ParticleSystem particles)
    {
        yield return new WaitSeconds(particles.sceneObject.GetComponentsInChildren<ParticleSystem>().Max(static one => one.style.duration + one.style.life.Y));
        SceneObject.Destroy(particles.sceneObject);
    }

    /// <summary>Lets the whole object fall.</summary>
    public void EnablePhysics()
    {
        if (rb is null) return;
        (rb.isKinematic, rb.useGravity) = (false, true);
        if (!maintainConstrant) rb.constraints = default;
    }

    /// <summary>Lets everything on the range fall that can be destroyed.</summary>
    public void EnableAllPhysics() => ShootingRangeManager.current?.FractureParentsGoToTown();

    /// <summary>Freezes it again.</summary>
    public void Reset() { if (rb is not null) (rb.isKinematic, rb.velocity, rb.angularVelocity) = (true, Vector3.Zero, Vector3.Zero); }

    public void SetForceMultiplier(float multiplier) => forceMultiplier = multiplier;
}
