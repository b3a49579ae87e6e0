using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.AIModules.CoverSystem;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Content.Proving;

/// <summary>Spawns the proving ground's opponents, each with a patrol route.</summary>
internal sealed class EnemySpawner : Component
{
    private static readonly (int Outfit, GunID Gun, int Start, string Round, int FirstPoint, bool ShotFlies)[] Cast =
    [
        (1, GunID.AK, 1, "Village Round", 0, false),
        (0, GunID.G3, 4, "Yard Round", 2, true), // starts at a waypoint that can't be seen from the gate
        (2, GunID.MP5, 5, "Hill Path", 3, false), (3, GunID.SCAR, 2, "Long Way", 4, false), (4, GunID.UZI, 3, "Yard Round", 4, false),
        (5, GunID.M4, 6, "Village Round", 3, false),
    ];
    /// <summary>The default number of opponents.</summary>
    public const int Usual = 2;
    public static int Most => Cast.Length;

    private Transform ground = null!;
    private CoverPoint[] covers = [];
    private readonly List<Opponent> there = [];
    private int wanted;
    private bool comes;

    public static EnemySpawner Summon(Transform ground)
    {
        ground.GetComponentInChildren<WalkableArea>(includeInactive: true)!.layers &= ~(1 << Layers.Find(LNC.AIEnemy));
        var spawner = new SceneObject("Opposition").AddComponent<EnemySpawner>();
        spawner.ground = ground;
        spawner.covers = [.. ground.FindDeep("Cover")!.Children.Select(static point => new CoverPoint { point = point, angle = 100 })];
        spawner.Call(Usual);
        return spawner;
    }

    /// <summary>Spawns opponents, or removes the newest, to match the count.</summary>
    public void Call(int count)
    {
        wanted = Math.Clamp(count, 0, Most);
        while (there.Count > wanted)
        {
            SceneObject.Destroy(there[^1].transform.parent!.sceneObject);
            there.RemoveAt(there.Count - 1);
        }
        if (!comes) Come().Forget("Spawning the opponents");
    }

    private async Task Come()
    {
        comes = true;
        if (there.Count == 0)
        {
            await Wait.NextFrame(); // the ground's colliders don't exist before the next frame
            if (!this.IsAlive()) return;
            await ground.GetComponentInChildren<WalkableArea>(includeInactive: true)!.Prepare();
        }
        while (this.IsAlive() && there.Count < wanted)
        {
            (int outfit, GunID gun, int start, string round, int firstPoint, bool shotFlies) = Cast[there.Count];
            await Crew.Run(() => Person.MeshOf(Outfit.All[outfit]));
            if (!this.IsAlive()) return;
            if (there.Count >= wanted) break;
            there.Add(Opponent.Make(Outfit.All[outfit], gun, ground.FindDeep($"Agent Start {start}")!, Round(round, firstPoint), covers, shotFlies));
        }
        comes = false;
    }

    private WayPointMap Round(string name, int from)
    {
        var map = new SceneObject(name, transform).AddComponent<WayPointMap>();
        foreach (Transform point in ground.FindDeep(name)!.Children) if (from-- <= 0) map.Add(point);
        return map;
    }
}
