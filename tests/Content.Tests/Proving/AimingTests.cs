/*
 * Plays through aiming with simulated mouse and keys and measures what the player would see: where
 * shots land, when the zoom starts and ends, what the scope's camera shows and how fast the
 * picture moves. Each test takes a gun through the fixture, holds mouse button 1 to aim and
 * advances the game so that the zoom can take effect before anything is read. The view from ViewOf
 * tells whether the player is zooming and gives the eye's camera, while a scope has a second
 * camera under the held weapon.
 */
using System.Numerics;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Tests.Proving;

/// <summary>Aiming down sights and through scopes.</summary>
public sealed class AimingTests : ArmedPlayerFixture
{
    [Theory, InlineData(GunID.M4), InlineData(GunID.SVD)]
    public void Who_aims_and_fires_stays_in_place(GunID id)
    {
        WeaponInventorySystem inventory = Take(id);
        Vector3 before = inventory.transform.position;
        keys.Press(Middle, 1);
        game.Advance(0.4f);
        // The distance is compared after four bursts, so even a small push per shot adds up and
        // shows.
        for (int shot = 0; shot < 4; shot++) Press(0.6f);
        keys.Release(Middle, 1);
        Assert.InRange(Vector3.Distance(before, inventory.transform.position), 0, 0.02f);
    }

    [Theory, InlineData(GunID.M2010), InlineData(GunID.M4)]
    public void An_aimed_shot_hits_exactly_what_the_crosshair_is_on(GunID id)
    {
        WeaponInventorySystem inventory = Take(id);
        Transform eye = ViewOf(inventory).GetCamera().transform;
        const float wall = 29.5f;
        List<float> misses = [];
        // Both lines are taken at the moment of firing, before recoil or the bullet's flight can
        // change them. The test thus compares directions and not impacts.
        inventory.equippedTransfrom!.GetComponent<WeaponPhysicsShootingSystem>()!.OnFireBulletCallback += bullet =>
            misses.Add(Vector3.Distance(OnWall(eye), OnWall(bullet.transform)));
        keys.Press(Middle, 1);
        game.Advance(0.5f);
        for (int shot = 0; shot < 4; shot++)
        {
            // A short tap and a long pause are meant to give one shot each, which the count of
            // four below confirms. Without that count an empty list of misses would pass.
            Press(0.02f);
            game.Advance(2.5f);
        }
        Assert.Equal(4, misses.Count);
        Assert.All(misses, static miss => Assert.InRange(miss, 0, 0.01f));

        // Follows the forward direction to the front of the wall, whose centre is at 30 and whose
        // thickness is 1, hence 29.5. From Z = 0 with forward.Z = 0.5 the factor is 59, and 59 *
        // 0.5 is 29.5 again. It needs a forward.Z other than zero.
        static Vector3 OnWall(Transform from) => from.position + from.forward * ((wall - from.position.Z) / from.forward.Z);
    }

    [Fact]
    public void While_the_aim_key_is_held_a_reload_or_another_gun_is_followed_by_aiming_again()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem pistol = Make(GunID.GLOCK);
        inventory.AddItem(pistol);
        IAimCamera view = ViewOf(inventory);
        // A shot leaves room in the magazine, so that the reload has something to do.
        Press(0.05f);
        keys.Press(Middle, 1);
        game.Advance(0.2f);
        keys.Key(KeyCode.R);
        game.Advance(0.5f);
        Assert.False(view.IsZooming());
        // The aim button has been down all the time, so zooming must come back without a new
        // press.
        game.Advance(4);
        Assert.True(view.IsZooming());
        Press(0.05f);
        keys.Key(KeyCode.R);
        game.Advance(0.5f);
        // The switch comes half a second into the second reload, which is thereby interrupted.
        // Neither its end nor the putting away may raise the old gun for a moment.
        inventory.UseItem(pistol);
        game.Advance(0.3f);
        Assert.False(view.IsZooming(), "The gun is raised again while it is put away");
        game.Advance(1.2f);
        Assert.True(view.IsZooming());
        keys.Release(Middle, 1);
        game.Frame();
        Assert.False(view.IsZooming());
    }

    [Theory, InlineData(GunID.CROSSBOW), InlineData(GunID.M2010)]
    public void A_scope_never_shows_what_is_behind_a_wall(GunID id)
    {
        WeaponInventorySystem inventory = Take(id);
        IAimCamera view = ViewOf(inventory);
        var wall = new SceneObject("Near Wall").AddComponent<BoxCollider>();
        wall.size = new(4, 8, 0.2f);
        keys.Press(Middle, 1);
        // Brings the wall nearer in steps of 5 cm. The test passes at the first distance where the
        // gun is no longer aimed, provided that this is below 1.5 m, and fails if it is still
        // aimed when the loop runs out.
        for (var away = 2f; away > 0.3f; away -= 0.05f)
        {
            float face = view.GetCamera().transform.position.Z + away;
            // The wall is 0.2 thick, so its centre lies 0.1 behind the face. With the eye at Z = 0
            // and 2 m to go, the face is at 2 and the centre at 2.1.
            wall.transform.position = new(0, 0, face + 0.1f);
            game.Advance(0.5f);
            Assert.True(view.IsZooming() || away < 1.5f, "There is room to aim");
            if (!view.IsZooming()) return;
            Camera scope = inventory.equippedTransfrom!.sceneObject.GetComponentsInChildren<Camera>().Single();
            // Whatever lies nearer than the near plane isn't drawn. If that plane were beyond the
            // face, the wall would vanish from the picture and show what is behind it.
            Assert.True(scope.transform.position.Z + scope.nearClip < face, $"It looks through a wall {away:0.00} m away");
            Assert.True(scope.nearClip < 0.1f, "It looks through the frame of a window that the barrel reaches into");
            // The shift binds before the &, so this picks out the bit of the weapon's layer: the
            // scope must not draw the gun it sits on.
            Assert.Equal(0, scope.cullingMask & 1 << inventory.equippedTransfrom!.sceneObject.layer);
        }
        Assert.Fail("The gun is aimed inside the wall");
    }

    [Fact]
    public void Through_a_strong_scope_the_mouse_can_still_be_aimed()
    {
        WeaponInventorySystem inventory = Take(GunID.M2010);
        Camera eye = ViewOf(inventory).GetCamera();
        keys.MoveTo(Middle);
        game.Advance(0.5f);
        float atHip = PictureSpeed(eye);
        keys.Press(Middle, 1);
        game.Advance(0.7f);
        // Turning 10 degrees in a view of 60 gives 0.167, and 0.5 degrees in a view of 5 gives
        // 0.1. The ratio is then 0.6, which is allowed.
        Assert.InRange(PictureSpeed(inventory.equippedTransfrom!.GetComponentInChildren<Camera>()!) / atHip, 0.5f, 3);

        // How far the same movement of the mouse moves the picture, as a share of its height.
        float PictureSpeed(Camera seen)
        {
            Vector3 before = eye.transform.forward;
            keys.MoveTo(Middle + new Vector2(30, 0));
            game.Advance(0.5f);
            // Rounding can bring the product of two equal directions slightly above 1, for which
            // Acos gives NaN.
            float turned = float.RadiansToDegrees(MathF.Acos(Math.Min(1, Vector3.Dot(before, eye.transform.forward))));
            // Turns the view back, so that the next measurement starts from the same direction.
            keys.MoveTo(Middle);
            game.Advance(0.5f);
            return turned / seen.fieldOfView;
        }
    }

    [Fact]
    public void Through_a_scope_a_health_bar_is_as_far_above_the_head_as_it_looks_there()
    {
        Camera eye = ViewOf(Take(GunID.M2010)).GetCamera();
        Transform head = new SceneObject("Head").transform;
        head.position = eye.transform.position + eye.transform.forward * 25;
        var health = head.sceneObject.AddComponent<ObjectHealth>();
        OverheadHealthBar.Attach(head, health);
        health.TakeDamage(10);
        game.Advance(0.7f);
        Transform bar = head.GetComponentInChildren<Canvas>()!.transform;
        // The head is straight ahead and thus at 0.5, the middle of the picture. A bar at 0.52 is
        // 0.02 above it. Both readings use the eye's camera and not the scope's, so it is here
        // that the gap has to grow on aiming.
        float AboveHead() => eye.WorldToViewport(bar.position).Y - 0.5f;
        float unaided = AboveHead();
        keys.Press(Middle, 1);
        game.Advance(0.7f);
        Assert.InRange(AboveHead() / unaided, 3, 20);
    }
}
