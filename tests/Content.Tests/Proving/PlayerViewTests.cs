/*
 * Checks where the third-person camera goes when walls, posts or ceilings take up its room. The
 * camera is a child of the eye, and the tests move or turn only the eye and let frames pass. They
 * read the result mostly from the camera's localPosition: X is the shoulder, with negative values
 * on the left, negative Z is the distance behind, and a length near zero means first person. Many
 * checks run in every frame, because a single bad frame would be seen as a jump.
 */
using System.Numerics;
using Tolerance.Content.Proving;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;

namespace Tolerance.Content.Tests.Proving;

/// <summary>The third-person view among walls, posts and ceilings.</summary>
public sealed class PlayerViewTests : IDisposable
{
    private readonly HeadlessGame game = new();
    private readonly Transform eye, camera;

    public PlayerViewTests()
    {
        eye = new SceneObject("Eye").transform;
        camera = new SceneObject("Camera", eye).transform;
        PlayerView.Add(camera.sceneObject.AddComponent<Camera>()).thirdPerson = true;
    }

    public void Dispose() => game.Dispose();

    private static void AddWall(Vector3 at, Vector3 size) => new SceneObject("Wall") { transform = { position = at } }.AddComponent<BoxCollider>().size = size;

    /// <param name="right">The distance to a wall on that side.</param>
    /// <param name="shoulder">Over which the camera looks: 1 for the right one, and 0 for the first-person view.</param>
    [Theory, InlineData(9, 9, 0.45f, 0), InlineData(9, 9, 1.5f, 1), InlineData(0.4f, 9, 9, -1), InlineData(0.4f, 0.4f, 9, 0)]
    public void It_needs_room_behind_the_player_and_beside_one_shoulder(float right, float left, float behind, int shoulder)
    {
        // Each wall is 2 thick and its centre is 1 beyond the given distance, so its near face is
        // exactly at that distance. With right = 0.4 the centre is at 1.4.
        foreach (Vector3 wall in new Vector3[] { new(right + 1, 0, 0), new(-left - 1, 0, 0), new(0, 0, -behind - 1) }) AddWall(wall, new(2, 20, 2));
        game.Advance(1);
        Assert.Equal(shoulder != 0, camera.localPosition.Length() > 0.01f);
        // Multiplying by the shoulder's sign lets one comparison serve both sides: for -1, an X of
        // -0.5 gives 0.5 and passes.
        if (shoulder != 0) Assert.True(camera.localPosition.X * shoulder > 0.45f, "The body hides what the player aims at");
    }

    [Fact]
    public void It_looks_over_the_left_shoulder_where_a_wall_ends_behind_the_right_one()
    {
        // The wall covers x from 0.2 to 4.2 and starts 0.3 behind the eye, so only the left side
        // has room for a distance of more than 2.
        AddWall(new(2.2f, 0, -1.3f), new(4, 20, 2));
        game.Advance(1);
        Assert.True(camera.localPosition is { X: < -0.45f, Z: < -2 }, $"{camera.localPosition}");
    }

    [Theory, InlineData(0, 0), InlineData(20, 0), InlineData(-20, 0), InlineData(0, 0.45f), InlineData(0, 0.6f)]
    public void It_follows_through_a_doorway_and_past_the_end_of_a_wall(float degrees, float right)
    {
        // With right above 0, a single wall lies to that side and ends at z = 0. Otherwise two
        // walls leave a doorway from -0.45 to 0.45, which is 0.9 wide.
        if (right > 0) AddWall(new(right + 5, 0, -10), new(10, 20, 20));
        else foreach (float x in new[] { -5.45f, 5.45f }) AddWall(new(x, 0, 0), new(10, 20, 0.2f));
        eye.rotation = Angles.ToRotation(0, degrees, 0);
        // The eye moves at 4 m/s. The first metre isn't checked, which gives the camera 0.25 s to
        // move out.
        for (float way = -4; way < 4; way += 4 * Time.FrameLength)
        {
            eye.position = eye.forward * way;
            game.Frame();
            if (way > -3) Assert.True(camera.localPosition.Length() > 0.01f, $"First person at {way:0.0} m");
        }
    }

    [Fact]
    public void It_does_not_go_through_a_window_behind_the_player()
    {
        // These boxes leave an opening from -1 to 1 in x and from 0.9 to 2.1 in height. The eye is
        // in front of it at 1.65, so the way back through it is free.
        AddWall(new(0, 0.45f, 0), new(10, 0.9f, 0.2f));
        AddWall(new(0, 2.5f, 0), new(10, 0.8f, 0.2f));
        foreach (float x in new[] { -3f, 3 }) AddWall(new(x, 1.5f, 0), new(4, 3, 0.2f));
        eye.position = new(-0.5f, 1.65f, 0.8f);
        for (int frame = 0; frame < 60; frame++)
        {
            game.Frame();
            // The wall's inner face is at z = 0.1, so the camera has to stay on the player's side
            // from the first frame on.
            Assert.True(camera.position.Z > 0.1f, $"{camera.position} in frame {frame}");
        }
    }

    [Theory, InlineData(-10), InlineData(0), InlineData(12), InlineData(20), InlineData(45)]
    public void It_stays_outside_when_the_player_jumps_in_a_room(float pitch)
    {
        const float ceiling = 2.58f, highestEye = ceiling - 0.16f;
        foreach (float y in new[] { -0.5f, ceiling + 0.5f }) AddWall(new(0, y, 0), new(20, 1, 20));
        eye.rotation = Angles.ToRotation(pitch, 0, 0);
        Vector3 last = default;
        for (int frame = 0; frame < 180; frame++)
        {
            float time = MathF.Max(frame - 60, 0) * Time.FrameLength;
            // After 60 frames of standing, the eye follows a jump of 6t - 9.81t². It would peak
            // about 0.92 up, at 2.58, but is held at 2.42 under the ceiling, and it lands after
            // about 0.61 s.
            eye.position = new(0, MathF.Min(1.66f + MathF.Max(6 * time - 9.81f * time * time, 0), highestEye), 0);
            game.Frame();
            if (frame > 50) Assert.True(camera.localPosition.Length() > 0.6f, $"First person {time:0.00} s after the jump");
            // last comes from the frame before, so the camera may move 0.2 per frame at most, even
            // when the head hits the ceiling.
            if (frame > 60) Assert.InRange(Vector3.Distance(camera.position, last), 0, 0.2f);
            last = camera.position;
        }
    }

    [Theory, InlineData(0.35f), InlineData(0.5f), InlineData(0.8f)]
    public void It_never_gets_behind_a_thin_wall(float away)
    {
        // The wall is 0.05 thick, so half of that is added to bring its near face to the given
        // distance.
        AddWall(new(away + 0.025f, 0, 0), new(0.05f, 20, 20));
        for (float degrees = 0; degrees < 360; degrees++)
        {
            eye.rotation = Angles.ToRotation(0, degrees, 0);
            game.Frame();
            Assert.True(camera.position.X < away, $"Behind the wall at {degrees}°");
        }
    }

    [Theory, InlineData(0.5f), InlineData(1), InlineData(1.6f)]
    public void A_post_behind_the_player_passes_by_and_does_not_stay_before_the_crosshair(float distance)
    {
        // The post covers x from 0.51 to 0.65, where the camera over the right shoulder has its
        // line of sight.
        AddWall(new(0.58f, 0, -distance), new(0.14f, 20, 0.14f));
        for (float degrees = 60; degrees <= 420; degrees += 2)
        {
            eye.rotation = Angles.ToRotation(0, degrees, 0);
            game.Frame();
            // The first 45 frames, from 60° to 150°, are left for the camera to settle.
            if (degrees > 150) Assert.True(camera.localPosition.Z < -1, $"{-camera.localPosition.Z:0.0} m behind at {degrees}°");
        }
        eye.rotation = Quaternion.Identity;
        game.Advance(2);
        // With the player at rest and the post behind the right shoulder, the camera has to end up
        // on the left one.
        Assert.True(camera.localPosition is { X: < -0.45f, Z: < -1 }, $"{camera.localPosition}");
    }

    [Theory, InlineData(0.6f), InlineData(0.9f), InlineData(1.5f), InlineData(1, true)]
    public void It_stays_outside_while_the_player_passes_a_tree_or_a_pole_with_a_crossbar(float distance, bool isPole = false)
    {
        if (isPole) new SceneObject("Pole") { transform = { position = new(0, -2, -distance) } }.AddComponent<MeshCollider>().mesh = FarmProps.Pole().Collision;
        else AddWall(new(0, 0, -distance), new(0.5f, 20, 0.5f));
        // The eye walks sideways at 3.2 m/s past an obstacle between it and the camera. From x =
        // -2 on, the camera has to stay more than 2 behind, beyond the obstacle, and not be pulled
        // in front of it.
        for (float way = -4; way < 3; way += 3.2f * Time.FrameLength)
        {
            eye.position = new(way, 0, 0);
            game.Frame();
            if (way > -2) Assert.True(camera.localPosition.Z < -2, $"{-camera.localPosition.Z:0.0} m behind at {way:0.0} m");
        }
    }
}
