using System.Numerics;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Tests.Rooms;

/// <summary>Hidden plants are culled; all others must stay.</summary>
public class OutlookTests
{
    private static readonly Substance Green = new(0xFF408040, 0, 1);

    [Fact]
    public void Trees_are_seen_as_far_down_as_nothing_stands_before_them()
    {
        // A wall 2 m high and 5 m away; behind it a taller tree and a lower bush; a tree beside it, and one behind the camera.
        var leaves = new PixelTexture(4, 4, [.. Enumerable.Repeat(uint.MaxValue, 16)]);
        Mesh wall = Upright("Wall", (0, 5, 8, 2)), trees = Upright("Trees", (0, 10, 2, 10), (0, 10, 2, 1), (20, 10, 2, 10), (0, -10, 2, 10));
        float[] seen = new Outlook([new Vector3(0, 1.6f, 0)], leaves).Find(wall, trees);
        // The line from the eye over the wall meets the trees 2.4 m above the ground.
        Assert.Equal(0.24f, seen[0], 0.02f);
        Assert.Equal(Outlook.Hidden, seen[1]);
        Assert.Equal(0, seen[2], 0.03f);
        Assert.Equal(0, seen[3], 0.03f);
    }

    [Fact]
    public void Holes_in_leaves_let_one_see_what_is_behind()
    {
        var leaves = new PixelTexture(4, 4);
        float[] seen = new Outlook([new Vector3(0, 1, 0)], leaves).Find(Upright("Wall", (0, 50, 1, 1)), Upright("Trees", (0, 5, 2, 2), (0, 10, 2, 2)));
        Assert.All(seen, static height => Assert.Equal(Outlook.Hidden, height)); // nothing but holes

        Array.Fill(leaves.Pixels, uint.MaxValue);
        seen = new Outlook([new Vector3(0, 1, 0)], leaves).Find(Upright("Wall", (0, 50, 1, 1)), Upright("Trees", (0, 5, 2, 2), (0, 10, 2, 2)));
        Assert.Equal([true, false], seen.Select(static height => height < Outlook.Hidden));
    }

    private static Mesh Upright(string name, params (float X, float Z, float Width, float Height)[] cards)
    {
        List<Vertex> corners = [];
        List<int> indices = [];
        foreach ((float x, float z, float width, float height) in cards)
        {
            int first = corners.Count;
            foreach ((float u, float v) in new[] { (0f, 0f), (0, 1), (1, 1), (1, 0) })
                corners.Add(new(new(x + (u - 0.5f) * width, v * height, z), Vector3.UnitY, PlantPictures.At(Leaf.Fir, u, v), Green));
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return new Mesh(name, [.. corners], [.. indices], hasUv: true);
    }
}
