using System.Numerics;
using static Tolerance.Engine.Steps;

namespace Tolerance.Engine;

/// <summary>One soft box of a studio.</summary>
/// <param name="Towards">Where it hangs, seen from the middle.</param>
/// <param name="Size">Half its width and height at a distance of 1.</param>
public readonly record struct SoftBox(Vector3 Towards, Vector2 Size, Vector3 Light, float LeastBlur = 0);

/// <summary>
/// The surroundings that metal mirrors and that light everything softly: a gradient and soft boxes, blurred once for every
/// roughness and kept as a picture.
/// </summary>
public sealed class StudioLight : Component
{
    [NotCloned] internal readonly int Id = Stage.NextId();

    private static readonly Vector3 Ceiling = new(0.20f, 0.22f, 0.25f), Floor = new(0.035f, 0.033f, 0.032f);

    public Vector3 above = Ceiling, below = Floor;
    public SoftBox[] boxes = [];
    public float intensity = 1;
    /// <summary>How much of it falls on dull surfaces, compared to what mirrors show.</summary>
    public float ambient = 1;
    /// <summary>Turns with the camera around the vertical, so that every side of what is shown is lit well.</summary>
    public bool followsCamera;
    /// <summary>Metres to the boxes: a long flat side shows different parts of them from end to end.</summary>
    public float distance = 0.7f;
    public uint lightLayers = Renderer.OrdinaryLight;

    /// <summary>Soft boxes for a gun on show: a long one above, narrow ones at both sides, a rim behind, a wide fill beside the camera.</summary>
    public static readonly SoftBox[] ForGuns =
    [
        new(new(0.1f, 1.0f, -0.50f), new(1.5f, 0.42f), new(3.4f, 3.3f, 3.15f)),
        new(new(-0.9f, 0.25f, -0.75f), new(0.22f, 0.8f), new(1.9f, 2.0f, 2.3f)),
        new(new(0.95f, 0.15f, -0.55f), new(0.16f, 0.7f), new(2.1f, 1.98f, 1.82f)),
        new(new(0.2f, 0.55f, 0.9f), new(1.6f, 0.22f), new(3.2f, 3.2f, 3.4f)),
        // Wide and dim, at the camera's sides: what is turned half away still shows its shape.
        new(new(-1.0f, 0.12f, 0.05f), new(0.7f, 0.7f), new(1.05f, 1.1f, 1.2f), 0.3f),
        new(new(1.0f, 0.12f, 0.05f), new(0.7f, 0.7f), new(1.14f, 1.1f, 1.03f), 0.3f),
        // The bench throws some of it back, for sides that lean away below.
        new(new(0.0f, -0.75f, -0.45f), new(1.5f, 0.5f), new(0.42f, 0.41f, 0.4f), 0.3f),
        new(new(0.0f, 0.30f, -1.0f), new(2.6f, 0.42f), new(1.5f, 1.49f, 1.48f), 0.16f),
    ];

    protected override void OnEnable() => Stage.Studios.Add(this);
    protected override void OnDisable() => Stage.Studios.Remove(this);

    [NotCloned] private Gpu.StudioPicture? picture;
    /// <summary>All rooms mirror the same boxes, whose picture takes a while: one serves them as long as the window stays.</summary>
    private static (object? Window, Gpu.StudioPicture Picture) ofRooms;

    /// <summary>The finished surroundings, as they were when first seen.</summary>
    internal Gpu.StudioPicture Picture => picture ??= boxes.AsSpan().SequenceEqual(ForGuns) && (above, below) == (Ceiling, Floor) ? OfRooms() : new(this);

    private Gpu.StudioPicture OfRooms()
    {
        if (ofRooms.Window != Graphics.Module) ofRooms = (Graphics.Module, new(this));
        return ofRooms.Picture;
    }

    /// <summary>The light that comes from a direction, as a surface of the given roughness gathers it.</summary>
    internal Vector3 Seen(Vector3 from, float roughness)
    {
        var blur = roughness * roughness;
        var light = Vector3.Lerp(below, above, Smooth(-0.7f - blur, 0.9f + blur, from.Y));
        foreach (var box in boxes)
        {
            var to = Vector3.Normalize(box.Towards);
            var right = Vector3.Normalize(Vector3.Cross(new(0.01f, 1, 0.02f), to));
            var depth = Vector3.Dot(from, to);
            if (depth <= 0) continue;
            var p = new Vector2(MathF.Abs(Vector3.Dot(from, right)), MathF.Abs(Vector3.Dot(from, Vector3.Cross(to, right)))) / MathF.Max(depth, 0.05f);
            var soft = 0.03f + MathF.Max(blur, box.LeastBlur) * 1.4f;
            var spread = box.Size / (box.Size + new Vector2(soft * 0.6f));
            light += box.Light * ((1 - Smooth(box.Size.X - soft, box.Size.X + soft, p.X)) * (1 - Smooth(box.Size.Y - soft, box.Size.Y + soft, p.Y))
                * spread.X * spread.Y * Smooth(0, 0.25f, depth));
        }
        return light;
    }
}
