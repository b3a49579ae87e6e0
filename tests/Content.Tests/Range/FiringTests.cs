/*
 * Presses and releases the trigger of a shooter and counts what comes out, over simulated time.
 * Take prepares the shooter with a gun, a fire mode and a number of rounds, and returns a list to
 * which each shot adds the rounds then left; the list's length is thus the number of shots. Other
 * tests watch the callbacks for pellets, grenades and sounds, or the turn of the view after
 * recoil.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Tests.Range;

/// <summary>What the trigger does in each fire mode.</summary>
public sealed class FiringTests : Guns.GunFixture
{
    /// <summary>
    /// The mode is reached by stepping through the gun's modes, so the gun must have the one asked
    /// for or the loop doesn't end.
    /// </summary>
    private ShootingSystem Take(GunID id, FIRING_MODE mode, int rounds, out List<int> left)
    {
        var shooter = new SceneObject("Shooter").AddComponent<ShootingSystem>();
        shooter.Initialize();
        shooter.EquipGun(GunManager.instance.SpawnNewGun(id));
        while (shooter.currentFiringMode != mode) shooter.ChangeFiringMode();
        shooter.currentBulletCount = rounds;
        // A lambda can't capture an out parameter, so it adds to the same list through a local.
        List<int> counts = left = [];
        shooter.OnBulletShotCallback += () => counts.Add(shooter.currentBulletCount);
        return shooter;
    }

    [Theory]
    [InlineData(GunID.M4, FIRING_MODE.AUTO, 3, 3)]   // held: until it is empty
    [InlineData(GunID.M4, FIRING_MODE.BURST, 30, 3)] // once for each press
    [InlineData(GunID.M4, FIRING_MODE.BURST, 2, 2)]
    [InlineData(GunID.KRV, FIRING_MODE.BURST, 25, 2)]
    [InlineData(GunID.M4, FIRING_MODE.SEMI, 30, 1)]
    public void A_held_trigger_fires_as_the_gun_is_set(GunID gun, FIRING_MODE mode, int rounds, int shots)
    {
        ShootingSystem shooter = Take(gun, mode, rounds, out List<int> left);
        shooter.OnShootButtonDown();
        game.Advance(2);
        Assert.Equal(shots, left.Count);
        // The press is consumed, so a new one is needed to fire again.
        Assert.False(shooter.isShootingButtonPressed);
    }

    [Theory]
    [InlineData(GunID.M4)]
    [InlineData(GunID.MCX)]
    [InlineData(GunID.KRV)]
    [InlineData(GunID.G3)]
    public void An_automatic_gun_keeps_its_rate(GunID id)
    {
        const float seconds = 4;
        // 200 rounds last the 4 s up to a rate of 3000 a minute, so the magazine doesn't limit the
        // count.
        ShootingSystem shooter = Take(id, FIRING_MODE.AUTO, 200, out List<int> left);
        shooter.OnShootButtonDown();
        game.Advance(seconds);
        shooter.OnShootButtonUp();
        int fired = left.Count;
        // A frame more than the rate says for each shot. Guns whose rates differ by less than a frame must still differ.
        Assert.InRange(fired - seconds / (60 / shooter.equippedGun!.liveStats.fireRate + Time.FrameLength), 0, 1.5f);
        game.Advance(1);
        Assert.Equal(fired, left.Count);
    }

    /// <summary>
    /// The length of the shot's sound serves as the time of the bolt's cycle. A second press right
    /// after it must fire within 0.1 s: five rounds become 4, then 3.
    /// </summary>
    [Fact]
    public void A_bolt_action_fires_again_as_soon_as_its_bolt_is_closed()
    {
        ShootingSystem shooter = Take(GunID.M2010, FIRING_MODE.SEMI, 5, out List<int> left);
        shooter.OnShootButtonDown();
        game.Advance(shooter.equippedGun!.gunshotClip!.length);
        shooter.OnShootButtonDown();
        game.Advance(0.1f);
        Assert.Equal([4, 3], left);
    }

    /// <summary>
    /// The callback comes once even without a round, and the count stays at 0 instead of going
    /// negative.
    /// </summary>
    [Fact]
    public void An_empty_revolver_still_cycles()
    {
        ShootingSystem shooter = Take(GunID.GP100, FIRING_MODE.SEMI, 0, out List<int> left);
        shooter.OnShootButtonDown();
        game.Advance(0.5f);
        Assert.Equal([0], left);
    }

    [Fact]
    public void Pellets_fired_along_the_barrel_spread_in_a_cone()
    {
        ShootingSystem shooter = Take(GunID.MB590, FIRING_MODE.SEMI, 1, out _);
        shooter.SetRecoil(0);
        shooter.pelletCount = 200;
        var wall = new SceneObject("Wall");
        wall.transform.position = new(0, 0, 40);
        wall.AddComponent<BoxCollider>().size = new(50, 50, 1);
        List<float> sideways = [];
        // For a unit vector, the X part is the sine of the sideways angle, nearly the angle itself
        // when it is small. The accepted average is about 1.4 to 3.4 degrees.
        shooter.OnFireBulletCallback += pellet => sideways.Add(MathF.Abs(pellet.transform.forward.X));
        shooter.OnShootButtonDown();
        Assert.InRange(sideways.Average(), 0.025f, 0.06f); // radians, however far the wall is
    }

    /// <summary>
    /// Adds up the damage received. Bullets are ignored, so harm comes only from ReceiveDamage.
    /// </summary>
    private sealed class Figure : Component, IHitOwner
    {
        public float harm;
        public void TakeBullet(PhysicsBullet bullet, RemoteCollider zone) { }
        public void ReceiveDamage(float damage, RemoteCollider zone) => harm += damage;
    }

    [Fact]
    public void A_grenade_hurts_whoever_is_near_once_and_the_launcher_must_reload()
    {
        ShootingSystem shooter = Take(GunID.M4, FIRING_MODE.AUTO, 30, out List<int> left);
        GunObject gun = shooter.equippedGun!;
        GunPartCategoryData rail = gun.GetGunPartCategoryData(PART_CATEGORY.BOTTOM_RAIL)!;
        gun.ToggleActiveGunPart(PART_CATEGORY.BOTTOM_RAIL, rail.gunParts.FindIndex(part => part.secondaryFireMode));
        var wall = new SceneObject("Wall");
        wall.transform.position = new(0, 0, 14);
        wall.AddComponent<BoxCollider>().size = new(8, 8, 0.2f);
        var beside = new SceneObject("Beside").AddComponent<Figure>();
        // Three zones belong to one owner, close to where the grenade meets the wall. If the blast
        // hurt once per zone, the sum would be threefold, which the upper limit is there to catch.
        foreach (float height in (float[])[0, 0.5f, 1])
        {
            var zone = new SceneObject("Zone", beside.transform);
            zone.transform.position = new(1, height, 13);
            zone.AddComponent<BoxCollider>().size = new(0.3f);
            zone.AddComponent<RemoteCollider>().Initialize(beside);
        }
        int fired = 0;
        shooter.OnFireProjectileCallback += _ => fired++;
        shooter.OnSecondaryFire();
        game.Advance(0.5f);
        Assert.InRange(beside.harm, 50, 200);
        // Half a second after the grenade, neither trigger may fire: no second grenade and no
        // bullet from the 30. After 1.8 s more the launcher is ready again.
        shooter.OnSecondaryFire();
        shooter.OnShootButtonDown();
        game.Advance(0.3f);
        shooter.OnShootButtonUp();
        Assert.Equal((1, 0, 30), (fired, left.Count, shooter.currentBulletCount));
        game.Advance(1.5f);
        shooter.OnSecondaryFire();
        Assert.Equal(2, fired);
    }

    /// <summary>
    /// In the mechanism 1 is open and 0 closed. Half a second after the grenade both bolt and tube
    /// are open; 2 s later only the tube has closed, so reloading the launcher must not release the
    /// bolt of the empty gun.
    /// </summary>
    [Fact]
    public void An_empty_gun_stays_locked_open_while_its_launcher_is_reloaded()
    {
        ShootingSystem shooter = Take(GunID.M4, FIRING_MODE.SEMI, 0, out _);
        GunObject gun = shooter.equippedGun!;
        GunPartCategoryData rail = gun.GetGunPartCategoryData(PART_CATEGORY.BOTTOM_RAIL)!;
        gun.ToggleActiveGunPart(PART_CATEGORY.BOTTOM_RAIL, rail.gunParts.FindIndex(part => part.secondaryFireMode));
        gun.ShowShot(rounds: 0);
        game.Advance(0.5f);
        shooter.OnSecondaryFire();
        game.Advance(0.5f);
        Assert.Equal((1, 1), (gun.mechanism.Get(Moves.Bolt), gun.mechanism.Get(Moves.LauncherTube)));
        game.Advance(2);
        Assert.Equal((1, 0), (gun.mechanism.Get(Moves.Bolt), gun.mechanism.Get(Moves.LauncherTube)));
    }

    /// <summary>Pulls the view back onto the target while it fires.</summary>
    private sealed class SteadyHand : ShootingSystem
    {
        public float Pitch => pitch;

        /// <summary>
        /// While the trigger is held, the pull is the exact opposite of the pitch: at 3 it is -3.
        /// It goes both to the recoil's account and to the view, before the base class updates.
        /// </summary>
        protected override void Update()
        {
            var pull = new Vector2(0, isShootingButtonPressed ? -pitch : 0);
            CounterRecoil(pull);
            Turn(pull);
            base.Update();
        }
    }

    /// <summary>
    /// The climb has already been pulled down by hand. If recovery took it off a second time, the
    /// pitch would leave the range of 0 to 5.
    /// </summary>
    [Fact]
    public void After_a_burst_that_was_held_down_by_hand_the_view_does_not_dive()
    {
        var shooter = new SceneObject("Shooter").AddComponent<SteadyHand>();
        shooter.Initialize();
        shooter.EquipGun(GunManager.instance.SpawnNewGun(GunID.AK));
        shooter.OnShootButtonDown();
        game.Advance(1);
        shooter.OnShootButtonUp();
        game.Advance(1);
        Assert.InRange(shooter.Pitch, 0, 5);
    }

    /// <summary>
    /// No bullet is fired beforehand, so recovery can't depend on anything that an earlier shot has
    /// set up.
    /// </summary>
    [Fact]
    public void The_view_recovers_from_a_grenade_that_is_the_first_shot()
    {
        ShootingSystem shooter = Take(GunID.M4, FIRING_MODE.AUTO, 30, out _);
        shooter.recoilHinge = new SceneObject("Hinge").transform;
        shooter.SetRecoil(0);
        shooter.OnSecondaryFire();
        game.Advance(3);
        Assert.InRange(shooter.recoilHinge.right.Y, -0.02f, 0.02f); // about a degree
    }

    [Fact]
    public void A_pause_in_the_middle_of_a_burst_does_not_turn_the_view()
    {
        ShootingSystem shooter = Take(GunID.M4, FIRING_MODE.AUTO, 30, out _);
        shooter.OnShootButtonDown();
        game.Advance(0.33f);
        Quaternion before = shooter.transform.rotation;
        // The override lasts for this one statement. A whole minute passes in the middle of the
        // burst, and the rotation must be exactly equal afterwards, not merely close.
        using (Time.OverrideScale()) game.Advance(60);
        Assert.Equal(before, shooter.transform.rotation);
    }

    [Theory]
    [InlineData(GunID.GLOCK, "casingPistolConcrete")]
    [InlineData(GunID.AK, "casingRifleConcrete")]
    public void A_case_is_heard_once_on_the_floor(GunID id, string sound)
    {
        ShootingSystem shooter = Take(id, FIRING_MODE.SEMI, 5, out _);
        var floor = new SceneObject("Floor");
        floor.transform.position = new(0, -1.6f, 0);
        // The top of the floor is at y -1.5, and its material decides which sound is expected. The
        // gun's own sounds may be in the list too; only the named one must occur exactly once.
        var ground = floor.AddComponent<BoxCollider>();
        (ground.size, ground.sharedMaterial) = (new(20, 0.2f, 20), Effects.ImpactMarks.Concrete);
        List<string> heard = [];
        void Hear(AudioClip clip) => heard.Add(clip.name);
        Playback.Started += Hear;
        shooter.OnShootButtonDown();
        game.Advance(3);
        Playback.Started -= Hear;
        Assert.Single(heard, sound);
    }

    /// <summary>
    /// The trigger isn't released before the change of guns. Shots of the first gun are cleared
    /// from the list, so anything in it afterwards was fired by the new one.
    /// </summary>
    [Fact]
    public void Another_gun_is_not_fired_by_the_trigger_of_the_last_one()
    {
        ShootingSystem shooter = Take(GunID.M4, FIRING_MODE.AUTO, 30, out List<int> left);
        shooter.OnShootButtonDown();
        game.Advance(0.3f);
        shooter.EquipGun(GunManager.instance.SpawnNewGun(GunID.AK));
        left.Clear();
        game.Advance(0.5f);
        Assert.Empty(left);
    }
}
