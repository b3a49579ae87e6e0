/*
 * Makes third-person guns and inspects the components found among their children. One test moves a
 * finished gun, advances the game and compares the display with the holder; the other fires the
 * flash and looks for particles.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Tests.Characters;

public sealed class ThirdPersonGunTests : Guns.GunFixture
{
    [Theory, InlineData(GunID.M4), InlineData(GunID.MARLIN), InlineData(GunID.TOMAHAWK)]
    public void A_customised_gun_lines_up_with_its_grip_points(GunID id)
    {
        GunBuild build = PlayerBuilds.WithFinish(GunBuild.Default(id), CamoID.WOODLAND);
        ThirdPersonGun held = ThirdPersonGun.Make(build);
        held.transform.position = new(3, 1, -2);
        game.Advance(0.1f);
        GunDisplay shown = held.GetComponentInChildren<GunDisplay>()!;
        Assert.Equal(build, shown.build);
        Assert.Equal(held.transform.position, shown.transform.position);
        Assert.InRange(Vector3.Distance(shown.bounds.Center, held.bounds.Center), 0, 0.06f);
    }

    [Theory, InlineData(GunID.GP100, true), InlineData(GunID.CROSSBOW, false), InlineData(GunID.COMBATKNIFE, false)]
    public void Only_powder_flashes_at_the_muzzle(GunID id, bool flashes)
    {
        ThirdPersonGun held = ThirdPersonGun.Make(id);
        held.Flash();
        // The mere presence of a particle system decides the case. It is looked for straight after
        // Flash, with no Advance between them.
        Assert.Equal(flashes, held.GetComponentInChildren<ParticleSystem>() is not null);
    }
}
