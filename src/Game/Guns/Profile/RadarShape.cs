using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game.Guns;

/// <summary>A radar chart's polygon: five axes, clockwise from the top.</summary>
public sealed class RadarShape : Graphic
{
    public const int Points = 5;
    private readonly Vector2[] rim = new Vector2[Points];

    /// <summary>The radius of a full value.</summary>
    public float radius = 145;
    /// <summary>Colour at the centre; the graphic's own colour is used at the rim.</summary>
    public Color centerColor = Color.white;

    public Vector2 PointAt(int axis) => rim[axis];

    /// <param name="values">0 to 1 each.</param>
    public void Set(ReadOnlySpan<float> values)
    {
        for (int i = 0; i < Points; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / Points);
            rim[i] = new Vector2(sin, cos) * (radius * values[i]);
        }
        SetDirty();
    }

    protected override void Draw(UIPainter painter) => painter.Star(Vector2.Zero, rim, centerColor, color);
}
