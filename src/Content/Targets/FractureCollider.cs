using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Targets;

/// <summary>The collider of a destructible that is still whole: reports bullets, blasts and hard falls to it.</summary>
public sealed class FractureCollider : Component, ICollisionEnter, IBlastTarget
{
    private const float BulletSpeed = 3, SpeedPerDamage = 0.04f, MaxFallSpeed = 4.5f;

    public FractureParent parentRef = null!;
    /// <summary>Breaks when it falls from a table.</summary>
    public bool fragile;

    public void OnCollisionEnter(Collision collision)
    {
        if (parentRef.triggerAllowedTags.Contains(collision.sceneObject.tag))
        {
            float damage = collision.sceneObject.GetComponent<PhysicsBullet>()?.bulletDamage ?? 0;
            parentRef.Break(collision.contact.point - Vector3.Normalize(collision.relativeVelocity) * 0.1f, BulletSpeed + damage * SpeedPerDamage);
        }
        else if (fragile && collision.relativeVelocity.LengthSquared() > MaxFallSpeed * MaxFallSpeed) parentRef.Break(collision.contact.point, BulletSpeed);
    }

    public void ReceiveDamage(float damage) => parentRef.ManualOnCollisionCallback();
}
