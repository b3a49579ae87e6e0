using System.Collections;
using Tolerance.Content.Characters;
using Tolerance.Content.Characters.Arms;
using Tolerance.Content.Effects;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>
/// A first-person gun on the proving ground. Sibling components fire and reload it with the build's stats; this one animates the model to match.
/// </summary>
internal sealed class FirstPersonGun : Component, IGunHolder
{
    private GunObject gun = null!;
    private FirstPersonArms arms = null!;
    private IWalker walker = null!;
    private WeaponReloadSystem load = null!;
    private WeaponShootingSystem fire = null!;
    private GunHabits habits = null!;
    private GunAim aim = null!;
    /// <summary>Rounds inserted so far and in total, during a round-by-round reload.</summary>
    private int pushed, wanted;

    public static SceneObject Template(GunItem item, Transform cast)
    {
        SceneObject held = GunItem.Begin(item, cast);
        var gun = held.AddComponent<FirstPersonGun>(); // added first: the other components depend on its Awake
        gun.load = GunHabits.Of(item.build.Gun).IsFedByHand
            ? held.AddComponent<WeaponSequentialReloadSystem>() : held.AddComponent<WeaponStandardReloadSystem>();
        gun.fire = (item.firesRays, item.build.Gun == GunID.MB590) switch
        {
            (true, true) => held.AddComponent<WeaponRayShotgunShootingSystem>(),
            (true, _) => held.AddComponent<WeaponRayShootingSystem>(),
            (_, true) => held.AddComponent<WeaponPhysicsShotgunShootingSystem>(),
            _ => held.AddComponent<WeaponPhysicsShootingSystem>(),
        };
        var shown = held.AddComponent<WeaponAnimatorSystem>();
        shown.behaviours = [gun.fire, gun.load];
        (shown.selectState, shown.fireState, shown.fireZoomState) =
            (new AnimatorState(ArmClips.Draw, 0, 0), new AnimatorState(ArmClips.Fire, 1, 0.02f), new AnimatorState(ArmClips.Fire, 1, 0.02f));
        shown.dryFireState = shown.dryFireZoomState = new AnimatorState(ArmClips.DryFire, 1, 0.02f);
        shown.zoomInState = shown.zoomOutState = AnimatorState.none;
        shown.proceduralStates = [On(gun.load, nameof(WeaponReloadSystem.OnReloadCallback), ArmClips.ReloadEmpty),
            On(gun.load, nameof(WeaponReloadSystem.OnReloadClipCallback), ArmClips.Reload)];
        return held;
    }

    private static WeaponAnimatorSystem.ProceduralState On(Component source, string what, string state)
    {
        var bound = new WeaponAnimatorSystem.ProceduralState();
        bound.SetTarget(source);
        bound.SetEventName(what);
        bound.SetArg(new AnimatorState(state, 1, 0.04f));
        return bound;
    }

    protected override void Awake()
    {
        gun = ((GunItem)GetComponent<EquippableObjectIdentifier>()!.item).Spawn();
        habits = GunHabits.Of(gun.itemID);
        walker = GetComponentInParent<IWalker>(includeInactive: true)!;
        gun.simulator.holder = this;
        arms = FirstPersonArms.Make(Outfit.OfPlayer, sceneObject);
        arms.Hold(gun);
        aim = new GunAim(gun, arms, walker);
        GunSway.Add(sceneObject, arms);
        WeaponSetup.Apply(gun, fire);
        WeaponSetup.Apply(gun, load);
        fire.OnFireCallback += ShowShot;
        if (fire is WeaponPhysicsShootingSystem thrower) thrower.OnFireBulletCallback += gun.ApplyBulletCamo;
        if (fire is WeaponRayShootingSystem caster) caster.OnFireHitCallback += hit => ShotStreak.Draw(caster.firePoint.position, hit.point);
        fire.OnDryFireCallback += () => AudioManager.instance.PlayGunDryFire(gun.itemID);
        load.OnStartReloadCallback += ShowLoading;
        load.OnEndReloadCallback += () => gun.bulletChainController?.ToggleAllBullet(true);
        if (load is WeaponSequentialReloadSystem byHand)
            byHand.OnBeforeEndReloadTimerCallback += () => { if (pushed < wanted) gun.gunAnim.SetTrigger("SkipReload"); };
    }

    protected override void OnEnable()
    {
        aim.Begin();
        // Resets whatever an interrupted reload left open.
        arms.Steady();
        gun.ShowAtRest(empty: load.ammoCount == 0);
    }
    protected override void OnDisable() => aim.End();

    private void ShowShot()
    {
        gun.ShowShot(load.ammoCount);
        if (gun.gunshotClip is null) StartRoutine(ThrowCaseLater());
    }

    private IEnumerator ThrowCaseLater()
    {
        yield return new WaitSeconds(gun.shellEjectDelay);
        gun.ThrowCases();
    }

    private void ShowLoading()
    {
        (pushed, wanted) = (0, Math.Min(load.maxAmmoCount - load.ammoCount, load.clipCount));
        gun.ShowReload(load.ammoCount == 0 && !habits.IsFedByHand); // the sequential reload has no opening of its own for an empty gun
    }

    bool IGunHolder.LoadRound() => ++pushed < wanted;
    void IGunHolder.ThrowShell() => gun.ThrowCases();
    void IGunHolder.FinishReload() { }
}
