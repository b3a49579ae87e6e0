/*
 * Ejects casings from a weapon and sets them spinning. Raising shellThrowEvent runs ThrowShell,
 * which converts the two local points to world space, gets a casing from the pool manager and
 * calls Throw on it. Throw then applies the push and the torque to the casing's rigidbody.
 */
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.WeaponModules;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>An ejected casing. Its template needs an AutoPush, or it never returns to the pool.</summary>
public class BulletShell : PoolObject
{
    [NotCloned] private Rigidbody? rigidbody;
    public Vector2 relativeAngularVelocity = new(1, 10);
    public float maxAngularForce = 7;

    protected override void Awake()
    {
        base.Awake();
        rigidbody = GetComponent<Rigidbody>();
    }

    public Rigidbody? GetRigidbody() => rigidbody;

    public virtual void Throw(Vector3 direction, float force)
    {
        // A casing without a rigidbody stays where it was placed.
        if (rigidbody is null) return;
        rigidbody.AddForce(direction * force, ForceMode.Impulse);
        // Limits the spin that the torque below can build up.
        rigidbody.maxAngularVelocity = maxAngularForce;
        // A random spin for each throw keeps casings from tumbling alike. It is scaled by the
        // force: a spin of 4 with a force of 1.5 gives 6 on the Y axis.
        float spin = Rng.Range(relativeAngularVelocity.X, relativeAngularVelocity.Y);
        rigidbody.AddRelativeTorque(new Vector3(direction.X, spin, direction.Z) * force, ForceMode.Impulse);
    }
}

/// <summary>Ejects a casing whenever the bound event is raised.</summary>
public sealed class WeaponBulletShellEffect : Component
{
    public sealed class ShellThrowEvent : CallbackEvent;

    public readonly ShellThrowEvent shellThrowEvent = new();
    private BulletShell? bulletShell;
    /// <summary>In the weapon's local space: the ejection point, and a second point that gives the direction.</summary>
    public Vector3 throwPoint, throwDirection;
    private float throwForce = 1.5f;

    public BulletShell? GetBulletShell() => bulletShell;
    public void SetBulletShell(BulletShell? value) => bulletShell = value;
    public float GetThrowForce() => throwForce;
    public void SetThrowForce(float value) => throwForce = value;

    protected override void Awake() => shellThrowEvent.RegisterCallback(ThrowShell);

    public void ThrowShell()
    {
        // Transforming both points makes their difference follow the weapon's rotation. Its length
        // depends on how far apart they are, so it is normalised before the throw.
        Vector3 from = transform.TransformPoint(throwPoint), direction = transform.TransformPoint(throwDirection) - from;
        // Only the casing's facing is randomised; the throw keeps the exact direction.
        Quaternion facing = Angles.Look(RandomizeDirection(direction), Vector3.UnitY) * Angles.ToRotation(180, 90, 0);
        // Without a pool manager or a casing, nothing is thrown.
        Singleton<PoolManager>.GetRuntimeInstance()?.CreateOrPop<BulletShell>(bulletShell, from, facing)?.Throw(Displacement.Unit(direction), throwForce);
    }

    /// <summary>
    /// The direction isn't normalised yet, so the closer the two points are, the more these offsets
    /// turn the casing.
    /// </summary>
    private static Vector3 RandomizeDirection(Vector3 direction) => direction + new Vector3(Rng.Range(-0.5f, 0.5f), Rng.Range(-0.5f, 0.5f), 0);
}
