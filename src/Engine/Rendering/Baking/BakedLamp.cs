using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Baking;

/// <summary>A lamp as plain data, so that light can be worked out away from the scene.</summary>
/// <param name="Radius">Of the thing that shines: the larger, the softer its shadows.</param>
/// <param name="Live">Shines by itself when the room is drawn; baked is only what its light does afterwards.</param>
internal readonly record struct BakedLamp(Vector3 Place, Vector3 Way, Vector3 Power, float Range, float ConeScale, float ConeOffset, float Radius, bool Sun, bool Live)
{
    public static BakedLamp From(Light light)
    {
        var (scale, offset) = Gpu.Lighting.Cone(light);
        return new(light.transform.position, light.transform.forward, light.Power, light.range, scale, offset, light.radius, light.type == LightType.Sun, !light.baked);
    }

    /// <summary>Unshadowed light on a point, and the way to a spot on the lamp.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector3 At(Vector3 point, Vector3 spot, out Vector3 towards, out float distance)
    {
        var to = Sun ? (spot * 0.03f - Way) * 1000 : Place + spot * Radius - point;
        distance = to.Length();
        towards = to / distance;
        if (Sun) return Power;
        var near = MathF.Max(1 - distance * distance / (Range * Range), 0);
        return Power * (near * near / (0.04f + distance * distance) * Math.Clamp(-Vector3.Dot(towards, Way) * ConeScale + ConeOffset, 0, 1));
    }
}
