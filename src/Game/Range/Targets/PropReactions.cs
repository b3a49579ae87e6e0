using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

/// <summary>A prop that reacts once to a contact with something that carries one of its tags.</summary>
public abstract class PropReaction : Component, ICollisionEnter
{
    public List<string> triggerAllowedTags = [];
    public Rigidbody? rb;
    public SceneEvent onCollisionCallback = new();
    public bool callbackDone { get; private set; }

    public void OnCollisionEnter(Collision collision)
    {
        if (rb is not null && !callbackDone && triggerAllowedTags.Contains(collision.collider.sceneObject.tag)) React();
    }

    protected void React()
    {
        callbackDone = true;
        Move();
        onCollisionCallback.Invoke();
    }

    protected abstract void Move();
}

/// <summary>A frozen prop that falls when it is hit. Every blast sets it off again.</summary>
public sealed class OnCollisionEvent : PropReaction, IBlastTarget
{
    protected override void OnEnable() => rb ??= GetComponent<Rigidbody>();
    protected override void Move() => EnablePhysics();

    public void EnablePhysics()
    {
        if (rb is not null) (rb.isKinematic, rb.useGravity, rb.constraints) = (false, true, default);
    }

    public void ManualOnCollisionEnter() => React();
    void IBlastTarget.ReceiveDamage(float damage) => ManualOnCollisionEnter();
}

/// <summary>A prop that is pushed from behind, along its forward direction, when it is hit.</summary>
public sealed class ObjectCollisionCallback : PropReaction
{
    public bool addForce;
    public float force = 10000, forceRadius = 1;

    protected override void Move()
    {
        if (addForce) rb!.AddExplosionForce(force, transform.position - transform.forward, force * forceRadius, 0, ForceMode.Force);
    }
}
