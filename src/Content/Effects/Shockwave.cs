using System.Numerics;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Content.Effects;

/// <summary>What an explosion does to whoever sees it: the view trembles, the less the farther away it is.</summary>
internal static class Shockwave
{
    private static readonly PerlinShake.Settings Tremor = new(new(Vector3.Zero, new(1.5f, 1.1f, 1.3f)), [new(8, 1), new(21, 0.5f)], new(24, 0.05f, 2.2f, Degree.Cubic), new(3, 30, Degree.Quadratic, Vector3.One));

    public static void From(Vector3 place) => CameraShaker.Shake(new PerlinShake(Tremor, sourcePosition: place));
}
