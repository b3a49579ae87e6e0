using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Decides which lamps shine on what, and hands them to the shaders.</summary>
internal sealed class Lighting
{
    public const int MostLamps = 4;

    private readonly (Light? Light, float Strength)[] strongest = new (Light?, float)[MostLamps];
    private StudioPicture? darkness;

    /// <summary>The one light that casts shadows in this picture.</summary>
    public Light? Key { get; private set; }

    /// <summary>Of all lamps with shadows, the one that is brightest where the camera looks.</summary>
    public void ChooseKey(Vector3 eye, Vector3 forward)
    {
        Key = null;
        var best = 0f;
        foreach (var light in Stage.Lights)
        {
            if (!light.shadows || light.baked) continue;
            var strength = Strength(light, new Bounds(eye + forward, eye + forward * 2));
            if (strength > best) (Key, best) = (light, strength);
        }
    }

    public bool KeyReaches(Renderer renderer) =>
        Key is { } key && (key.lightLayers & renderer.lightLayers) != 0 && Strength(key, renderer.bounds) > 0.001f;

    public readonly ShadowReach Shadows = new();

    /// <summary>The key light that arrives somewhere, shadows aside.</summary>
    public Vector3 KeyAt(Vector3 place)
    {
        if (Key is not { } key) return Vector3.Zero;
        var peak = MathF.Max(key.Power.X, MathF.Max(key.Power.Y, key.Power.Z));
        return peak > 0 ? key.Power / peak * Strength(key, new(place, place)) : Vector3.Zero;
    }

    /// <summary>The surroundings for things lit by the given layers.</summary>
    public (StudioPicture Picture, StudioLight? Studio) StudioFor(uint layers)
    {
        foreach (var studio in Stage.Studios)
            if ((studio.lightLayers & layers) != 0) return (studio.Picture, studio);
        return (darkness ??= new StudioPicture(null), null);
    }

    /// <summary>The soft light at a place: from the air of the room it is in, else from the studio.</summary>
    /// <returns>How much of the sun reaches the place.</returns>
    public static float WriteAmbient(Vector3 place, StudioPicture surroundings, float strength, Span<Vector4> into)
    {
        foreach (var room in Stage.Rooms)
        {
            var inside = place - room.transform.position;
            if (room.light is not { } light || Vector3.Clamp(inside, light.Bounds.Min, light.Bounds.Max) != inside) continue;
            var sunny = light.Probes.Read(inside, into);
            for (var i = 0; i < 3; i++) into[i] += surroundings.Ambient[i] * strength;
            return sunny;
        }
        for (var i = 0; i < 3; i++) into[i] = surroundings.Ambient[i] * strength;
        return 1;
    }

    /// <summary>Writes the strongest lamps for something of the given size: three vectors each.</summary>
    /// <returns>How many there are.</returns>
    public int Write(Bounds bounds, uint layers, Span<Vector4> into)
    {
        var count = 0;
        foreach (var light in Stage.Lights)
        {
            if (light == Key || light.baked || (light.lightLayers & layers) == 0) continue;
            var strength = Strength(light, bounds);
            if (strength < 0.001f) continue;
            var place = count < MostLamps ? count++ : MostLamps;
            while (place > 0 && strongest[place - 1].Strength < strength)
            {
                if (place < MostLamps) strongest[place] = strongest[place - 1];
                place--;
            }
            if (place < MostLamps) strongest[place] = (light, strength);
        }
        for (var i = 0; i < count; i++)
        {
            var light = strongest[i].Light!;
            var (scale, offset) = Cone(light);
            var sun = light.type == LightType.Sun;
            // A sun is a lamp so far away that its light doesn't fade.
            var at = sun ? bounds.Center - light.transform.forward * 1000 : light.transform.position;
            into[i * 3] = new(at, sun ? 0 : 1 / (light.range * light.range));
            into[i * 3 + 1] = new(light.Power * (sun ? 1e6f : 1), scale);
            into[i * 3 + 2] = new(light.transform.forward, offset);
        }
        Array.Clear(strongest);
        return count;
    }

    public static (float Scale, float Offset) Cone(Light light)
    {
        if (light.type != LightType.Spot) return (0, 1);
        float rim = MathF.Cos(light.spotAngle / 2 * Angles.ToRadians), full = MathF.Cos(light.spotAngle / 2 * (1 - light.softness) * Angles.ToRadians);
        var scale = 1 / MathF.Max(full - rim, 0.001f);
        return (scale, -rim * scale);
    }

    private static float Strength(Light light, Bounds bounds)
    {
        var power = light.Power;
        var bright = MathF.Max(power.X, MathF.Max(power.Y, power.Z));
        if (light.type == LightType.Sun) return bright;
        var nearest = Vector3.Clamp(light.transform.position, bounds.Min, bounds.Max);
        var distance2 = Vector3.DistanceSquared(nearest, light.transform.position);
        var fade = MathF.Max(0, 1 - distance2 / (light.range * light.range));
        return bright * fade * fade / (0.04f + distance2);
    }
}
