using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;
using Pool = VantorFPSRuntime.CoreModules.Pattern.Singleton<VantorFPSRuntime.SystemModules.PoolManager>;

namespace Tolerance.Content.Effects;

/// <summary>A bullet's tracer. It is drawn when the bullet returns to its pool, since most bullets hit within one frame.</summary>
internal sealed class BulletTracer : Component
{
    public const string Address = "Effects/Tracer";
    private const float SecondsShown = 0.12f, MaxLength = 120;
    private Vector3 start;
    private bool waiting;

    public static void Register() => Assets.RegisterTemplate(Address, static () =>
    {
        var made = new SceneObject("Tracer");
        var line = made.AddComponent<LineRenderer>();
        (line.startWidth, line.endWidth, line.intensity) = (0.002f, 0.007f, 2.5f);
        (line.startColor, line.endColor) = (Color.Hex(0xFFC98A, 0.05f), Color.Hex(0xFFD9A8, 0.8f));
        made.AddComponent<RayTrail>().duration = SecondsShown;
        return made;
    });

    protected override void Awake()
    {
        if (GetComponent<PoolObject>() is { } bullet) bullet.OnBeforePushCallback += Draw;
    }
    protected override void OnEnable() => waiting = true;
    protected override void FixedUpdate()
    {
        if (!waiting) return;
        (waiting, start) = (false, transform.position); // positioned, but not yet moved by physics
    }

    private void Draw() { if (!waiting) Draw(start, transform.position); }

    public static void Draw(Vector3 start, Vector3 end)
    {
        Vector3 path = end - start;
        if (path.LengthSquared() < 1) return;
        if (path.Length() > MaxLength) start = end - Vector3.Normalize(path) * MaxLength;
        Pool.GetRuntimeInstance()?.CreateOrPop<RayTrail>(Assets.Load<SceneObject>(Address).GetComponent<RayTrail>())?.Visualize(start, end);
    }
}
