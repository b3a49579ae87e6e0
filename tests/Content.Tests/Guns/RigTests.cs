/*
 * Works a gun through its GunSimulator as a player's hand would, and checks the simulator's state,
 * the ammunition count and the moving pieces. Take supplies the simulator and the shooting system
 * of one gun: the count lives in the shooting system, and the simulator's READY, SHOOTING or EMPTY
 * state has to agree with it. Some tests raise the trigger, charge and reload events directly,
 * while others press and drag a GunSimulatorCollider found by TouchPart. Springs, firing and
 * falling magazines need game.Advance before their results can be read.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Tests.Guns;

/// <summary>Operating a gun's parts by hand through its simulator.</summary>
public sealed class RigTests : GunFixture
{
    private static (GunSimulator Rig, ShootingSystem Shooter) Take(GunID id)
    {
        (GunObject gun, GunSimShootingController shooter) = TakeInSimulator(id);
        return (gun.simulator, shooter);
    }

    [Fact]
    public void Only_a_ready_gun_fires_and_any_reload_readies_it()
    {
        (GunSimulator rig, ShootingSystem shooter) = Take(GunID.M4);
        shooter.currentBulletCount = 1;
        rig.OnTriggerDown();
        // The state and the button change at once, before any time passes. The single round is
        // then gone within 0.2 s, and the button is let go without OnTriggerRelease.
        Assert.Equal((SIM_GUN_STATE.SHOOTING, true), (rig.currentState, shooter.isShootingButtonPressed));
        game.Advance(0.2f);
        Assert.Equal((SIM_GUN_STATE.EMPTY, false), (rig.currentState, shooter.isShootingButtonPressed));
        // Pulling the trigger of an empty gun must neither leave EMPTY nor take the count below
        // zero.
        rig.OnTriggerDown();
        game.Advance(0.2f);
        Assert.Equal((SIM_GUN_STATE.EMPTY, 0), (rig.currentState, shooter.currentBulletCount));
        rig.OnTriggerRelease();
        rig.ReloadEvent();
        Assert.Equal((30, SIM_GUN_STATE.READY), (shooter.currentBulletCount, rig.currentState));

        // The count is changed behind the simulator's back, and pulling the handle must bring the
        // state into line. After that, loading a round is enough to make the gun ready, with no
        // second pull.
        shooter.currentBulletCount = 0;
        rig.ChargePulledEvent();
        Assert.Equal(SIM_GUN_STATE.EMPTY, rig.currentState);
        shooter.LoadRound();
        game.Advance(0.05f);
        Assert.Equal(SIM_GUN_STATE.READY, rig.currentState);
    }

    [Fact]
    public void The_charging_handle_ejects_a_cartridge_only_from_a_ready_gun()
    {
        (GunSimulator rig, ShootingSystem shooter) = Take(GunID.M4);
        shooter.currentBulletCount = 2;
        // Three pulls starting from two rounds: 2 to 1 stays ready, 1 to 0 becomes empty, and the
        // third finds nothing to eject and leaves the count at 0.
        foreach ((int left, SIM_GUN_STATE state) in new[] { (1, SIM_GUN_STATE.READY), (0, SIM_GUN_STATE.EMPTY), (0, SIM_GUN_STATE.EMPTY) })
        {
            // The handle is put at full travel by hand, so the check after 0.2 s shows that it
            // springs back by itself.
            rig.gun.mechanism.Set(Moves.ChargingHandle, 1);
            rig.ChargePulledEvent();
            Assert.Equal((left, state), (shooter.currentBulletCount, rig.currentState));
            Assert.Equal(left > 0, rig.gun.bulletChainController!.bullets[0].activeSelf);
            game.Advance(0.2f);
            Assert.Equal(0, rig.gun.mechanism.Get(Moves.ChargingHandle));
        }
    }

    private static GunSimulatorCollider TouchPart(GunSimulator rig, string label)
    {
        GunPartInteractor hand = GunSimulatorManager.instance.interactor;
        // The gun is bound before Parts is read, so that the list belongs to this gun. Single
        // throws unless exactly one part carries the label.
        hand.Bind(rig.gun);
        return hand.Parts.Single(part => part.label == label);
    }

    [Fact]
    public void A_bolt_that_is_held_open_closes_only_when_its_handle_is_pulled_through()
    {
        (GunSimulator rig, ShootingSystem shooter) = Take(GunID.M4);
        GunSimulatorCollider handle = TouchPart(rig, "Charging handle");
        Camera view = GunSimulatorManager.instance.simCam;
        // The camera stands to the side and faces the gun, so the handle's travel along the barrel
        // runs across the view and can be followed by dragging.
        view.transform.SetPositionAndRotation(new(-1, 0, 0), Angles.ToRotation(0, 90, 0));
        shooter.currentBulletCount = 0;
        rig.gun.ShowShot(rounds: 0);
        game.Advance(0.2f);
        // A pull that stops at 0.3 leaves the bolt and its catch at 1, while a full pull lets both
        // return to 0. The handle itself comes back in both cases.
        foreach ((float pull, float open) in new[] { (0.3f, 1f), (1, 0) })
        {
            handle.OnPointerDown(handle.targetObj.transform.position);
            // Drags in steps of 5 along the direction in which the handle moves on screen. The
            // limit of 60 steps ends the loop if the amount is never reached.
            for (int i = 0; i < 60 && handle.amount < pull; i++) handle.OnDrag(view, Vector2.Normalize(handle.TravelOnScreen(view)) * 5);
            // The bolt is still open while the handle is held, even after a full pull; it closes
            // on release.
            Assert.Equal(1, rig.gun.mechanism.Get(Moves.Bolt));
            handle.OnPointerUp();
            game.Advance(1);
            Assert.Equal((0, open, open), (handle.amount, rig.gun.mechanism.Get(Moves.Bolt), rig.gun.mechanism.Get(Moves.Catch)));
        }
    }

    [Theory, InlineData(1), InlineData(-1)]
    public void A_steady_pull_opens_the_cylinder_from_either_side(int side)
    {
        (GunSimulator rig, _) = Take(GunID.GP100);
        GunSimulatorCollider cylinder = TouchPart(rig, "Cylinder");
        Camera view = GunSimulatorManager.instance.simCam;
        // Side 1 looks from +X with a yaw of -90 and side -1 from -X with a yaw of 90, so the
        // camera faces the gun both times.
        view.transform.SetPositionAndRotation(new(side, 0, 0), Angles.ToRotation(0, -90 * side, 0));
        // The point is given in the cylinder's own space, 18 mm towards the camera, and turned
        // into a world position for the press.
        cylinder.OnPointerDown(Vector3.Transform(new(side * 0.018f, 0.03f, 0), cylinder.targetObj.transform.localToWorld));
        for (int i = 0; i < 25; i++) cylinder.OnDrag(view, new(0, -5));
        Assert.True(cylinder.eventWasTriggered);
    }

    [Fact]
    public void The_quickest_click_leaves_no_button_pressed()
    {
        (GunSimulator rig, _) = Take(GunID.M4);
        GunSimulatorCollider button = TouchPart(rig, "Magazine release");
        button.OnPointerDown(default);
        // Press and release come with no frame between them, so the release must also undo a press
        // that has not yet been shown.
        button.OnPointerUp();
        game.Advance(1);
        Assert.Equal(0, button.amount);
    }

    [Fact]
    public void The_bolt_draws_out_the_chambered_cartridge_while_there_is_one()
    {
        (GunSimulator rig, ShootingSystem shooter) = Take(GunID.AK);
        shooter.currentBulletCount = 1;
        SceneObject cartridge = rig.gun.bulletAnimObj!;
        rig.OnChargeHandleTouch();
        float closed = cartridge.transform.position.Z;
        // Back is towards smaller Z. At 0.8 of its travel the bolt must have drawn the cartridge
        // more than 5 cm back.
        rig.gun.mechanism.Set(Moves.Bolt, 0.8f);
        Assert.True(cartridge.activeInHierarchy && cartridge.transform.position.Z < closed - 0.05f);
        rig.ChargePulledEvent();
        Assert.False(cartridge.activeSelf);
        // The pull has used up the only round, so touching the handle again must not bring the
        // cartridge back.
        rig.OnChargeHandleTouch();
        Assert.False(cartridge.activeSelf);
    }

    [Fact]
    public void The_trigger_returns_by_itself_when_the_magazine_runs_dry()
    {
        (GunSimulator rig, ShootingSystem shooter) = Take(GunID.M4);
        shooter.currentBulletCount = 2;
        rig.OnTriggerDown();
        game.Advance(0.05f);
        Assert.Equal(1, rig.gun.mechanism.Get(Moves.Trigger));
        // Fully pressed at 0.05 s, partly back at 0.2 s and home at 0.4 s: the trigger must glide
        // back and not jump, although OnTriggerRelease is never called.
        game.Advance(0.15f);
        Assert.InRange(rig.gun.mechanism.Get(Moves.Trigger), 0.02f, 0.9f);
        game.Advance(0.2f);
        Assert.Equal(0, rig.gun.mechanism.Get(Moves.Trigger));
    }

    [Fact]
    public void Dropped_magazines_are_used_again_once_they_have_disappeared()
    {
        (GunSimulator rig, _) = Take(GunID.GLOCK);
        rig.ReloadEvent();
        game.Advance(1);
        rig.ReloadEvent();
        Assert.Equal((2, 2), Dropped());
        game.Advance(3);
        // The rounds are hidden before the third drop, so the copy used again must follow the
        // gun's present contents and not those of its earlier drop.
        rig.gun.bulletChainController!.HideAll();
        rig.ReloadEvent();
        // One copy is visible and there are still two in all, so the third reload took an old copy
        // and made no new one.
        Assert.Equal((1, 2), Dropped());
        SceneObject empty = World.RootObjects.Single(static top => top is { name: "Dropped Magazine", activeSelf: true });
        Assert.DoesNotContain(empty.GetComponentsInChildren<MovingPiece>(), static piece => piece.move == Moves.Round);

        static (int, int) Dropped()
        {
            SceneObject[] all = [.. World.RootObjects.Where(static top => top.name == "Dropped Magazine")];
            return (all.Count(static copy => copy.activeSelf), all.Length);
        }
    }

    [Theory, InlineData(GunID.M4), InlineData(GunID.M249), InlineData(GunID.GLOCK)]
    public void A_dropped_magazine_falls_over(GunID id)
    {
        (GunSimulator rig, _) = Take(id);
        // The top of the bench lies at -0.375 + 0.1 = -0.275, below the gun.
        var bench = new SceneObject("Bench").AddComponent<BoxCollider>();
        (bench.center, bench.size) = (new(0, -0.375f, 0), new(3, 0.2f, 3));
        rig.gun.mechanism.Set(Moves.Magazine, 0.6f); // pulled out down to the bench
        rig.CreatePhysicsMag();
        game.Advance(1.5f);
        // An up axis with Y within 0.1 of zero is less than 6 degrees from horizontal, so the
        // magazine is lying down.
        Assert.InRange(World.RootObjects.Single(static top => top.name == "Dropped Magazine").transform.up.Y, -0.1f, 0.1f);
    }

    [Fact]
    public void A_revolver_turns_a_full_chamber_up_for_each_shot_until_it_is_loaded_again()
    {
        (GunSimulator rig, _) = Take(GunID.GP100);
        var revolver = (GunSimulator_Revolver)rig;
        List<SceneObject> chambers = rig.gun.GetCurrentActiveGunPartData(PART_CATEGORY.CYLINDER)!.bulletChainController!.bullets;
        float top = chambers[0].transform.position.Y;
        // Each turn brings up the chamber with the next lower index, going from 0 round to 5. Each
        // one is compared with the height that chamber 0 had at the start.
        foreach (int fired in new[] { 0, 5, 4, 3, 2, 1 })
        {
            Assert.Equal(top, chambers[fired].transform.position.Y, 4);
            revolver.BulletHide();
            Assert.False(chambers[fired].activeSelf);
            revolver.RotateCylinder();
            game.Advance(0.1f);
        }
        revolver.ReloadEvent();
        Assert.All(chambers, static chamber => Assert.True(chamber.activeSelf));

        // A chamber that the hammer has skipped is fired in the end.
        for (int shot = 0; shot < chambers.Count; shot++)
        {
            revolver.BulletHide();
            revolver.RotateCylinder();
            // There are as many shots as chambers, so none may fall on an empty one. The chamber
            // passed over here has to come up again later.
            if (shot == 0) revolver.OnHammer();
            game.Advance(0.1f);
        }
        Assert.All(chambers, static chamber => Assert.False(chamber.activeSelf));
    }
}
