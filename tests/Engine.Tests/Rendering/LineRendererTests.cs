/*
 * Writes a beam a few millimetres wide and about 80 units long into a sprite batch and checks the
 * width of the resulting strip. LineRenderer.Write must widen the line with distance, because a
 * strip thinner than a pixel would break up into gaps.
 */
using System.Numerics;

namespace Tolerance.Engine.Tests.Rendering;

public sealed class LineRendererTests
{
    [Fact]
    public void A_long_thin_line_stays_wide_enough_to_be_drawn_without_gaps()
    {
        using var game = new HeadlessGame();
        var line = new SceneObject("Beam").AddComponent<LineRenderer>();
        (line.startWidth, line.endWidth) = (0.002f, 0.006f);
        line.SetPosition(0, new(0.2f, -0.1f, 0.5f));
        line.SetPosition(1, new(0, 0, 80));
        var sprites = new SpriteBatch { Forward = Vector3.UnitZ, PixelAtOne = 0.001f };
        line.Write(sprites);
        Assert.True(sprites.VertexCount > 2);
        // Vertices come in pairs, one for each side of the strip, so the loop steps by two. The
        // limit is 1.9 pixels at the pair's own distance, just under two, to leave room for
        // rounding.
        for (int i = 0; i < sprites.VertexCount; i += 2)
        {
            Vector3 left = sprites.Vertices[i].Position, right = sprites.Vertices[i + 1].Position;
            Assert.True(Vector3.Distance(left, right) > 1.9f * sprites.PixelSize(left), $"{Vector3.Distance(left, right) * 1000:0} mm wide at {left.Z:0} m");
        }
    }
}
