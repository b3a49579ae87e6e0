/*
 * Builds a held gun from a customised build, moves it and advances the game by 0.1 before
 * comparing. The display among its children must carry an equal build, sit at the same position
 * and have nearly the same bounds centre.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Tests.Characters;

public sealed class HeldGunTests : Guns.GunStand
{
    [Theory, InlineData(GunID.M4), InlineData(GunID.MARLIN), InlineData(GunID.TOMAHAWK)]
    public void A_gun_of_somebodys_own_lies_where_the_hands_expect_it(GunID id)
    {
        GunBuild build = OwnBuilds.In(GunBuild.AsNew(id), CamoID.WOODLAND);
        HeldGun held = HeldGun.Make(build);
        held.transform.position = new(3, 1, -2);
        game.Advance(0.1f);
        GunDisplay shown = held.GetComponentInChildren<GunDisplay>()!;
        Assert.Equal(build, shown.build);
        Assert.Equal(held.transform.position, shown.transform.position);
        Assert.InRange(Vector3.Distance(shown.bounds.Center, held.bounds.Center), 0, 0.06f);
    }
}
