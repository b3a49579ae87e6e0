using System.Numerics;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Engine;

/// <summary>A rectangular area light in an environment map.</summary>
/// <param name="Direction">Its direction from the centre.</param>
/// <param name="Size">Half its width and height at a distance of 1.</param>
public readonly record struct SoftBox(Vector3 Direction, Vector2 Size, Vector3 Radiance, float MinBlur = 0);

/// <summary>Image-based lighting from a procedural photo studio: a vertical gradient and soft boxes, prefiltered once into a cube map.</summary>
public sealed class EnvironmentLight : Component
{
    [NotCloned] internal readonly int Id = RenderScene.NextId();

    private static readonly Vector3 Ceiling = new(0.20f, 0.22f, 0.25f), Floor = new(0.035f, 0.033f, 0.032f);

    public Vector3 above = Ceiling, below = Floor;
    public SoftBox[] boxes = [];
    public float intensity = 1;
    /// <summary>The diffuse strength relative to the reflections.</summary>
    public float ambient = 1;
    /// <summary>Rotates with the camera's yaw, so that a model is well lit from every side.</summary>
    public bool followsCamera;
    /// <summary>Metres to the boxes, for parallax correction: reflections vary along a long flat surface.</summary>
    public float distance = 0.7f;
    public uint lightLayers = Renderer.DefaultLightLayers;

    /// <summary>A product-shot rig: a long box above, strips at both sides, a rim light behind, a wide fill beside the camera.</summary>
    public static readonly SoftBox[] ProductRig =
    [
        new(new(0.1f, 1.0f, -0.50f), new(1.5f, 0.42f), new(3.4f, 3.3f, 3.15f)),
        new(new(-0.9f, 0.25f, -0.75f), new(0.22f, 0.8f), new(1.9f, 2.0f, 2.3f)),
        new(new(0.95f, 0.15f, -0.55f), new(0.16f, 0.7f), new(2.1f, 1.98f, 1.82f)),
        new(new(0.2f, 0.55f, 0.9f), new(1.6f, 0.22f), new(3.2f, 3.2f, 3.4f)),
        // Wide, dim side fills keep the shape of surfaces that turn away.
        new(new(-1.0f, 0.12f, 0.05f), new(0.7f, 0.7f), new(1.05f, 1.1f, 1.2f), 0.3f),
        new(new(1.0f, 0.12f, 0.05f), new(0.7f, 0.7f), new(1.14f, 1.1f, 1.03f), 0.3f),
        // Bounce from the table, for surfaces that face down.
        new(new(0.0f, -0.75f, -0.45f), new(1.5f, 0.5f), new(0.42f, 0.41f, 0.4f), 0.3f),
        new(new(0.0f, 0.30f, -1.0f), new(2.6f, 0.42f), new(1.5f, 1.49f, 1.48f), 0.16f),
    ];

    protected override void OnEnable() => RenderScene.Environments.Add(this);
    protected override void OnDisable() => RenderScene.Environments.Remove(this);

    [NotCloned] private Gpu.EnvironmentMap? map;
    /// <summary>Most scenes use the same rig, and prefiltering is slow, so they share one map for as long as the window is open.</summary>
    private static (object? Window, Gpu.EnvironmentMap Map) sharedMap;

    /// <summary>Built on first use; later changes to the boxes are ignored.</summary>
    internal Gpu.EnvironmentMap Map => map ??= boxes.AsSpan().SequenceEqual(ProductRig) && (above, below) == (Ceiling, Floor) ? SharedMap() : new(this);

    private Gpu.EnvironmentMap SharedMap()
    {
        if (sharedMap.Window != Graphics.Module) sharedMap = (Graphics.Module, new(this));
        return sharedMap.Map;
    }

    /// <summary>The radiance from a direction, prefiltered analytically for a roughness.</summary>
    internal Vector3 Radiance(Vector3 direction, float roughness)
    {
        var blur = roughness * roughness;
        var light = Vector3.Lerp(below, above, SmoothStep(-0.7f - blur, 0.9f + blur, direction.Y));
        foreach (var box in boxes)
        {
            var to = Vector3.Normalize(box.Direction);
            var right = Vector3.Normalize(Vector3.Cross(new(0.01f, 1, 0.02f), to));
            var depth = Vector3.Dot(direction, to);
            if (depth <= 0) continue;
            var p = new Vector2(MathF.Abs(Vector3.Dot(direction, right)), MathF.Abs(Vector3.Dot(direction, Vector3.Cross(to, right))))
                / MathF.Max(depth, 0.05f);
            var soft = 0.03f + MathF.Max(blur, box.MinBlur) * 1.4f;
            var spread = box.Size / (box.Size + new Vector2(soft * 0.6f));
            light += box.Radiance * ((1 - SmoothStep(box.Size.X - soft, box.Size.X + soft, p.X)) * (1 - SmoothStep(box.Size.Y - soft, box.Size.Y + soft, p.Y))
                * spread.X * spread.Y * SmoothStep(0, 0.25f, depth));
        }
        return light;
    }
}
