using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>Describes a thumbnail to render.</summary>
/// <param name="Name">File name in the disk cache.</param>
/// <param name="Parts">The parts whose meshes must be built first.</param>
/// <param name="Angle">Camera pitch and yaw in degrees; zero looks at the model's right side.</param>
internal sealed record ThumbnailRequest(string Name, SceneObject Model, IEnumerable<PartModel> Parts, (int Width, int Height) Size, Vector2 Angle)
{
    /// <summary>The icon shown until the thumbnail is ready.</summary>
    public string? PlaceholderIcon { get; init; }
    /// <summary>For a part whose companions, such as a front sight, would stand in it while there is no gun to mount them on.</summary>
    public bool HidesCompanions { get; init; }
    /// <summary>Sets up the copy that is rendered; by default all parts get their plain finish.</summary>
    public Action<SceneObject>? Setup { get; init; }
    /// <summary>Runs on a worker thread to load what <see cref="Setup"/> needs. Its result is kept alive until then.</summary>
    public Func<object?>? Preload { get; init; }
}
