using System.Numerics;
using Tolerance.Content.Ranges;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;

namespace Tolerance.Content.Tests.Rooms;

/// <summary>Checks the sight lines of each outdoor level with rays from the player's stands.</summary>
public class OutdoorLevelTests
{
    private const float Standing = 1.62f, Chest = 1.2f;

    [Theory, InlineData(MelonFarm.Address), InlineData(TrialsCourse.Address), InlineData(QuarryGallery.Address)]
    public void Every_target_can_be_hit_from_where_it_is_meant_to_be_shot_at(string address)
    {
        using var game = new HeadlessGame();
        Transform level = Enter(address, game);
        List<Transform> targets = level.sceneObject.GetComponentsInChildren<Transform>().FindAll(static spot => spot.name.StartsWith("Target"));
        Assert.NotEmpty(targets);
        foreach (Transform target in targets)
        {
            string bay = target.parent!.name;
            Transform stand = level.Find(bay.StartsWith("Bay") ? "Trail" + bay[3..] : "Trail 1")!;
            Vector3 middle = target.position + Vector3.UnitY * (address == MelonFarm.Address ? 0.12f : 0); // a melon stands on its spot
            Assert.True(Sees(stand, middle), $"{target.name} of {bay} is hidden");
        }
    }

    [Theory, InlineData(RooftopDuel.Address, 0), InlineData(ValleyDuel.Address, 1)]
    public void A_duel_opponent_walks_in_plain_view(string address, int map)
    {
        const float maxDistance = 30;
        using var game = new HeadlessGame();
        Transform level = Enter(address, game);
        Transform[] waypoints = Spots("Waypoint"), stands = Spots("Trail");
        Task ready = RangeScene.CreateNavMeshVolume(waypoints).BuildAsync();
        Assert.True(game.AdvanceUntil(() => ready.IsCompleted));
        List<MeshRenderer> drawn = level.sceneObject.GetComponentsInChildren<MeshRenderer>().FindAll(static renderer => !renderer.name.Contains("Mist"));
        List<string> faults = [];
        var path = new NavMeshPath();
        for (int i = 0; i < waypoints.Length; i++)
        {
            Vector3 head = waypoints[i].position + Vector3.UnitY * Standing, chest = waypoints[i].position + Vector3.UnitY * Chest;
            foreach (Transform stand in stands)
            {
                if (!Sees(stand, head) || !Sees(stand, chest)) faults.Add($"{waypoints[i].name} is hidden from {stand.name}");
                if (drawn.Find(renderer => Crosses(renderer, stand.position + Vector3.UnitY * Standing, chest)) is { } screen)
                    faults.Add($"{screen.name} hides {waypoints[i].name} from {stand.name}");
            }
            if (i > 0) NavMeshVolume.FindPath(waypoints[i - 1].position, waypoints[i].position, path);
            if (i > 0 && path.status != PathStatus.Complete) faults.Add($"No path leads to {waypoints[i].name}");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        float[] distances = [.. waypoints.SelectMany(waypoint => stands.Select(stand => Vector3.Distance(waypoint.position, stand.position)))];
        Assert.InRange(distances.Max(), 0, maxDistance); // farther away a person is a few pixels high
        Assert.Equal($"{distances.Min():0} to {distances.Max():0} m", GameTables.Shipped.Duels.PvpRangeData[map].MapRange);

        Transform[] Spots(string kind) => [.. Enumerable.Range(1, 20).Select(i => level.Find($"{kind} {i}")).OfType<Transform>()];
    }

    /// <summary>Whether a line of sight meets what is drawn, which includes foliage without a collider.</summary>
    private static bool Crosses(MeshRenderer renderer, Vector3 from, Vector3 to)
    {
        if (renderer.mesh is not { } mesh) return false;
        (from, to) = (renderer.transform.InverseTransformPoint(from), renderer.transform.InverseTransformPoint(to));
        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            Vector3 a = Corner(i), ab = Corner(i + 1) - a, ac = Corner(i + 2) - a, p = Vector3.Cross(to - from, ac), q = Vector3.Cross(from - a, ab);
            float volume = Vector3.Dot(ab, p), u = Vector3.Dot(from - a, p) / volume, v = Vector3.Dot(to - from, q) / volume;
            if (u >= 0 && v >= 0 && u + v <= 1 && Vector3.Dot(ac, q) / volume is > 0 and < 1) return true;
        }
        return false;

        Vector3 Corner(int index) => mesh.Vertices[mesh.Indices[index]].Position;
    }

    private static Transform Enter(string address, HeadlessGame game)
    {
        OutdoorContent.Register();
        Transform level = Assets.Instantiate(address).transform;
        game.Advance(0.1f);
        return level;
    }

    private static bool Sees(Transform stand, Vector3 point)
    {
        Vector3 eye = stand.position + Vector3.UnitY * Standing;
        float distance = Vector3.Distance(eye, point);
        return !Physics.Raycast(eye, (point - eye) / distance, distance - 0.3f, out _);
    }
}
