using System.Numerics;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Content.Effects;

/// <summary>Camera shake from an explosion, attenuated by distance.</summary>
internal static class Shockwave
{
    private static readonly PerlinShake.Settings Tremor = new(new(new(0.02f), new(5, 3.5f, 6)), [new(8, 1), new(21, 0.5f)],
        new(30, 0.08f, 1.6f, Degree.Quadratic), new(3, 30, Degree.Quadratic, Vector3.One));

    public static void From(Vector3 position) => CameraShaker.Shake(new PerlinShake(Tremor, sourcePosition: position));
}
