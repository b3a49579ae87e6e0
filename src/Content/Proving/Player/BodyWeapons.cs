/*
 * Listens to the inventory's equip event and builds a third-person model for each item once,
 * cached by item. A gun is first posed on a temporary skeleton, which yields the grip targets, the
 * chest rotation and the gun's offset from the chest, and is then moved to the real body. A
 * grenade is simply a child of the right hand. The first build also subscribes the model to the
 * held item's reload, melee, throw and fire events, so the body repeats what the first-person item
 * does.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Game.Guns;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>Shows the equipped weapon on the player's third-person body. Each model is built on first equip.</summary>
internal static class BodyWeapons
{
    private static readonly AnimatorState Holds = new(Locomotion.HoldItem, 1, 0.15f), Throws = new(Locomotion.Throw, 1, 0.1f);
    /// <summary>How far the gun is raised: just below the eye line.</summary>
    private const float Raised = 0.86f;
    private const float ReloadSeconds = 1.4f, NextGrenadeSeconds = 0.7f;
    /// <summary>From the fore-end to the magazine pouch, and the path of a stab, in the gun's and the chest's local space.</summary>
    private static readonly Vector3 ToPouch = new(-0.06f, -0.42f, -0.28f), Stab = new(-0.05f, 0.05f, 0.34f);

    public static void Add(Person person, InventorySystem inventory)
    {
        var shown = person.sceneObject.AddComponent<RemoteBodyWeapon>();
        shown.inventorySystem = inventory;
        var rig = person.GetComponent<HumanoidRig>()!;
        // Subscribed first, so the model exists when the body handles this event.
        inventory.OnEquipStartedCallback += item =>
        {
            if (!person.IsAlive()) return;
            if (!shown.weaponDictionary.TryGetValue(item, out RemoteBodyWeapon.WeaponSettings? settings))
            {
                // Everything in this block happens once per item. Subscribing on each equip would
                // stack the handlers and start several tweens for one reload or stab.
                shown.weaponDictionary[item] = settings = item is GunItem gun ? Gun(person, gun) : Grenade(person);
                Transform held = inventory.GetOrCreateItemTransform(item);
                // Needs a left grip, which Gun leaves null for a blade and Grenade doesn't set, so
                // only a two-handed gun may carry a reload system.
                if (held.GetComponent<WeaponReloadSystem>() is { } reload)
                    reload.OnStartReloadCallback += ThereAndBack(settings.leftHandTarget!, ToPouch, ReloadSeconds);
                // Moves the whole weapon. The grip targets are its children, so the hands go with
                // it.
                if (held.GetComponent<MeleeAttackSystem>() is { } melee)
                    melee.OnAttackCallback += ThereAndBack(settings.weapon.transform, Stab, melee.animationTime);
                if (held.GetComponent<GrenadeThrowSystem>() is { } thrower) ThrowWith(person, thrower, settings.weapon.transform.GetChild(0));
                if (held.GetComponent<WeaponShootingSystem>() is { } fire) fire.OnFireCallback += settings.weapon.GetComponent<Characters.ThirdPersonGun>()!.Flash;
            }
            // Set on each equip, not just the first, because climbing and carrying reset the chest
            // offset to identity.
            rig.chestOffset = settings.weapon.GetComponent<HoldPose>()!.bearing;
        };
    }

    /// <summary>A motion of a hand target, or of a weapon that the hand follows.</summary>
    private static Action ThereAndBack(Transform moved, Vector3 path, float seconds)
    {
        // Captured once, when the model is built, so a motion that starts during another one still
        // returns to the true rest position.
        Vector3 rest = moved.localPosition;
        // The sine goes from 0 to 1 at half time and back to 0. For a stab, the weapon is 0.34
        // further forward at t = 0.5 and at rest again at t = 1.
        return () => new Tween(seconds, t => moved.localPosition = rest + path * MathF.Sin(t * MathF.PI), target: moved, channel: "position")
            .SetEase(Ease.Linear);
    }

    private static void ThrowWith(Person person, GrenadeThrowSystem thrower, Transform ball)
    {
        thrower.OnAnimationTimeStartedCallback += () => person.GetComponent<Animator>()!.CrossFadeInFixedTime(Throws);
        // The ball disappears at the throw and returns only when t reaches 1, after 0.7 seconds,
        // as if the next grenade had been taken out.
        thrower.OnThrowCallback += _ => new Tween(NextGrenadeSeconds, t => ball.sceneObject.SetActive(t >= 1), target: ball, channel: "next");
    }

    /// <summary>The chest rotation for holding this item.</summary>
    private sealed class HoldPose : Component { public Quaternion bearing = Quaternion.Identity; }

    /// <summary>Poses a temporary skeleton with the gun, and takes the grip targets and the gun's offset from it.</summary>
    private static RemoteBodyWeapon.WeaponSettings Gun(Person person, GunItem item)
    {
        Person model = Person.MakeBones(new SceneObject("Model"));
        Characters.ThirdPersonGun gun = Characters.ThirdPersonGun.Make(item.build.Gun, model.transform);
        BodyIK.Pose(model, Gait.At(default, 0), new GunPose { Aim = Quaternion.Identity, Raised = gun.isBlade ? 0 : Raised, Lowered = new(8, 6) }, gun);
        // Taken while the skeleton still holds the gun. As children of the gun, the grips keep
        // their place on it when it moves to the real body.
        Transform right = Grip(model, gun.transform, true), left = Grip(model, gun.transform, false);
        var settings = new RemoteBodyWeapon.WeaponSettings { weapon = gun.sceneObject, selectState = Holds, rightHandTarget = right,
            leftHandTarget = gun.isBlade ? null : left };
        gun.sceneObject.AddComponent<HoldPose>().bearing = model[Bone.Chest].rotation;
        // This keeps the world pose, so the local pose read next is the gun's offset from the
        // posed chest. Giving the real chest the same offset reproduces the stance wherever the
        // player stands.
        gun.transform.SetParent(model[Bone.Chest]);
        (Vector3 position, Quaternion rotation) = (gun.transform.localPosition, gun.transform.localRotation);
        gun.transform.SetParent(person[Bone.Chest], keepWorldPose: false);
        gun.transform.SetLocalPose(position, rotation);
        // Only after the gun has left this skeleton, or it would be destroyed with it.
        SceneObject.Destroy(model.sceneObject);
        ShowBuild(gun, item.build);
        // After ShowBuild, so that the display model added there gets the body's layer too.
        gun.sceneObject.SetLayerRecursively(person.sceneObject.layer);
        return settings;
    }

    private static Transform Grip(Person model, Transform on, bool right)
    {
        Transform hand = model[Bone.LeftHand.On(right)], grip = new SceneObject(right ? "Right Grip" : "Left Grip", on).transform;
        grip.SetPositionAndRotation(hand.position, hand.rotation);
        return grip;
    }

    /// <summary>Replaces the stock model with the player's build.</summary>
    private static void ShowBuild(Characters.ThirdPersonGun gun, GunBuild build)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        // Runs before the display is added, or its renderers would be measured and hidden as well.
        // The mesh bounds are joined as if they were in the gun's space, so the stock meshes must
        // sit at the gun's origin, unrotated and unscaled.
        foreach (MeshRenderer plain in gun.sceneObject.GetComponentsInChildren<MeshRenderer>())
        {
            (min, max, plain.enabled) = (Vector3.Min(min, plain.mesh!.bounds.Min), Vector3.Max(max, plain.mesh.bounds.Max), false);
        }
        GunDisplay shown = SceneObject.Instantiate(GunManager.instance.gunAssets.displays[build.Gun], gun.transform);
        // The offset computed below replaces this position instead of adding to it, so it has to
        // be measured from zero.
        shown.transform.SetLocalPose(default, Quaternion.Identity);
        // The two models have different origins: align them by their bounds in the stock build.
        shown.Show(GunBuild.Default(build.Gun));
        // Moves the display by the difference of the two centres: with the stock centre at z =
        // 0.30 and the display's at 0.10, it goes 0.20 forward.
        shown.transform.localPosition = (min + max) / 2 - gun.transform.InverseTransformPoint(shown.gunModel.transform.TransformPoint(shown.bounds.Center));
        // After the alignment, so that parts which change the bounds don't shift the gun in the
        // hands.
        shown.Show(build);
        (gun.build, gun.lightsUp) = (build, false); // the first-person gun's flash lights the surroundings
        // The display model's axes may run against the gun's, so both corners are converted and
        // the one further forward gives the muzzle. Its X and Y stay as they were.
        gun.muzzle.Z = MathF.Max(Along(shown.bounds.Min), Along(shown.bounds.Max));
        float Along(Vector3 corner) => gun.transform.InverseTransformPoint(shown.gunModel.transform.TransformPoint(corner)).Z;
        foreach (Collider own in shown.sceneObject.GetComponentsInChildren<Collider>(includeInactive: true)) own.enabled = false;
    }

    private static RemoteBodyWeapon.WeaponSettings Grenade(Person person)
    {
        var ball = new SceneObject("Grenade", person[Bone.RightHand]) { layer = person.sceneObject.layer };
        Props.Put(ball, "Form", Props.Draw("Grenade", GrenadeModel.Draw), Props.Plain).sceneObject.layer = ball.layer;
        ball.transform.localPosition = Skeleton.OnHand(0.075f, 0, 0.035f) - Skeleton.Wrist;
        // Keeps the identity rotation, but must be present: the equip handler reads a HoldPose
        // from every weapon.
        ball.AddComponent<HoldPose>();
        return new() { weapon = ball, selectState = Holds };
    }
}
