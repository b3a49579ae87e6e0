/*
 * Checks how spawned guns look, sound, count their ammunition and save their builds as game time
 * passes. A typical test spawns a gun through Guns, starts a clip or a Show method on it, moves
 * the clock with game.Advance and then reads gun.mechanism, where 0 is a piece at rest and 1 is
 * full travel. The tube test also takes a shooting controller from the inherited TakeInSimulator,
 * because there the ammunition count is checked too. The tests of parts, levels and racks mostly
 * need no clock: they change a gun or its reference data and read the result straight away.
 */
using System.Numerics;
using Tolerance.Content.Screens;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace Tolerance.Content.Tests.Guns;

public sealed class GunTests : GunFixture
{
    [Theory, MemberData(nameof(All))]
    public void A_shot_cycles_the_action_and_leaves_it_ready(GunID id)
    {
        GunObject gun = Guns.SpawnNewGun(id)!;
        // A cylinder stays where it has turned to.
        List<MovingPiece> pieces = [.. gun.sceneObject.GetComponentsInChildren<MovingPiece>().Where(piece => piece.move != Moves.Cylinder)];
        (Vector3, Quaternion)[] rest = Poses();
        // The bolt clip is preferred to the gunshot clip. A gun with neither has no action to
        // cycle, so it must be one of these three, and the test ends there.
        if ((gun.gunBoltClip ?? gun.gunshotClip) is not { } shot) { Assert.Contains(id, new[] { GunID.COMBATKNIFE, GunID.TOMAHAWK, GunID.CROSSBOW }); return; }

        gun.PlayGunAnim(shot.name);
        // The first check falls at 42% of the clip and the second at 142%, when the clip is over.
        // The poses are then compared without tolerance, so a piece must return exactly to its
        // place.
        game.Advance(shot.length * 0.42f);
        // Arrays are compared element by element, so one displaced piece is enough here.
        Assert.NotEqual(rest, Poses());
        game.Advance(shot.length);
        Assert.Equal(rest, Poses());

        (Vector3, Quaternion)[] Poses() => [.. pieces.Select(piece => (piece.transform.localPosition, piece.transform.localRotation))];
    }

    [Theory]
    [InlineData(GunID.M4, Moves.Bolt)]
    [InlineData(GunID.GLOCK, Moves.Slide)]
    public void The_last_shot_holds_the_gun_open_until_it_is_loaded(GunID id, string piece)
    {
        GunObject gun = Guns.SpawnNewGun(id)!;
        // Zero rounds left makes this the last shot. After a full second the piece must still be
        // at 1, so the end of the shot does not close it.
        gun.ShowShot(rounds: 0);
        game.Advance(1);
        Assert.Equal(1, gun.mechanism.Get(piece));

        gun.ShowReload(empty: true);
        // At 0.8 s the magazine is fully out while the gun is still open. Both must be home by 3.8
        // s.
        game.Advance(0.8f);
        Assert.Equal((1, 1), (gun.mechanism.Get(piece), gun.mechanism.Get(Moves.Magazine)));
        game.Advance(3);
        Assert.Equal((0, 0), (gun.mechanism.Get(piece), gun.mechanism.Get(Moves.Magazine)));
    }

    /// <summary>
    /// The expected string joins the clip names in the order they started, so a missing, repeated
    /// or misplaced sound fails the test as well as a wrong one.
    /// </summary>
    [Theory]
    [InlineData(GunID.M4, false, "m4UnloadSFX m4LoadSFX")]
    [InlineData(GunID.M4, true, "m4UnloadSFX m4LoadSFX g3BoltReleaseSFX")]
    [InlineData(GunID.AK, true, "akUnloadSFX akLoadSFX akBoltSFX")]
    [InlineData(GunID.M2010, false, "m2010UnloadSFX m2010LoadSFX")]
    public void The_bolt_is_heard_only_when_an_empty_gun_is_reloaded(GunID id, bool empty, string sounds)
    {
        new SceneObject("Audio").AddComponent<AudioManager>();
        List<string> heard = [];
        void Hear(AudioClip clip) => heard.Add(clip.name);
        GunObject gun = Guns.SpawnNewGun(id)!;
        // Listening starts after the gun has spawned, so the list holds what is played from the
        // reload onwards. The handler is removed afterwards so that it stops collecting.
        Playback.Started += Hear;
        // ShowReload starts the reload and returns a number of seconds, which is then exactly how
        // far the clock is moved.
        game.Advance(gun.ShowReload(empty));
        Playback.Started -= Hear;
        Assert.Equal(sounds, string.Join(' ', heard));
    }

    [Fact]
    public void A_crossbow_stays_released_until_it_is_reloaded()
    {
        GunObject gun = Guns.SpawnNewGun(GunID.CROSSBOW)!;
        (float, bool) State() => (gun.mechanism.Get(Moves.String), gun.bulletChainController!.bullets[0].activeSelf);
        // State pairs the string with the first bolt: (1, false) is released and empty, (0, true)
        // is drawn and loaded. Three seconds pass to show that the string does not draw itself
        // again.
        gun.ShowShot(rounds: 0);
        game.Advance(3);
        Assert.Equal((1, false), State());
        game.Advance(gun.ShowReload(empty: true));
        Assert.Equal((0, true), State());
        gun.ShowAtRest(empty: true);
        game.Advance(0.1f);
        Assert.Equal((1, false), State());
        // No time passes before the next check, so the loaded pose has to be set at once and not
        // by an animation.
        gun.ShowAtRest(empty: false);
        Assert.Equal((0, true), State());
    }

    [Fact]
    public void A_shot_that_ends_an_inspection_is_not_finished_again_by_its_timer()
    {
        GunObject gun = Guns.SpawnNewGun(GunID.M2010)!;
        int cycles = 0;
        gun.PlayGunAnim(gun.gunInspectClip!, () => { });
        // The shot replaces the inspection in the same instant, while the inspection's own end is
        // still to come. If that end also finished the shot, cycles would be 2; if the shot's
        // callback were lost, it would be 0.
        gun.ShowShot(4, () => cycles++);
        game.Advance(4);
        Assert.Equal(1, cycles);
    }

    [Theory]
    [InlineData(GunID.KRV, true)]
    [InlineData(GunID.M2010, true)]
    [InlineData(GunID.M4, false)]
    public void A_shot_or_a_reload_during_an_inspection_turns_the_gun_back_in_several_frames(GunID id, bool shoots)
    {
        GunObject gun = Guns.SpawnNewGun(id)!;
        gun.ShowInspection(empty: false, static () => { });
        game.Advance(1.2f);
        float turned = FromRest();
        if (shoots) gun.ShowShot(4); else gun.ShowReload(empty: false);
        // One frame at 60 Hz must take away between 5% and 50% of the turn, so the gun neither
        // jumps to rest nor lingers. From 1 radian, that leaves 0.5 to 0.95 after this frame and
        // at most 0.2 a tenth of a second later.
        game.Advance(1 / 60f);
        Assert.InRange(FromRest(), turned * 0.5f, turned * 0.95f);
        game.Advance(0.1f);
        Assert.InRange(FromRest(), 0, turned * 0.2f);

        // W is the cosine of half the angle, so W = 0.7071 gives about 1.57 radians, a quarter
        // turn. Abs is needed because a quaternion and its negative are the same rotation, and Min
        // keeps a W rounded to just above 1 from giving NaN.
        float FromRest() => 2 * MathF.Acos(MathF.Min(1, MathF.Abs(gun.body.localRotation.W)));
    }

    [Theory]
    [InlineData(GunID.MB590, 0)]
    [InlineData(GunID.MARLIN, 0)]
    [InlineData(GunID.MB590, 3)]
    public void A_tube_is_filled_cartridge_by_cartridge_by_the_gun_itself(GunID id, int left)
    {
        (GunObject gun, GunSimShootingController shooter) = TakeInSimulator(id);
        (shooter.currentBulletCount, shooter.isReloading) = (left, true);
        if (left == 0) gun.EmptyBulletChainEvent();

        // The test itself loads no rounds and never clears isReloading, so both changes have to
        // come from playing this clip. An empty gun uses the clip with the "_Empty" suffix.
        gun.PlayGunAnim(gun.reloadClip!.name + (left == 0 ? "_Empty" : ""));
        game.Advance(left == 0 ? 1.7f : 0.8f);
        // With 3 left, the count must be 4 or 5 at this moment. A reload that filled the tube in
        // one step would fail here.
        Assert.InRange(shooter.currentBulletCount, left + 1, left + 2);
        Assert.True(shooter.isReloading);
        game.Advance(6);
        Assert.Equal((shooter.magazineMaxBulletCount, false), (shooter.currentBulletCount, shooter.isReloading));
        Assert.All(gun.bulletChainController?.bullets ?? [], static cartridge => Assert.True(cartridge.activeSelf));
    }

    [Fact]
    public void Removing_a_part_removes_its_effects()
    {
        GunObject gun = Guns.SpawnNewGun(GunID.M4)!;
        GunPartCategoryData muzzle = gun.GetGunPartCategoryData(PART_CATEGORY.MUZZLE)!;
        int silencer = muzzle.gunParts.FindIndex(part => part.partMuzzleParticle is not null);
        // Index -1 leaves the category without a part, which gives the bare gun to compare with.
        // The stats are read only after ReCalculateGunStats, which follows each change of part.
        gun.ToggleActiveGunPart(PART_CATEGORY.MUZZLE, -1);
        gun.ReCalculateGunStats();
        (float reach, float accuracy, var flash) = (gun.firingPoint.position.Z, gun.liveStats.recoil, gun.muzzleParticle);

        gun.ToggleActiveGunPart(PART_CATEGORY.MUZZLE, silencer);
        gun.ReCalculateGunStats();
        Assert.True(gun.firingPoint.position.Z > reach + 0.05f);
        Assert.Equal(accuracy + muzzle.gunParts[silencer].statsBonus.recoil, gun.liveStats.recoil);
        Assert.NotSame(flash, gun.muzzleParticle);

        gun.ToggleActiveGunPart(PART_CATEGORY.MUZZLE, -1);
        gun.ReCalculateGunStats();
        // The comparison is exact, so nothing of the part's bonus or length may remain after it is
        // taken off.
        Assert.Equal((reach, accuracy, flash), (gun.firingPoint.position.Z, gun.liveStats.recoil, gun.muzzleParticle));
    }

    [Fact]
    public void At_rest_in_the_simulator_the_more_accurate_gun_makes_the_smaller_group()
    {
        Assert.True(Spread(GunID.M2010) < Spread(GunID.M4));
        Assert.True(Spread(GunID.M4) < Spread(GunID.TEC9));

        static float Spread(GunID id)
        {
            GunObject gun = Guns.SpawnNewGun(id)!;
            // The product of the state's first spread entry and the live recoil stands for the
            // size of the group. Only the order of the guns is asserted, so their numbers can be
            // tuned as long as the order holds.
            return gun.recoilMapping!.GetValue(ControllerState.Simulator)!.spread[0].xAxis.Y * gun.liveStats.recoil;
        }
    }

    [Theory, InlineData(GunID.M1911), InlineData(GunID.GLOCK), InlineData(GunID.DEAGLE), InlineData(GunID.GP100)]
    public void A_pistol_is_held_like_one_however_long_its_barrel_and_suppressor(GunID id)
    {
        GunObject gun = Guns.SpawnNewGun(id)!;
        // For a gun without the category the count is null, and i < null is false, so the inner
        // loop is skipped. Nothing takes the last barrel off again, so the muzzle parts are tried
        // with it fitted.
        foreach (PART_CATEGORY kind in new[] { PART_CATEGORY.BARREL, PART_CATEGORY.MUZZLE })
            for (int i = 0; i < gun.GetGunPartCategoryData(kind)?.gunParts.Count; i++)
            {
                gun.ToggleActiveGunPart(kind, i);
                Assert.True(gun.hold == GunHold.Pistol, gun.GetCurrentActiveGunPartData(kind)!.name);
            }
    }

    [Fact]
    public void Levels_unlock_parts()
    {
        GunReferenceData gun = Guns.GetGunReferenceData(GunID.M4)!;
        gun.LoadData("", 1, 0, true);
        Assert.Equal(0, gun.GetCurrentUnlockedPartAmt());
        List<GunPartData> next = gun.GetNext3UnlockPartData();
        Assert.True(next.Count > 1 && next.TrueForAll(part => part.unlocksAtLevel > 1));

        // Reaching the level of the last part in the batch must unlock the whole batch and nothing
        // else. If the parts came at levels 2, 4 and 5, level 5 would give exactly 3.
        gun.LoadData("", next[^1].unlocksAtLevel, 0, true);
        Assert.Equal(next.Count, gun.GetCurrentUnlockedPartAmt());
        Assert.DoesNotContain(next[0], gun.GetNext3UnlockPartData());
        gun.LoadData("", 1000, 0, true);
        Assert.Equal(gun.gunRefPartUnlocks.totalPartUnlock, gun.GetCurrentUnlockedPartAmt());
    }

    [Fact]
    public void A_rack_shows_only_its_last_build()
    {
        GunObject rich = Guns.SpawnNewGun(GunID.M4)!;
        // Takes the last part of each category and a camouflage, so that this build differs from
        // the default one in shape and in saved data.
        for (int i = 0; i < rich.partsCategories.Count; i++)
        {
            rich.ActiveGunPart(i, rich.partsCategories[i].gunParts.Count - 1);
            rich.ChangePartCamo(i, GunID.M4, CamoID.TIGERA, -1);
        }
        GunObject plain = Guns.SpawnNewGun(GunID.M4)!;
        plain.ResetDefaultGunParts();
        string saved = plain.build.Save(0).ToJson();
        Bounds size = plain.bounds;

        GunDisplay rack = NewDisplay(GunID.M4);
        rack.LoadToSlot(rich.build.Save(0));
        // The sizes must differ here, or the equality below would not show that the first build
        // has gone.
        Assert.NotEqual(size, rack.bounds);
        rack.LoadToSlot(GunSlotData.FromJson(saved, out _)!);

        Assert.Equal(size.Size.Z, rack.bounds.Size.Z, 0.002f);
        // Spawning from the rack's build and saving again must give the same text, so nothing of
        // the richer build may survive in the data either.
        Assert.Equal(saved, Guns.SpawnShootingRangeGun(rack.build)!.build.Save(0).ToJson());
    }

    [Fact]
    public void Owned_guns_are_known_until_the_player_leaves()
    {
        // The level and the count arrive as text and must be read as numbers. The second item
        // names no gun and has to be passed over without an exception.
        Guns.ShowGuns([new() { ItemId = "M4", ItemInstanceId = "one",
            CustomData = new() { ["level"] = "3", ["itemCount"] = "12" } }, new() { ItemId = "Spoon" }]);
        GunReferenceData owned = Guns.GetGunReferenceData(GunID.M4)!;
        Assert.Equal((true, 3, 12, "one"), (owned.unlocked, owned.gunLevel, owned.itemCount, owned.itemInstanceID));

        Guns.ForgetPlayer();

        // Forgetting keeps one entry for each gun id and locks it; the list is not emptied.
        Assert.Equal(GameTables.GunIds.Count, Guns.allGunsData.Count);
        Assert.DoesNotContain(Guns.allGunsData, entry => entry.unlocked);
    }

    [Fact]
    public void No_two_parts_share_the_file_of_a_thumbnail()
    {
        Icons.Load();
        List<string?> files = [.. Guns.gunAssets.gunData.Values.SelectMany(gun => gun.partsCategories).SelectMany(kind => kind.gunParts)
            .Select(part => part.icon!.texture!.name)];
        game.Frame(); // ends the background work that the first thumbnail starts
        // Distinct keeps the first of each name in order, so the two sequences match only when no
        // name repeats.
        Assert.Equal(files.Distinct(), files);
    }
}
