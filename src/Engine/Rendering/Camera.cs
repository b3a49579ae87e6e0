using System.Numerics;

namespace Tolerance.Engine;

public enum ClearMode { Color, Sky, Depth, Nothing }

public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}

/// <summary>A normalised viewport rectangle: 0 to 1 from the lower left corner.</summary>
public readonly record struct ViewRect(float X, float Y, float Width, float Height)
{
    public static readonly ViewRect Whole = new(0, 0, 1, 1);
}

/// <summary>
/// Renders the scene into the window or a texture. Enabled cameras are layered, lowest depth first. Screen points are in pixels and viewport points 0 to
/// 1, both from the lower left; their z is the distance in front of the camera.
/// </summary>
public sealed class Camera : Component
{
    [NotCloned] internal readonly int Id = RenderScene.NextId();

    public float depth;
    /// <summary>Vertical, in degrees.</summary>
    public float fieldOfView = 60;
    /// <summary>Below this aspect ratio the vertical field of view grows, so that the sides aren't cropped.</summary>
    public float minAspect;
    public float nearClip = 0.05f, farClip = 200;
    /// <summary>Half the view's height in metres for an orthographic camera; 0 for perspective.</summary>
    public float orthographicSize;
    public ViewRect viewport = ViewRect.Whole;
    public RenderTexture? targetTexture;
    /// <summary>A bit for each layer that it renders.</summary>
    public int cullingMask = -1;
    /// <summary>Layers that are not rendered but still cast shadows, such as the player's own body.</summary>
    public int shadowOnlyLayers;
    /// <summary>Layers of a static background, which is rendered once and reused while it and the camera don't change. Keep flickering lights off it.</summary>
    public int staticLayers;
    public ClearMode clear = ClearMode.Color;
    public Color background = Color.black;
    /// <summary>Selects the environment light that may rotate with this camera.</summary>
    public uint lightLayers = Renderer.DefaultLightLayers;
    /// <summary>The colour of the fog and of the horizon; <see cref="background"/> is the zenith.</summary>
    public Color fogColor = Color.grey;
    /// <summary>Metres at which fog hides half of an object; 0 for no fog.</summary>
    public float fogDistance;
    public float exposure = 1;
    /// <summary>Bloom, vignette and colour grading. Tone mapping is always on.</summary>
    public bool postProcessing = true;
    /// <summary>The lowest quality at which moving frames use MSAA: Medium for close-ups of a model, High for first-person views.</summary>
    public Quality? msaaQuality;
    /// <summary>Depth of field: metres to the focal plane; 0 turns it off.</summary>
    public float focusDistance;
    /// <summary>Lens diameter in metres: larger blurs the background sooner.</summary>
    public float aperture = 0.05f;
    public float vignette = 0.25f, saturation = 1;
    /// <summary>Strength of chromatic aberration: 1 is strong, 0 costs nothing.</summary>
    public float chromaticAberration;

    /// <summary>The enabled camera with the lowest depth that renders to the window.</summary>
    public static Camera? main
    {
        get
        {
            Camera? found = null;
            foreach (var camera in RenderScene.Cameras)
                if (camera.targetTexture == null && (found == null || camera.depth < found.depth)) found = camera;
            return found;
        }
    }

    public int pixelWidth => Math.Max(1, (int)((targetTexture?.width ?? Screen.width) * viewport.Width + 0.5f));
    public int pixelHeight => Math.Max(1, (int)((targetTexture?.height ?? Screen.height) * viewport.Height + 0.5f));
    public float aspect => (float)pixelWidth / pixelHeight;

    /// <summary>The view matrix; forward is +z.</summary>
    public Matrix4x4 worldToCamera
    {
        get
        {
            var toWorld = Matrix4x4.CreateFromQuaternion(transform.rotation);
            toWorld.Translation = transform.position;
            Matrix4x4.Invert(toWorld, out var inverse);
            return inverse;
        }
    }

    /// <summary>From view space to clip space, -1 to 1 on each axis.</summary>
    public Matrix4x4 projection => orthographicSize > 0
        ? Orthographic(HalfHeight * aspect, HalfHeight, nearClip, farClip)
        : Perspective(HalfHeight * aspect, HalfHeight, nearClip, farClip);

    /// <summary>Reversed depth, from 1 at the near plane to 0 at the far one. Derived from <see cref="projection"/> it would lose its precision.</summary>
    internal Matrix4x4 reversedProjection
    {
        get
        {
            var matrix = projection;
            float depth = farClip - nearClip;
            (matrix.M33, matrix.M43) = orthographicSize > 0 ? (-1 / depth, farClip / depth) : (-nearClip / depth, farClip * nearClip / depth);
            return matrix;
        }
    }

    /// <summary>Half the view's height in metres; for perspective, at a distance of 1.</summary>
    private float HalfHeight => (orthographicSize > 0 ? orthographicSize : MathF.Tan(fieldOfView * Angles.ToRadians / 2)) * MathF.Max(1, minAspect / aspect);

    public Vector3 WorldToViewport(Vector3 point)
    {
        var local = Vector3.Transform(point, worldToCamera);
        var clip = Vector4.Transform(new Vector4(local, 1), projection);
        return new(0.5f + 0.5f * clip.X / clip.W, 0.5f + 0.5f * clip.Y / clip.W, local.Z);
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        var ray = ViewportToRay(new(point.X, point.Y));
        return orthographicSize > 0 ? ray.At(point.Z) : ray.At(point.Z / Vector3.Dot(ray.Direction, transform.forward));
    }

    public Ray ViewportToRay(Vector2 point)
    {
        var across = new Vector3((point.X * 2 - 1) * aspect, point.Y * 2 - 1, 0) * HalfHeight;
        return orthographicSize > 0 ? new(transform.position + Vector3.Transform(across, transform.rotation), transform.forward)
            : new(transform.position, Vector3.Transform(Vector3.Normalize(across with { Z = 1 }), transform.rotation));
    }

    public Vector3 WorldToScreen(Vector3 point)
    {
        var view = WorldToViewport(point);
        return new(PixelLeft + view.X * pixelWidth, PixelBottom + view.Y * pixelHeight, view.Z);
    }

    public Vector3 ScreenToWorld(Vector3 point)
    {
        var view = ScreenToViewport(new(point.X, point.Y));
        return ViewportToWorld(new(view, point.Z));
    }

    public Ray ScreenPointToRay(Vector2 point) => ViewportToRay(ScreenToViewport(point));
    public Vector2 ScreenToViewport(Vector2 point) => new((point.X - PixelLeft) / pixelWidth, (point.Y - PixelBottom) / pixelHeight);

    /// <summary>
    /// Renders a supersampled image into the target texture now, as for a thumbnail. The camera need not be enabled. Does nothing without a window.
    /// </summary>
    /// <param name="samples">Per pixel. Fewer will do if the image is downscaled afterwards.</param>
    public void Render(int samples = Gpu.Jitter.Count)
    {
        if (targetTexture != null) Graphics.Module?.RenderNow(this, targetTexture, samples);
    }

    private float PixelLeft => viewport.X * (targetTexture?.width ?? Screen.width);
    private float PixelBottom => viewport.Y * (targetTexture?.height ?? Screen.height);

    protected override void OnEnable() => RenderScene.Cameras.Add(this);
    protected override void OnDisable() => RenderScene.Cameras.Remove(this);

    /// <param name="x">Half the view's width at a distance of 1.</param>
    internal static Matrix4x4 Perspective(float x, float y, float near, float far) => new(
        1 / x, 0, 0, 0,
        0, 1 / y, 0, 0,
        0, 0, (far + near) / (far - near), 1,
        0, 0, -2 * far * near / (far - near), 0);

    internal static Matrix4x4 Orthographic(float x, float y, float near, float far) => new(
        1 / x, 0, 0, 0,
        0, 1 / y, 0, 0,
        0, 0, 2 / (far - near), 0,
        0, 0, -(far + near) / (far - near), 1);
}
