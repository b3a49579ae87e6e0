using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Where things that move throw shadows: what lies elsewhere needn't look for them.</summary>
internal sealed class ShadowReach
{
    /// <summary>By which soft edges reach beyond a shadow, in halves of the map.</summary>
    private const float Softness = 0.01f;

    private readonly List<Bounds> casters = []; // in the map, where a sun's rays all run the same way
    private Matrix4x4 toMap;
    private Frustum lit;
    private bool isEmpty, isSun;

    public void Update(ReadOnlySpan<Renderer> thrownBy, in Matrix4x4 toShadow, Light? key)
    {
        (isEmpty, isSun, toMap, lit) = (key == null || thrownBy.IsEmpty, key?.type == LightType.Sun, toShadow, new(toShadow));
        casters.Clear();
        if (!isSun) return;
        foreach (var caster in thrownBy)
        {
            var place = caster.bounds.Transform(toShadow);
            casters.Add(new(place.Min - new Vector3(Softness), place.Max + new Vector3(Softness)));
        }
    }

    /// <summary>Whether a shadow may fall into a part of the world.</summary>
    public bool Touches(Bounds bounds)
    {
        if (isEmpty || !lit.Sees(bounds)) return false;
        if (!isSun) return true;
        var place = bounds.Transform(toMap);
        foreach (var caster in casters)
            if (caster.Min.X < place.Max.X && caster.Max.X > place.Min.X && caster.Min.Y < place.Max.Y && caster.Max.Y > place.Min.Y && caster.Min.Z < place.Max.Z)
                return true;
        return false;
    }
}
