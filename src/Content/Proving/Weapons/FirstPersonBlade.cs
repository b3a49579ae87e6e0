using System.Collections;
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
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>A first-person knife or axe. A swing hurts whatever its collider touches and leaves a mark on the surface ahead.</summary>
internal sealed class FirstPersonBlade : Component
{
    /// <summary>Per contact: a swing through a body touches about four of its zones.</summary>
    private const float Damage = 15;
    private const float Impulse = 25, SwingSeconds = 0.66f;
    /// <summary>The blade's reach from the eye and its thickness in metres, and its arc to each side of the crosshair in degrees.</summary>
    private const float Reach = 1.6f, Thickness = 0.08f, Arc = 14;

    private MeleeWeapon edge = null!;
    [NotCloned] private FirstPersonArms arms = null!;

    public static SceneObject Template(GunItem item, Transform templates)
    {
        SceneObject held = GunItem.CreateTemplateRoot(item, templates);
        var cutting = new SceneObject("Edge", held.transform) { layer = GameLayers.PhysicsShell };
        cutting.SetActive(false);
        var form = cutting.AddComponent<CapsuleCollider>();
        (form.isTrigger, form.direction, form.height, form.radius, form.center) = (true, 2, Reach, Thickness, new(0, 0, Reach / 2));
        cutting.AddComponent<Rigidbody>().isKinematic = true;
        MeleeWeapon blade = held.AddComponent<FirstPersonBlade>().edge = cutting.AddComponent<MeleeWeapon>();
        (blade.damage, blade.impulse, blade.decalMapping) = (Damage, Impulse, Assets.Load<DecalMapping>(ImpactMarks.Cuts));
        var swing = held.AddComponent<MeleeAttackSystem>();
        (swing.meleeWeapon, swing.animationTime, swing.inactiveAccess, swing.inputActionName) = (blade, SwingSeconds, true, "Player/Quick Melee");
        var shown = held.AddComponent<MeleeAnimatorSystem>();
        shown.pushParameter = ArmClips.Hide; // the swing stays enabled during the draw, so that a quick attack comes at once
        shown.stateEvents = [GunItem.PlayOn<MeleeAnimatorSystem.StateEvent>(swing, nameof(swing.OnAttackCallback), ArmClips.Melee)];
        return held;
    }

    protected override void Awake()
    {
        GunObject blade = ((GunItem)GetComponent<EquippableObjectIdentifier>()!.item).Spawn();
        arms = FirstPersonArms.Make(Outfit.OfPlayer, sceneObject);
        arms.Hold(blade);
        var swing = GetComponent<MeleeAttackSystem>()!;
        arms.SlashWindow += cuts =>
        {
            edge.sceneObject.SetActive(cuts);
            if (!cuts) { swing.StopDetection(); return; }
            swing.StartDetection();
            AudioManager.instance.PlayGunFire(blade.itemID);
            StartRoutine(Swing());
        };
    }
    protected override void OnEnable()
    {
        arms.ResetPose();
        arms.Draw();
    }

    private IEnumerator Swing()
    {
        bool marked = false;
        for (float swung = 0; swung < 1; swung += Time.deltaTime / ArmClips.SlashSeconds)
        {
            edge.transform.localRotation = Angles.ToRotation(0, float.Lerp(Arc, -Arc, swung), 0);
            marked = marked || swung > 0.5f && MarkSurface();
            yield return null;
        }
    }

    /// <summary>The trigger passes through walls, so their contact is found by a ray.</summary>
    private bool MarkSurface()
    {
        int layers = PhysicsCollisionMatrix.LoadMaskForLayer(GameLayers.PhysicsShell) & LNC.IgnorePlayer;
        if (!Physics.Raycast(transform.position, edge.transform.forward, Reach, out RaycastHit hit, layers, TriggerQuery.Ignore)
            || hit.collider.attachedRigidbody is not null || hit.collider.GetComponent<IDamageable>() is not null) return false;
        edge.OnCollisionEnter(new(new(hit.point, hit.normal, edge.GetComponent<Collider>()!, hit.collider), default));
        return true;
    }
}
