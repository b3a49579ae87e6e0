using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Content.Rooms;

/// <summary>Helpers that add lights to a room.</summary>
internal static class Lamps
{
    public const string Warm = "#FFD9B0", Cool = "#BFE0FF", Shelf = "#FFD6A8", Ceiling = "#FFF0D8";

    /// <summary>A baked spot light.</summary>
    public static Light Spot(SceneObject room, string name, string color, float intensity, Vector3 at, Vector3 towards, float angle, float range = 5)
    {
        var light = new SceneObject(name, room.transform).AddComponent<Light>();
        light.transform.localPosition = at;
        light.transform.localRotation = Angles.Look(towards - at, Vector3.UnitY);
        (light.type, light.color, light.intensity) = (LightType.Spot, Color.Hex(color), intensity);
        (light.range, light.spotAngle, light.baked, light.softness) = (range, angle, true, 0.8f);
        return light;
    }

    /// <summary>A baked point light; a larger radius gives softer shadows.</summary>
    public static void Point(SceneObject room, string name, string color, float intensity, Vector3 at, float radius, float range)
    {
        var bulb = Spot(room, name, color, intensity, at, at - Vector3.UnitY, 0, range);
        (bulb.type, bulb.radius) = (LightType.Point, radius);
    }

    /// <summary>The real-time key light, which casts the shadows of dynamic objects.</summary>
    public static Light Key(SceneObject room, string color, float intensity, Vector3 at, Vector3 towards, float angle, float range)
    {
        var key = Spot(room, "Key Lamp", color, intensity, at, towards, angle, range);
        (key.shadows, key.baked) = (true, false);
        return key;
    }

    /// <summary>A directional key light whose shadows cover the given distance from the camera.</summary>
    public static Light Sun(SceneObject room, string color, float intensity, Vector3 at, Vector3 towards, float shadowArea)
    {
        var sun = Key(room, color, intensity, at, towards, 0, 1);
        (sun.type, sun.shadowArea) = (LightType.Sun, shadowArea);
        return sun;
    }

    /// <summary>A cool real-time rim light for displayed objects, plus a baked copy for the room.</summary>
    public static void Rim(SceneObject room, float intensity, Vector3 at, Vector3 towards)
    {
        Spot(room, "Edge Lamp", Cool, intensity * 1.5f, at, towards, 70, 6);
        var own = Spot(room, "Edge Lamp", Cool, intensity, at, towards, 70, 6);
        (own.baked, own.lightLayers) = (false, 1);
    }

    /// <summary>Softboxes for displayed objects, on the first light layer.</summary>
    public static EnvironmentLight Studio(SceneObject room, float intensity, float ambient)
    {
        var studio = room.AddComponent<EnvironmentLight>();
        (studio.boxes, studio.intensity, studio.ambient, studio.lightLayers) = (EnvironmentLight.ProductRig, intensity, ambient, 1);
        return studio;
    }
}
