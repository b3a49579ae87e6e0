using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Selects the lights for a view and for each object, and packs them into uniforms.</summary>
internal sealed class Lighting
{
    public const int MaxLocalLights = 4;

    private readonly (Light? Light, float Strength)[] strongest = new (Light?, float)[MaxLocalLights];
    private EnvironmentMap? blackEnvironment;

    /// <summary>The view's only shadow-casting light.</summary>
    public Light? Key { get; private set; }

    /// <summary>Picks the shadow caster that is brightest just in front of the camera.</summary>
    public void ChooseKey(Vector3 eye, Vector3 forward)
    {
        Key = null;
        var best = 0f;
        foreach (var light in RenderScene.Lights)
        {
            if (!light.shadows || light.baked) continue;
            var strength = Strength(light, new Bounds(eye + forward, eye + forward * 2));
            if (strength > best) (Key, best) = (light, strength);
        }
    }

    public bool KeyReaches(Renderer renderer) =>
        Key is { } key && (key.lightLayers & renderer.lightLayers) != 0 && Strength(key, renderer.bounds) > 0.001f;

    public readonly ShadowCoverage ShadowCoverage = new();

    /// <summary>The key light's unshadowed radiance at a position.</summary>
    public Vector3 KeyLightAt(Vector3 position)
    {
        if (Key is not { } key) return Vector3.Zero;
        var peak = MathF.Max(key.Radiance.X, MathF.Max(key.Radiance.Y, key.Radiance.Z));
        return peak > 0 ? key.Radiance / peak * Strength(key, new(position, position)) : Vector3.Zero;
    }

    /// <summary>The environment map for objects on these light layers.</summary>
    public (EnvironmentMap Map, EnvironmentLight? Source) EnvironmentFor(uint layers)
    {
        foreach (var source in RenderScene.Environments)
            if ((source.lightLayers & layers) != 0) return (source.Map, source);
        return (blackEnvironment ??= new EnvironmentMap(null), null);
    }

    /// <summary>Writes the ambient spherical harmonics at a position: the environment's, plus the light probes' inside a probe volume.</summary>
    /// <returns>The sun's visibility there.</returns>
    public static float WriteAmbient(Vector3 position, EnvironmentMap environment, float strength, Span<Vector4> into)
    {
        foreach (var volume in RenderScene.ProbeVolumes)
        {
            var local = position - volume.transform.position;
            if (volume.lighting is not { } light || Vector3.Clamp(local, light.Bounds.Min, light.Bounds.Max) != local) continue;
            var sunVisibility = light.Probes.Sample(local, into);
            for (var i = 0; i < 3; i++) into[i] += environment.Ambient[i] * strength;
            return sunVisibility;
        }
        for (var i = 0; i < 3; i++) into[i] = environment.Ambient[i] * strength;
        return 1;
    }

    /// <summary>Writes the strongest unshadowed lights for an object, three vectors each.</summary>
    /// <returns>Their number.</returns>
    public int WriteLocalLights(Bounds bounds, uint layers, Span<Vector4> into)
    {
        var count = 0;
        foreach (var light in RenderScene.Lights)
        {
            if (light == Key || light.baked || (light.lightLayers & layers) == 0 || IsTooNear(light, bounds)) continue;
            var strength = Strength(light, bounds);
            if (strength < 0.001f) continue;
            var slot = count < MaxLocalLights ? count++ : MaxLocalLights;
            while (slot > 0 && strongest[slot - 1].Strength < strength)
            {
                if (slot < MaxLocalLights) strongest[slot] = strongest[slot - 1];
                slot--;
            }
            if (slot < MaxLocalLights) strongest[slot] = (light, strength);
        }
        for (var i = 0; i < count; i++)
        {
            var light = strongest[i].Light!;
            var (scale, offset) = Cone(light);
            var sun = light.type == LightType.Sun;
            // A sun is packed as a very distant point light, so that it has no visible falloff.
            var position = sun ? bounds.Center - light.transform.forward * 1000 : light.transform.position;
            into[i * 3] = new(position, sun ? 0 : 1 / (light.range * light.range));
            into[i * 3 + 1] = new(light.Radiance * (sun ? 1e6f : 1), scale);
            into[i * 3 + 2] = new(light.transform.forward, offset);
        }
        Array.Clear(strongest);
        return count;
    }

    private static bool IsTooNear(Light light, Bounds bounds)
    {
        if (light.clearance == 0) return false;
        Vector3 from = light.transform.position;
        return Vector3.Max(Vector3.Abs(bounds.Min - from), Vector3.Abs(bounds.Max - from)).Length() < light.clearance;
    }

    public static (float Scale, float Offset) Cone(Light light)
    {
        if (light.type != LightType.Spot) return (0, 1);
        float outer = MathF.Cos(light.spotAngle / 2 * Angles.ToRadians), inner = MathF.Cos(light.spotAngle / 2 * (1 - light.softness) * Angles.ToRadians);
        var scale = 1 / MathF.Max(inner - outer, 0.001f);
        return (scale, -outer * scale);
    }

    private static float Strength(Light light, Bounds bounds)
    {
        var power = light.Radiance;
        var peak = MathF.Max(power.X, MathF.Max(power.Y, power.Z));
        if (light.type == LightType.Sun) return peak;
        var nearest = Vector3.Clamp(light.transform.position, bounds.Min, bounds.Max);
        var distance2 = Vector3.DistanceSquared(nearest, light.transform.position);
        var falloff = MathF.Max(0, 1 - distance2 / (light.range * light.range));
        return peak * falloff * falloff / (0.04f + distance2);
    }
}
