/*
 * Stores the lower left corner and the size, and derives everything else.
 */
using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>An axis-aligned rectangle, y up.</summary>
public readonly record struct Rect(Vector2 Min, Vector2 Size)
{
    public Vector2 Max => Min + Size;
    public Vector2 Center => Min + Size / 2;
    public float Width => Size.X;
    public float Height => Size.Y;
    /// <summary>
    /// The right and upper edges are excluded, so adjoining rectangles don't both claim a point.
    /// </summary>
    public bool Contains(Vector2 p) => p.X >= Min.X && p.Y >= Min.Y && p.X < Max.X && p.Y < Max.Y;
}
