using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.WeaponModules;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>
/// A physical projectile, launched with an impulse. On impact it applies an impulse, a decal and damage, then returns to the pool or stays at the impact point
/// until its lifetime ends.
/// </summary>
public partial class PhysicsBullet : PoolObject, ICollisionEnter
{
    /// <summary>Consulted before each decal; null allows all.</summary>
    public static IDecalGate? DecalGate { get; set; }
    static PhysicsBullet() => SingletonReset.WhenStartingOver += () => DecalGate = null;

    private BulletItem? bulletItem;
    public float bulletSpeed = 50, bulletDamage = 1;
    /// <summary>Lifetime in seconds.</summary>
    public float bulletAliveDuration = 10;
    public bool bulletRemain;
    public IBulletCamo? bulletCamo;
    public Animator? bulletAnimator;
    /// <summary>Distance to the aim point when fired. Read by targets.</summary>
    public float predictedDistance;
    /// <summary>Whether this was the first shot of its burst, the one that was aimed.</summary>
    public bool opensBurst = true;

    [NotCloned] protected Rigidbody? rigidbody;
    [NotCloned] protected Collider? collider;
    [NotCloned] private CoroutineObject? aliveCoroutine;
    [NotCloned] private float aliveTimeCounter;

    public event Action<Transform>? OnCollisionCallback, OnHealthCollisionCallback, OnHealthCollisionKillCallback;

    public float Damage { get => bulletDamage; set => bulletDamage = value; }
    public float Speed { get => bulletSpeed; set => bulletSpeed = value; }
    public BulletItem? GetBulletItem() => bulletItem;
    public void SetBulletItem(BulletItem? value) => bulletItem = value;
    public Collider? GetCollider() => collider;
    /// <summary>Also works on an instance that has never been active.</summary>
    public Rigidbody? GetRigidbody() => rigidbody ??= GetComponent<Rigidbody>();
    public void SetBulletAliveDuration(float value) => bulletAliveDuration = value;

    protected override void Awake()
    {
        base.Awake();
        Reassign();
    }
    public void Reassign() => (rigidbody, collider, aliveCoroutine) = (GetComponent<Rigidbody>(), GetComponent<Collider>(), new(this));

    // It may be deactivated together with the object it is stuck in.
    protected override void OnDisable() => aliveCoroutine!.Stop();

    public virtual IEnumerator BulletAlive()
    {
        if (bulletAnimator is not null) bulletAnimator.enabled = true;
        for (aliveTimeCounter = 0; aliveTimeCounter < bulletAliveDuration; aliveTimeCounter += Time.deltaTime) yield return null;
        Push();
    }

    /// <summary>Activates the bullet, zeroes its velocity and launches it at the next physics step.</summary>
    /// <param name="direction">A unit vector.</param>
    public virtual void ApplySpeed(Vector3 direction)
    {
        if (rigidbody is null) Reassign();
        sceneObject.SetActive(true);
        rigidbody!.isKinematic = false;
        (rigidbody.velocity, rigidbody.angularVelocity) = (Vector3.Zero, Vector3.Zero);
        rigidbody.WakeUp();
        StartRoutine(Launch(direction * bulletSpeed));
        aliveCoroutine!.Start(BulletAlive);
    }
    private IEnumerator Launch(Vector3 impulse)
    {
        yield return NextStep;
        rigidbody!.AddForce(impulse, ForceMode.Impulse);
    }
    private static readonly WaitFixedStep NextStep = new();

    /// <summary>Launches an active bullet immediately, with a speed multiplier.</summary>
    public virtual void ApplySpeed(Vector3 direction, float speedMultiplier)
    {
        if (rigidbody is null || collider is null || aliveCoroutine is null) Reassign();
        rigidbody!.AddForce(direction * (bulletSpeed * speedMultiplier), ForceMode.Impulse);
        aliveCoroutine!.Start(BulletAlive);
    }

    public virtual void OnCollisionEnter(Collision collision)
    {
        Transform hit = collision.transform;
        if (hit.sceneObject.tag == TNC.Bullet) return;
        SendImpulse(hit, bulletItem?.impactImpulse ?? 0);
        if (DecalGate?.SpawnDecal() ?? true) Decal.Spawn(bulletItem?.decalMapping, collision.contact);
        else Decal.PlaySound(bulletItem?.decalMapping, collision.contact);
        // Before returning to the pool, which unsubscribes the listeners.
        SendDamage(DamageUtility.TargetOf(collision.collider), bulletDamage * WeaponUtilities.DamageMultiplier);
        Log.Info($"{name} hits {hit.name}");
        OnCollisionCallback?.Invoke(hit);
        Rewind();
        if (!bulletRemain) Push(); else if (!Stored) Stay(hit);
    }

    private void Rewind()
    {
        if (bulletAnimator is null) return;
        bulletAnimator.Play(bulletAnimator.GetCurrentAnimatorStateInfo(0).name, 0, 0);
        bulletAnimator.Evaluate(0);
        bulletAnimator.enabled = false;
    }

    private void Stay(Transform hit)
    {
        rigidbody!.isKinematic = true;
        if (bulletCamo?.IsAKnife() == true && hit.IsAlive()) transform.SetParent(hit);
    }

    protected override void OnBeforePush()
    {
        if (GetRigidbody() is { } body) (body.isKinematic, body.velocity) = (false, Vector3.Zero);
        aliveCoroutine?.Stop();
    }

    protected virtual void SendImpulse(Transform other, float impulse) =>
        other.GetComponent<Rigidbody>()?.AddForce(transform.forward * impulse, ForceMode.Impulse);

    /// <summary>Applies damage and raises the hit or kill event.</summary>
    protected virtual void SendDamage(Transform other, float damage)
    {
        DamageResult done = DamageUtility.Apply(other, damage);
        if (done == DamageResult.Hurt) OnHealthCollisionCallback?.Invoke(other);
        if (done == DamageResult.Killed) OnHealthCollisionKillCallback?.Invoke(other);
    }

    public float GetBulletAliveTime() => aliveTimeCounter;
    public void SetPredictedDistance(float value) => predictedDistance = value;
    public float GetPredictedDistance() => predictedDistance;
}
