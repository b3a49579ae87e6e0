/*
 * Registers showroom scenes for the first-person arms: one for each gun that has content, one for
 * the grenade, and a still of the gloves. Register stores the builders, and a builder makes its
 * scene when it is run. The gun and grenade scenes are built by ArmsPreview, where null means the
 * grenade, while the glove scene poses the skinned mesh itself, without an animator.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Characters.Arms;
using Tolerance.Content.Rooms;
using Tolerance.Engine;

namespace Tolerance.Showroom;

/// <summary>The first-person arms by themselves.</summary>
public static class ArmViews
{
    public static void Register()
    {
        // GunID values without an asset under Guns get no scene, as the preview would have nothing
        // to instantiate.
        foreach (var gun in Enum.GetValues<GunID>()) if (Assets.Has($"Guns/{gun}")) Scenes.Register("Arms " + gun, () => ArmsPreview.Build(gun));
        Scenes.Register("Arms Grenade", static () => ArmsPreview.Build(null));
        Scenes.Register("Glove", static () =>
        {
            RangeHall.Build();
            var camera = new SceneObject("Camera").AddComponent<Camera>();
            (camera.fieldOfView, camera.exposure, camera.nearClip) = (50, 1.1f, 0.02f);
            camera.transform.position = new(0, 1.6f, 0.4f);
            // One mesh serves the three copies below; each has its own bones.
            var mesh = FirstPersonArms.MeshOf(Outfit.All[1]);
            var key = new SceneObject("Key").AddComponent<Light>();
            (key.type, key.color, key.intensity, key.shadows, key.shadowArea) = (LightType.Sun, Color.Hex("#FFEBD0"), 4, true, 2);
            key.transform.localRotation = Angles.ToRotation(40, 50, 0);
            // The back of one hand, the palm of the other; the other arms are out of view.
            Show(new(-0.15f, 1.53f, 0.74f), Angles.ToRotation(-84, 8, 0), 0);
            Show(new(0.13f, 1.53f, 0.74f), Angles.ToRotation(-84, 176, 0), 0);
            Show(new(0.02f, 1.46f, 0.66f), Angles.ToRotation(-4, 80, 0), 0);
            Graphics.supersampleStills = true;

            void Show(Vector3 at, Quaternion turn, int side)
            {
                var root = new SceneObject("Arms");
                var bones = new Transform[ArmsMesh.BindPose.Length];
                for (var i = 0; i < bones.Length; i++)
                {
                    bones[i] = new SceneObject("Bone", root.transform).transform;
                    // The bones are direct children of the root, so each takes its bind place
                    // relative to ArmsMesh.Origin, which puts that origin at the root. Bones from
                    // index ArmsMesh.Bones on are parked at z -9, which carries the other arm out
                    // of view.
                    bones[i].localPosition = i < ArmsMesh.Bones ? ArmsMesh.BindPose[i].Place - ArmsMesh.Origin : new(0, 0, -9);
                }
                var renderer = new SceneObject("Body", root.transform).AddComponent<SkinnedMeshRenderer>();
                (renderer.bones, renderer.mesh, renderer.sharedMaterial) = (bones, mesh, Outfit.OfPlayer.Cloth);
                // Moves and turns the finished arm as a whole, since the bones follow their root.
                root.transform.SetPositionAndRotation(at, turn);
            }
        });
    }
}
