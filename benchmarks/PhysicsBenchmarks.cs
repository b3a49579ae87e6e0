using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;
using Pool = VantorFPSRuntime.CoreModules.Pattern.Singleton<VantorFPSRuntime.SystemModules.PoolManager>;

namespace Tolerance.Benchmarks;

/// <summary>The cost of physics and bullets in a range with hundreds of colliders.</summary>
internal static class PhysicsBenchmarks
{
    private const int BulletLayer = 9;

    public static void Run(Report report)
    {
        using var game = new HeadlessGame();
        Box(new(0, -0.5f, 0), new(200, 1, 200));
        Box(new(0, 0, 100), new(100, 100, 1));
        for (int i = 0; i < 400; i++) Box(new(i % 20 * 3 - 30, 0.5f, i / 20 * 3), Vector3.One);
        for (int i = 0; i < 50; i++) Ball(new(i % 20 * 3 - 30, 2 + i * 0.1f, i / 20 * 3));
        (double time, double bytes) = Measure(game, static _ => { });
        report.Add("range with 450 colliders: frame", time, "ms", 1);
        report.Add("range with 450 colliders: garbage per frame", bytes, "B", 0);

        Physics.IgnoreLayerCollision(BulletLayer, BulletLayer);
        Assets.RegisterTemplate("Bullet", BuildBullet);
        PhysicsBullet template = Assets.Load<SceneObject>("Bullet").GetComponent<PhysicsBullet>()!;
        (_, bytes) = Measure(game, frame => { if (frame % 4 == 0) Fire(template, 400, frame); });
        report.Add("automatic fire: garbage per frame", bytes, "B", 1000);

        var flying = new List<PhysicsBullet>();
        (time, _) = Measure(game, frame =>
        {
            flying.RemoveAll(static bullet => !bullet.sceneObject.activeSelf);
            while (flying.Count < 500) flying.Add(Fire(template, 40, frame + flying.Count));
        });
        report.Add("500 bullets in flight: frame", time, "ms", 2);
    }

    private static (double milliseconds, double bytes) Measure(HeadlessGame game, Action<int> play)
    {
        const int frames = 600;
        long bytes = 0;
        double begun = 0;
        for (int i = -frames; i < frames; i++)
        {
            if (i == 0) (begun, bytes) = (ThreadCpuClock.Seconds, GC.GetAllocatedBytesForCurrentThread());
            play(i + frames);
            game.Frame();
        }
        return ((ThreadCpuClock.Seconds - begun) * 1000 / frames, (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)frames);
    }

    private static PhysicsBullet Fire(PhysicsBullet template, float speed, int number)
    {
        PoolManager pool = Pool.GetRuntimeInstance()!;
        var bullet = pool.CreateOrPop<PhysicsBullet>(template, new(number % 30 * 0.2f - 3, 1.6f + number % 17 * 0.1f, 0), Quaternion.Identity, pool.transform)!;
        bullet.Speed = speed;
        bullet.ApplySpeed(Vector3.UnitZ);
        return bullet;
    }

    private static SceneObject BuildBullet()
    {
        var made = new SceneObject("Bullet") { tag = TNC.Bullet, layer = BulletLayer };
        made.AddComponent<SphereCollider>().radius = 0.005f;
        var body = made.AddComponent<Rigidbody>();
        (body.collisionDetectionMode, body.useGravity) = (CollisionDetectionMode.Continuous, false);
        made.AddComponent<PhysicsBullet>().SetBulletItem(new BulletItem());
        return made;
    }

    private static void Box(Vector3 at, Vector3 size)
    {
        var box = new SceneObject("Box");
        box.transform.position = at;
        box.AddComponent<BoxCollider>().size = size;
    }

    private static void Ball(Vector3 at)
    {
        var ball = new SceneObject("Ball");
        ball.transform.position = at;
        ball.AddComponent<SphereCollider>().radius = 0.2f;
        ball.AddComponent<Rigidbody>();
    }
}
