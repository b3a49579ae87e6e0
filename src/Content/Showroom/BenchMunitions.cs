using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Showroom;

/// <summary>The rifle's bullets and cases, and the marks they leave on each surface.</summary>
internal static class BenchMunitions
{
    public const string Bullet = "Bench/Bullet", Case = "Bench/Case";
    private const int FlyingLayer = 28;

    public static readonly PhysicsMaterial Concrete = new("Concrete") { friction = 0.8f }, Plaster = new("Plaster"), Wood = new("Wood") { friction = 0.5f },
        Steel = new("Steel") { bounciness = 0.3f, friction = 0.4f }, Brass = new("Brass") { bounciness = 0.45f, friction = 0.35f, bounceCombine = SurfaceCombine.Maximum };

    public static void Register()
    {
        Layers.Name(FlyingLayer, "Bullets");
        Physics.IgnoreLayerCollision(FlyingLayer, FlyingLayer);
        Assets.RegisterTemplate(Bullet, BuildBullet);
        Assets.RegisterTemplate(Case, BuildCase);
    }

    private static SceneObject BuildBullet()
    {
        var marks = new DecalMapping { name = "Bench marks" };
        Mark(marks, Steel, "Smear", BenchStuff.Lead, 0, 30, 0.5f);
        Mark(marks, Wood, "Hole in wood", BenchStuff.Splinters, 5, 16, 2);
        Mark(marks, Plaster, "Crater", BenchStuff.Dust, 9, 48, 2);
        Mark(marks, Concrete, "Chip", BenchStuff.Dust, 3, 18, 0.8f);

        SceneObject made = BenchStuff.ShowGlowing("Bullet", BenchStuff.DrawTracer, new Color(1, 0.85f, 0.6f));
        (made.tag, made.layer) = (TNC.Bullet, FlyingLayer);
        made.AddComponent<SphereCollider>().radius = 0.004f;
        var body = made.AddComponent<Rigidbody>();
        (body.collisionDetectionMode, body.useGravity) = (CollisionDetectionMode.Continuous, false);
        var bullet = made.AddComponent<PhysicsBullet>();
        (bullet.Speed, bullet.Damage, bullet.bulletAliveDuration) = (380, 30, 1);
        bullet.SetBulletItem(new BulletItem { itemName = "5.56", damage = 30, impactImpulse = 6, decalMapping = marks });
        return made;
    }

    private static void Mark(DecalMapping marks, PhysicsMaterial surface, string name, Substance rim, float pit, float reach, float lip)
    {
        string address = $"Bench/{name}";
        Assets.RegisterTemplate(address, () =>
        {
            var made = BenchStuff.Show(name, part => BenchStuff.DrawHole(part, rim, pit, reach, lip));
            made.GetComponent<MeshRenderer>()!.castShadows = false;
            var mark = made.AddComponent<DecalObject>();
            mark.SetMinRandomScale(-0.25f);
            mark.SetMaxRandomScale(0.25f);
            made.AddComponent<AutoPush>().delay = 20;
            return made;
        });
        var storage = new PoolObjectStorage();
        storage.SetStorageData([Assets.Load<SceneObject>(address).GetComponent<DecalObject>()!]);
        marks.Add(surface, storage);
    }

    private static SceneObject BuildCase()
    {
        var made = BenchStuff.Show("Case", BenchStuff.DrawCase);
        made.layer = FlyingLayer;
        var collider = made.AddComponent<CapsuleCollider>();
        (collider.radius, collider.height, collider.direction, collider.sharedMaterial) = (0.0048f, 0.044f, 2, Brass);
        var body = made.AddComponent<Rigidbody>();
        (body.mass, body.interpolate, body.angularDrag, body.drag, body.collisionDetectionMode) = (1, true, 1.5f, 0.3f, CollisionDetectionMode.Continuous);
        made.AddComponent<BulletShell>().maxAngularForce = 40;
        made.AddComponent<AutoPush>().delay = 8;
        return made;
    }
}
