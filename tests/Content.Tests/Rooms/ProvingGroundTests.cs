using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Content.Rooms.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;

namespace Tolerance.Content.Tests.Rooms;

public class ProvingGroundTests
{
    [Fact]
    public void Every_marker_is_on_the_nav_mesh_and_reachable()
    {
        using var game = new HeadlessGame();
        Transform level = Enter(game);
        Vector3 start = level.Find("Player Start")!.position;
        var path = new NavMeshPath();
        var problems = new List<string>();
        foreach (string group in new[] { "Cover", "Agent Starts", "Respawns", "Pick-up Spots", "Patrols" })
            foreach (Transform spot in level.Find(group)!.sceneObject.GetComponentsInChildren<Transform>().FindAll(static spot => spot.childCount == 0))
                if (!NavMeshVolume.FindNearest(spot.position, 0.3f, out _))
                    problems.Add($"{spot.parent!.name}/{spot.name} at {spot.position} is off the nav mesh");
                else if (NavMeshVolume.FindPath(start, spot.position, path) != PathStatus.Complete)
                    problems.Add($"No path leads to {spot.parent!.name}/{spot.name} at {spot.position}");
        foreach ((string structure, Vector3 floor) in new[]
            { ("Tall House", new Vector3(4, 3.06f, 3)), ("Tall House", new(4, 5.88f, 3)), ("Tower Ladder", new(0, 4.12f, 0)) })
            if (NavMeshVolume.FindPath(start, level.Find(structure)!.TransformPoint(floor), path, maxDistance: 0.5f) != PathStatus.Complete)
                problems.Add($"No path leads to the floor at {floor} of {structure}");
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    [Fact]
    public void A_closed_door_fills_its_doorway()
    {
        using var game = new HeadlessGame();
        OutdoorContent.Register();
        SceneObject level = SharedGround.Instantiate();
        List<Transform> doors = level.GetComponentsInChildren<Transform>().FindAll(static thing => thing.name == "Door");
        foreach (Transform door in doors) door.localRotation = Quaternion.Identity;
        foreach (Transform door in doors) door.GetComponent<BoxCollider>()!.enabled = false;
        game.Advance(0.1f);
        Assert.NotEmpty(doors);
        // There is a wall on both sides of the leaf, and none behind it.
        foreach (Transform door in doors)
            foreach ((float x, bool isWall) in new[] { (-0.12f, true), (0.08f, false), (0.88f, false), (1.08f, true) })
            {
                Vector3 before = door.TransformPoint(new(x, 1.2f, -0.4f)), behind = door.TransformPoint(new(x, 1.2f, 0.4f));
                Assert.True(isWall == Physics.Linecast(before, behind, 1, TriggerQuery.Ignore), $"{door.parent!.name}, door at {door.localPosition}: {x}");
            }
    }

    [Fact]
    public void Shots_at_the_stairs_stop_where_one_sees_wood()
    {
        using var game = new HeadlessGame();
        var stairs = new StructureBuilder("Stairs");
        stairs.Stairs(OutdoorMaterials.NewWood, OutdoorMaterials.NewWood, ImpactMarks.Wood, 0, 0, 0, 100, 300, 450, 17);
        Transform solid = stairs.AddTo(new LevelBuilder("Level", new Daylight { Look = null!, SkyLight = default }), 0, 0, 0, 0);
        Transform seen = new SceneObject("Seen").transform;
        seen.position = new(5, 0, 0);
        seen.sceneObject.AddComponent<MeshCollider>().mesh = new(Mesh.FromRoom(stairs.Visual));
        game.Advance(0.1f);
        for (float z = 0.8f; z < 4.4f; z += 0.1f) Assert.Equal(Underside(solid, z), Underside(seen, z), 0.02f);

        static float Underside(Transform of, float z) =>
            Physics.Raycast(of.TransformPoint(new(0.5f, 0.1f, z)), Vector3.UnitY, 5, out RaycastHit hit) ? hit.distance : 0;
    }

    [Theory, InlineData(0), InlineData(30), InlineData(60)]
    public void Shots_at_a_silhouette_stop_at_its_sheet(float turn)
    {
        using var game = new HeadlessGame();
        var target = new StructureBuilder("Target");
        Houses.Silhouette(target, 0, 0, 0, turn);
        Transform solid = target.AddTo(new LevelBuilder("Level", new Daylight { Look = null!, SkyLight = default }), 0, 0, 0, 0);
        Transform seen = new SceneObject("Seen").transform;
        seen.position = new(5, 0, 0);
        seen.sceneObject.AddComponent<MeshCollider>().mesh = new(Mesh.FromRoom(target.Visual));
        game.Advance(0.1f);
        var facing = Angles.ToRotation(0, turn, 0);
        foreach ((float x, float y) in new[] { (0, 1.4f), (-0.2f, 1), (0.2f, 1), (-0.2f, 0.5f), (0.15f, 1.4f), (-0.15f, 1.4f), (0, 0.3f) })
            Assert.Equal(Depth(seen, x, y), Depth(solid, x, y), 0.015f);

        float Depth(Transform of, float x, float y) => Physics.Raycast(of.TransformPoint(Vector3.Transform(new(x, y, -1), facing)),
            Vector3.Transform(Vector3.UnitZ, facing), 1.1f, out RaycastHit hit) ? hit.distance : 0;
    }

    [Fact]
    public void Shots_at_a_tree_stop_at_its_bark()
    {
        const int Seen = 9;
        using var game = new HeadlessGame();
        Transform level = Enter(game);
        foreach (MeshRenderer plants in level.sceneObject.GetComponentsInChildren<MeshRenderer>().FindAll(static thing => thing.mesh?.name == "Plants"))
            new SceneObject("Seen") { layer = Seen }.AddComponent<MeshCollider>().mesh = new(plants.mesh!);
        game.Advance(0.1f);
        foreach (float x in new[] { -4.9f, -4.75f, -4.6f, -4.45f, -4.3f })
            foreach (float y in new[] { 1, 1.6f, 2.2f }) Assert.Equal(Depth(Seen, x, y), Depth(0, x, y), 0.03f);

        static float Depth(int layer, float x, float y) =>
            Physics.Raycast(new(x, y, -18.4f), Vector3.UnitZ, 2, out RaycastHit hit, 1 << layer, TriggerQuery.Ignore) ? hit.distance : 0;
    }

    [Fact]
    public void Shots_pass_over_the_ruins_broken_edge_and_stop_at_its_bricks()
    {
        using var game = new HeadlessGame();
        Transform ruin = Enter(game).Find("Ruin")!;
        foreach ((float x, float y, bool stopped) in new[] { (0.44f, 2.1f, false), (0.3f, 2.05f, true), (0.88f, 1.6f, false), (0.7f, 1.5f, true) })
            Assert.Equal((x, y, stopped), (x, y, Physics.Linecast(ruin.TransformPoint(new(x, y, -0.3f)), ruin.TransformPoint(new(x, y, 0.4f)), 1,
                TriggerQuery.Ignore)));
    }

    [Fact]
    public void Nobody_walks_through_a_post()
    {
        using var game = new HeadlessGame();
        Transform level = Enter(game);
        foreach ((string structure, Vector3 post) in new[] { ("Workshop Hut", new Vector3(2.14f, 1, 0.08f)), ("Tall House", new(4.07f, 1, -1.24f)) })
        {
            Vector3 before = new(0, 0, 0.5f);
            Transform stand = level.Find(structure)!;
            Assert.True(Physics.Linecast(stand.TransformPoint(post - before), stand.TransformPoint(post + before), 1, TriggerQuery.Ignore), structure);
        }
    }

    [Fact]
    public void The_hill_can_be_seen_from_the_roof_of_the_tall_house()
    {
        Vector3 hilltop = new(13, ProvingGround.Height(13, 23.5f) + 1.5f, 23.5f);
        foreach (float x in new[] { -14.4f, -11, -7.6f })
            foreach (float z in new[] { 3.6f, 9.4f }) Assert.False(ProvingGround.IsBehindLeaves(new(x, 7.5f, z), hilltop), $"Leaves are in the way at {x}, {z}");
    }

    [Fact]
    public void Nowhere_inside_the_fence_is_ground_culled()
    {
        using var game = new HeadlessGame();
        OutdoorContent.Register();
        Transform level = SharedGround.Instantiate().transform;
        Vector3[] eyes =
            [.. Enumerable.Range(1, 20).Select(i => level.Find($"Trail {i}")).OfType<Transform>().Select(static spot => spot.position + 2 * Vector3.UnitY)];
        var holes = new List<Vector3>();
        for (float x = -ProvingGround.Edge; x < ProvingGround.Edge; x += 0.75f)
            for (float z = -ProvingGround.Edge; z < ProvingGround.Edge; z += 0.75f)
                foreach (float half in new[] { 0.75f, -0.75f }) // a cell's two triangles
                {
                    Vector3 here = Ground(x, z), up = Vector3.Cross(Ground(x, z + half) - here, Ground(x + half, z) - here);
                    if (!Array.Exists(eyes, eye => Vector3.Dot(up, eye - here) > 0)) holes.Add(here);
                }
        Assert.Empty(holes);

        static Vector3 Ground(float x, float z) => new(x, ProvingGround.Height(x, z), z);
    }

    private static Transform Enter(HeadlessGame game)
    {
        OutdoorContent.Register();
        Transform level = SharedGround.Instantiate().transform;
        game.Advance(0.1f);
        return level;
    }
}
