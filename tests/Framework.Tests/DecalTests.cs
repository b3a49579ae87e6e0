/*
 * Checks that a decal on terrain is chosen by the texture with the greatest weight at the hit
 * point, using a mapping that knows grass but not sand.
 */
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Framework.Tests;

public class DecalTests
{
    [Fact]
    public void Terrain_decals_follow_the_dominant_texture()
    {
        using var game = new HeadlessGame();
        PixelTexture grass = new(1, 1) { name = "Grass" }, sand = new(1, 1) { name = "Sand" };
        PoolObject tuft = SceneObject.Instantiate(FiringRange.Template<PoolObject>("Tuft", _ => { }));
        var marks = new DecalMapping();
        var storage = new PoolObjectStorage();
        storage.SetStorageData([tuft]);
        marks.Add(grass, storage);
        SceneObject ground = FiringRange.Plate(new(0, -0.5f, 0), new(20, 1, 20));
        ground.tag = TNC.Terrain;
        // The terrain is 10 wide with two weight cells along X: pure grass up to 5, then 0.3 grass
        // to 0.7 sand. X = 2 falls in the first cell and X = 8 in the second.
        ground.AddComponent<Terrain>().terrainData = new(new(10, 1, 10), [grass, sand], new float[1, 2, 2] { { { 1, 0 }, { 0.3f, 0.7f } } });
        var collider = ground.GetComponent<Collider>()!;
        Assert.True(Decal.TryGetDecal(out PoolObject? found, marks, collider, new(2, 0, 2)) && found == tuft);
        Assert.False(Decal.TryGetDecal(out _, marks, collider, new(8, 0, 2))); // sand has no decals, and the collider's physics material is ignored
    }
}
