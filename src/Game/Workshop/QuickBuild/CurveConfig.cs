using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Game;

public enum TypeScroll { horizontal, vertical }

/// <summary>The path of a carousel's items in view space: the chosen one in the middle, its neighbours smaller and in front of the gun.</summary>
/// <param name="Lift">Metres by which the neighbours come toward the camera.</param>
/// <param name="Reach">How many items are visible on each side.</param>
public readonly record struct CurveConfig(TypeScroll typeScroll, float Lift, int Reach)
{
    private const float Gap = 1.2f, Clearance = 0.02f, Shrink = 0.2f, Compression = 0.08f, FadeRate = 3;

    /// <summary>The direction in which later items lie.</summary>
    private Vector3 Axis => typeScroll == TypeScroll.vertical ? -Vector3.UnitY : Vector3.UnitX;

    /// <summary>The length of path that an item of this size takes.</summary>
    public float SpacingFor(Vector3 size) => MathF.Abs(Vector3.Dot(size, Axis)) * Gap + Clearance;

    /// <param name="position">Signed distance from the middle, in items.</param>
    /// <param name="distance">The same in metres along the path.</param>
    public Vector3 EvaluatePosition(float position, float distance) =>
        Axis * (distance * (1 - MathF.Abs(position) * Compression)) - new Vector3(0, 0, Lift * MathF.Min(1, MathF.Abs(position)));

    /// <summary>Items shrink to nothing just beyond the last visible position.</summary>
    public float EvaluateScale(float position) =>
        (1 - MathF.Abs(position) * Shrink) * Math.Clamp((Reach + 0.45f - MathF.Abs(position)) * FadeRate, 0, 1);
}
