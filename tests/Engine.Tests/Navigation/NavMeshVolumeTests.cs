using System.Numerics;
using Tolerance.Engine.Navigation;

namespace Tolerance.Engine.Tests.Navigation;

public class NavMeshVolumeTests
{
    [Theory]
    [InlineData(3, 0.5f, 3, 3, 0, 3)] // above open floor
    [InlineData(0, 0.5f, 0.9f, 0, 0, 1.4f)] // inside a wide block that can't be stood on
    [InlineData(-4, 1.2f, -4, -4, 1, -4)] // on a platform, rather than below it
    [InlineData(9, 0, 0, 5, 0, 0)] // beyond the edge
    public void The_nearest_point_is_on_a_floor_with_clearance(float x, float y, float z, float wantedX, float wantedY, float wantedZ)
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10));
        PhysicsScene.Box(new(0, 2, 0), new(2, 4, 2));
        PhysicsScene.Box(new(-4, 0.5f, -4), new(2, 1, 2));
        PhysicsScene.Box(new(3, 0.5f, 3), Vector3.One).AddComponent<Rigidbody>(); // it can be pushed aside
        new SceneObject("Area").AddComponent<NavMeshVolume>().size = new(10, 6, 10);
        Assert.True(NavMeshVolume.FindNearest(new(x, y, z), 5, out Vector3 position));
        Assert.Equal(new(wantedX, wantedY, wantedZ), position, (a, b) => Vector3.Distance(a, b) < 0.3f);
        Assert.False(NavMeshVolume.FindNearest(new(0, 9, 0), 2, out _));
    }

    [Fact]
    public void The_build_that_started_last_wins()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10));
        var block = PhysicsScene.Box(new(0, 2, 0), new(2, 4, 2));
        var area = new SceneObject("Area").AddComponent<NavMeshVolume>();
        area.size = new(10, 6, 10);
        Task before = area.BuildAsync();
        block.SetActive(false);
        area.Rebuild();
        Assert.True(NavMeshVolume.FindNearest(new(0, 0, 0), 0.3f, out _));
        Assert.True(game.AdvanceUntil(() => before.IsCompleted));
        Assert.True(NavMeshVolume.FindNearest(new(0, 0, 0), 0.3f, out _));
    }

    [Fact]
    public void An_agent_leaves_no_hole_where_it_stands()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10));
        var agent = new SceneObject("Agent").AddComponent<NavMeshAgent>();
        PhysicsScene.Box(new(0, 1, 0), new(0.5f, 1.8f, 0.5f)).transform.SetParent(agent.transform);
        new SceneObject("Area").AddComponent<NavMeshVolume>().size = new(10, 6, 10);
        Assert.True(NavMeshVolume.FindNearest(default, 0.2f, out _));
    }
}
