using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Game;

/// <summary>The click target of one category in quick build. It sits at the centre of the fitted part, or where one would be mounted.</summary>
public sealed class QuickBuildCollider : Component
{
    /// <summary>Smallest click target in pixels, however small the part is drawn.</summary>
    public const float MinPixels = 32;

    public int categoryIndex;
    /// <summary>The fitted part without what is mounted on it; empty for an empty mount.</summary>
    public PartRenderers part { get; set; } = new(null);

    /// <summary>The screen area of the smallest piece under a point; infinite if there is none.</summary>
    public float AreaAt(Camera camera, Vector2 point) =>
        MathF.Min(part.AreaAt(camera, point), PartRenderers.AreaAt(camera, point, default, transform.localToWorld));
}
