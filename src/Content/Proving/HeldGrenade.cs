/*
 * Builds the grenade item for the inventory and runs its throw. Item assembles the held object,
 * its belt counter and the thrower, along with the projectile that Flying prepares. When a throw
 * starts, one callback both plays the arm animation and starts TakeNext. The arms raise Thrown to
 * release the projectile, and once the throw time is over TakeNext draws another grenade or puts
 * the item away.
 */
using System.Collections;
using Tolerance.Content.Characters;
using Tolerance.Content.Characters.Arms;
using Tolerance.Content.Effects;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>Grenades at the walker's belt, one of them in his hand.</summary>
internal sealed class HeldGrenade : Component
{
    private const float ThrowSeconds = 1.9f, Force = 5.5f, FuseSeconds = 2.6f;
    private const int Most = 6;

    /// <summary>
    /// The thrower and belt are set on the template by Item and carried over to its copies, unlike
    /// the arms, which are marked as not cloned and made by each copy in Awake.
    /// </summary>
    private GrenadeThrowSystem thrower = null!;
    private AmmoSystem belt = null!;
    [NotCloned] private FirstPersonArms arms = null!;

    public static EquippableItem Item(Transform cast)
    {
        var item = new EquippableItem { itemName = "Grenade", itemType = GunItem.Grenades, itemImage = Screens.Icons.Sprite("launch"), reusable = true,
            selectTime = 0.62f, hideTime = 0.42f };
        SceneObject held = GunItem.Begin(item, cast);
        var grenade = held.AddComponent<HeldGrenade>();
        // The first grenade comes with the item itself, hence a count of 1. FoundGrenade adds
        // later ones here and stops offering them at the maximum.
        grenade.belt = held.AddComponent<AmmoSystem>();
        (grenade.belt.ammoCount, grenade.belt.maxAmmoCount) = (1, Most);
        GrenadeThrowSystem thrower = grenade.thrower = held.AddComponent<GrenadeThrowSystem>();
        Transform hand = new SceneObject("Throw Point", held.transform).transform, way = new SceneObject("Throw Way", held.transform).transform;
        (hand.localPosition, way.localRotation) = (new(0.12f, 0.05f, 0.55f), Angles.ToRotation(-12, 0, 0));
        (thrower.throwPoint, thrower.throwDirection, thrower.animationTime, thrower.force, thrower.grenade) = (hand, way, ThrowSeconds, Force, Flying(cast));
        var shown = held.AddComponent<GrenadeAnimatorSystem>();
        (shown.behaviours, shown.pushParameter) = ([thrower], ArmClips.Hide);
        shown.stateEvents = [HeldBlade.Moment(thrower, nameof(GrenadeThrowSystem.OnAnimationTimeStartedCallback), ArmClips.Throw)];
        item.firstPersonObject = held;
        return item;
    }

    private static PhysicsGrenade Flying(Transform cast)
    {
        var grenade = new SceneObject("Thrown Grenade", cast).AddComponent<PhysicsGrenade>();
        MeshRenderer form = Props.Put(grenade.sceneObject, "Form", Props.Draw("Grenade", GrenadeForm.Draw), Props.Plain);
        // Raised by its own radius, so that the sphere's lowest point is at the object's origin.
        var hull = grenade.sceneObject.AddComponent<SphereCollider>();
        (hull.radius, hull.center, hull.sharedMaterial) = (0.034f, new(0, 0.034f, 0), ImpactMarks.Metal);
        // Continuous detection keeps so small a body from passing through thin surfaces between
        // two physics steps.
        var body = grenade.sceneObject.AddComponent<Rigidbody>();
        (body.mass, body.interpolate, body.angularDrag, body.drag, body.collisionDetectionMode) = (0.4f, true, 2, 0.1f, CollisionDetectionMode.Continuous);
        grenade.SetTimer(FuseSeconds);
        grenade.SetMeshes([form]);
        grenade.SetExplosionEffect(Assets.Instantiate(ShotEffects.Explosion, grenade.transform).GetComponent<ParticleSystem>());
        grenade.explosionSound = Assets.Load<AudioClip>("Sounds/explosionGrenade");
        // The bands join at 3 and 6 and weaken outwards: a target at 4 falls in the second, with
        // 60, 30 and 0.4. None is listed beyond 11.
        grenade.SetDistanceSettings([new(new(0, 3), 130, 60, 0.6f), new(new(3, 6), 60, 30, 0.4f), new(new(6, 11), 20, 10, 0.2f)]);
        return grenade;
    }

    protected override void Awake()
    {
        arms = FirstPersonArms.Make(Outfit.OfPlayer, sceneObject);
        arms.Hold(GrenadeInHand.Make());
        // The arms choose the moment of release, so the grenade leaves when the hand does its part
        // and not when the throw is ordered.
        arms.Thrown += thrower.Throw;
        thrower.OnAnimationTimeStartedCallback += () => StartRoutine(TakeNext());
    }
    protected override void OnEnable()
    {
        arms.Steady();
        arms.Draw();
    }

    private IEnumerator TakeNext()
    {
        // The same time that the thrower has as its animationTime, so the next grenade is not
        // drawn over a throw still being played.
        yield return new WaitSeconds(ThrowSeconds);
        arms.Steady();
        // The belt is read after the wait, so a grenade picked up during the throw still counts.
        // With none left, the inventory hides the item.
        if (belt.ammoCount > 0) arms.Draw();
        else GetComponentInParent<InventorySystem>()!.HideItem(true);
    }
}
