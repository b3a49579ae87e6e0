using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>How a view has moved since its last picture.</summary>
internal sealed class Passage
{
    /// <summary>Who turns or goes further at once is somewhere else: nothing leads there from the last picture.</summary>
    private const float LeastCosine = 0.8f, MostMetres = 2;

    private readonly Vector4[] earlier = new Vector4[3];
    private Camera? camera;
    private Matrix4x4 toClip;
    private Vector3 eye, forward;

    /// <summary>Lead from a place, seen from the present camera, to where it was drawn in the last picture: across, up and by what both are divided.</summary>
    public ReadOnlySpan<Vector4> Earlier => earlier;

    /// <summary>Looks at what has become of the view.</summary>
    /// <returns>Whether it has moved from where the last picture was taken.</returns>
    public bool Follow(Camera now)
    {
        var view = now.worldToCamera;
        var (drawn, place, ahead) = (view * now.projection, now.transform.position, now.transform.forward);
        var goesOn = camera == now && drawn != toClip && Vector3.Dot(ahead, forward) > LeastCosine && Vector3.DistanceSquared(place, eye) < MostMetres * MostMetres;
        if (goesOn && Matrix4x4.Invert(view, out var toWorld))
        {
            var back = toWorld * toClip;
            earlier[0] = new(back.M11, back.M21, back.M31, back.M41);
            earlier[1] = new(back.M12, back.M22, back.M32, back.M42);
            earlier[2] = new(back.M14, back.M24, back.M34, back.M44);
        }
        (camera, toClip, eye, forward) = (now, drawn, place, ahead);
        return goesOn;
    }
}
