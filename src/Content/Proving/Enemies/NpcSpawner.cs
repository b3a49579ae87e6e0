using Tolerance.Content.Characters;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Content.Proving;

/// <summary>Spawns the unarmed NPCs (two dummies, a boxer and a runner) once their meshes are built.</summary>
internal sealed class NpcSpawner : Component
{
    /// <summary>The dummies stand behind the gate, off the patrol routes; the boxer is behind the hill.</summary>
    private static readonly (float X, float Z, float Turn)[] Dummies = [(3.2f, -31.6f, -50), (-3.4f, -31.8f, 55)];
    private static readonly (float X, float Z, float Turn) BoxersCorner = (16, 31, 90);

    /// <param name="players">The playable characters.</param>
    public static void Create(Transform ground, Transform[] players) =>
        new SceneObject("Company").AddComponent<NpcSpawner>().SpawnAll(ground, players).Forget("Spawning the NPCs");

    private async Task SpawnAll(Transform ground, Transform[] players)
    {
        ground.GetComponentInChildren<NavMeshVolume>(includeInactive: true)!.layers &= ~(1 << Layers.Find(LNC.AI)); // keeps NPC colliders out of the navmesh
        await Jobs.Run(static () => { foreach (int outfit in (int[])[0, 1, 3, 4]) Person.MeshOf(Outfit.All[outfit]); });
        if (!this.IsAlive()) return;
        foreach ((float x, float z, float yaw) in Dummies) ArmouredDummy.Spawn(new(x, ProvingGround.Height(x, z), z), yaw);
        Transform corner = new SceneObject("Boxer's Corner", transform).transform;
        corner.SetPositionAndRotation(new(BoxersCorner.X, ProvingGround.Height(BoxersCorner.X, BoxersCorner.Z), BoxersCorner.Z),
            Angles.ToRotation(0, BoxersCorner.Turn, 0));
        Boxer.Spawn(corner, players);
        // From the far end: on a slow machine he appears when the player is already on the road.
        Runner.Spawn([.. ground.FindDeep("Hill Path")!.Children.Reverse()]);
    }
}
