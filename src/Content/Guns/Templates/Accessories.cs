using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>The beams of weapon lights and lasers. Both start switched off.</summary>
internal static class Accessories
{
    private static readonly Color Red = Color.Hex(0xFF2A1C);
    /// <summary>Sized for the beam's full length; it is scaled down at shorter range.</summary>
    private static readonly Lazy<Mesh> Dot = new(() => Props.Draw("laser dot", static part =>
        part.Slab(new Substance(0xFFFFFFFF, 0, 1, Grain.None, Paintable: false), Shape.Circle(0, 0, 300, 16), 0, 1, 0, Face.Front)));
    /// <summary>The lit reflector, seen through the front glass.</summary>
    private static readonly Lazy<Mesh> Reflector = new(() => Props.Draw("lit reflector", static part =>
        part.Slab(new Substance(0xFFFFFFFF, 0, 1, Grain.None, Paintable: false), Shape.Circle(0, 0, 9.8f, 24), -1.2f, -0.9f, 0, Face.Front)));
    private static readonly Lazy<Material> DotMaterial = new(() => new(Shader.unlit, "laser") { color = new(2.4f, 0.25f, 0.15f) }),
        ReflectorMaterial = new(() => new(Shader.unlit, "flashlight") { color = new(4, 3.9f, 3.5f) });

    public static GunAccessory Flashlight(Transform at)
    {
        var lamp = new SceneObject("Flashlight", at);
        lamp.SetActive(false);
        var light = lamp.AddComponent<Light>();
        (light.type, light.color, light.intensity, light.range, light.spotAngle, light.softness) = (LightType.Spot, Color.Hex(0xF4F2E6), 14, 70, 30, 0.75f);
        light.clearance = 1;
        lamp.AddComponent<WeaponLight>().beam = light;
        Props.Put(lamp, "Reflector", Reflector.Value, ReflectorMaterial.Value).castShadows = false;
        var accessory = lamp.AddComponent<GunAccessory>();
        accessory.SetAccessory(light);
        return accessory;
    }

    public static GunAccessory Laser(Transform at)
    {
        var laser = new SceneObject("Laser", at);
        laser.SetActive(false);
        var beam = laser.AddComponent<LaserObject>();
        LineRenderer line = beam.laserLine = laser.AddComponent<LineRenderer>();
        (line.startWidth, line.endWidth, line.intensity) = (0.002f, 0.006f, 2);
        (line.startColor, line.endColor) = (Red.WithAlpha(0.35f), Red.WithAlpha(0.1f)); // faint, as if lit dust
        MeshRenderer dot = Props.Put(laser, "Dot", Dot.Value, DotMaterial.Value);
        dot.castShadows = false;
        beam.laserDot = dot.sceneObject;
        var accessory = laser.AddComponent<GunAccessory>();
        accessory.SetAccessory(line);
        return accessory;
    }
}
