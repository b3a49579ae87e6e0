using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Baking;

/// <summary>How much of a light goes into the lightmap.</summary>
internal enum LightMode
{
    Baked,    // direct and indirect light
    Mixed,    // both, and its share is stored in alpha so that dynamic shadows can subtract it
    Realtime, // indirect light only; direct light is computed at run time
}

/// <summary>A light as plain data, so that baking can run on worker threads.</summary>
/// <param name="Radius">Of the emitter: larger gives softer shadows.</param>
internal readonly record struct BakeLight(Vector3 Position, Vector3 Direction, Vector3 Radiance,
    float Range, float ConeScale, float ConeOffset, float Radius, bool IsSun, LightMode Mode)
{
    public static BakeLight From(Light light)
    {
        var (scale, offset) = Gpu.Lighting.Cone(light);
        var mode = light.baked ? LightMode.Baked : light.mixed ? LightMode.Mixed : LightMode.Realtime;
        return new(light.transform.position, light.transform.forward, light.Radiance,
            light.range, scale, offset, light.radius, light.type == LightType.Sun, mode);
    }

    /// <summary>Unshadowed radiance at a point from one sample on the emitter, and the direction and distance to that sample.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector3 Sample(Vector3 point, Vector3 offset, out Vector3 toLight, out float distance)
    {
        var to = IsSun ? (offset * 0.03f - Direction) * 1000 : Position + offset * Radius - point;
        distance = to.Length();
        toLight = to / distance;
        if (IsSun) return Radiance;
        var window = MathF.Max(1 - distance * distance / (Range * Range), 0);
        return Radiance * (window * window / (0.04f + distance * distance) * Math.Clamp(-Vector3.Dot(toLight, Direction) * ConeScale + ConeOffset, 0, 1));
    }
}
