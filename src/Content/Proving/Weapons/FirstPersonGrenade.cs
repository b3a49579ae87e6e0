/*
 * Builds the grenade item with its held, dropped and thrown templates, and runs the held one
 * through draw, throw and the next draw. A throw starts in GrenadeThrowSystem, whose start event
 * plays the arm clip and begins TakeNext; the arms then raise Thrown, and Throw releases the
 * projectile. AmmoSystem's count decides what follows: with grenades left TakeNext draws another,
 * with none LateUpdate leaves the slot and the hide callback discards the item. GrenadeItem moves
 * the count to the pickup when the grenades are dropped.
 */
using System.Collections;
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Characters.Arms;
using Tolerance.Content.Effects;
using Tolerance.Content.Guns;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Game;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>The first-person grenade and its count. Throwing the last one frees the slot.</summary>
internal sealed class FirstPersonGrenade : Component
{
    /// <summary>
    /// ThrowSeconds is both the thrower's animation time and the wait in TakeNext. The two have to
    /// agree, or the next grenade would be drawn during the throw or too long after it.
    /// </summary>
    private const float ThrowSeconds = 1.9f, Force = 5.5f, FuseSeconds = 2.6f;
    private const int MaxCount = 6;
    private const float Radius = 0.034f;
    /// <summary>Where the grenade leaves the hand, from the eye.</summary>
    private static readonly Vector3 Hand = new(0.12f, 0.05f, 0.55f);

    /// <summary>
    /// Item sets these two on the template, whereas the arms and the inventory are found by Awake
    /// in the held object itself.
    /// </summary>
    private GrenadeThrowSystem thrower = null!;
    private AmmoSystem ammo = null!;
    [NotCloned] private FirstPersonArms arms = null!;

    [NotCloned] private InventorySystem inventory = null!;
    /// <summary>
    /// True from the start of a throw until TakeNext has waited it out. It keeps LateUpdate from
    /// putting the arms away in mid-throw once the count is zero.
    /// </summary>
    [NotCloned] private bool isThrowing;
    public static EquippableItem Item(Transform templates)
    {
        var item = new GrenadeItem { itemName = "GRENADE", itemType = GunItem.Grenades, reusable = true,
            selectTime = 0.62f, hideTime = 0.42f, dropForwardMultiplier = 0.6f, dropForce = 1.5f };
        SceneObject held = GunItem.CreateTemplateRoot(item, templates);
        var grenade = held.AddComponent<FirstPersonGrenade>();
        grenade.ammo = held.AddComponent<AmmoSystem>();
        grenade.ammo.maxAmmoCount = MaxCount;
        GrenadeThrowSystem thrower = grenade.thrower = held.AddComponent<GrenadeThrowSystem>();
        // Point and direction are separate children, so Throw can draw the point back from a wall
        // without turning the throw.
        Transform hand = new SceneObject("Throw Point", held.transform).transform, direction = new SceneObject("Throw Way", held.transform).transform;
        (hand.localPosition, direction.localRotation) = (Hand, Angles.ToRotation(-12, 0, 0));
        (thrower.throwPoint, thrower.throwDirection, thrower.animationTime, thrower.force, thrower.grenade) =
            (hand, direction, ThrowSeconds, Force, ProjectileTemplate(templates));
        (thrower.inactiveAccess, thrower.inputActionName) = (true, "Player/Quick Grenade");
        var shown = held.AddComponent<GrenadeAnimatorSystem>();
        shown.pushParameter = ArmClips.Hide; // the thrower stays enabled during the draw, so that a quick throw begins at once
        shown.stateEvents = [GunItem.PlayOn<GrenadeAnimatorSystem.StateEvent>(thrower, nameof(thrower.OnAnimationTimeStartedCallback), ArmClips.Throw)];
        (item.firstPersonObject, item.dropObject) = (held, DropTemplate(item, templates));
        // The picture is taken of the drop template's model, so that template has to exist by now,
        // and its child has to keep the name "Form".
        item.itemImage = ThumbnailRenderer.Of(new("Hand grenade", item.dropObject.transform.Find("Form")!.sceneObject, [], ModelThumbnails.GunSize,
            ModelThumbnails.ThreeQuarterView) { PlaceholderIcon = "launch" });
        return item;
    }

    /// <summary>
    /// One model stands for the whole stack; how many it holds is written to its GrenadePickup by
    /// GrenadeItem.OnDropped.
    /// </summary>
    private static PoolObject DropTemplate(EquippableItem item, Transform templates)
    {
        var dropped = new SceneObject("Dropped Grenades", templates);
        Props.Put(dropped, "Form", Props.Draw("Grenade", GrenadeModel.Draw), Props.Plain);
        // The centre lies half the box's height up, so the box stands on the object's origin.
        var hull = dropped.AddComponent<BoxCollider>();
        (hull.size, hull.center, hull.sharedMaterial) = (new(0.1f), new(0, 0.05f, 0), ImpactMarks.Metal);
        Clatter.Attach(dropped, "metalLands");
        var body = dropped.AddComponent<Rigidbody>();
        (body.mass, body.interpolate, body.collisionDetectionMode) = (1, true, CollisionDetectionMode.Continuous);
        var found = dropped.AddComponent<GrenadePickup>();
        (found.item, found.invokeType, found.inputPath, found.disposeMode, found.poolObject) =
            (item, InvokeType.Viewer, DroppedGun.InteractAction, LootObject.DisposeMode.PushInPool, dropped.AddComponent<PoolObject>());
        return found.poolObject;
    }

    private static PhysicsGrenade ProjectileTemplate(Transform templates)
    {
        var grenade = new SceneObject("Thrown Grenade", templates).AddComponent<PhysicsGrenade>();
        MeshRenderer form = Props.Put(grenade.sceneObject, "Form", Props.Draw("Grenade", GrenadeModel.Draw), Props.Plain);
        // Raised by its own radius, so that the sphere touches the object's origin from above.
        var hull = grenade.sceneObject.AddComponent<SphereCollider>();
        (hull.radius, hull.center, hull.sharedMaterial) = (Radius, new(0, Radius, 0), ImpactMarks.Metal);
        Clatter.Attach(grenade.sceneObject, "metalLands");
        var body = grenade.sceneObject.AddComponent<Rigidbody>();
        (body.mass, body.interpolate, body.angularDrag, body.drag, body.collisionDetectionMode) = (0.4f, true, 2, 0.1f, CollisionDetectionMode.Continuous);
        grenade.SetTimer(FuseSeconds);
        grenade.SetMeshes([form]);
        grenade.SetExplosionEffect(Assets.Instantiate(ShotEffects.Explosion, grenade.transform).GetComponent<ParticleSystem>());
        grenade.explosionSound = Assets.Load<AudioClip>("Sounds/explosionGrenade");
        // The three ranges join without a gap, 0 to 3, 3 to 6 and 6 to 11, and the other values
        // fall from each to the next.
        grenade.SetDistanceSettings([new(new(0, 3), 130, 60, 0.6f), new(new(3, 6), 60, 30, 0.4f), new(new(6, 11), 20, 10, 0.2f)]);
        return grenade;
    }

    protected override void Awake()
    {
        arms = FirstPersonArms.Make(Outfit.OfPlayer, sceneObject);
        arms.Hold(GrenadeInHand.Make());
        arms.Thrown += Throw;
        thrower.OnAnimationTimeStartedCallback += () => StartRoutine(TakeNext());
        inventory = GetComponentInParent<InventorySystem>()!;
        // Frees the slot once the empty hand is put away, and names a gun, if there is one, as
        // what comes next. With grenades left, hiding changes nothing.
        inventory.OnHideCallback += () =>
        {
            if (ammo.ammoCount == 0) inventory.Discard(GetComponent<EquippableObjectIdentifier>()!.item, next: inventory.FindItem<GunItem>());
        };
    }
    protected override void OnEnable()
    {
        // A throw broken off by putting the grenade away may not have reached the end of TakeNext.
        // A flag left set would keep LateUpdate from ever leaving an empty slot.
        isThrowing = false;
        arms.ResetPose();
        arms.Draw();
    }

    protected override void LateUpdate()
    {
        // Waits for the throw to end and for the inventory to finish a change in progress, so that
        // it doesn't start a second one.
        if (ammo.ammoCount > 0 || isThrowing || inventory.IsBusy) return;
        // Without a gun to turn to, the empty hand is just hidden.
        if (inventory.FindItem<GunItem>() is { } weapon) inventory.UseItem(weapon); else inventory.HideItem(true);
    }

    /// <summary>Throws from before a wall, even if the hand reaches into it.</summary>
    private void Throw()
    {
        Vector3 toHand = transform.TransformDirection(Hand);
        // Gives the share of the way to the hand that is free, with a sphere twice as thick as the
        // grenade. The hand is about 0.565 from the eye, so a wall met after 0.3 gives 0.53 and
        // moves the point to about 0.29 ahead. With nothing in the way it is 1, which also undoes
        // an earlier shortening.
        float reach = Physics.SphereCast(transform.position, Radius * 2, toHand, toHand.Length(), out RaycastHit wall, LNC.IgnorePlayer, TriggerQuery.Ignore)
            ? wall.distance / toHand.Length() : 1;
        thrower.throwPoint.localPosition = Hand * reach;
        thrower.Throw();
    }

    private IEnumerator TakeNext()
    {
        isThrowing = true;
        yield return new WaitSeconds(ThrowSeconds);
        yield return null; // lets a quick throw holster the grenade first
        isThrowing = false;
        // With none left LateUpdate takes over, and during a change of items the arms aren't drawn
        // again.
        if (ammo.ammoCount == 0 || inventory.IsBusy) yield break;
        arms.ResetPose();
        arms.Draw();
    }
}

/// <summary>The grenade slot's item. Dropping it drops all grenades.</summary>
internal sealed class GrenadeItem : EquippableItem
{
    protected override void OnDropped(InventorySystem owner, PoolObject dropped)
    {
        // The count lives on the held object, so that object is fetched, or created if it doesn't
        // exist yet.
        var belt = owner.GetOrCreateItemTransform(this).GetComponent<AmmoSystem>()!;
        // Hands the count over and tests it in one step: 4 grenades make a pickup of 4, while with
        // 0 the dropped object goes straight back to its pool.
        if ((dropped.GetComponent<GrenadePickup>()!.count = belt.ammoCount) == 0) dropped.Push();
        // Has to follow the handover. Without it the same grenades would be both on the ground and
        // in the belt.
        belt.ammoCount = 0;
    }
}
