using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>What a model's picture shall look like.</summary>
/// <param name="Name">Its name on the disk.</param>
/// <param name="Parts">All that has to be drawn for it.</param>
/// <param name="Angle">Degrees that the camera stands above and before it; without any it is seen from its right.</param>
internal sealed record Sitting(string Name, SceneObject Model, IEnumerable<PartModel> Parts, (int Width, int Height) Size, Vector2 Angle)
{
    /// <summary>The icon that stands in its place until it has been taken.</summary>
    public string? Meanwhile { get; init; }
    /// <summary>Prepares the copy that is photographed; without it all parts are in their plain finish.</summary>
    public Action<SceneObject>? Dress { get; init; }
    /// <summary>Gets ready aside what the dress needs. It is held until the picture has been taken.</summary>
    public Func<object?>? Wardrobe { get; init; }
    /// <summary>What is seen behind the model.</summary>
    public Color Ground { get; init; } = new(0, 0, 0, 0);
    /// <summary>Degrees that the camera is tilted, so that a long thing goes from corner to corner.</summary>
    public float Tilt { get; init; }
}
