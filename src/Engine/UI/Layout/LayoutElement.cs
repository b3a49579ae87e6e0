using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>Tells a layout group more about one child than it can see.</summary>
public sealed class LayoutElement : Component
{
    /// <summary>Left where it is.</summary>
    public bool ignoreLayout;
    /// <summary>Wanted size; negative for what the child itself wants.</summary>
    public Vector2 preferred = new(-1);
    /// <summary>Its share of the room that is left over.</summary>
    public Vector2 flexible;
}
