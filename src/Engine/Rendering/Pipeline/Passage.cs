using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>How a view has moved since its last picture.</summary>
internal sealed class Passage
{
    /// <summary>Who turns or goes further at once is somewhere else: nothing leads there from the last picture.</summary>
    private const float LeastCosine = 0.8f, MostMetres = 2;

    private Camera? camera;
    private Matrix4x4 toClip;
    private Vector3 eye, forward;

    public WayBack Back { get; private set; }
    /// <summary>Whether the last picture shows the same place.</summary>
    public bool GoesOn { get; private set; }
    public bool Moves { get; private set; }

    /// <summary>Looks at what has become of the view. To call with every picture.</summary>
    public void Follow(Camera now)
    {
        var view = now.worldToCamera;
        var (drawn, place, ahead) = (view * now.projection, now.transform.position, now.transform.forward);
        GoesOn = camera == now && Vector3.Dot(ahead, forward) > LeastCosine && Vector3.DistanceSquared(place, eye) < MostMetres * MostMetres;
        Moves = GoesOn && drawn != toClip;
        if (!Matrix4x4.Invert(view, out var toWorld)) return;
        var back = toWorld * toClip;
        Back = new(new(back.M11, back.M21, back.M31, back.M41), new(back.M12, back.M22, back.M32, back.M42), new(back.M14, back.M24, back.M34, back.M44));
        (camera, toClip, eye, forward) = (now, drawn, place, ahead);
    }

    public void Forget() => camera = null;
}

/// <summary>Leads from a place, seen from the present camera, to where it was drawn in the last picture.</summary>
/// <param name="By">Both others are divided by what this gives.</param>
internal readonly record struct WayBack(Vector4 Across, Vector4 Up, Vector4 By)
{
    public void Set(GpuProgram program) => program.Set("earlier", [Across, Up, By]);
}
