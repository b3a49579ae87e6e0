using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Effects;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using VantorFPSRuntime.SystemModules;

namespace Tolerance.Content.Tests.Proving;

public class BodyTests
{
    [Theory, InlineData(0, 0), InlineData(18, 0), InlineData(-22, 0), InlineData(0, 2), InlineData(12, 2), InlineData(-12, 3.8f)]
    public void Soles_find_the_slope_and_never_sink_into_it(float slope, float speed)
    {
        using var game = new HeadlessGame(60);
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.center, floor.size, floor.transform.rotation) = (new(0, -0.5f, 0), new(60, 1, 60), Angles.ToRotation(slope, 0, 0));
        Person person = MakeWalker();
        var animator = person.GetComponent<Animator>()!;
        animator.SetFloat(Locomotion.Speed, speed);
        game.Advance(0.5f);
        float highest = 0;
        for (int i = 0; i < 90; i++)
        {
            game.Frame();
            float left = Above(Bone.LeftFoot), right = Above(Bone.RightFoot);
            Assert.InRange(MathF.Min(left, right), -0.035f, speed > 3 ? 0.2f : 0.04f); // a runner is airborne between steps
            highest = MathF.Max(highest, MathF.Max(left, right));
        }
        Assert.InRange(highest, speed == 0 ? -0.02f : 0.06f, speed == 0 ? 0.02f : 0.6f);

        // A crate carried at the belt is no ground.
        var crate = new SceneObject("Crate") { transform = { position = new(0, 0.85f, 0.2f) } }.AddComponent<BoxCollider>();
        crate.size = new(1.2f, 0.2f, 1.2f);
        game.Advance(0.2f);
        Assert.True(MathF.Max(person[Bone.LeftFoot].position.Y, person[Bone.RightFoot].position.Y) < 0.8f);

        // Nobody sinks into the drum on whose edge they stand.
        SceneObject.Destroy(crate.sceneObject);
        floor.transform.position = new(0, -0.9f, 0);
        game.Advance(0.2f);
        Assert.True(person[Bone.Hips].position.Y > 0.8f);

        // The foot rolls, so take the lower of heel and ball.
        float Above(Bone foot) => MathF.Min(Clear(person[foot].TransformPoint(new(0, -Skeleton.Ankle.Y, -0.04f))),
            Clear(person[foot + 1].position - new Vector3(0, Skeleton.Ball.Y, 0)));
        static float Clear(Vector3 sole)
        {
            Assert.True(Physics.Raycast(sole + Vector3.UnitY, -Vector3.UnitY, 4, out RaycastHit hit));
            return sole.Y - hit.point.Y;
        }
    }

    [Fact]
    public void A_foot_steps_off_an_edge_without_jumping()
    {
        using var game = new HeadlessGame(60);
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.center, floor.size) = (new(0, -0.5f, 0), new(60, 1, 60));
        var kerb = new SceneObject("Kerb") { transform = { position = new(-5.02f, 0.1f, 0) } }.AddComponent<BoxCollider>();
        kerb.size = new(10, 0.2f, 10);
        Person person = MakeWalker();
        game.Advance(0.5f);
        float height = person[Bone.LeftFoot].position.Y, fastest = 0;
        Assert.Equal(0.2f, height - person[Bone.RightFoot].position.Y, 0.02f);
        SceneObject.Destroy(kerb.sceneObject);
        for (int i = 0; i < 30; i++)
        {
            game.Frame();
            fastest = MathF.Max(fastest, height - person[Bone.LeftFoot].position.Y);
            height = person[Bone.LeftFoot].position.Y;
        }
        Assert.InRange(fastest, 0, 0.07f);
        Assert.Equal(0, height - person[Bone.RightFoot].position.Y, 0.02f);
    }

    private static Person MakeWalker()
    {
        var hidden = new SceneObject("Hidden");
        hidden.SetActive(false);
        Person person = Person.MakeBones(new SceneObject("Person", hidden.transform));
        BodyRig.Add(person);
        person.sceneObject.AddComponent<FootIK>().offset = Skeleton.Ankle.Y;
        hidden.SetActive(true);
        return person;
    }

    [Theory, InlineData(0, 1.8f), InlineData(45, -1.8f), InlineData(90, 1.8f)]
    public void The_dead_stay_on_a_slope_and_not_on_their_knees(float turn, float speed)
    {
        using var game = new HeadlessGame(60);
        var hill = new SceneObject("Hill").AddComponent<BoxCollider>();
        (hill.center, hill.size, hill.transform.rotation) = (new(0, -0.5f, 0), new(60, 1, 60), Angles.ToRotation(27, 0, 0));
        hill.sharedMaterial = ImpactMarks.Dirt;
        Person person = Person.MakeBones(new SceneObject("Person"));
        person.transform.rotation = Angles.ToRotation(0, turn, 0);
        Ragdoll limbs = BodyRig.AddRagdoll(person, zones: false);
        limbs.layer = 9;
        game.Frame();
        limbs.Fall(person.transform.forward * speed);
        game.Advance(6);
        limbs.ApplyPose();
        Vector3 hips = person[Bone.Hips].position;
        Assert.InRange(hips.Length(), 0, 6);
        Assert.InRange(Vector3.Dot(hips, hill.transform.up), 0, 0.3f);
    }

    /// <param name="right">The distance to a wall on that side.</param>
    /// <param name="shoulder">Over which the camera looks: 1 for the right one, and 0 for the first-person view.</param>
    [Theory, InlineData(9, 9, 0.45f, 0), InlineData(9, 9, 1.5f, 1), InlineData(0.4f, 9, 9, -1), InlineData(0.4f, 0.4f, 9, 0)]
    public void The_view_from_outside_needs_room_behind_the_player_and_beside_one_shoulder(float right, float left, float behind, int shoulder)
    {
        using var game = new HeadlessGame(60);
        foreach (Vector3 wall in new Vector3[] { new(right + 1, 0, 0), new(-left - 1, 0, 0), new(0, 0, -behind - 1) })
            new SceneObject("Wall") { transform = { position = wall } }.AddComponent<BoxCollider>().size = new(2, 20, 2);
        var camera = new SceneObject("Camera", new SceneObject("Eye").transform).AddComponent<Camera>();
        PlayerView.Add(camera).thirdPerson = true;
        game.Advance(1);
        Assert.Equal(shoulder != 0, camera.transform.localPosition.Length() > 0.01f);
        if (shoulder != 0) Assert.True(camera.transform.localPosition.X * shoulder > 0.45f, "The body hides what the player aims at");
    }

    [Theory, InlineData(0, 0), InlineData(20, 0), InlineData(-20, 0), InlineData(0, 0.45f), InlineData(0, 0.6f)]
    public void The_view_from_outside_follows_through_a_doorway_and_past_the_end_of_a_wall(float degrees, float right)
    {
        using var game = new HeadlessGame(60);
        if (right > 0) AddWall(new(right + 5, 0, -10), new(10, 20, 20));
        else foreach (float x in new[] { -5.45f, 5.45f }) AddWall(new(x, 0, 0), new(10, 20, 0.2f));
        Transform eye = new SceneObject("Eye").transform;
        eye.rotation = Angles.ToRotation(0, degrees, 0);
        var camera = new SceneObject("Camera", eye).AddComponent<Camera>();
        PlayerView.Add(camera).thirdPerson = true;
        for (float way = -4; way < 4; way += 4 * Time.FrameLength)
        {
            eye.position = eye.forward * way;
            game.Frame();
            if (way > -3) Assert.True(camera.transform.localPosition.Length() > 0.01f, $"First person at {way:0.0} m");
        }

        static void AddWall(Vector3 at, Vector3 size) => new SceneObject("Wall") { transform = { position = at } }.AddComponent<BoxCollider>().size = size;
    }

    [Fact]
    public void The_view_from_outside_does_not_go_through_a_window_behind_the_player()
    {
        using var game = new HeadlessGame(60);
        foreach ((Vector3 at, Vector3 size) in new[]
            {
                (new Vector3(0, 0.45f, 0), new Vector3(10, 0.9f, 0.2f)), (new(0, 2.5f, 0), new(10, 0.8f, 0.2f)), (new(-3, 1.5f, 0), new(4, 3, 0.2f)), (new(3, 1.5f, 0), new(4, 3, 0.2f))
            })
            new SceneObject("Wall") { transform = { position = at } }.AddComponent<BoxCollider>().size = size;
        var eye = new SceneObject("Eye") { transform = { position = new(0, 1.65f, 0.8f) } };
        var camera = new SceneObject("Camera", eye.transform).AddComponent<Camera>();
        PlayerView.Add(camera).thirdPerson = true;
        game.Advance(1);
        Assert.True(camera.transform.position.Z > 0.1f, $"{camera.transform.position}");
    }

    [Theory, InlineData(-10), InlineData(0), InlineData(12), InlineData(20), InlineData(45)]
    public void The_view_from_outside_stays_outside_when_the_player_jumps_in_a_room(float pitch)
    {
        const float ceiling = 2.58f, highestEye = ceiling - 0.16f;
        using var game = new HeadlessGame(60);
        foreach (float y in new[] { -0.5f, ceiling + 0.5f }) new SceneObject("Floor") { transform = { position = new(0, y, 0) } }.AddComponent<BoxCollider>().size = new(20, 1, 20);
        Transform eye = new SceneObject("Eye").transform;
        eye.rotation = Angles.ToRotation(pitch, 0, 0);
        var camera = new SceneObject("Camera", eye).AddComponent<Camera>();
        PlayerView.Add(camera).thirdPerson = true;
        Vector3 last = default;
        for (int frame = 0; frame < 180; frame++)
        {
            float time = MathF.Max(frame - 60, 0) * Time.FrameLength;
            eye.position = new(0, MathF.Min(1.66f + MathF.Max(6 * time - 9.81f * time * time, 0), highestEye), 0);
            game.Frame();
            if (frame > 50) Assert.True(camera.transform.localPosition.Length() > 0.6f, $"First person {time:0.00} s after the jump");
            if (frame > 60) Assert.InRange(Vector3.Distance(camera.transform.position, last), 0, 0.2f);
            last = camera.transform.position;
        }
    }

    [Theory, InlineData(0.35f), InlineData(0.5f), InlineData(0.8f)]
    public void The_view_from_outside_never_gets_behind_a_thin_wall(float away)
    {
        using var game = new HeadlessGame(60);
        new SceneObject("Wall") { transform = { position = new(away + 0.025f, 0, 0) } }.AddComponent<BoxCollider>().size = new(0.05f, 20, 20);
        Transform eye = new SceneObject("Eye").transform;
        var camera = new SceneObject("Camera", eye).AddComponent<Camera>();
        PlayerView.Add(camera).thirdPerson = true;
        for (float degrees = 0; degrees < 360; degrees++)
        {
            eye.rotation = Angles.ToRotation(0, degrees, 0);
            game.Frame();
            Assert.True(camera.transform.position.X < away, $"Behind the wall at {degrees}°");
        }
    }

    [Theory, InlineData(0.5f), InlineData(1), InlineData(1.6f)]
    public void A_post_behind_the_player_passes_by_and_does_not_stay_before_the_crosshair(float distance)
    {
        using var game = new HeadlessGame(60);
        new SceneObject("Post") { transform = { position = new(0.58f, 0, -distance) } }.AddComponent<BoxCollider>().size = new(0.14f, 20, 0.14f);
        Transform eye = new SceneObject("Eye").transform;
        var camera = new SceneObject("Camera", eye).AddComponent<Camera>();
        PlayerView.Add(camera).thirdPerson = true;
        for (float degrees = 60; degrees <= 420; degrees += 2)
        {
            eye.rotation = Angles.ToRotation(0, degrees, 0);
            game.Frame();
            if (degrees > 150) Assert.True(camera.transform.localPosition.Z < -1, $"{-camera.transform.localPosition.Z:0.0} m behind at {degrees}°");
        }
        eye.rotation = Quaternion.Identity;
        game.Advance(2);
        Assert.True(camera.transform.localPosition is { X: < -0.45f, Z: < -1 }, $"{camera.transform.localPosition}");
    }
}
