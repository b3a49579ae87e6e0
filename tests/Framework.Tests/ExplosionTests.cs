/*
 * Checks the blasts of rockets and grenades, and the random samples used for spread. Victims
 * record the damage of their hits, and distance bands decide how much a target takes. A rocket
 * bursts on contact and applies every band that fits, while a grenade waits for its fuse and
 * applies the first one. Tests place their targets, launch or arm the explosive, then advance the
 * game far enough for it to go off.
 */
using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Framework.Tests;

public class ExplosionTests
{
    private static Victim Target(Vector3 at)
    {
        SceneObject target = FiringRange.Plate(at, Vector3.One, "Target");
        // Without gravity a target keeps its height and distance until a blast moves it.
        target.AddComponent<Rigidbody>().useGravity = false;
        return target.AddComponent<Victim>();
    }
    /// <summary>
    /// The bands overlap on purpose: up to 10 away the damage is 15, and between 4 and 6 another
    /// band offers 100.
    /// </summary>
    private static readonly DistanceSettings[] Bands = [new(new(0, 10), 15, 10, 0), new(new(4, 6), 100, 10, 0)];

    [Fact]
    public void A_projectile_explodes_once_on_contact_with_every_band_that_fits()
    {
        using var game = new HeadlessGame();
        PhysicsProjectile template = FiringRange.Template<PhysicsProjectile>("Rocket", rocket => (rocket.Speed, rocket.distanceSettings) = (60, Bands));
        FiringRange.Plate(new(0, 0, 10), new(3, 3, 0.1f), "Wall");
        // The rocket bursts at the wall near Z = 10. The targets are then about 2, 5 and 20 to the
        // side: inside one band, both bands and none.
        Victim near = Target(new(2, 0, 9.5f)), both = Target(new(5, 0, 9.9f)), far = Target(new(20, 0, 10));
        int kills = 0;
        for (int round = 0; round < 2; round++)
        {
            var rocket = (PhysicsProjectile)FiringRange.Fire(template, Vector3.Zero, Vector3.UnitZ);
            // The handler is attached in the first round only, yet the count is checked after
            // both.
            if (round == 0) rocket.OnHealthCollisionKillCallback += _ => kills++;
            game.Advance(0.5f);
            Assert.False(rocket.sceneObject.activeSelf);
            if (round == 0)
            {
                Assert.Equal([15f], near.Hits);
                Assert.Equal([15f, 100], both.Hits);
                Assert.Empty(far.Hits);
                // The blast also pushes: the target at X = 2 moves away along positive X.
                Assert.True(near.GetComponent<Rigidbody>()!.velocity.X > 1);
            }
        }
        Assert.Equal((2, 1), (near.Hits.Count, kills)); // no second kill event for a dead target
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_grenade_goes_off_after_its_fuse_and_walls_shield(bool wall)
    {
        using var game = new HeadlessGame();
        PhysicsGrenade grenade = SceneObject.Instantiate(FiringRange.Template<PhysicsGrenade>("Grenade", made => made.SetDistanceSettings(Bands)));
        grenade.GetComponent<Rigidbody>()!.useGravity = false;
        Victim target = Target(new(5, 0, 0));
        if (wall) FiringRange.Plate(new(2.5f, 0, 0), new(0.2f, 3, 3), "Wall");
        Assert.True(grenade.PullPin());
        // A second pull is refused, so it can't restart the fuse.
        Assert.False(grenade.PullPin());
        // The fuse must burn between 4.9 and 5.1 seconds: no hit before, a hit after.
        game.Advance(4.9f);
        Assert.Empty(target.Hits);
        game.Advance(0.2f);
        Assert.Equal(wall ? [] : new[] { 15f }, target.Hits); // only the first matching band
        Assert.False(grenade.sceneObject.activeSelf);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_blast_hurts_a_body_once_however_many_hitboxes_it_reaches(bool launched)
    {
        using var game = new HeadlessGame();
        var body = new SceneObject("Body").AddComponent<CharacterHealth>();
        // From the origin, where the grenade lies, the part centres are about 5.25, 5.06 and 5
        // away, so the limit at 5.05 separates the lowest one from the others.
        foreach (float height in new[] { 1.6f, 0.8f, 0 })
        {
            SceneObject part = FiringRange.Plate(new(0, height, 5), new(0.3f), "Part");
            part.transform.SetParent(body.transform);
            (part.AddComponent<Hitbox>().protection, part.GetComponent<Hitbox>()!.multiplier) = (0, 70);
        }
        game.Frame();
        DistanceSettings[] bands = [new(new(0, 5.05f), 20, 10, 0), new(new(5.05f, 10), 5, 10, 0)]; // only the feet are in the first
        if (launched)
        {
            FiringRange.Plate(new(0, 0, 0.5f), new(1, 1, 0.1f), "Wall");
            FiringRange.Fire(FiringRange.Template<PhysicsProjectile>("Rocket", rocket => (rocket.Speed, rocket.distanceSettings) = (60, bands)),
                new(0, 0, -1), Vector3.UnitZ);
            game.Advance(0.5f);
        }
        else
        {
            PhysicsGrenade grenade = SceneObject.Instantiate(FiringRange.Template<PhysicsGrenade>("Grenade", made => made.SetDistanceSettings(bands)));
            grenade.GetComponent<Rigidbody>()!.useGravity = false;
            grenade.PullPin();
            game.Advance(5.1f);
        }
        // One hit of 20 reaches the body. Counting the other parts too would leave less than 80,
        // and taking only the outer band's 5 would leave more.
        Assert.Equal(80, body.GetHealth());
    }

    [Fact]
    public void A_blast_reaches_everyone_in_a_crowd()
    {
        using var game = new HeadlessGame();
        // Twenty rows of twenty boxes stand 0.2 apart, though each is 1 wide, so they overlap
        // heavily. A search that kept only a limited number of colliders would leave some victims
        // without a hit.
        Victim[] crowd = [.. Enumerable.Range(0, 400).Select(i => Target(new(i % 20 * 0.2f - 2, 0, i / 20 * 0.2f + 1)))];
        FiringRange.Fire(FiringRange.Template<PhysicsProjectile>("Rocket", rocket => (rocket.Speed, rocket.distanceSettings) = (60, [new()])),
            new(0, 0, -5), Vector3.UnitZ);
        game.Advance(0.3f);
        Assert.All(crowd, victim => Assert.Single(victim.Hits));
    }

    [Fact]
    public void Gaussian_samples_stay_in_range_and_never_hang()
    {
        Rng.Seed(1);
        var gaussian = new GaussianDistribution();
        // Only about 11 in 100 draws from this distribution fall between 0.2 and 0.5, so the
        // limits really have to be enforced.
        Assert.All(Enumerable.Range(0, 200), _ => Assert.InRange(gaussian.Next(0, 1, 0.2f, 0.5f), 0.2f, 0.5f));
        float[] drawn = [.. Enumerable.Range(0, 4000).Select(_ => gaussian.Next(5, 2))];
        Assert.Equal(5, drawn.Average(), 0.2f);
        // 3 to 7 is one standard deviation of 2 on either side of the mean 5, which holds about
        // 68% of a normal distribution.
        Assert.Equal(0.68f, drawn.Count(x => x is > 3 and < 7) / 4000f, 0.04f);
        Assert.Equal(new(1, 2, 3), new ShotgunBulletItem().GenerateVariance(new(1, 2, 3)));
        // No number lies between a minimum of 5 and a maximum of 1; the call must still return,
        // here with the mean 0.
        Assert.Equal(0, gaussian.Next(0, 1, 5, 1));
    }
}
