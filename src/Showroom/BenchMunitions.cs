using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Game;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Showroom;

/// <summary>The rifle's bullets, the streaks they leave in the air, and its cases.</summary>
internal static class BenchMunitions
{
    public const string Bullet = "Bench/Bullet", Case = "Bench/Case", Streak = "Bench/Streak";
    private static readonly PhysicsMaterial Brass = new("Brass") { bounciness = 0.45f, friction = 0.35f, bounceCombine = SurfaceCombine.Maximum };

    public static void Register()
    {
        Assets.RegisterTemplate(Bullet, BuildBullet);
        Assets.RegisterTemplate(Case, BuildCase);
        Assets.RegisterTemplate(Streak, BuildStreak);
    }

    private static SceneObject BuildBullet()
    {
        var made = new SceneObject("Bullet") { tag = TNC.Bullet, layer = GameLayers.PhysicsShell };
        made.AddComponent<SphereCollider>().radius = 0.004f;
        var body = made.AddComponent<Rigidbody>();
        (body.collisionDetectionMode, body.useGravity) = (CollisionDetectionMode.Continuous, false);
        var bullet = made.AddComponent<PhysicsBullet>();
        (bullet.Speed, bullet.Damage, bullet.bulletAliveDuration) = (380, 30, 1);
        bullet.SetBulletItem(new BulletItem { itemName = "5.56", damage = 30, impactImpulse = 6, decalMapping = Assets.Load<DecalMapping>(ImpactMarks.Address) });
        return made;
    }

    private static SceneObject BuildStreak()
    {
        var made = new SceneObject("Streak");
        var line = made.AddComponent<LineRenderer>();
        (line.startWidth, line.endWidth, line.intensity) = (0.002f, 0.007f, 2.5f);
        (line.startColor, line.endColor) = (Color.Hex(0xFFC98A, 0.05f), Color.Hex(0xFFD9A8, 0.8f));
        made.AddComponent<RayTrail>().duration = 0.12f;
        return made;
    }

    private static SceneObject BuildCase()
    {
        SceneObject made = Props.Put(null, "Case", static part =>
            part.Lathe(new(0xFFB98A3C, 1, 0.28f, Grain.Fine, 0.4f), "-22,0 -22,4.8:0.3 -21,4.8:0.2 -20.4,4.1 -19.6,4.1 -19,4.75 12,4.5:1 16,3.2:1 22,3.2 22,2.8 15,2.8 12,4", 14)).sceneObject;
        made.layer = GameLayers.PhysicsShell;
        var collider = made.AddComponent<CapsuleCollider>();
        (collider.radius, collider.height, collider.direction, collider.sharedMaterial) = (0.0048f, 0.044f, 2, Brass);
        var body = made.AddComponent<Rigidbody>();
        (body.interpolate, body.angularDrag, body.drag, body.collisionDetectionMode) = (true, 1.5f, 0.3f, CollisionDetectionMode.Continuous);
        var smoke = made.AddComponent<TrailRenderer>();
        (smoke.time, smoke.startWidth, smoke.endWidth, smoke.minVertexDistance) = (0.25f, 0.004f, 0.015f, 0.03f);
        (smoke.startColor, smoke.endColor, smoke.intensity) = (new Color(0.8f, 0.75f, 0.7f, 0.12f), Color.clear, 0.4f);
        made.AddComponent<BulletShell>().maxAngularForce = 40;
        made.AddComponent<ShellTrailDisposer>();
        made.AddComponent<AutoPush>().delay = 8;
        return made;
    }
}
