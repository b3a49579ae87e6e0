/*
 * Builds guns without a window and reports the cost of one build and the largest triangle count.
 * The display guns are made first: their builds feed the timed spawns, and they are themselves
 * what the triangles are counted on.
 */
using Tolerance.Content;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Benchmarks;

/// <summary>The cost of assembling a gun from ready meshes, and the triangle count of display guns.</summary>
internal static class GunBenchmarks
{
    public static void Run(Report report)
    {
        using var game = new HeadlessGame();
        Catalogue.Register();
        Assets.Instantiate(GunManager.Address);
        GunManager.instance.Initialize().Forget("Guns");
        List<GunDisplay> shown = [.. GameTables.GunIds.Select(id => SceneObject.Instantiate(GunManager.instance.gunAssets.displays[id]))];

        int next = 0;
        // Goes round the display guns, so the figure covers different builds. Destroying the gun
        // and the frame after it are timed too, and keep spawned guns from piling up.
        report.AddCpuTime("guns.build", 50, () =>
        {
            GunObject gun = GunManager.instance.SpawnShootingRangeGun(shown[next++ % shown.Count].build)!;
            SceneObject.Destroy(gun.sceneObject);
            game.Frame();
        });
        report.Add("guns.max-display-triangles", shown.Max(Triangles), "triangles", 15_000);
    }

    /// <summary>
    /// Adds up the meshes in all children; each renderer must have a mesh.
    /// </summary>
    private static double Triangles(GunDisplay gun) => gun.sceneObject.GetComponentsInChildren<MeshRenderer>().Sum(piece => piece.mesh!.triangles);
}
