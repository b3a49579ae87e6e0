using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>Overrides how a layout group treats this child.</summary>
public sealed class LayoutElement : Component
{
    /// <summary>Excludes the child from the layout.</summary>
    public bool ignoreLayout;
    /// <summary>The preferred size; negative for the child's own.</summary>
    public Vector2 preferred = new(-1);
    /// <summary>Its weight when spare space is distributed.</summary>
    public Vector2 flexible;
}
