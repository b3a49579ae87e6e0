/*
 * Builds a melee weapon for the first-person hand and ties its hits to the movement of the arms.
 * Template assembles the held object with a trigger box in front of it, the weapon that deals the
 * damage and the attack system. Awake then gives each instance its arms and the blade to hold. An
 * attack raises OnAttackCallback, which plays the melee state, while the arms' Cuts event opens
 * and closes hit detection.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Characters.Arms;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>A knife or an axe in the walker's hand.</summary>
internal sealed class HeldBlade : Component
{
    private const float Damage = 55, Push = 25, SwingSeconds = 0.66f;
    /// <summary>How far before the eye a swing reaches.</summary>
    private static readonly Vector3 Reach = new(0.9f, 0.7f, 1.4f);
    [NotCloned] private FirstPersonArms arms = null!;

    public static SceneObject Template(GunItem item, Transform cast)
    {
        SceneObject held = GunItem.Begin(item, cast);
        held.AddComponent<HeldBlade>();
        var edge = new SceneObject("Edge", held.transform) { layer = GameLayers.PhysicsShell };
        // Half the depth forward, 0.7 of 1.4, so that the box begins at the held object and ends
        // at full reach.
        edge.transform.localPosition = new(0, -0.1f, Reach.Z / 2);
        var form = edge.AddComponent<BoxCollider>();
        (form.size, form.isTrigger) = (Reach, true);
        edge.AddComponent<Rigidbody>().isKinematic = true;
        var blade = edge.AddComponent<MeleeWeapon>();
        (blade.damage, blade.impulse, blade.decalMapping) = (Damage, Push, Assets.Load<DecalMapping>(ImpactMarks.Address));
        var swing = held.AddComponent<MeleeAttackSystem>();
        (swing.meleeWeapon, swing.animationTime) = (blade, SwingSeconds);
        var shown = held.AddComponent<MeleeAnimatorSystem>();
        (shown.behaviours, shown.pushParameter) = ([swing], ArmClips.Hide);
        shown.stateEvents = [Moment(swing, nameof(MeleeAttackSystem.OnAttackCallback), ArmClips.Melee)];
        return held;
    }

    /// <summary>
    /// Ties an event of the source, found by its name, to an animator state. The name must match a
    /// member of that component, so callers pass it with nameof. HeldGrenade uses this for its
    /// throw too.
    /// </summary>
    public static HandItemAnimatorSystem.StateEvent Moment(Component source, string what, string state)
    {
        var bound = new HandItemAnimatorSystem.StateEvent();
        bound.SetTarget(source);
        bound.SetEventName(what);
        bound.SetArg(new AnimatorState(state, 1, 0.04f));
        return bound;
    }

    protected override void Awake()
    {
        GunObject blade = ((GunItem)GetComponent<EquippableObjectIdentifier>()!.item).Spawn();
        arms = FirstPersonArms.Make(Outfit.OfPlayer, sceneObject);
        arms.Hold(blade);
        var swing = GetComponent<MeleeAttackSystem>()!;
        arms.Cuts += cuts =>
        {
            // Hits count only between the two signals from the arms, not for all of SwingSeconds.
            // The sound belongs to the start of the cut, so the closing signal returns before it.
            if (!cuts) { swing.StopDetection(); return; }
            swing.StartDetection();
            AudioManager.instance.PlayGunFire(blade.itemID);
        };
    }
    /// <summary>
    /// Runs each time the item is taken in hand, after Awake has made the arms on the first
    /// occasion.
    /// </summary>
    protected override void OnEnable()
    {
        arms.Steady();
        arms.Draw();
    }
}
