using System.Numerics;

namespace Tolerance.Engine.Tests;

public class CharacterControllerTests
{
    private const float Skin = 0.02f;

    /// <summary>A character 1.8 m tall and 0.6 m wide, with walking, gravity and jumping.</summary>
    private sealed class Walker
    {
        public readonly CharacterController Body;
        public float Fall;
        public Vector3 Place => Body.transform.position;

        public Walker(Vector3 at)
        {
            var man = new SceneObject("Walker");
            man.transform.position = at;
            Body = man.AddComponent<CharacterController>();
            (Body.radius, Body.height, Body.center, Body.skinWidth) = (0.3f, 1.8f, new(0, 0.9f + Skin, 0), Skin);
        }

        public void Walk(HeadlessGame game, Vector3 velocity, float seconds, Action? each = null)
        {
            for (float time = 0; time < seconds - 1e-4f; time += Time.deltaTime)
            {
                game.Frame();
                Fall = Body.isGrounded && Fall <= 0 ? -0.75f : Fall - 9.81f * Time.deltaTime;
                Body.Move((velocity + Vector3.UnitY * Fall) * Time.deltaTime);
                each?.Invoke();
            }
        }
    }

    private static void Slab(Vector3 at, Vector3 size, float turn = 0, float tilt = 0)
    {
        SceneObject slab = PhysicsScene.Box(at, size);
        slab.transform.eulerAngles = new(0, turn, tilt);
    }

    /// <summary>A constant slope from x = 3 on, made of small triangles.</summary>
    private static void Ramp(float slope)
    {
        const int Side = 60;
        var vertices = new Vector3[Side * Side];
        var faces = new List<int>();
        for (int i = 0; i < vertices.Length; i++)
        {
            (int x, int z) = (i % Side, i / Side);
            vertices[i] = new(3 + x * 0.11f, x * 0.11f * MathF.Tan(slope * Angles.ToRadians), z * 0.11f - 3);
            if (x < Side - 1 && z < Side - 1) faces.AddRange([i, i + Side, i + 1, i + 1, i + Side, i + Side + 1]);
        }
        new SceneObject("Ramp").AddComponent<MeshCollider>().mesh = new(vertices, [.. faces]);
    }

    /// <summary>An obstacle along x, and how far the character gets in four seconds at 3 m/s, starting 3 m before it.</summary>
    public static TheoryData<string, Action, float, float, float> Places => new()
    {
        { "open floor", static () => { }, 9, 9, 0 },
        { "low step", static () => Slab(new(5, 0, 0), new(10, 0.58f, 4)), 9, 9, 0.29f },
        { "step too high", static () => Slab(new(5, 0, 0), new(10, 0.64f, 4)), -0.33f, -0.31f, 0 },
        { "stairs", static () => { for (int i = 0; i < 40; i++) Slab(new(i * 0.28f + 5, i * 0.18f - 0.41f, 0), new(10, 1.2f, 4)); }, 9, 9, float.NaN },
        { "gentle slope", static () => Slab(new(5, -0.1f, 0), new(30, 0.2f, 4), tilt: 40), 5, 9.1f, float.NaN },
        { "steep slope", static () => Slab(new(6, 0, 0), new(30, 0.2f, 4), tilt: 50), 5.4f, 6, 0 },
        { "steep slope of many faces", static () => Ramp(50), 2.5f, 2.9f, 0 },
        { "gentle slope of many faces", static () => Ramp(42), 5, 9.1f, float.NaN },
        { "low plate across the way", static () => Slab(new(3, 0, 0), new(0.02f, 0.5f, 9)), 9, 9, 0 },
        { "wall", static () => Slab(new(5, 0, 0), new(1, 9, 9)), 4.17f, 4.19f, 0 },
        { "corner of 30 degrees", static () => { Slab(new(6, 2, 1.6f), new(12, 4, 0.1f), 15); Slab(new(6, 2, -1.6f), new(12, 4, 0.1f), -15); }, 3, 9, 0 },
        { "roof that comes down", static () => Slab(new(6, 2, 0), new(12, 0.1f, 9), tilt: -15), 3, 8, 0 },
        { "gap just wide enough", static () => { Slab(new(5, 2, 5.35f), new(1, 4, 10)); Slab(new(5, 2, -5.35f), new(1, 4, 10)); }, 9, 9, 0 },
        { "gap too narrow", static () => { Slab(new(5, 2, 5.3f), new(1, 4, 10)); Slab(new(5, 2, -5.3f), new(1, 4, 10)); }, 4.1f, 4.5f, 0 },
        { "floor of uneven tiles", static () =>
            { for (int i = 0; i < 60; i++) Slab(new(i * 0.25f, -0.1f + i % 3 * 0.004f, 0), new(0.25f, 0.2f, 4)); }, 9, 9, float.NaN },
        { "ditch with steep sides", static () =>
            { Slab(new(8.5f, 0, 0), new(9, 0.2f, 9), tilt: 60); Slab(new(2, 0, 0), new(9, 0.2f, 9), tilt: -60); }, -3, 9, float.NaN },
    };

    [Theory, MemberData(nameof(Places))]
    public void A_character_gets_as_far_as_the_obstacle_allows_and_rests_there(string obstacle, Action build, float min, float max, float height)
    {
        foreach (int framesPerSecond in (int[])[30, 144])
        {
            using var game = new HeadlessGame(framesPerSecond);
            PhysicsScene.Box(new(0, -5, 0), new(80, 10, 80));
            build();
            var walker = new Walker(new(-3, 0.5f, 0));
            int airborne = 0;
            walker.Walk(game, default, 0.5f);
            walker.Walk(game, new(3, 0, 0), 4, () => airborne += walker.Body.isGrounded ? 0 : 1);
            Assert.True(walker.Place.X >= min - 0.005f && walker.Place.X <= max + 0.005f, $"{obstacle}, {framesPerSecond}: stands at {walker.Place}");
            if (!float.IsNaN(height)) Assert.Equal(height, walker.Place.Y, 0.003f);
            Assert.True(airborne == 0, $"{obstacle}, {framesPerSecond}: {airborne} frames in the air");

            if (walker.Place.X > 8.9f) continue;
            Vector3 stand = walker.Place;
            walker.Walk(game, new(3, 0, 0), 1, () =>
                Assert.True(Vector3.Distance(stand, walker.Place) < 0.002f, $"{obstacle}, {framesPerSecond}: trembles from {stand} to {walker.Place}"));
        }
    }

    /// <summary>A closed room full of randomly rotated boxes, spheres, capsules, and convex and concave meshes.</summary>
    private static void RandomRoom(Random random, bool wrapped = true)
    {
        for (int side = -1; side <= 1; side += 2)
            foreach (Vector3 axis in (Vector3[])[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ])
                PhysicsScene.Box(axis * (side * 6), new Vector3(12.1f) - axis * 12); // no thicker than a finger
        for (int i = 0; i < 25; i++)
        {
            var thing = new SceneObject("Thing " + i);
            thing.transform.SetPositionAndRotation(Point() * 6, Quaternion.Normalize(new(Point(), 1)));
            Vector3 size = new Vector3(1.2f) + Point();
            switch (i % 5)
            {
                case 0: thing.AddComponent<BoxCollider>().size = size; break;
                case 1: thing.AddComponent<SphereCollider>().radius = size.X / 2; break;
                case 2: (thing.AddComponent<CapsuleCollider>().radius, thing.GetComponent<CapsuleCollider>()!.height) = (size.X / 3, size.Y * 2); break;
                default:
                    var collider = thing.AddComponent<MeshCollider>();
                    collider.convex = wrapped && i % 5 == 3;
                    Vector3[] tips = [Vector3.Zero, Vector3.UnitX * 2, Vector3.UnitY * 2, -Vector3.UnitZ * 2];
                    Vector3[] vertices = [.. tips.Select(tip => Point() * 0.3f + tip)];
                    collider.mesh = new(vertices, [0, 1, 2, 0, 2, 3, 0, 3, 1, 1, 3, 2]);
                    break;
            }
        }
        Vector3 Point() => new(random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1);
    }

    /// <summary>Brute force: the capsule as a row of spheres.</summary>
    private static bool Fits(Vector3 position, float radius)
    {
        for (float up = 0.3f; up <= 1.5f; up += 0.04f) if (Physics.CheckSphere(position + new Vector3(0, up + Skin, 0), radius, 1)) return false;
        return true;
    }

    [Fact]
    public void It_stands_still_in_a_nook_with_a_low_side()
    {
        using var game = new HeadlessGame();
        Slab(new(0, -0.5f, 0), new(40, 1, 40));
        Slab(new(3, 0.2f, 0.8f), new(0.5f, 0.4f, 1.6f), -30);
        Slab(new(3, 0.35f, -0.7f), new(0.5f, 0.7f, 1.6f), 20);
        var walker = new Walker(new(0, 0.05f, 0));
        walker.Walk(game, new(5, 0, 0), 1);
        Vector3 nook = walker.Place;
        walker.Walk(game, new(5, 0, 0), 0.5f, () => Assert.InRange(Vector3.Distance(nook, walker.Place), 0, 0.002f));
    }

    [Fact]
    public void In_any_room_the_first_contact_matches_small_steps_and_no_move_ends_inside_a_collider()
    {
        var random = new Random(5);
        int touches = 0;
        for (int room = 0; room < 15; room++)
        {
            using var game = new HeadlessGame();
            RandomRoom(random);
            var walker = new Walker(default);
            walker.Body.sceneObject.layer = 1;
            game.Frame();
            for (int trial = 0; trial < 20; trial++)
            {
                Vector3 start = Random(5.5f), way = Vector3.Normalize(Random(1));
                if (!Fits(start, 0.3f + Skin + 0.005f)) continue;
                float free = 0;
                while (Fits(start + way * free, 0.3f + Skin)) free += 0.004f;
                touches++;
                Put(start);
                walker.Body.Move(way * (free - 0.02f));
                Assert.True(Vector3.Distance(walker.Place, start + way * (free - 0.02f)) < 0.003f || !Fits(walker.Place, 0.3f + Skin + 0.002f),
                    $"room {room}, trial {trial}: stopped after {Vector3.Distance(start, walker.Place)} of {free}");
                Put(start);
                walker.Body.Move(way * (free + 0.02f));
                Assert.True(Fits(walker.Place, 0.3f + Skin - 0.002f), $"room {room}, trial {trial}: went in at {free}");

                // At any speed, the capsule stays in the room and penetrates nothing.
                for (int i = 0; i < 20; i++)
                {
                    Vector3 before = walker.Place, motion = Random(1) * MathF.Pow(10, random.Next(-2, 4));
                    walker.Body.Move(motion);
                    Assert.True(Vector3.Abs(walker.Place) is { X: < 6, Y: < 6, Z: < 6 } && Fits(walker.Place, 0.3f),
                        $"room {room}, trial {trial}.{i}: {motion} led from {before} to {walker.Place}");
                }
            }
            void Put(Vector3 position) => walker.Body.transform.position = position;
        }
        Assert.True(touches > 120, $"only {touches}");
        Vector3 Random(float max) => new Vector3(random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1) * max;
    }

    [Theory, InlineData(30), InlineData(240)]
    public void Lifts_carry_doors_push_and_jumps_leave_the_ground_at_once(int framesPerSecond)
    {
        using var game = new HeadlessGame(framesPerSecond);
        PhysicsScene.Box(new(0, -5, 0), new(80, 10, 80));
        SceneObject lift = PhysicsScene.Box(new(5, 0, 0), new(3, 0.2f, 3));
        lift.AddComponent<Rigidbody>().isKinematic = true;
        var rider = new Walker(new(5.5f, 0.5f, 0));
        var passer = new Walker(new(-5, 0.1f, 0));
        rider.Walk(game, default, 0.5f);
        for (float time = 0; time < 8; time += Time.deltaTime)
        {
            // Moves in a vertical circle, one lap in four seconds.
            lift.transform.position = new(5 + 2 * MathF.Sin(time * MathF.PI / 2), 2 - 2 * MathF.Cos(time * MathF.PI / 2), 0);
            rider.Walk(game, default, Time.deltaTime);
            Assert.True(rider.Body.isGrounded, $"left behind after {time}");
            Assert.Equal(lift.transform.position + new Vector3(0.5f, 0.1f, 0), rider.Place, static (a, b) => Vector3.Distance(a, b) < 0.004f);
            Assert.True(rider.Body.velocity.Length() < 0.05f, $"seems to move by itself at {rider.Body.velocity}");
        }

        SceneObject door = PhysicsScene.Box(new(-7, 1, 0), new(0.1f, 2, 2));
        passer.Walk(game, default, 0.1f);
        passer.Walk(game, default, 2, () => door.transform.position += new Vector3(2 * Time.deltaTime, 0, 0));
        passer.Walk(game, default, Time.deltaTime);
        Assert.Equal(door.transform.position.X + 0.05f + 0.3f + Skin, passer.Place.X, 0.003f);

        for (int jump = 0; jump < 20; jump++)
        {
            passer.Walk(game, default, 0.2f);
            Assert.True(passer.Body.isGrounded);
            passer.Fall = 5;
            float top = 0;
            passer.Walk(game, default, 0.9f, () => top = MathF.Max(top, passer.Place.Y));
            Assert.True(top is > 1.1f and < 1.4f, $"jump {jump} reached {top}");
        }
    }

    [Theory, InlineData(30), InlineData(240)]
    public void A_character_stays_grounded_over_a_crest_but_can_jump_uphill(int framesPerSecond)
    {
        using var game = new HeadlessGame(framesPerSecond);
        PhysicsScene.Box(new(0, -5, 0), new(80, 10, 80));
        Slab(new(0, -1, 0), new(5, 5, 4), tilt: 50); // a hill with sides of 50 and 40 degrees
        var walker = new Walker(new(-5, 0, 0));
        walker.Body.slopeLimit = 60;
        walker.Walk(game, default, 0.1f);
        // Pushed along the slope that was under the feet in the last physics step, as a game does it.
        (int airborne, float highest, Vector3 slope) = (0, 0, Vector3.UnitY);
        for (int i = 0; i < 3 * framesPerSecond; i++)
        {
            game.Frame();
            if (Physics.Raycast(walker.Place + Vector3.UnitY, -Vector3.UnitY, 2, out RaycastHit ground)
                && i % Math.Max(framesPerSecond / 50, 1) == 0) slope = ground.normal;
            walker.Body.Move((new Vector3(4, 0, 0) - slope * (4 * slope.X) - Vector3.UnitY * 0.75f) * Time.deltaTime);
            (airborne, highest) = (airborne + (walker.Body.isGrounded ? 0 : 1), MathF.Max(highest, walker.Place.Y));
        }
        Assert.True(airborne == 0 && highest > 2.3f && walker.Place.X > 2, $"{airborne} frames in the air, up to {highest}, to {walker.Place}");
        walker.Body.transform.position = new(-5, 0, 0);
        walker.Walk(game, new(3, 0, 0), 1.2f);
        Assert.True(walker.Place.Y > 0.2f);
        walker.Fall = 6;
        walker.Walk(game, new(3, 0, 0), Time.deltaTime);
        Assert.False(walker.Body.isGrounded);
    }

    private sealed class Pusher : Component, IControllerColliderHit
    {
        public float Hardest;
        public void OnControllerColliderHit(ControllerColliderHit hit)
        {
            Hardest = MathF.Max(Hardest, hit.speed);
            hit.rigidbody?.AddForceAtPosition(-hit.normal * 3, hit.point, ForceMode.Impulse);
        }
    }

    [Fact]
    public void A_character_crouches_through_a_tunnel_pushes_a_crate_and_stands_up_only_with_headroom()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -5, 0), new(80, 10, 80));
        PhysicsScene.Box(new(3, 2.4f, 0), new(4, 2, 9)); // leaves 1.4 m
        SceneObject crate = PhysicsScene.Box(new(8, 0.5f, 0), Vector3.One);
        crate.AddComponent<Rigidbody>().mass = 10;
        var walker = new Walker(new(0, 3, 0));
        CharacterController body = walker.Body;
        var pusher = body.sceneObject.AddComponent<Pusher>();
        var watch = PhysicsScene.Box(new(0, 0.5f, 0), Vector3.One, "Zone").AddComponent<ContactRecorder>();
        watch.GetComponent<BoxCollider>()!.isTrigger = true;

        walker.Walk(game, default, 1);
        Assert.Equal(MathF.Sqrt(2 * 9.81f * 3), pusher.Hardest, 0.3f);
        walker.Walk(game, new(3, 0, 0), 1);
        Assert.Equal(0.68f, walker.Place.X, 0.01f);
        Assert.Equal(CollisionFlags.Sides | CollisionFlags.Below, body.collisionFlags);
        for (float height = 1.8f; height > 1.2f; height -= 0.05f) { (body.height, body.center) = (height, new(0, height / 2 + Skin, 0)); game.Frame(); }
        Assert.Equal(["in Walker"], watch.Notes); // a smaller body is still the same
        walker.Walk(game, new(3, 0, 0), 1);
        Assert.False(body.HasRoom(1.8f));
        (body.height, body.center) = (1.8f, new(0, 0.9f + Skin, 0)); // stands up without checking for room
        walker.Walk(game, default, 0.5f);
        (body.height, body.center) = (1.2f, new(0, 0.6f + Skin, 0));
        walker.Walk(game, default, 0.5f);
        Assert.Equal(0, walker.Place.Y, 0.01f);
        walker.Walk(game, new(3, 0, 0), 1);
        Assert.True(body.HasRoom(1.8f));
        walker.Walk(game, new(3, 0, 0), 1.5f);
        Assert.True(crate.transform.position.X > 8.5f, $"the crate is still at {crate.transform.position}");
        Assert.True(walker.Place.X < crate.transform.position.X - 0.7f);
    }

    [Fact]
    public void A_character_slides_down_steep_ground_and_a_move_makes_no_garbage()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -5, 0), new(80, 10, 80));
        Slab(new(0, 5, 0), new(20, 0.2f, 4), tilt: -60);
        for (int i = 0; i < 100; i++) Slab(new(5 + i % 10 * 0.8f, 0, i / 10 * 0.8f), new(0.3f), i * 7, i * 13);
        var walker = new Walker(new(0, 6, 0));
        walker.Walk(game, default, 0.3f);
        Assert.False(walker.Body.isGrounded);
        walker.Walk(game, default, 3);
        Assert.True(walker.Body.isGrounded && walker.Place.X > 2.5f && walker.Place.Y < 0.01f, $"hangs at {walker.Place}");

        Assert.Equal(0, Garbage.Of(() => { for (int i = 0; i < 200; i++) walker.Body.Move(new(MathF.Sin(i) * 0.1f, -0.01f, 0.05f)); }));
    }
}
