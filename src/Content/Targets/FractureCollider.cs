using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Targets;

/// <summary>Lets a breakable thing break by bullets, blasts and falls. Some explode and take their neighbours along.</summary>
public sealed class FractureCollider : Component, ICollisionEnter, IBlastTarget
{
    private const float BulletSpeed = 3, SpeedPerDamage = 0.04f, HardestFall = 4.5f, BlastSpeed = 9, BlastRadius = 3.2f, BlastForce = 24, FuseSeconds = 0.12f;
    private static readonly Collider[] Reached = new Collider[128];

    public FractureParent parentRef = null!;
    public bool explodes;
    /// <summary>Breaks when it falls from a table.</summary>
    public bool fragile;
    [NotCloned] private bool lit;

    public void OnCollisionEnter(Collision collision)
    {
        if (collision.sceneObject.tag == TNC.Bullet)
        {
            float damage = collision.sceneObject.GetComponent<PhysicsBullet>()?.bulletDamage ?? 0;
            Break(collision.contact.point - Vector3.Normalize(collision.relativeVelocity) * 0.1f, BulletSpeed + damage * SpeedPerDamage);
        }
        else if (fragile && collision.relativeVelocity.LengthSquared() > HardestFall * HardestFall) Break(collision.contact.point, BulletSpeed);
    }

    // Neighbours go off one after the other, as a chain.
    public void ReceiveDamage(float damage)
    {
        if (lit) return;
        lit = true;
        StartRoutine(BreakLater());
        System.Collections.IEnumerator BreakLater()
        {
            yield return new WaitSeconds(explodes ? FuseSeconds : 0);
            Break(transform.position - Vector3.UnitY * 0.2f, BlastSpeed);
        }
    }

    private void Break(Vector3 from, float speed)
    {
        if (parentRef.isBroken) return;
        if (parentRef.GetComponent<Rigidbody>() is { } body) body.isKinematic = true;
        parentRef.Break(from, speed);
        if (explodes) Explosion();
    }

    private void Explosion()
    {
        Vector3 middle = parentRef.transform.position + Vector3.UnitY * 0.25f;
        SceneObject fire = Assets.Instantiate(ShotEffects.Explosion, parentRef.transform);
        fire.transform.position = middle;
        fire.GetComponent<ParticleSystem>()!.Play();
        AudioSource.PlayAt(Assets.Load<AudioClip>("Sounds/explosionLarge"), middle);
        Shockwave.From(middle);
        int reached = Physics.OverlapSphere(middle, BlastRadius, Reached);
        for (int i = 0; i < reached; i++)
        {
            Reached[i].attachedRigidbody?.AddExplosionForce(BlastForce, middle, BlastRadius, 0.3f, ForceMode.Impulse);
            if (Reached[i].GetComponent<FractureCollider>() is { } near && near != this
                && Vector3.Distance(Reached[i].transform.position, middle) < BlastRadius * 0.6f) near.ReceiveDamage(0);
        }
    }
}
