using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Characters.Arms;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.PhysicsEngine;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>A first-person knife or axe. A swing strikes everything along its arc once.</summary>
internal sealed class FirstPersonBlade : Component
{
    private const float Damage = 30, Impulse = 25, SwingSeconds = 0.66f;
    /// <summary>The blade's reach from the eye and its thickness in metres, and its arc to each side of the crosshair in degrees.</summary>
    private const float Reach = 1.6f, Thickness = 0.08f, Arc = 14;

    private MeleeWeapon edge = null!;
    /// <summary>How far the swing has come, from 0 to 1, and what it has struck.</summary>
    private float swung;
    [NotCloned] private readonly HashSet<Collider> struck = [];
    [NotCloned] private FirstPersonArms arms = null!;

    public static SceneObject Template(GunItem item, Transform templates)
    {
        SceneObject held = GunItem.CreateTemplateRoot(item, templates);
        MeleeWeapon blade = held.AddComponent<FirstPersonBlade>().edge = new SceneObject("Edge", held.transform).AddComponent<MeleeWeapon>();
        (blade.damage, blade.impulse, blade.decalMapping) = (Damage, Impulse, Assets.Load<DecalMapping>(ImpactMarks.Address));
        var swing = held.AddComponent<MeleeAttackSystem>();
        (swing.meleeWeapon, swing.animationTime, swing.inactiveAccess, swing.inputActionName) = (blade, SwingSeconds, true, "Player/Quick Melee");
        var shown = held.AddComponent<MeleeAnimatorSystem>();
        shown.pushParameter = ArmClips.Hide; // the swing stays enabled during the draw, so that a quick attack comes at once
        shown.stateEvents = [StateOnEvent(swing, nameof(MeleeAttackSystem.OnAttackCallback), ArmClips.Melee)];
        return held;
    }

    public static HandItemAnimatorSystem.StateEvent StateOnEvent(Component source, string what, string state)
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
        arms.SlashWindow += cuts =>
        {
            if (!cuts) { swing.StopDetection(); return; }
            struck.Clear();
            swung = 0;
            swing.StartDetection();
            AudioManager.instance.PlayGunFire(blade.itemID);
        };
    }
    protected override void OnEnable()
    {
        arms.ResetPose();
        arms.Draw();
    }

    protected override void Update()
    {
        if (!edge.enabled) return;
        swung += Time.deltaTime / ArmClips.SlashSeconds;
        Vector3 along = Vector3.Transform(transform.forward, Quaternion.CreateFromAxisAngle(transform.up, float.Lerp(Arc, -Arc, swung) * Angles.ToRadians));
        int layers = PhysicsCollisionMatrix.LoadMaskForLayer(GameLayers.PhysicsShell) & LNC.IgnorePlayer;
        if (!Physics.SphereCast(transform.position, Thickness, along, Reach, out RaycastHit hit, layers, TriggerQuery.Ignore)) return;
        if (!struck.Add(hit.collider)) return;
        edge.OnCollisionEnter(new(new(hit.point, hit.normal, GetComponentInParent<Collider>()!, hit.collider), default));
        // Surfaces get their impact sound from the decal; bodies have none.
        if (hit.collider.GetComponent<IDamageable>() is not null) AudioSource.PlayAt(Assets.Load<AudioClip>("Sounds/bodyHit"), hit.point);
    }
}
