using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Engine.Tests.Geometry;

public sealed class PartTests
{
    /// <summary>Faces are drawn from outside only: a body that is turned inside out shows its far wall. Holes stay open.</summary>
    [Fact]
    public void Every_kind_of_body_faces_outwards()
    {
        var steel = new Substance(0xFF808080, 1, 0.4f);
        AssertVolume(60_000, part => part.Plate(steel, Shape.Rect(0, 0, 100, 30), 20, 0));
        AssertVolume(31_000, part => part.Lathe(steel, "0,0 0,10 100,10 100,0"));
        AssertVolume(12_500, part => part.Rod(steel, 5, "0,0 100,0 160,0"));
        AssertVolume(12_200, part => part.Wrap(steel, Shape.Circle(0, 0, 16, 40), 110, 1.4f, 0.5f,
            [.. Enumerable.Range(0, 6).Select(i => (60f * i, Shape.Circle(18, 0, 4.6f).Repeat(5, 17)))]));

        static void AssertVolume(float expected, Action<Part> draw)
        {
            var part = new Part("body");
            draw(part);
            var mesh = part.Pieces[0].Mesh;
            float volume = 0;
            for (int i = 0; i < mesh.Indices.Count; i += 3)
                volume += Vector3.Dot(mesh.Positions[mesh.Indices[i]], Vector3.Cross(mesh.Positions[mesh.Indices[i + 1]], mesh.Positions[mesh.Indices[i + 2]])) / 6;
            Assert.InRange(volume, expected * 0.9f, expected * 1.1f);
        }
    }
}
