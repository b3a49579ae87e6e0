/*
 * Fires pooled bullets at plates and throws pooled cartridge cases on a floor, to show that none
 * is lost. Fire takes a bullet from the shared pool, launches it and counts its collisions in hits
 * under the name of what it struck. Plate builds the targets and Marks counts the decals below
 * one, so a test can compare shots, hits and marks. Bullets fly only while game.Advance runs, so
 * the tests leave time for the last ones to arrive before they count.
 */
using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Game.Guns;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;
using Pool = VantorFPSRuntime.CoreModules.Pattern.Singleton<VantorFPSRuntime.SystemModules.PoolManager>;

namespace Tolerance.Content.Tests.Guns;

/// <summary>Fires every gun's bullets from the object pool, as the shooting system does.</summary>
public sealed class ShotTests : GunFixture
{
    /// <summary>
    /// Keyed by object name, so targets in one test need different names. xUnit creates a new
    /// instance for each test, so the counts start empty.
    /// </summary>
    private readonly Dictionary<string, int> hits = [];

    private void Fire(PhysicsBullet template, Vector3 from, Vector3 towards)
    {
        PoolManager pool = Pool.GetRuntimeInstance()!;
        Vector3 direction = Vector3.Normalize(towards - from);
        PhysicsBullet bullet = pool.CreateOrPop<PhysicsBullet>(template, from, Angles.Look(direction, Vector3.UnitY), pool.transform)!;
        bullet.ApplySpeed(direction);
        bullet.OnCollisionCallback += Count;
        // The pool hands the same bullet out again, so both handlers must come off when it goes
        // back. Otherwise its next hit would be counted twice.
        bullet.OnBeforePushCallback += Release;

        void Count(Transform hit) => hits[hit.name] = hits.GetValueOrDefault(hit.name) + 1;
        void Release() { bullet.OnCollisionCallback -= Count; bullet.OnBeforePushCallback -= Release; }
    }

    private static SceneObject Plate(string name, Vector3 at, float width = 4)
    {
        var plate = new SceneObject(name);
        plate.transform.position = at;
        var collider = plate.AddComponent<BoxCollider>();
        (collider.size, collider.sharedMaterial) = (new(width, width, 0.02f), ImpactMarks.Metal);
        return plate;
    }
    private static int Marks(SceneObject on) => on.GetComponentsInChildren<DecalObject>().Count;

    [Theory, MemberData(nameof(All))]
    public void Near_and_far_targets_in_turn_are_hit_by_each_shot_marked_and_pushed(GunID id)
    {
        PhysicsBullet template = Guns.gunAssets.gunData[id].bullet!;
        SceneObject near = Plate("Near", new(0, 0, 3)), far = Plate("Far", new(0, 5, 25));
        // Without gravity or drag, the bullets are what sets this plate moving, and the large mass
        // keeps it about where the later shots are aimed.
        Rigidbody loose = far.AddComponent<Rigidbody>();
        (loose.useGravity, loose.mass, loose.drag) = (false, 1000, 0);
        const int shots = 24;
        for (int shot = 0; shot < shots; shot++)
        {
            Vector3 offset = new((shot - shots / 2) * 0.12f, 0, 0);
            // Even shots fly at height 0 into Near, odd ones at height 5 over it into Far. Shot 3
            // has X = (3 - 12) * 0.12 = -1.08 and Y = 5.
            Fire(template, offset with { Y = shot % 2 * 5 }, offset + new Vector3(0, shot % 2 * 5, 25));
            game.Advance(0.1f);
        }
        game.Advance(1);
        Assert.Equal((shots / 2, shots / 2), (hits["Near"], hits["Far"]));
        Assert.Equal((shots / 2, shots / 2), (Marks(near), Marks(far)));
        Assert.True(loose.velocity.Z > 0.01f);
    }

    [Fact]
    public void Two_shooters_with_the_same_gun_lose_none_of_2000_shots()
    {
        PhysicsBullet template = Guns.gunAssets.gunData[GunID.M4].bullet!;
        SceneObject left = Plate("Left", new(-3, 0, 8)), right = Plate("Right", new(3, 0, 8));
        int seen = 0;
        for (int shot = 0; shot < 1000; shot++)
        {
            // The aim steps through a grid of 40 by 25 points, a different one for each of the
            // 1000 shots. Shot 81 is aimed 0.95 left of the middle and at height 2 * 0.08 - 1 =
            // -0.84.
            foreach (float x in new[] { -3f, 3 }) Fire(template, new(x, 0, 0), new(x + shot % 40 * 0.05f - 1, shot / 40 % 25 * 0.08f - 1, 8));
            game.Advance(0.1f);
            // After each hundredth shot the last bullets get time to land, and the marks are
            // counted and then pushed away. ToArray takes a copy first, so the loop does not
            // depend on a set that Push may change.
            if (shot % 100 != 99) continue;
            game.Advance(0.1f);
            seen += Marks(left) + Marks(right);
            foreach (DecalObject mark in SceneObject.FindAll<DecalObject>().ToArray()) mark.Push();
        }
        Assert.Equal((1000, 1000, 2000), (hits["Left"], hits["Right"], seen));
    }

    [Fact]
    public void All_of_400_pellets_arrive()
    {
        GunObject gun = Guns.gunAssets.gunData[GunID.MB590];
        SceneObject plate = Plate("Plate", new(0, 0, 15), 6);
        int pellets = gun.firingModes[0].pelletCount, fired = 0;
        while (fired < 400)
        {
            // The second condition cuts the last shot short: with 9 pellets, 44 shots make 396 and
            // the next fires 4. Setting Z to 0 keeps the aim on the plate, within 1 m of its
            // middle.
            for (int i = 0; i < pellets && fired < 400; i++, fired++)
                Fire(gun.bullet!, Vector3.Zero, new Vector3(0, 0, 15) + Rng.InsideUnitSphere with { Z = 0 });
            game.Advance(0.25f);
        }
        Assert.Equal((400, 400), (hits["Plate"], Marks(plate)));
    }

    [Fact]
    public void Two_hundred_cases_come_to_lie_on_a_floor_of_triangles()
    {
        var floor = new SceneObject("Floor").AddComponent<MeshCollider>();
        // Two triangles form a square of 18 m at height 0, with corners ordered so that (b - a) ×
        // (c - a) points up.
        floor.mesh = new CollisionMesh([new(-9, 0, -9), new(9, 0, -9), new(9, 0, 9), new(-9, 0, 9)], [0, 2, 1, 0, 3, 2]);
        BulletShell[] templates = [.. Guns.gunAssets.gunData.Values.SelectMany(gun => gun.shellUsed).Select(eject => eject.shell!)];
        var cases = new List<BulletShell>();
        while (cases.Count < 200)
        {
            BulletShell thrown =
                Pool.GetRuntimeInstance()!.CreateOrPop<BulletShell>(templates[cases.Count % templates.Length], new(0, 1.4f, 0), Quaternion.Identity)!;
            thrown.Throw(Vector3.Normalize(new Vector3(1, 0.5f, 0) + Rng.InsideUnitSphere * 0.3f), 0.045f);
            cases.Add(thrown);
            // Throwing 200 cases takes 4 s, so with the wait below the first has about 8 s to
            // settle and the last about 4.
            game.Advance(0.02f);
        }
        game.Advance(4);
        Assert.All(cases, lying =>
        {
            // A resting case sinks into the floor by restingDepth, so its centre lies that much
            // below its radius. A case that fell through would be far under the lower limit.
            float radius = lying.GetComponent<CapsuleCollider>()!.radius - Physics.restingDepth;
            Assert.InRange(lying.transform.position.Y, radius - 0.001f, 0.05f); // some stand on end for a while
        });
        // An average is used so that a few cases may still be rolling.
        Assert.True(cases.Average(lying => lying.GetComponent<Rigidbody>()!.velocity.Length()) < 0.05f);
    }
}
