using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Guns.Shared;

internal static class RailParts
{
    public static readonly Dictionary<string, Action<Part>> All = new();
}
