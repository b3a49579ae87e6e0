using System.Numerics;

namespace Tolerance.Engine;

public enum ClearMode { Color, Sky, Depth, Nothing }

/// <summary>A ray through the scene.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}

/// <summary>A part of a picture: 0 to 1 from its lower left corner.</summary>
public readonly record struct ViewRect(float X, float Y, float Width, float Height)
{
    public static readonly ViewRect Whole = new(0, 0, 1, 1);
}

/// <summary>
/// An eye on the scene. Enabled cameras draw one over the other, lowest depth first, into the window or a texture. Screen points
/// are pixels, view points 0 to 1, both from the lower left; their z is the distance in front of the camera.
/// </summary>
public sealed class Camera : Component
{
    [NotCloned] internal readonly int Id = Stage.NextId();

    public float depth;
    /// <summary>Vertical opening in degrees.</summary>
    public float fieldOfView = 60;
    /// <summary>In a picture narrower than this (width to height) the view grows upwards instead of losing its sides.</summary>
    public float leastAspect;
    public float nearClip = 0.05f, farClip = 200;
    /// <summary>Half the height of the view in metres, for a camera without perspective; 0 with it.</summary>
    public float flatSize;
    public ViewRect viewport = ViewRect.Whole;
    public RenderTexture? targetTexture;
    /// <summary>A bit for each layer that it sees.</summary>
    public int cullingMask = -1;
    /// <summary>The same for what it doesn't see itself, but whose shadows it does: such as the player's own body.</summary>
    public int unseenCasters;
    /// <summary>
    /// The same for what stands still far behind all that moves: while nothing about it changes and the eye rests, it is drawn only once.
    /// Lamps that flicker should not shine on it.
    /// </summary>
    public int stillLayers;
    public ClearMode clear = ClearMode.Color;
    public Color background = Color.black;
    /// <summary>The studio light of these layers is the one that can turn with it.</summary>
    public uint lightLayers = Renderer.OrdinaryLight;
    /// <summary>What far things fade into, and the sky's rim; <see cref="background"/> is the sky overhead.</summary>
    public Color haze = Color.grey;
    /// <summary>Metres after which half of a thing is lost in the haze; 0 for clear air.</summary>
    public float hazeDistance;
    public float exposure = 1;
    /// <summary>Glow, vignette and grading; without it the picture is only toned.</summary>
    public bool postProcessing = true;
    /// <summary>
    /// The least quality at which thin edges are whole lines even while they move, at some cost: the middle one for cameras that see a gun
    /// close by, the best for those that walk about.
    /// </summary>
    public Quality? fineEdges;
    /// <summary>Metres to what is sharp; 0 keeps everything sharp.</summary>
    public float focusDistance;
    /// <summary>How soon things behind the focus blur, as the diameter of the lens in metres.</summary>
    public float aperture = 0.05f;
    public float vignette = 0.25f, saturation = 1;
    /// <summary>Colour fringes towards the edges of the picture, as of a poor lens: 1 is strong. They cost time only where there are some.</summary>
    public float fringes;

    /// <summary>The camera that the player looks through: the lowest enabled one that draws to the window.</summary>
    public static Camera? main
    {
        get
        {
            Camera? found = null;
            foreach (var camera in Stage.Cameras)
                if (camera.targetTexture == null && (found == null || camera.depth < found.depth)) found = camera;
            return found;
        }
    }

    public int pixelWidth => Math.Max(1, (int)((targetTexture?.width ?? Screen.width) * viewport.Width + 0.5f));
    public int pixelHeight => Math.Max(1, (int)((targetTexture?.height ?? Screen.height) * viewport.Height + 0.5f));
    public float aspect => (float)pixelWidth / pixelHeight;

    /// <summary>From the world to the camera's own axes, forward being z.</summary>
    public Matrix4x4 worldToCamera
    {
        get
        {
            var place = Matrix4x4.CreateFromQuaternion(transform.rotation);
            place.Translation = transform.position;
            Matrix4x4.Invert(place, out var inverse);
            return inverse;
        }
    }

    /// <summary>From the camera's axes to the cube that is drawn, -1 to 1 in each direction.</summary>
    public Matrix4x4 projection => flatSize > 0
        ? Flat(HalfHeight * aspect, HalfHeight, nearClip, farClip)
        : Perspective(HalfHeight * aspect, HalfHeight, nearClip, farClip);

    /// <summary>Half the height of the view in metres, with perspective at a distance of 1.</summary>
    private float HalfHeight => (flatSize > 0 ? flatSize : MathF.Tan(fieldOfView * Angles.ToRadians / 2)) * MathF.Max(1, leastAspect / aspect);

    public Vector3 WorldToViewport(Vector3 point)
    {
        var local = Vector3.Transform(point, worldToCamera);
        var drawn = Vector4.Transform(new Vector4(local, 1), projection);
        return new(0.5f + 0.5f * drawn.X / drawn.W, 0.5f + 0.5f * drawn.Y / drawn.W, local.Z);
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        var ray = ViewportToRay(new(point.X, point.Y));
        return flatSize > 0 ? ray.At(point.Z) : ray.At(point.Z / Vector3.Dot(ray.Direction, transform.forward));
    }

    public Ray ViewportToRay(Vector2 point)
    {
        var across = new Vector3((point.X * 2 - 1) * aspect, point.Y * 2 - 1, 0) * HalfHeight;
        return flatSize > 0 ? new(transform.position + Vector3.Transform(across, transform.rotation), transform.forward)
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
    /// Draws into the target texture now, at the finest quality: for pictures that are taken once, such as those in lists. The camera
    /// need not be enabled. Without a window nothing happens.
    /// </summary>
    /// <param name="samples">To each pixel. Fewer will do where the picture is reduced afterwards.</param>
    public void Render(int samples = Gpu.Jitter.Count)
    {
        if (targetTexture != null) Graphics.Module?.DrawNow(this, targetTexture, samples);
    }

    private float PixelLeft => viewport.X * (targetTexture?.width ?? Screen.width);
    private float PixelBottom => viewport.Y * (targetTexture?.height ?? Screen.height);

    protected override void OnEnable() => Stage.Cameras.Add(this);
    protected override void OnDisable() => Stage.Cameras.Remove(this);

    /// <param name="x">Half the width of the view at a distance of 1.</param>
    internal static Matrix4x4 Perspective(float x, float y, float near, float far) => new(
        1 / x, 0, 0, 0,
        0, 1 / y, 0, 0,
        0, 0, (far + near) / (far - near), 1,
        0, 0, -2 * far * near / (far - near), 0);

    internal static Matrix4x4 Flat(float x, float y, float near, float far) => new(
        1 / x, 0, 0, 0,
        0, 1 / y, 0, 0,
        0, 0, 2 / (far - near), 0,
        0, 0, -(far + near) / (far - near), 1);
}
