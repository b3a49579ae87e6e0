/*
 * Checks that looking through a sight means looking where the gun shoots, for each slide, iron
 * sight and sight part of the guns that All yields. No player takes part: the gun itself is put
 * into the pose stored with the part, while the eye is thought to be at the origin, looking along
 * +Z. World positions and directions therefore read directly as what the eye sees.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Tests.Guns;

public sealed class SightTests : GunFixture
{
    [Theory, MemberData(nameof(All))]
    public void Through_every_sight_the_eye_looks_where_the_barrel_points(GunID id)
    {
        GunObject gun = Guns.SpawnNewGun(id)!;
        foreach (GunPartCategoryData category in gun.partsCategories.Where(c =>
            c.partCategory is PART_CATEGORY.SLIDE or PART_CATEGORY.IRON_SIGHT or PART_CATEGORY.SIGHT))
            for (int i = 0; i < category.gunParts.Count; i++)
            {
                // Undoes the part chosen in the previous round, so that one sight can't influence
                // the result of the next.
                gun.ResetDefaultGunParts();
                gun.ToggleActiveGunPart(category.partCategory, i);
                GunPartData sight = category.gunParts[i];
                string what = $"{id} {sight.name}";

                // The eye is at the origin and looks forward.
                gun.transform.SetLocalPose(sight.aimDownSightGunPos, Angles.ToRotation(sight.aimDownSightGunRot));
                // A part without an "aim" socket of its own uses the gun's aim point. The
                // transform moves with the gun, so it is still valid for the second pose below.
                Transform line = sight.model.Socket("aim")?.transform ?? gun.GetPoint("aim")!;
                Assert.True(MathF.Abs(line.position.X) + MathF.Abs(line.position.Y) < 1e-4f && line.position.Z > 0.05f,
                    $"{what} is not before the eye but at {line.position}");
                Assert.True(Vector3.Dot(line.up, Vector3.UnitY) > 0.9999f, $"{what} is not upright");
                Assert.True(Vector3.Dot(gun.firingPoint.forward, Vector3.UnitZ) > 0.9999f, $"{what}: the barrel points to {gun.firingPoint.forward}");
                // The barrel may lie beside or below the line of sight. Both offsets are added:
                // 0.1 aside and 0.05 below pass, 0.1 and 0.1 don't.
                Assert.InRange(MathF.Abs(gun.firingPoint.position.X) + MathF.Abs(gun.firingPoint.position.Y), 0, 0.16f);
                Assert.True(gun.firingPoint.position.Z > line.position.Z, $"{what}: the muzzle is behind the sight");

                gun.transform.SetLocalPose(sight.aimDownSight2GunPos, Angles.ToRotation(sight.aimDownSight2GunRot));
                Assert.True(line.position.Z > 0.05f, $"{what} is not before the eye in the second view but at {line.position}");
            }
    }
}
