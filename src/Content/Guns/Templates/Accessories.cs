using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Guns;

/// <summary>What lights and lasers send out. Both are off until their button is pressed.</summary>
internal static class Accessories
{
    private const float BeamLength = 12;
    private static readonly Lazy<Mesh> Beam = new(() =>
    {
        var part = new Part("laser beam");
        part.Slab(new Substance(0xFFFF2A1C, 0, 1, Grain.None, Paintable: false), Shape.Circle(0, 0, 0.7f, 6), 0, BeamLength * 1000, 0, Face.Front);
        return Mesh.From(part.Pieces[0].Mesh, part.Name);
    });

    public static SceneObject Flashlight(Transform at)
    {
        var lamp = new SceneObject("Flashlight", at);
        lamp.SetActive(false);
        var light = lamp.AddComponent<Light>();
        (light.type, light.color, light.intensity, light.range, light.spotAngle, light.softness) = (LightType.Spot, Color.Hex(0xF4F2E6), 14, 25, 34, 0.7f);
        return lamp;
    }

    public static SceneObject Laser(Transform at)
    {
        var laser = new SceneObject("Laser", at);
        laser.SetActive(false);
        var beam = laser.AddComponent<MeshRenderer>();
        (beam.mesh, beam.sharedMaterial, beam.castShadows) = (Beam.Value, new Material(Shader.unlit, "laser"), false);
        return laser;
    }
}
