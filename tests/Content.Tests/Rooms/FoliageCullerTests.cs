using System.Numerics;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Tests.Rooms;

/// <summary>Hidden plants are culled; all others must stay.</summary>
public class FoliageCullerTests
{
    private static readonly Substance Green = new(0xFF408040, 0, 1);

    [Fact]
    public void Trees_are_visible_down_to_their_occluder()
    {
        // A wall 2 m high and 5 m away; behind it a taller tree and a lower bush; a tree beside it, and one behind the camera.
        var leaves = new PixelTexture(4, 4, [.. Enumerable.Repeat(uint.MaxValue, 16)]);
        Mesh wall = Upright("Wall", (0, 5, 8, 2)), trees = Upright("Trees", (0, 10, 2, 10), (0, 10, 2, 1), (20, 10, 2, 10), (0, -10, 2, 10));
        float[] seen = new FoliageCuller([new Vector3(0, 1.6f, 0)], leaves).Find(wall, trees);
        // The line from the eye over the wall meets the trees 2.4 m above the ground.
        Assert.Equal(0.24f, seen[0], 0.02f);
        Assert.Equal(FoliageCuller.Hidden, seen[1]);
        Assert.Equal(0, seen[2], 0.03f);
        Assert.Equal(0, seen[3], 0.03f);
    }

    [Fact]
    public void Transparent_pixels_neither_show_nor_occlude()
    {
        var leaves = new PixelTexture(4, 4);
        float[] seen = new FoliageCuller([new Vector3(0, 1, 0)], leaves).Find(Upright("Wall", (0, 50, 1, 1)), Upright("Trees", (0, 5, 2, 2), (0, 10, 2, 2)));
        Assert.All(seen, static height => Assert.Equal(FoliageCuller.Hidden, height)); // nothing but holes

        Array.Fill(leaves.Pixels, uint.MaxValue);
        seen = new FoliageCuller([new Vector3(0, 1, 0)], leaves).Find(Upright("Wall", (0, 50, 1, 1)), Upright("Trees", (0, 5, 2, 2), (0, 10, 2, 2)));
        Assert.Equal([true, false], seen.Select(static height => height < FoliageCuller.Hidden));
    }

    private static Mesh Upright(string name, params (float X, float Z, float Width, float Height)[] cards)
    {
        List<Vertex> vertices = [];
        List<int> indices = [];
        foreach ((float x, float z, float width, float height) in cards)
        {
            int first = vertices.Count;
            foreach ((float u, float v) in new[] { (0f, 0f), (0, 1), (1, 1), (1, 0) })
                vertices.Add(new(new(x + (u - 0.5f) * width, v * height, z), Vector3.UnitY, FoliageAtlas.Uv(Leaf.Fir, u, v), Green));
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return new Mesh(name, [.. vertices], [.. indices], hasUv: true);
    }
}
