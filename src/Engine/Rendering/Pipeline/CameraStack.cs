

namespace Tolerance.Engine.Gpu;

/// <summary>The cameras that share one target, and their picture. It is drawn again only when something in it has changed.</summary>
internal sealed class CameraStack
{
    private readonly List<Camera> cameras = [];
    private Canvas? canvas;
    private ulong drawn;

    public void Clear() => cameras.Clear();
    public void Add(Camera camera)
    {
        var place = cameras.Count;
        while (place > 0 && cameras[place - 1].depth > camera.depth) place--;
        cameras.Insert(place, camera);
    }

    public bool IsEmpty => cameras.Count == 0;

    /// <summary>Draws into a target of the stack's size unless it already holds this very picture.</summary>
    public bool Draw(Painter painter, int width, int height, Func<GpuTarget> open)
    {
        var signature = new Signature();
        signature.Add(width);
        signature.Add(height);
        foreach (var camera in cameras) signature.Add(painter.Look(camera));
        if (signature.Value == drawn) return false;
        drawn = signature.Value;

        if (canvas?.Light.Width != width || canvas.Light.Height != height)
        {
            canvas?.Release();
            canvas = new Canvas(width, height);
        }
        foreach (var camera in cameras) painter.Paint(camera, canvas);
        painter.Finisher.Develop(cameras[0], canvas, open());
        return true;
    }

    public void Release()
    {
        canvas?.Release();
        (canvas, drawn) = (null, 0);
    }
}
