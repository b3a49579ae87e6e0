using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

/// <summary>Receives the damage from its hit zones.</summary>
public interface IHitOwner
{
    void TakeBullet(PhysicsBullet bullet, RemoteCollider zone);
    void ReceiveDamage(float damage, RemoteCollider zone);
}

/// <summary>A hit zone that forwards hits to its owner.</summary>
public sealed class RemoteCollider : Component, ICollisionEnter, IBlastTarget
{
    /// <summary>Damage multiplier of a head zone, on targets, the opponent and the player alike.</summary>
    public const float HeadshotFactor = 3;

    /// <summary>Hits here count as headshots.</summary>
    public bool headShot { get; private set; }
    [field: NotCloned] public IHitOwner? owner { get; private set; }

    public void Initialize(IHitOwner _owner, bool _headShot = false) => (owner, headShot) = (_owner, _headShot);

    public void OnCollisionEnter(Collision collision)
    {
        Log.Info($"[Collision] '{name}' was hit by '{collision.sceneObject.name}' | This Collider: '{collision.contact.thisCollider.name}' | "
            + $"Other Collider: '{collision.collider.name}' | Headshot: {headShot}");
        if (collision.sceneObject.GetComponent<PhysicsBullet>() is { } bullet) owner?.TakeBullet(bullet, this);
    }

    Component IBlastTarget.victim => owner as Component ?? this;
    public void ReceiveDamage(float damage) => owner?.ReceiveDamage(damage, this);
}
