using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Tests.Range;

/// <summary>Every sight of every gun is zeroed: it hits a 5 cm plate at 25 m.</summary>
public sealed class TrueSightTests : Guns.GunFixture
{
    private const float Away = 25, Plate = 0.05f;

    private sealed class Struck : Component, ICollisionEnter
    {
        public int times;
        public void OnCollisionEnter(Collision collision) => times++;
    }

    [Theory, MemberData(nameof(All))]
    public void What_the_sight_covers_is_hit(GunID id)
    {
        if (id is GunID.COMBATKNIFE or GunID.TOMAHAWK) return; // these have no sights
        GunObject gun = GunManager.instance.SpawnNewGun(id)!;
        Camera eye = new SceneObject("Eye").AddComponent<Camera>();
        eye.transform.SetPositionAndRotation(new(0, 1.6f, 0), Angles.ToRotation(-3, 12, 0));
        gun.transform.SetParent(eye.transform, keepWorldPose: false);
        var shooter = new SceneObject("Shooter").AddComponent<ShootingSystem>();
        shooter.SetRecoil(0);
        shooter.Initialize();
        foreach (GunPartCategoryData category in gun.partsCategories.Where(static c => c.partCategory is PART_CATEGORY.SIGHT or PART_CATEGORY.IRON_SIGHT))
            for (int i = 0; i < category.gunParts.Count; i++)
            {
                gun.ToggleActiveGunPart(category.partCategory, i);
                if (gun.GetCurrentActiveSight() is not { } sight || sight != category.gunParts[i]) continue;
                gun.transform.SetLocalPose(sight.aimDownSightGunPos, Angles.ToRotation(sight.aimDownSightGunRot));
                shooter.EquipGun(gun);
                if (sight.customCamLens) gun.SetSniperCam(sight);
                shooter.SetCameraViewport(sight.customCamLens ? gun.sniperCamera : eye);

                Transform line = sight.model.Socket("aim")!.transform;
                var plate = new SceneObject("Plate");
                plate.transform.SetPositionAndRotation(line.position + line.forward * Away, eye.transform.rotation);
                plate.AddComponent<BoxCollider>().size = new(Plate, Plate, 0.02f);
                var struck = plate.AddComponent<Struck>();
                shooter.OnShootButtonDown();
                game.Frame();
                shooter.OnShootButtonUp();
                game.Advance(0.5f);
                Assert.True(struck.times > 0, $"{id} misses through its {sight.name}");
                SceneObject.Destroy(plate);
                game.Advance(1.5f);
            }
    }
}
