/*
 * Builds the pooled bullets, bullet holes and steel plates that tests shoot with, plus a target
 * that records damage. Template registers a factory with Assets and loads the result; Bullet goes
 * through it and ties the shared Steel material to the decal made by Hole. Fire then takes an
 * instance from the runtime PoolManager and sets it moving, so that manager has to exist before a
 * shot.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Framework.Tests;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>Bullet and decal templates, and targets.</summary>
internal static class FiringRange
{
    public static readonly PhysicsMaterial Steel = new("Steel");

    /// <summary>
    /// The collider and Rigidbody are added before T, so the set callback can already fetch them,
    /// as Bullet does to turn gravity off.
    /// </summary>
    public static T Template<T>(string name, Action<T> set) where T : PoolObject, new()
    {
        Assets.RegisterTemplate(name, () =>
        {
            var made = new SceneObject(name) { tag = TNC.Bullet };
            made.AddComponent<SphereCollider>().radius = 0.005f;
            // A 5 mm sphere at 300 m/s covers 5 m in a 1/60 s step, so checks at the end points
            // alone could miss a plate.
            made.AddComponent<Rigidbody>().collisionDetectionMode = CollisionDetectionMode.Continuous;
            set(made.AddComponent<T>());
            return made;
        });
        return Assets.Load<SceneObject>(name).GetComponent<T>()!;
    }

    public static PhysicsBullet Bullet(float speed, Action<PhysicsBullet>? set = null)
    {
        var item = new BulletItem { impactImpulse = 2, decalMapping = new DecalMapping() };
        var holes = new PoolObjectStorage();
        holes.SetStorageData([Hole()]);
        // The key is the same Steel instance that Plate puts on its collider, so a hit on a plate
        // can be matched to this storage.
        item.decalMapping.Add(Steel, holes);
        return Template<PhysicsBullet>("Bullet", bullet =>
        {
            bullet.sceneObject.GetComponent<Rigidbody>()!.useGravity = false;
            (bullet.Speed, bullet.Damage) = (speed, 10);
            bullet.SetBulletItem(item);
            // Runs last, so a test can override the speed, the damage of 10 or the item.
            set?.Invoke(bullet);
        });
    }

    private static DecalObject Hole()
    {
        Assets.RegisterTemplate("Hole", () =>
        {
            var made = new SceneObject("Hole");
            made.AddComponent<DecalRenderer>();
            made.AddComponent<DecalObject>().SetSounds([new AudioClip("Ring", 1)]);
            made.AddComponent<AutoPush>().delay = 2;
            return made;
        });
        return Assets.Load<SceneObject>("Hole").GetComponent<DecalObject>()!;
    }

    public static SceneObject Plate(Vector3 at, Vector3 size, string name = "Plate")
    {
        var plate = new SceneObject(name);
        plate.transform.position = at;
        var collider = plate.AddComponent<BoxCollider>();
        (collider.size, collider.sharedMaterial) = (size, Steel);
        return plate;
    }

    public static PoolManager Pool => Singleton<PoolManager>.GetRuntimeInstance()!;
    public static PhysicsBullet Fire(PhysicsBullet template, Vector3 from, Vector3 direction)
    {
        PhysicsBullet bullet = Pool.CreateOrPop<PhysicsBullet>(template, from, Angles.Look(direction, Vector3.UnitY), Pool.transform)!;
        bullet.ApplySpeed(direction);
        return bullet;
    }
    /// <summary>
    /// Inactive objects count too, so an object that is merely switched off still adds to the
    /// total.
    /// </summary>
    public static int CountObjects() => World.RootObjects.Sum(top => top.GetComponentsInChildren<Transform>(includeInactive: true).Count);
}

internal sealed class Victim : Component, IDamageable, IHealth
{
    public float Health = 100;
    public readonly List<float> Hits = [];
    /// <summary>
    /// Health is not clamped: three hits of 40 leave -20, and IsAlive turns false at exactly 0.
    /// </summary>
    public void TakeDamage(float amount) { Hits.Add(amount); Health -= amount; }
    public float GetHealth() => Health;
    public bool IsAlive() => Health > 0;
}
