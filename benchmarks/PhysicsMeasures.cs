using System.Diagnostics;
using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Benchmarks;

/// <summary>What the physical world costs in a range with hundreds of things in it.</summary>
internal static class PhysicsMeasures
{
    private sealed class Return : Component, ICollisionEnter
    {
        public void OnCollisionEnter(Collision collision)
        {
            transform.position = transform.position with { Z = 0 };
            GetComponent<Rigidbody>()!.velocity = new(0, 0, 400);
        }
    }

    public static void Run(Report report)
    {
        using var game = new HeadlessGame();
        Box(new(0, -0.5f, 0), new(200, 1, 200));
        Box(new(0, 0, 100), new(100, 100, 1));
        for (int i = 0; i < 400; i++) Box(new(i % 20 * 3 - 30, 0.5f, i / 20 * 3), Vector3.One);
        for (int i = 0; i < 50; i++) Ball(new(i % 20 * 3 - 30, 2 + i * 0.1f, i / 20 * 3), 0.2f);
        (double time, double bytes) = Measure(game);
        report.Add("range with 450 things: frame", time, "ms", 1);
        report.Add("range with 450 things: garbage a frame", bytes, "B", 0);

        Physics.IgnoreLayerCollision(9, 9);
        for (int i = 0; i < 500; i++)
        {
            Rigidbody bullet = Ball(new(i % 30 * 0.2f - 3, 1.6f + i / 30 * 0.1f, 0), 0.005f);
            (bullet.sceneObject.layer, bullet.collisionDetectionMode, bullet.useGravity) = (9, CollisionDetectionMode.Continuous, false);
            bullet.velocity = new(0, 0, 400);
            bullet.sceneObject.AddComponent<Return>();
        }
        (time, bytes) = Measure(game);
        report.Add("500 bullets in flight: frame", time, "ms", 2);
        report.Add("500 bullets in flight: garbage a frame", bytes, "B", 1000);
    }

    private static (double milliseconds, double bytes) Measure(HeadlessGame game)
    {
        const int frames = 600;
        game.Advance(10);
        long bytes = GC.GetAllocatedBytesForCurrentThread(), begun = Stopwatch.GetTimestamp();
        for (int i = 0; i < frames; i++) game.Frame();
        return (Stopwatch.GetElapsedTime(begun).TotalMilliseconds / frames, (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)frames);
    }

    private static void Box(Vector3 at, Vector3 size)
    {
        var box = new SceneObject("Box");
        box.transform.position = at;
        box.AddComponent<BoxCollider>().size = size;
    }

    private static Rigidbody Ball(Vector3 at, float radius)
    {
        var ball = new SceneObject("Ball");
        ball.transform.position = at;
        ball.AddComponent<SphereCollider>().radius = radius;
        return ball.AddComponent<Rigidbody>();
    }
}
