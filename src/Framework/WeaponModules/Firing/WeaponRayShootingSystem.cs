/*
 * Resolves a shot at once with a raycast from the shot origin. CalculateShootRay combines the aim
 * with the current spread, and MakeShoot casts that ray up to fireRange, then leaves a decal,
 * deals damage, pushes the body and raises OnFireHitCallback, in that order. A miss has none of
 * these effects. The shotgun repeats the cast for each pellet with its own scatter.
 */
namespace VantorFPSRuntime.WeaponModules;

/// <summary>A hitscan weapon.</summary>
public class WeaponRayShootingSystem : WeaponShootingSystem
{
    public BulletItem bulletItem = null!;
    public float fireRange = 500;
    public int cullingLayer = Layers.All;
    [NotCloned] private Camera? camera;

    public event Action<RaycastHit>? OnFireHitCallback;
    public event Action<Transform>? OnHealthHitCallback, OnHealthKillCallback;

    protected override void Awake()
    {
        base.Awake();
        camera = Camera.main;
    }

    protected virtual Ray CalculateShootRay()
    {
        Camera view = (camera.IsAlive() ? camera : camera = Camera.main)!;
        Vector3 origin = CalculateShootOrigin(view, cullingLayer);
        // The same mask serves the origin, the aim and the cast, so what can block the aim can
        // also be hit.
        return new(origin, ApplySpread(TowardsCrosshair(origin, view, cullingLayer)));
    }

    protected override void MakeShoot()
    {
        Ray ray = CalculateShootRay();
        if (!Physics.Raycast(ray.Origin, ray.Direction, fireRange, out RaycastHit hit, cullingLayer, TriggerQuery.Ignore)) return;
        Decal.Spawn(bulletItem.decalMapping, hit);
        SendDamage(DamageUtility.TargetOf(hit.collider));
        AddImpulseForce(hit.transform, ray.Direction);
        OnFireHitCallback?.Invoke(hit);
    }

    protected void SendDamage(Transform other)
    {
        // A killing hit raises only OnHealthKillCallback, not the health hit event as well; other
        // results raise neither.
        DamageResult done = DamageUtility.Apply(other, bulletItem.GetDamage());
        if (done == DamageResult.Hurt) OnHealthHitCallback?.Invoke(other);
        if (done == DamageResult.Killed) OnHealthKillCallback?.Invoke(other);
    }
    protected void AddImpulseForce(Transform other, Vector3 direction) =>
        other.GetComponent<Rigidbody>()?.AddForce(direction * bulletItem.impactImpulse, ForceMode.Impulse);

    public BulletItem GetBulletItem() => bulletItem;
    public void SetBulletItem(BulletItem value) => bulletItem = value;
    public float GetFireRange() => fireRange;
    public void SetFireRange(float value) => fireRange = value;
    public int GetCullingLayer() => cullingLayer;
    public void SetCullingLayer(int value) => cullingLayer = value;
}

/// <summary>A hitscan shotgun.</summary>
public class WeaponRayShotgunShootingSystem : WeaponRayShootingSystem
{
    protected override void MakeShoot() { for (int left = bulletItem is ShotgunBulletItem item ? item.GetBallNumber() : 1; left > 0; left--) base.MakeShoot(); }

    protected override Ray CalculateShootRay()
    {
        Ray ray = base.CalculateShootRay();
        // Scatter can change the length. It is brought back to 1 because AddImpulseForce
        // multiplies the direction by the impulse.
        return bulletItem is ShotgunBulletItem item ? ray with { Direction = Vector3.Normalize(item.GenerateVariance(ray.Direction)) } : ray;
    }
}
