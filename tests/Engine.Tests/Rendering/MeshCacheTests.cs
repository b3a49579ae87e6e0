/*
 * Runs a small skinned mesh through the disk cache and counts how often its factory is called. The
 * first request makes and stores it, the second must read back equal vertices, indices and skin,
 * and a damaged file must lead to a new one.
 */
using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Engine.Tests.Rendering;

public sealed class MeshCacheTests
{
    [Fact]
    public void A_mesh_is_made_once_and_again_when_its_file_is_damaged()
    {
        using var game = new HeadlessGame();
        string folder = Directory.CreateTempSubdirectory("tolerance-").FullName;
        // The cache keeps its files in a meshes folder beside the preferences, so opening them in
        // a temporary folder has to come before the first request.
        Preferences.Open(Path.Combine(folder, "preferences.json"));
        int made = 0;
        Mesh first = Coat(), again = Coat();
        Assert.Equal(1, made);
        Assert.True(first.Vertices.SequenceEqual(again.Vertices));
        Assert.True(first.Indices.SequenceEqual(again.Indices));
        Assert.Equal(first.Skin!.BindPose, again.Skin!.BindPose);
        Assert.Equal(first.Skin.Vertices, again.Skin.Vertices);

        string file = Assert.Single(Directory.GetFiles(Path.Combine(folder, "meshes")));
        // Cutting off the last five bytes leaves a file that begins correctly, so the damage has
        // to be noticed from its length or content.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..^5]);
        Coat();
        Assert.Equal(2, made);
        Directory.Delete(folder, recursive: true);

        Mesh Coat() => MeshCache.GetOrCreate("Coat", () =>
        {
            made++;
            var stuff = new Substance(0xFF405060, 0, 0.9f, Grain.Cloth, 1, false);
            Vertex[] vertices = [.. ((Vector3[])[Vector3.Zero, Vector3.UnitX, Vector3.UnitZ]).Select(at => new Vertex(at, Vector3.UnitY, default, stuff))];
            // The three vertices cover a bone each and an even split between both, so that a
            // mix-up of bones or weights would show in the comparison.
            return new("Coat", vertices, [0, 1, 2])
            {
                Skin = new([(Vector3.UnitX, Quaternion.Identity), (Vector3.UnitY, Quaternion.Identity)],
                    [new([(0, 1)]), new([(1, 1)]), new([(0, 0.5f), (1, 0.5f)])]),
            };
        });
    }
}
