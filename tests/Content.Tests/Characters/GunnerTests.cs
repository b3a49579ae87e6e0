using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Guns;
using Tolerance.Engine;

namespace Tolerance.Content.Tests.Characters;

public sealed class GunnerTests
{
    public static TheoryData<GunID> Guns => [.. Enum.GetValues<GunID>().Where(gun => GunKits.All.ContainsKey(gun))];

    [Theory]
    [InlineData(0, 1.4f, 0), InlineData(0, 3.6f, 0), InlineData(0, -1.2f, 0), InlineData(1.3f, 0, 0), InlineData(-0.9f, 0.9f, 0),
        InlineData(0, 0, 70), InlineData(0, 1.4f, 40)]
    public void A_foot_on_the_ground_stays_where_it_is(float right, float ahead, float turning)
    {
        using var game = new HeadlessGame();
        Gunner gunner = Gunner.Make(Outfit.All[0], GunID.M4);
        var last = new Vector3[4];
        var slides = new List<float>();
        for (var frame = 0; frame < 240; frame++)
        {
            var root = gunner.transform;
            root.rotation *= Angles.ToRotation(0, turning * Time.FrameLength, 0);
            root.position += root.TransformDirection(new Vector3(right, 0, ahead)) * Time.FrameLength;
            game.Frame();
            Vector3[] soles = [Sole(Bone.LeftFoot, -0.055f), Sole(Bone.LeftFoot, 0.135f), Sole(Bone.RightFoot, -0.055f), Sole(Bone.RightFoot, 0.135f)];
            for (var i = 0; i < 4; i++)
                if (frame > 90 && soles[i].Y < 0.005f && last[i].Y < 0.005f) slides.Add(Vector3.Distance(soles[i] with { Y = 0 }, last[i] with { Y = 0 }));
            last = soles;
        }
        Assert.True(slides.Count > 100);
        Assert.InRange(slides.Max(), 0, 0.004f); // metres in a frame

        Vector3 Sole(Bone foot, float along) => gunner.person[foot].TransformPoint(new(0, -Skeleton.Ankle.Y, along));
    }

    [Theory, InlineData(0), InlineData(1.4f), InlineData(-1.2f)]
    public void Feet_follow_a_slope(float speed)
    {
        using var game = new HeadlessGame();
        var slope = new SceneObject("Slope").AddComponent<BoxCollider>();
        slope.size = new(40, 1, 40);
        slope.transform.SetPositionAndRotation(default, Angles.ToRotation(20, 0, 0));
        Gunner gunner = Gunner.Make(Outfit.All[0], GunID.M4);
        gunner.groundLayers = 1;
        gunner.sceneObject.SetLayerRecursively(3);
        game.Frame();
        float lowest = 1, highest = -1;
        for (int frame = 0; frame < 180; frame++)
        {
            Vector3 next = gunner.transform.position + new Vector3(0, 0, speed * Time.FrameLength);
            gunner.transform.position = next with { Y = Ground(next) };
            game.Frame();
            if (frame < 30) continue;
            float left = Above(Bone.LeftFoot), right = Above(Bone.RightFoot);
            (lowest, highest) = (MathF.Min(lowest, MathF.Min(left, right)), MathF.Max(highest, MathF.Min(left, right)));
        }
        Assert.InRange(lowest, -0.03f, 0.03f);
        Assert.InRange(highest, -0.03f, 0.05f); // one foot always stands

        float Above(Bone foot) => gunner.person[foot].position.Y - Skeleton.Ankle.Y - Ground(gunner.person[foot].position);
        static float Ground(Vector3 at) => Physics.Raycast(at with { Y = 20 }, -Vector3.UnitY, 40, out RaycastHit hit, 1) ? hit.point.Y : 0;
    }

    [Fact]
    public void Legs_do_not_jump_when_the_gait_changes()
    {
        using var game = new HeadlessGame();
        Gunner gunner = Gunner.Make(Outfit.All[0], GunID.AK);
        game.Advance(0.1f);
        Vector3 knee = Of(Bone.LeftLowerLeg), foot = Of(Bone.LeftFoot);
        float farthest = 0;
        // Runs, stops, sidesteps, and backs off obliquely.
        foreach (Vector3 velocity in new Vector3[] { new(0, 0, 3.6f), default, new(3.5f, 0, -0.3f), new(3.4f, 0, -1), new(3.5f, 0, -0.3f), default })
            for (int frame = 0; frame < 47; frame++)
            {
                gunner.transform.position += velocity * Time.FrameLength;
                game.Frame();
                farthest = MathF.Max(farthest, MathF.Max(Vector3.Distance(Of(Bone.LeftLowerLeg), knee), Vector3.Distance(Of(Bone.LeftFoot), foot)));
                (knee, foot) = (Of(Bone.LeftLowerLeg), Of(Bone.LeftFoot));
            }
        Assert.InRange(farthest, 0, 0.18f); // metres in a frame

        Vector3 Of(Bone bone) => gunner.person[bone].position;
    }

    [Theory, MemberData(nameof(Guns))]
    public void Both_hands_hold_every_gun_and_it_points_at_its_target(GunID id)
    {
        using var game = new HeadlessGame();
        Gunner gunner = Gunner.Make(Outfit.All[0], id);
        (gunner.aims, gunner.target) = (true, new Vector3(2, 0.9f, 8));
        game.Advance(1);
        ThirdPersonGun gun = gunner.gun;
        Assert.InRange(Vector3.Distance(Palm(right: true), gun.transform.TransformPoint(gun.hand)), 0, 0.065f);
        if (gun.isBlade) return;
        Assert.InRange(Vector3.Distance(Palm(right: false), gun.transform.TransformPoint(gun.isPistol ? gun.hand : gun.fore)), 0, 0.09f);
        Assert.InRange(Vector3.Dot(gun.transform.forward, Vector3.Normalize(gunner.target.Value - gun.transform.position)), 0.999f, 1);

        Vector3 Palm(bool right)
        {
            var at = Skeleton.OnHand(0.07f, 0, 0.02f) - Skeleton.Wrist;
            return gunner.person[Bone.LeftHand.On(right)].TransformPoint(right ? at : Skeleton.Mirror(at));
        }
    }

    [Theory, InlineData(1.68f, Bone.Head), InlineData(1.32f, Bone.Chest), InlineData(0.97f, Bone.Hips)]
    public void A_bullet_hits_the_part_that_it_meets(float height, Bone bone)
    {
        using var game = new HeadlessGame();
        Gunner gunner = Gunner.Make(Outfit.All[0], GunID.M4);
        game.Advance(0.5f);
        Assert.True(Physics.Raycast(new(gunner.person[bone].position.X, height, -10), Vector3.UnitZ, 20, out RaycastHit hit));
        Assert.Equal(bone, hit.collider.GetComponent<BoneHitbox>()?.bone);
    }

    [Fact]
    public void No_bullet_passes_between_belt_and_crown()
    {
        using var game = new HeadlessGame();
        Gunner gunner = Gunner.Make(Outfit.All[0], GunID.M4);
        game.Advance(0.5f);
        Vector3 chest = gunner.person[Bone.Chest].position, head = gunner.person[Bone.Head].position;
        for (float height = 0.95f; height < 1.75f; height += 0.01f)
        {
            float along = Math.Clamp((height - chest.Y) / (head.Y - chest.Y), 0, 1);
            Assert.True(Physics.Raycast(new(float.Lerp(chest.X, head.X, along), height, 10), -Vector3.UnitZ, 20, out _), $"nothing is hit at {height:0.00} m");
        }
    }

    [Fact]
    public void A_baked_walk_matches_the_procedural_one()
    {
        using var game = new HeadlessGame();
        Vector2 velocity = new(0, 1.4f);
        Person recorded = Person.MakeBones(new SceneObject("Recorded")), live = Person.MakeBones(new SceneObject("Live"));
        var controller = new AnimatorController();
        controller.Layer().State("Walk", ClipBaker.Walk("Walk", velocity));
        var animator = recorded.sceneObject.AddComponent<Animator>();
        animator.controller = controller;
        for (var i = 0; i < 40; i++)
        {
            animator.Evaluate(0.031f);
            BodyIK.Pose(live, Gait.At(velocity, (i + 1) * 0.031f * Gait.Cadence(velocity) % 1));
            foreach (var bone in new[] { Bone.LeftFoot, Bone.RightFoot, Bone.Head, Bone.LeftHand })
                Assert.InRange(Vector3.Distance(live[bone].position, recorded[bone].position), 0, 0.02f);
        }
    }

    [Theory, InlineData(0, -1), InlineData(0, 1), InlineData(1, 0)]
    public void A_dead_body_lies_on_the_floor_in_one_piece(float x, float z)
    {
        using var game = new HeadlessGame();
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.center, floor.size) = (new(0, -0.5f, 0), new(20, 1, 20));
        Gunner gunner = Gunner.Make(Outfit.All[0], GunID.M4);
        gunner.aims = true;
        game.Advance(0.5f);
        gunner.Die(new(x, 0, z));
        game.Advance(2);
        Assert.True(game.AdvanceUntil(() => gunner.limbs.isStill, seconds: 20));
        Person person = gunner.person;
        Assert.InRange(person[Bone.Head].position.Y, 0.03f, 0.45f);
        Assert.InRange(person[Bone.Hips].position.Y, 0.05f, 0.4f);
        foreach (var right in new[] { false, true })
        {
            Transform hip = person[Bone.LeftUpperLeg.On(right)], knee = person[Bone.LeftLowerLeg.On(right)], ankle = person[Bone.LeftFoot.On(right)];
            Assert.Equal(Vector3.Distance(Skeleton.Hip, Skeleton.Knee), Vector3.Distance(hip.position, knee.position), 0.01f);
            // A knee bends to the back only.
            Vector3 thigh = Vector3.Normalize(knee.position - hip.position), shin = Vector3.Normalize(ankle.position - knee.position);
            Assert.True(Vector3.Dot(Vector3.Cross(thigh, shin), hip.right) > -0.15f);
        }
    }

    [Theory, InlineData(0, -1), InlineData(0, 1), InlineData(1, 0)]
    public void Who_is_shot_while_crouching_does_not_get_up_to_fall(float x, float z)
    {
        using var game = new HeadlessGame();
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.center, floor.size) = (new(0, -0.5f, 0), new(20, 1, 20));
        Gunner gunner = Gunner.Make(Outfit.All[0], GunID.M4);
        gunner.aims = gunner.crouches = true;
        game.Advance(1);
        float crouching = gunner.person[Bone.Hips].position.Y, highest = 0;
        gunner.Die(new(x, 0, z));
        gunner.crouches = false;
        for (var frame = 0; frame < 90; frame++)
        {
            game.Frame();
            highest = MathF.Max(highest, gunner.person[Bone.Hips].position.Y);
        }
        Assert.InRange(highest, 0, crouching + 0.06f);
        Assert.InRange(gunner.person[Bone.Hips].position.Y, 0.05f, 0.4f);
    }

    [Theory, InlineData(0.45f), InlineData(0.8f)]
    public void A_ragdoll_against_a_wall_does_not_stay_kneeling(float away)
    {
        using var game = new HeadlessGame();
        foreach ((Vector3 middle, Vector3 size) in new[] { (new Vector3(0, -0.5f, 0), new Vector3(20, 1, 20)), (new(0, 1.5f, away + 0.5f), new(8, 3, 1)) })
        {
            var solid = new SceneObject("Solid").AddComponent<BoxCollider>();
            (solid.center, solid.size) = (middle, size);
        }
        Gunner gunner = Gunner.Make(Outfit.All[0], GunID.M4);
        gunner.aims = true;
        game.Advance(0.5f);
        gunner.Die(Vector3.UnitZ);
        game.Advance(8);
        Assert.InRange(gunner.person[Bone.Hips].position.Y, 0.05f, 0.25f);
    }

    [Theory, InlineData(13, 0.7f), InlineData(20, 1), InlineData(60, 0.1f)]
    public void A_body_does_not_hang_on_a_wall_that_an_arm_reached_into(int framesPerSecond, float along)
    {
        using var game = new HeadlessGame(framesPerSecond);
        Transform corner = new SceneObject("Corner") { transform = { position = new(0.4f, 0, -along), rotation = Angles.ToRotation(0, -8, 0) } }.transform;
        foreach ((Vector3 middle, Vector3 size) in new[]
            { (new Vector3(0, -0.5f, 0), new Vector3(20, 1, 20)), (new(0.35f, 0.95f, 0.125f), new(0.7f, 1.9f, 0.25f)), (new(0.125f, 1, 1.25f), new(0.25f, 2, 2)) })
        {
            var solid = new SceneObject("Solid", corner).AddComponent<BoxCollider>();
            (solid.center, solid.size) = (middle, size);
        }
        Gunner gunner = Gunner.Make(Outfit.All[0], GunID.SCAR);
        Vector3 shooter = new(-11.8f, 7.5f, 6);
        gunner.transform.rotation = Angles.Look(shooter with { Y = 0 }, Vector3.UnitY);
        (gunner.aims, gunner.target) = (true, shooter);
        game.Advance(0.7f);
        gunner.Die(-Vector3.Normalize(shooter));
        game.Advance(2);
        Assert.True(game.AdvanceUntil(() => gunner.limbs.isStill, seconds: 2));
        Assert.InRange(gunner.person[Bone.Hips].position.Y, 0.05f, 0.3f);
    }
}
