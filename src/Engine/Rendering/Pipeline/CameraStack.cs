

namespace Tolerance.Engine.Gpu;

/// <summary>The cameras that share one target, and their picture. It is drawn again only when something in it has changed.</summary>
internal sealed class CameraStack
{
    private readonly List<Camera> cameras = [];
    private Easel? easel;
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

        if (easel?.Light.Width != width || easel.Light.Height != height)
        {
            easel?.Release();
            easel = new Easel(width, height);
        }
        foreach (var camera in cameras) painter.Paint(camera, easel);
        painter.Finisher.Develop(cameras[0], easel, open());
        return true;
    }

    public void Release()
    {
        easel?.Release();
        (easel, drawn) = (null, 0);
    }
}
