using System.Numerics;
using Tolerance.Content.Ranges;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;

namespace Tolerance.Content.Tests.Rooms;

/// <summary>Checks the sight lines of each outdoor level with rays from the player's stands.</summary>
public class OutdoorLevelTests
{
    private const float Standing = 1.62f, Crouching = 0.5f;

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

    [Theory, InlineData(RooftopDuel.Address), InlineData(ValleyDuel.Address)]
    public void Cover_hides_a_crouching_opponent_but_not_a_standing_one(string address)
    {
        using var game = new HeadlessGame();
        Transform level = Enter(address, game);
        int covers = 0;
        for (; level.Find($"Cover {covers + 1}") is { } cover; covers++)
        {
            Transform[] trail = [.. Enumerable.Range(1, 9).Select(i => level.Find($"Trail {i}")).OfType<Transform>()];
            Assert.True(trail.Any(stand => Sees(stand, cover.position + Vector3.UnitY * Standing)), $"Nobody can be hit at {cover.name}");
            Assert.True(trail.Any(stand => !Sees(stand, cover.position + Vector3.UnitY * Crouching)), $"{cover.name} hides nobody");
        }
        Assert.InRange(covers, 6, 20);
    }

    [Theory, InlineData(RooftopDuel.Address, 0, 1), InlineData(ValleyDuel.Address, 1, 4)]
    public void An_opponent_who_sees_the_player_can_be_seen_and_can_walk_on(string address, int map, int minStands)
    {
        using var game = new HeadlessGame();
        Transform level = Enter(address, game);
        Transform[] covers = Spots("Cover"), stands = Spots("Trail");
        Task ready = RangeScene.CreateNavMeshVolume(covers).BuildAsync();
        Assert.True(game.AdvanceUntil(() => ready.IsCompleted));
        List<MeshRenderer> drawn = level.sceneObject.GetComponentsInChildren<MeshRenderer>().FindAll(static renderer => !renderer.name.Contains("Mist"));
        List<string> faults = [];
        var path = new NavMeshPath();
        foreach (Transform cover in covers)
        {
            Vector3 head = cover.position + Vector3.UnitY * Standing;
            Transform[] inSight = [.. stands.Where(stand => Sees(stand, head))];
            if (inSight.Length < minStands) faults.Add($"{cover.name} is seen from {inSight.Length} stands");
            foreach (Transform stand in inSight)
                if (drawn.Find(renderer => Crosses(renderer, stand.position + Vector3.UnitY * Standing, head)) is { } screen)
                    faults.Add($"{screen.name} hides {cover.name} from {stand.name}");
            // The opponent chooses among the four nearest.
            if (!covers.OrderBy(other => Vector3.Distance(other.position, cover.position)).Skip(1).Take(4).Any(other => Leads(cover, other)))
                faults.Add($"No path leads away from {cover.name}");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        float[] distances = [.. covers.SelectMany(cover => stands.Select(stand => Vector3.Distance(cover.position, stand.position)))];
        Assert.Equal($"{distances.Min():0} to {distances.Max():0} m", GameTables.Shipped.Duels.PvpRangeData[map].MapRange);

        Transform[] Spots(string kind) => [.. Enumerable.Range(1, 20).Select(i => level.Find($"{kind} {i}")).OfType<Transform>()];
        bool Leads(Transform from, Transform to)
        {
            NavMeshVolume.FindPath(from.position, to.position, path);
            return path.status == PathStatus.Complete;
        }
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
