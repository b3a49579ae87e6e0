using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.AIModules.CoverSystem;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules.HealthModules;

namespace Tolerance.Content.Proving;

/// <summary>Spawns the proving ground's opponents, each with a patrol route, and keeps them and the player apart at a respawn.</summary>
internal sealed class EnemySpawner : Component
{
    private static readonly (int Outfit, GunID Gun, int Start, string Round, int FirstPoint, bool ShotFlies)[] Roster =
    [
        (1, GunID.AK, 1, "Village Round", 0, false),
        (0, GunID.G3, 4, "Yard Round", 2, true), // starts at a waypoint that can't be seen from the gate
        (2, GunID.MP5, 5, "Hill Path", 3, false), (3, GunID.SCAR, 2, "Long Way", 4, false), (4, GunID.UZI, 3, "Yard Round", 4, false),
        (5, GunID.M4, 6, "Village Round", 3, false),
    ];
    /// <summary>The number of opponents, which a restart keeps.</summary>
    public static int Count { get; private set; } = 2;
    public static int MaxCount => Roster.Length;

    private Transform ground = null!;
    private CoverPoint[] covers = [];
    private List<Transform> starts = [];
    private readonly List<Opponent> spawned = [];
    private readonly List<Collider> players = [];
    private bool isSpawning;

    public static EnemySpawner Create(Transform ground)
    {
        ground.GetComponentInChildren<NavMeshVolume>(includeInactive: true)!.layers &= ~(1 << Layers.Find(LNC.AIEnemy));
        var spawner = new SceneObject("Opposition").AddComponent<EnemySpawner>();
        spawner.ground = ground;
        spawner.covers = [.. ground.FindDeep("Cover")!.Children.Select(static point => new CoverPoint { point = point, angle = 100 })];
        spawner.starts = [.. ground.FindDeep("Agent Starts")!.Children];
        spawner.SetCount(Count);
        return spawner;
    }

    /// <summary>Spawns opponents, or removes the newest, to match the count.</summary>
    public void SetCount(int count)
    {
        Count = Math.Clamp(count, 0, MaxCount);
        while (spawned.Count > Count)
        {
            SceneObject.Destroy(spawned[^1].transform.parent!.sceneObject);
            spawned.RemoveAt(spawned.Count - 1);
        }
        if (!isSpawning) SpawnMissing().Forget("Spawning the opponents");
    }

    private async Task SpawnMissing()
    {
        isSpawning = true;
        if (spawned.Count == 0)
        {
            await Wait.NextFrame(); // the ground's colliders don't exist before the next frame
            if (!this.IsAlive()) return;
            await ground.GetComponentInChildren<NavMeshVolume>(includeInactive: true)!.BuildAsync();
        }
        while (this.IsAlive() && spawned.Count < Count)
        {
            (int outfit, GunID gun, int start, string route, int firstPoint, bool usesProjectiles) = Roster[spawned.Count];
            await Jobs.Run(() => Person.MeshOf(Outfit.All[outfit]));
            if (!this.IsAlive()) return;
            if (spawned.Count >= Count) break;
            Opponent opponent = Opponent.Spawn(Outfit.All[outfit], gun, FindHiddenStart(starts[start - 1]), BuildRoute(route, firstPoint), covers,
                usesProjectiles);
            ChoosePlace(opponent.Respawn, () => PoseOf(FindHiddenStart(starts[start - 1])));
            players.ForEach(opponent.KeepLimbsOff);
            spawned.Add(opponent);
        }
        isSpawning = false;
    }

    /// <summary>
    /// Adds a player, whom the opponents spawned from now on don't lift. The player respawns at the start or, if an opponent would notice the player there,
    /// at the best hidden respawn marker.
    /// </summary>
    public void Add(CharacterHealth player)
    {
        players.Add(player.GetComponent<Collider>()!);
        var respawn = (RespawnEngineEvent)player.characterRespawnEvent!;
        (Vector3 Position, Vector3 Rotation) start = (respawn.position, respawn.rotation);
        Transform[] others = [.. ground.FindDeep("Respawns")!.Children];
        ChoosePlace(respawn, () => IsSafe(start.Position) ? start
            : PoseOf(others.MaxBy(place => (IsSafe(place.position), Alive().Min(other => Vector3.Distance(other.transform.position, place.position))))!));

        bool IsSafe(Vector3 place) => !Alive().Any(opponent => opponent.WouldNotice(place));
        IEnumerable<Opponent> Alive() => spawned.Where(static opponent => opponent.Health.IsAlive());
    }

    /// <summary>Picks the place just before the respawn, when it is known where everybody is.</summary>
    private static void ChoosePlace(RespawnEngineEvent respawn, Func<(Vector3, Vector3)> choose) =>
        respawn.wakeUpTimer.AddListener(left => { if (left <= 0.1f) (respawn.position, respawn.rotation) = choose(); });
    private static (Vector3, Vector3) PoseOf(Transform place) => (place.position, place.eulerAngles);

    /// <summary>An opponent appears at its own start or, if the player is there or looks there, at the farthest of the others.</summary>
    private Transform FindHiddenStart(Transform own)
    {
        const float near = 15, eyes = 1.5f;
        if (SceneObject.FindWithTag(TNC.Player)?.transform.position is not { } player) return own;
        return starts.OrderByDescending(Rank).ThenBy(start => start != own).ThenByDescending(start => Vector3.Distance(start.position, player)).First();

        int Rank(Transform start) => Vector3.Distance(start.position, player) < near
            || spawned.Exists(other => other.Health.IsAlive() && Vector3.Distance(other.transform.position, start.position) < 2) ? 0
            : Physics.Linecast(player + Vector3.UnitY * eyes, start.position + Vector3.UnitY * eyes, 1, TriggerQuery.Ignore) ? 2 : 1;
    }

    private WayPointMap BuildRoute(string name, int from)
    {
        var map = new SceneObject(name, transform).AddComponent<WayPointMap>();
        foreach (Transform point in ground.FindDeep(name)!.Children) if (from-- <= 0) map.Add(point);
        return map;
    }
}
