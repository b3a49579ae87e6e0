/*
 * Fires pooled bullets at plates and checks what a hit leaves behind: impulse, damage, sound,
 * decal or a stuck knife. FiringRange supplies the template, the plate and the pool; Fire launches
 * a bullet from a template, and advancing the game carries it to a hit or to the end of its
 * lifetime. Because bullets and decals are reused, several tests fire again after a return to make
 * sure that no velocity, visibility or parent survives from the previous use.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using VantorFPSRuntime;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Framework.Tests;

public class BulletTests
{
    [Theory, InlineData(10), InlineData(120), InlineData(1000)]
    public void Each_shot_applies_impulse_damage_and_decal_to_a_thin_target_once(float speed)
    {
        using var game = new HeadlessGame();
        PhysicsBullet template = FiringRange.Bullet(speed);
        SceneObject plate = FiringRange.Plate(new(0, 0, 20), new(2, 2, 0.02f));
        Rigidbody body = plate.AddComponent<Rigidbody>();
        (body.useGravity, body.mass) = (false, 50);
        var victim = plate.AddComponent<Victim>();
        var told = new List<string>();
        for (int shot = 0; shot < 5; shot++)
        {
            PhysicsBullet bullet = FiringRange.Fire(template, new(0, 0, 10), Vector3.UnitZ);
            bullet.OnCollisionCallback += Tell;
            // Without this, a reused bullet would still hold the earlier subscription and report
            // one hit twice, so the count below would exceed 5.
            bullet.OnBeforePushCallback += () => bullet.OnCollisionCallback -= Tell; // as weapons do
            game.Advance(0.1f);
        }
        // At speed 10 a bullet needs 1 second for the 10 units to the plate, so several are in
        // flight together and the last one lands during this wait.
        game.Advance(1.1f);
        Assert.Equal([10f, 10, 10, 10, 10], victim.Hits);
        Assert.Equal(5, told.Count);
        // Five impulses of 2 on a mass of 50 add up to 0.2, and with gravity off nothing else
        // moves the plate.
        Assert.Equal(5 * 2 / 50f, body.velocity.Z, 0.01f);
        Assert.Equal(5, plate.GetComponentsInChildren<DecalObject>().Count);
        DecalObject hole = plate.GetComponentInChildren<DecalObject>()!;
        Assert.Equal(-1, hole.transform.forward.Z, 0.05f); // out of the surface
        game.Advance(2);
        // Inactive children are searched too, so the decals must have left the plate and not
        // merely been hidden on it.
        Assert.Empty(plate.GetComponentsInChildren<DecalObject>(includeInactive: true));

        void Tell(Transform hit) => told.Add(hit.name);
    }

    private sealed class Gate(bool open) : IDecalGate
    {
        public bool SpawnDecal() => open;
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_hit_is_heard_once_whether_or_not_it_may_leave_a_decal(bool decals)
    {
        using var game = new HeadlessGame();
        SceneObject plate = FiringRange.Plate(new(0, 0, 5), new(2, 2, 0.1f));
        PhysicsBullet.DecalGate = new Gate(decals);
        int heard = 0;
        // Counts the "Ring" clip alone, so other sounds started by the shot do not disturb the
        // result.
        void Count(AudioClip clip) => heard += clip.name == "Ring" ? 1 : 0;
        Playback.Started += Count;
        FiringRange.Fire(FiringRange.Bullet(100), Vector3.Zero, Vector3.UnitZ);
        game.Advance(0.5f);
        // The event is static and would keep calling this handler after the test.
        Playback.Started -= Count;
        Assert.Equal((1, decals ? 1 : 0), (heard, plate.GetComponentsInChildren<DecalObject>().Count));
    }

    [Fact]
    public void A_hole_vanishes_with_the_surface_that_breaks_and_shows_again_on_another()
    {
        using var game = new HeadlessGame();
        foreach (string surface in (string[])["First", "Second"])
        {
            SceneObject plate = FiringRange.Plate(new(0, 0, 5), new(2, 2, 0.1f), surface);
            FiringRange.Fire(FiringRange.Bullet(100), Vector3.Zero, Vector3.UnitZ);
            game.Advance(0.5f);
            DecalRenderer hole = plate.GetComponentInChildren<DecalRenderer>()!;
            Assert.True(hole.enabled);
            // Disabling the collider stands for the surface breaking. The second round then
            // requires a hole to be visible again after one has been hidden.
            plate.GetComponent<Collider>()!.enabled = false;
            game.Advance(0.1f);
            Assert.False(hole.enabled);
            game.Advance(2);
        }
    }

    [Theory, InlineData(30), InlineData(60), InlineData(144)]
    public void A_bullet_that_misses_returns_to_the_pool_after_its_lifetime(int framesPerSecond)
    {
        using var game = new HeadlessGame(framesPerSecond);
        PhysicsBullet bullet = FiringRange.Fire(FiringRange.Bullet(100, b => b.SetBulletAliveDuration(1)), Vector3.Zero, Vector3.UnitZ);
        game.Advance(0.9f);
        // 100 units per second for 0.9 seconds is 90; the lower bound leaves room for a few frames
        // of delay at 30 frames per second.
        Assert.InRange(bullet.transform.position.Z, 80, 91);
        game.Advance(0.2f);
        Assert.False(bullet.sceneObject.activeSelf);
        // The second flight is at right angles to the first, so leftover velocity would show up as
        // a change in Z.
        bullet = FiringRange.Fire(bullet, Vector3.Zero, Vector3.UnitX);
        game.Advance(0.5f);
        Assert.Equal(0, bullet.transform.position.Z, 0.01f); // no velocity left from its previous flight
        // A lifetime of zero ends the flight on the next frame, even though the bullet is already
        // under way.
        bullet.SetBulletAliveDuration(0);
        game.Frame();
        Assert.False(bullet.sceneObject.activeSelf);
    }

    /// <summary>
    /// A minimal knife: IsAKnife marks the bullet as one, and the two parents hold the blades and
    /// hilts to choose from.
    /// </summary>
    private sealed class Blade : Component, IBulletCamo
    {
        public IReadOnlyList<Renderer> bulletRenderers { get; set; } = [];
        public bool IsAKnife() => true;
        public Transform? bladeParent { get; set; }
        public Transform? hiltParent { get; set; }
        public void SetupBullet(SceneObject activeBlade, SceneObject activeHilt) { }
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_thrown_knife_sticks_and_moves_with_its_target_only_if_it_remains(bool remains)
    {
        using var game = new HeadlessGame();
        PhysicsBullet template = FiringRange.Bullet(15, b => (b.bulletRemain, b.bulletCamo, b.bulletAliveDuration) =
            (remains, b.sceneObject.AddComponent<Blade>(), 3));
        SceneObject board = FiringRange.Plate(new(0, 0, 5), Vector3.One);
        PhysicsBullet knife = FiringRange.Fire(template, Vector3.Zero, Vector3.UnitZ);
        game.Advance(1);
        Assert.Equal(remains, knife.transform.parent == board.transform);
        board.transform.position += Vector3.UnitX * 3;
        game.Advance(0.5f);
        // The board is 1 unit thick around Z = 5, so its near face is at 4.5. The knife stays
        // there and takes on the board's shift of 3 along X.
        if (remains) Assert.Equal(new(3, 0, 4.5f), knife.transform.position, (a, b) => Vector3.Distance(a, b) < 0.02f);
        game.Advance(2);
        // 3.5 seconds have passed, beyond the lifetime of 3, so the knife must be back under the
        // pool. Otherwise destroying the board would take a stuck knife with it, and the last line
        // could not get the same one again.
        Assert.Equal((false, FiringRange.Pool.transform), (knife.sceneObject.activeSelf, knife.transform.parent));
        SceneObject.Destroy(board);
        game.Frame();
        Assert.Same(knife, FiringRange.Fire(template, Vector3.Zero, Vector3.UnitZ));
    }

    [Fact]
    public void A_thrown_blade_shows_the_guns_own_parts()
    {
        using var game = new HeadlessGame();
        PhysicsBullet knife = SceneObject.Instantiate(FiringRange.Bullet(15));
        var camo = knife.sceneObject.AddComponent<Blade>();
        knife.bulletCamo = camo;
        camo.bladeParent = new SceneObject("Blades", knife.transform).transform;
        camo.hiltParent = new SceneObject("Hilts", knife.transform).transform;
        MeshRenderer[] blades = [Part(camo.bladeParent), Part(camo.bladeParent)], hilts = [Part(camo.hiltParent)];
        MeshRenderer steel = Part(new SceneObject("Gun").transform), bone = Part(steel.transform.parent!);
        steel.sharedMaterial = new Material(Shader.lit, "steel");
        bone.sharedMaterial = new Material(Shader.lit, "bone");
        knife.ApplyKnifeSetup(2, 0, [steel], [bone]); // no such blade
        Assert.True(blades[0].sceneObject.activeSelf);
        // Index 1 picks the second blade and hides the first, and the chosen parts take their
        // materials from the gun's renderers.
        knife.ApplyKnifeSetup(1, 0, [steel], [bone]);
        Assert.Equal((false, true, true), (blades[0].sceneObject.activeSelf, blades[1].sceneObject.activeSelf, hilts[0].sceneObject.activeSelf));
        Assert.Equal(("steel", "bone"), (blades[1].sharedMaterial!.name, hilts[0].sharedMaterial!.name));

        static MeshRenderer Part(Transform parent) => new SceneObject("Part", parent).AddComponent<MeshRenderer>();
    }

    [Fact]
    public void Ten_minutes_of_automatic_fire_leave_the_number_of_objects_flat()
    {
        using var game = new HeadlessGame();
        PhysicsBullet template = FiringRange.Bullet(400);
        FiringRange.Plate(new(0, 0, 25), new(3, 3, 0.1f));
        int afterTenSeconds = 0;
        for (int frame = 0; frame < 600 * 60; frame++)
        {
            // The sideways shift runs from 0 to 0.6, inside the plate's half width of 1.5, so the
            // shots land at different places on it.
            if (frame % 4 == 0) FiringRange.Fire(template, new(frame % 7 * 0.1f, 0, 0), Vector3.UnitZ); // 900 rounds per minute
            game.Frame();
            // Ten seconds let the pools fill before the baseline is taken. After that, any object
            // that is not reused makes the final count differ.
            if (frame == 600) afterTenSeconds = FiringRange.CountObjects();
        }
        Assert.Equal(afterTenSeconds, FiringRange.CountObjects());
        // The lower bound guards against a count that is flat only because nothing was created.
        Assert.InRange(afterTenSeconds, 10, 60);
    }
}
