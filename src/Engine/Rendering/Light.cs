using System.Numerics;

namespace Tolerance.Engine;

public enum LightType { Sun, Point, Spot }

/// <summary>
/// A lamp or the sun. One that casts shadows is the key light of what it reaches; the strongest few others shine without.
/// Baked ones cost nothing: rooms hold their light in pictures, moving things feel it through the room's probes.
/// </summary>
public sealed class Light : Component
{
    [NotCloned] internal readonly int Id = Stage.NextId();

    public LightType type = LightType.Point;
    public Color color = Color.white;
    public float intensity = 1, range = 10;
    /// <summary>The whole opening of a spot in degrees, and how much of it fades out at the rim.</summary>
    public float spotAngle = 60, softness = 0.4f;
    /// <summary>Of the thing that shines, in metres: the larger, the softer the shadows it bakes.</summary>
    public float radius = 0.05f;
    public bool shadows;
    /// <summary>Shines only into the room's baked light.</summary>
    public bool baked;
    /// <summary>Only renderers that share a bit with this mask are lit.</summary>
    public uint lightLayers = Renderer.OrdinaryLight;
    /// <summary>How wide the area is, in metres around the point it looks at, in which a sun casts shadows.</summary>
    public float shadowArea = 12;

    /// <summary>Its light as the shaders add it up.</summary>
    internal Vector3 Power => new Vector3(color.r * color.r, color.g * color.g, color.b * color.b) * intensity;

    protected override void OnEnable() => Stage.Lights.Add(this);
    protected override void OnDisable() => Stage.Lights.Remove(this);
}
