using System.Numerics;

namespace Tolerance.Engine.Tests;

public class PhysicsTests
{
    [Fact]
    public void Both_colliders_get_one_enter_and_one_exit_event()
    {
        using var game = new HeadlessGame();
        var floor = PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10), "Floor").AddComponent<ContactRecorder>();
        Rigidbody ball = PhysicsScene.Ball(new(0, 2, 0));
        var witness = ball.sceneObject.AddComponent<ContactRecorder>();
        game.Advance(4);
        Assert.Equal(["hit Ball"], floor.Notes);
        Assert.Equal(["hit Floor"], witness.Notes);
        Collision hit = witness.Hits[0];
        Assert.Equal(1, hit.contact.normal.Y, 0.001f);
        Assert.Equal(0, hit.contact.point.Y, 0.15f);
        Assert.Equal(5.4f, hit.relativeVelocity.Y, 0.4f); // 1.5 m of falling
        Assert.Equal(0.5f, ball.transform.position.Y, 0.02f);
        ball.AddForce(Vector3.UnitY * 5, ForceMode.VelocityChange);
        game.Advance(0.3f);
        Assert.Equal(["hit Ball", "left Ball"], floor.Notes);
    }

    [Fact]
    public void Handlers_may_change_and_destroy_what_touched()
    {
        using var game = new HeadlessGame();
        var floor = PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10), "Floor").AddComponent<ContactRecorder>();
        Rigidbody stuck = PhysicsScene.Ball(new(-2, 2, 0)), ghost = PhysicsScene.Ball(new(0, 2, 0)), gone = PhysicsScene.Ball(new(2, 2, 0));
        stuck.sceneObject.AddComponent<ContactRecorder>().Then = _ => stuck.isKinematic = true;
        ghost.sceneObject.AddComponent<ContactRecorder>().Then = hit => hit.contact.thisCollider.isTrigger = true;
        gone.sceneObject.AddComponent<ContactRecorder>().Then = _ => gone.sceneObject.SetActive(false);
        game.Advance(2);
        Assert.Equal(3, floor.Hits.Count);
        Assert.Equal(0.5f, stuck.transform.position.Y, 0.1f);
        Assert.True(ghost.transform.position.Y < -5);
        gone.transform.position = new(2, 2, 0);
        gone.sceneObject.SetActive(true);
        game.Advance(2);
        Assert.Equal(4, floor.Hits.Count);
    }

    [Fact]
    public void Triggers_report_enter_stay_and_exit_and_block_nothing()
    {
        using var game = new HeadlessGame();
        SceneObject zone = PhysicsScene.Box(Vector3.Zero, Vector3.One * 2, "Zone");
        zone.GetComponent<BoxCollider>()!.isTrigger = true;
        var watch = zone.AddComponent<ContactRecorder>();
        Rigidbody visitor = PhysicsScene.Ball(new(0, 0, -5), name: "Visitor");
        visitor.isKinematic = true; // moved by the game
        for (int frame = 0; frame < 120; frame++)
        {
            visitor.transform.position += Vector3.UnitZ * 0.1f;
            game.Frame();
        }
        Assert.Equal(["in Visitor", "out Visitor"], watch.Notes);
        Assert.InRange(watch.Stays, 20, 30); // 3 m at 6 m/s, in steps of 0.02 s
    }

    [Fact]
    public void Layers_and_ignored_pairs_pass_through_each_other()
    {
        using var game = new HeadlessGame();
        SceneObject floor = PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10));
        Rigidbody plain = PhysicsScene.Ball(new(-2, 1, 0)), layered = PhysicsScene.Ball(new(0, 1, 0)), stranger = PhysicsScene.Ball(new(2, 1, 0));
        layered.sceneObject.layer = 9;
        Physics.IgnoreLayerCollision(9, 0);
        Physics.IgnoreCollision(stranger.GetComponent<Collider>()!, floor.GetComponent<Collider>()!);
        game.Advance(2);
        Assert.Equal(0.5f, plain.transform.position.Y, 0.02f);
        Assert.True(layered.transform.position.Y < -2);
        Assert.True(stranger.transform.position.Y < -2);
    }

    [Fact]
    public void Casts_skip_what_they_start_in_and_follow_moved_objects_at_once()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Ball(Vector3.Zero, 1, "Around").isKinematic = true;
        SceneObject near = PhysicsScene.Box(new(0, 0, 5), Vector3.One, "Near"), far = PhysicsScene.Box(new(0, 0, 9), Vector3.One, "Far");
        far.layer = 3;
        Assert.True(Physics.Raycast(Vector3.Zero, Vector3.UnitZ, 100, out RaycastHit hit));
        Assert.Equal(("Near", 4.5f, -Vector3.UnitZ), (hit.transform.name, hit.distance, hit.normal));
        Assert.True(Physics.SphereCast(Vector3.Zero, 0.25f, Vector3.UnitZ, 100, out hit));
        Assert.Equal(4.25f, hit.distance, 0.01f);
        Assert.Equal(-1, hit.normal.Z, 0.01f);
        Assert.False(Physics.Raycast(Vector3.Zero, Vector3.UnitZ, 4, out _));
        Assert.True(Physics.Raycast(Vector3.Zero, Vector3.UnitZ, 100, out hit, 1 << 3));
        Assert.Equal("Far", hit.transform.name);

        var hits = new RaycastHit[8];
        Assert.Equal(2, Physics.RaycastAll(Vector3.Zero, Vector3.UnitZ, 100, hits));
        Assert.Equal(["Near", "Far"], hits.Take(2).Select(h => h.transform.name));
        Assert.Equal(1, Physics.RaycastAll(new(0, 0, 20), -Vector3.UnitZ, 100, hits = new RaycastHit[1]));
        Assert.Equal("Far", hits[0].transform.name);

        near.GetComponent<BoxCollider>()!.isTrigger = true;
        Assert.False(Physics.Linecast(Vector3.Zero, new(0, 0, 8), Layers.All, TriggerQuery.Ignore));
        far.transform.position = new(0, 0, 3);
        Assert.True(Physics.Raycast(Vector3.Zero, Vector3.UnitZ, 100, out hit));
        Assert.Equal(2.5f, hit.distance, 0.001f);
        Assert.Equal(2, Physics.OverlapSphere(new(0, 0, 2), 1.2f, new Collider[8], policy: TriggerQuery.Ignore));
        Assert.Equal(0, Physics.OverlapSphere(new(0, 0, -20), 22.4f, new Collider[8], 1 << 3));
        Assert.Equal(1, Physics.OverlapSphere(new(0, 0, -20), 22.6f, new Collider[8], 1 << 3));
    }

    [Fact]
    public void A_crate_with_its_pivot_at_the_bottom_stands_and_a_body_gets_its_later_parts()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10), "Floor");
        SceneObject crate = PhysicsScene.Box(new(0, 0.5f, 0), Vector3.One, "Crate");
        crate.GetComponent<BoxCollider>()!.center = new(0, 0.5f, 0);
        crate.AddComponent<Rigidbody>();
        var arm = new SceneObject("Arm", crate.transform);
        arm.transform.localPosition = new(0, 1.25f, 0);
        arm.AddComponent<BoxCollider>().size = Vector3.One * 0.5f;
        game.Advance(3);
        Assert.Equal(0, crate.transform.position.Y, 0.02f);
        Assert.True(Physics.Raycast(new(0, 5, 0), -Vector3.UnitY, 10, out RaycastHit hit));
        Assert.Equal((crate.transform, arm), (hit.transform, hit.collider.sceneObject));
        Assert.Equal(3.5f, hit.distance, 0.03f);
    }

    [Fact]
    public void A_hollow_mesh_holds_what_lies_in_it_and_its_hull_can_fall()
    {
        using var game = new HeadlessGame();
        // A funnel: four slopes towards the middle, clockwise from above.
        var funnel = new CollisionMesh([new(-4, 2, -4), new(4, 2, -4), new(4, 2, 4), new(-4, 2, 4), new(0, 0, 0)], [0, 4, 1, 1, 4, 2, 2, 4, 3, 3, 4, 0]);
        var standing = new SceneObject("Funnel").AddComponent<MeshCollider>();
        standing.mesh = funnel;
        Rigidbody ball = PhysicsScene.Ball(new(2, 4, 1), 0.3f);
        ball.angularDrag = 5;
        game.Advance(8);
        Assert.InRange(Vector3.Distance(ball.transform.position, new(0, 0.3f, 0)), 0, 0.15f);
        Assert.True(Physics.Raycast(new(2, 5, 0), -Vector3.UnitY, 10, out RaycastHit hit));
        Assert.Equal((1f, standing), (MathF.Round(hit.point.Y, 3), hit.collider));
        Assert.True(hit.normal.X < -0.3f && hit.normal.Y > 0.8f);

        var falling = new SceneObject("Hull");
        falling.transform.position = new(20, 5, 0);
        falling.AddComponent<MeshCollider>().mesh = funnel;
        falling.AddComponent<Rigidbody>();
        PhysicsScene.Box(new(20, -0.5f, 0), new(20, 1, 20));
        game.Advance(6);
        Assert.InRange(falling.transform.position.Y, -0.1f, 2.1f);
    }

    [Fact]
    public void Resting_bodies_raise_no_events_and_moved_colliders_push_them()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -0.5f, 0), new(40, 1, 40), "Floor");
        var witnesses = new List<ContactRecorder>();
        for (int i = 0; i < 5; i++)
        {
            SceneObject crate = PhysicsScene.Box(new(0, 0.5f + i * 1.01f, 0), Vector3.One, "Crate" + i);
            crate.AddComponent<Rigidbody>();
            witnesses.Add(crate.AddComponent<ContactRecorder>());
        }
        game.Advance(20);
        Assert.All(witnesses, w => Assert.True(w.Notes.Count <= 2, string.Join(", ", w.Notes)));
        Assert.Equal(4.5f, witnesses[4].transform.position.Y, 0.05f);
        Assert.True(witnesses[0].GetComponent<Rigidbody>()!.IsSleeping());

        SceneObject ram = PhysicsScene.Box(new(-3, 0.5f, 0), Vector3.One, "Ram");
        for (int frame = 0; frame < 120; frame++)
        {
            ram.transform.position += Vector3.UnitX * 0.04f;
            game.Frame();
        }
        Assert.InRange(witnesses[0].transform.position.X, 2.5f, 4);
        ram.transform.localScale = new(1, 8, 1); // grows to hit what flies above it
        Assert.True(Physics.Raycast(new(-9, 4, 0), Vector3.UnitX, 30, out RaycastHit hit));
        Assert.Equal(ram, hit.collider.sceneObject);
    }

    [Fact]
    public void Explosions_push_less_with_distance_and_lift()
    {
        using var game = new HeadlessGame();
        Rigidbody near = PhysicsScene.Ball(new(2, 0, 0)), far = PhysicsScene.Ball(new(-6, 0, 0)), out_ = PhysicsScene.Ball(new(0, 0, 12));
        foreach (Rigidbody body in new[] { near, far, out_ }) body.AddExplosionForce(10, Vector3.Zero, 10, 0.5f, ForceMode.Impulse);
        Assert.True(near.velocity.X > 5 && near.velocity.Y > 0.5f);
        Assert.True(far.velocity.X is < -1 and > -6);
        Assert.Equal(Vector3.Zero, out_.velocity);
    }

    [Theory]
    [InlineData(SurfaceCombine.Average, 0.45f), InlineData(SurfaceCombine.Maximum, 0.9f), InlineData(SurfaceCombine.Minimum, 0f)]
    public void Materials_combine_their_bounciness(SurfaceCombine way, float share)
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10)).GetComponent<Collider>()!.sharedMaterial = new("Dead") { bounceCombine = SurfaceCombine.Average };
        Rigidbody ball = PhysicsScene.Ball(new(0, 5.5f, 0));
        ball.GetComponent<Collider>()!.sharedMaterial = new("Rubber") { bounciness = 0.9f, bounceCombine = way };
        float fastest = 0, highest = 0;
        for (int frame = 0; frame < 120; frame++)
        {
            game.Frame();
            fastest = MathF.Min(fastest, ball.velocity.Y);
            highest = MathF.Max(highest, ball.velocity.Y);
        }
        Assert.Equal(share, highest / -fastest, 0.08f);
    }

    [Theory, InlineData(60, 0), InlineData(144, 0), InlineData(60, 2)]
    public void An_interpolated_body_moves_the_same_distance_each_frame(int framesPerSecond, float turn)
    {
        using var game = new HeadlessGame(framesPerSecond);
        Rigidbody ball = PhysicsScene.Ball(Vector3.Zero);
        (ball.useGravity, ball.interpolate, ball.velocity) = (false, true, new(6, 0, 0));
        game.Advance(0.2f);
        for (int frame = 0; frame < 50; frame++)
        {
            float before = ball.transform.position.X;
            ball.transform.Rotate(new(0, turn, 0));
            game.Frame();
            Assert.Equal(6f / framesPerSecond, ball.transform.position.X - before, 0.001f);
        }
        ball.transform.position = new(0, 5, 0);
        game.Frame();
        Assert.InRange(ball.transform.position.X, 0, 0.13f);
    }

    [Fact]
    public void A_busy_range_makes_no_garbage()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -0.5f, 0), new(100, 1, 100), "Floor");
        for (int i = 0; i < 400; i++) PhysicsScene.Box(new(i % 20 * 3 - 30, 0.5f, i / 20 * 3), Vector3.One);
        for (int i = 0; i < 50; i++) PhysicsScene.Ball(new(i % 20 * 3 - 30, 2 + i * 0.1f, i / 20 * 3), 0.2f);
        SceneObject target = PhysicsScene.Box(new(0, 5, 5), Vector3.One);
        void Play(int frames)
        {
            for (int frame = 0; frame < frames; frame++)
            {
                target.transform.position = new(MathF.Sin(frame * 0.1f), 5, 5);
                Physics.Raycast(new(0, 5, -20), Vector3.UnitZ, 100, out _);
                game.Frame();
            }
        }
        Play(400);
        Assert.Equal(0, Garbage.Of(() => Play(300)));
    }

    [Theory, InlineData(0), InlineData(1), InlineData(2)]
    public void A_body_that_was_switched_off_for_some_steps_falls_on(int steps)
    {
        using var game = new HeadlessGame(framesPerSecond: 50);
        Rigidbody ball = PhysicsScene.Ball(new(0, 5, 0));
        game.Advance(0.1f);
        ball.sceneObject.SetActive(false);
        for (int i = 0; i < steps; i++) game.Frame();
        ball.sceneObject.SetActive(true);
        game.Advance(1);
        Assert.True(ball.transform.position.Y < 1);
    }

    [Fact]
    public void A_push_counts_in_whatever_moment_of_falling_asleep_it_comes()
    {
        for (int frames = 40; frames < 80; frames++)
        {
            using var game = new HeadlessGame(framesPerSecond: 50);
            PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10), "Floor");
            Rigidbody crate = PhysicsScene.Box(new(0, 0.6f, 0), Vector3.One).AddComponent<Rigidbody>();
            for (int i = 0; i < frames; i++) game.Frame();
            crate.AddForce(Vector3.UnitY * 5, ForceMode.VelocityChange);
            game.Advance(0.4f);
            Assert.InRange(crate.transform.position.Y, 1.5f, 2);
            game.Advance(2);
            Assert.Equal(0.5f, crate.transform.position.Y, 0.02f);
        }
    }

    [Theory, InlineData(0.05f, 0.05f, 0.05f), InlineData(0.022f, 0.18f, 0.06f), InlineData(0.01f, 0.045f, 0)]
    public void Small_things_fall_onto_a_surface_and_stay_there(float width, float height, float depth)
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(-10, -0.5f, 0), new(20, 1, 20), "Floor");
        var mesh = new SceneObject("Mesh Floor").AddComponent<MeshCollider>();
        mesh.mesh = new CollisionMesh([new(0, 0, -10), new(20, 0, -10), new(20, 0, 10), new(0, 0, 10)], [0, 2, 1, 0, 3, 2]);
        var fallen = new List<Collider>();
        for (int i = 0; i < 200; i++)
        {
            var thing = new SceneObject("Thing");
            thing.transform.SetPositionAndRotation(new(i % 20 - 9.5f, 0.5f + i % 7 * 0.6f, i / 20 - 4.5f), Angles.ToRotation(i * 37, i * 71, i * 13));
            if (depth > 0) thing.AddComponent<BoxCollider>().size = new(width, height, depth);
            else { var round = thing.AddComponent<CapsuleCollider>(); (round.radius, round.height) = (width / 2, height); }
            var body = thing.AddComponent<Rigidbody>();
            (body.angularVelocity, body.angularDrag) = (new(i % 7 * 3, i % 5 * 3, 3), 1);
            fallen.Add(thing.GetComponent<Collider>()!);
        }
        game.Advance(5);
        string[] off = [.. fallen.Where(thing => thing.bounds.Min.Y is < -0.0035f or > 0.0035f)
            .Select(thing => $"{thing.transform.position} lowest {thing.bounds.Min.Y} {thing.attachedRigidbody!.velocity}")];
        Assert.True(off.Length < 4, string.Join("\n", off));
        Assert.All(fallen, thing => Assert.True(thing.transform.position.Y > 0));
    }

    [Fact]
    public void A_resting_collider_stays_in_a_trigger_until_one_of_them_is_removed()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10), "Floor");
        SceneObject zone = PhysicsScene.Box(Vector3.Zero, Vector3.One * 4, "Zone");
        zone.GetComponent<BoxCollider>()!.isTrigger = true;
        var watch = zone.AddComponent<ContactRecorder>();
        PhysicsScene.Ball(new(0, 0.6f, 0), name: "Sleeper");
        game.Advance(6);
        Assert.Equal(["in Sleeper"], watch.Notes);
        Assert.Equal(300, watch.Stays, 2f);
        zone.transform.position = new(50, 0, 0);
        game.Advance(0.1f);
        Assert.Equal(["in Sleeper", "out Sleeper"], watch.Notes);
    }

    [Fact]
    public void A_flat_sheet_falls_and_lies_there()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10), "Floor");
        var sheet = new SceneObject("Sheet");
        sheet.transform.SetPositionAndRotation(new(0, 1, 0), Angles.ToRotation(20, 0, 10));
        sheet.AddComponent<MeshCollider>().mesh = new CollisionMesh([new(0, 0, 0), new(1, 0, 0), new(0, 0, 1), new(1, 0, 1)], [0, 1, 2, 2, 1, 3]);
        sheet.AddComponent<Rigidbody>();
        game.Advance(3);
        Assert.Equal(0, sheet.transform.position.Y, 0.01f);
        Assert.Equal(1, MathF.Abs(sheet.transform.up.Y), 0.001f);
    }

    [Fact]
    public void A_non_finite_position_is_reverted_and_logged()
    {
        using var game = new HeadlessGame();
        var errors = new List<string>();
        Log.Written += Note;
        Rigidbody ball = PhysicsScene.Ball(new(0, 5, 0), name: "Lost Ball");
        ball.useGravity = false;
        game.Advance(0.1f);
        ball.velocity = new(float.NaN, 0, 0);
        ball.AddForce(new(0, float.PositiveInfinity, 0));
        ball.transform.position = new(float.NaN, 0, 0);
        game.Advance(0.1f);
        Log.Written -= Note;
        Assert.Equal((new(0, 5, 0), Vector3.Zero), (ball.transform.position, ball.velocity));
        Assert.Equal(3, errors.Count(error => error.Contains("Lost Ball")));

        void Note(LogLevel level, string text) { if (level == LogLevel.Error) errors.Add(text); }
    }

    /// <summary>A cartridge case leaves the gun beside the shooter's arm.</summary>
    [Fact]
    public void A_small_thing_spun_against_a_surface_is_not_shot_away()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -0.5f, 0), new(10, 1, 10), "Floor");
        var shell = new SceneObject("Case");
        shell.transform.position = new(0, 0.004f, 0);
        var hull = shell.AddComponent<CapsuleCollider>();
        (hull.radius, hull.height, hull.direction) = (0.005f, 0.02f, 2);
        var body = shell.AddComponent<Rigidbody>();
        body.mass = 0.01f;
        game.Advance(0.1f);
        body.AddRelativeTorque(new(0.02f, 0.2f, 0.02f), ForceMode.Impulse);
        game.Advance(0.1f);
        Assert.InRange(body.velocity.Length(), 0, 5);
    }

    [Fact]
    public void The_simulation_is_deterministic()
    {
        Assert.Equal(Fall(), Fall());

        static Vector3[] Fall()
        {
            using var game = new HeadlessGame();
            Rng.Seed(4);
            PhysicsScene.Box(new(0, -0.5f, 0), new(20, 1, 20), "Floor");
            Rigidbody[] crates = [.. Enumerable.Range(0, 40)
                .Select(i => PhysicsScene.Box(Rng.InsideUnitSphere + new Vector3(0, 1 + i * 0.3f, 0), new(0.5f)).AddComponent<Rigidbody>())];
            game.Advance(6);
            return [.. crates.Select(crate => crate.transform.position)];
        }
    }
}
