using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Characters.Arms;
using Tolerance.Content.Effects;
using Tolerance.Engine;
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
internal sealed class FirstPersonGun : Component
{
    /// <summary>A player's shot: the eye, and the direction it looks in.</summary>
    public static event Action<Vector3, Vector3>? Shot;

    private GunObject gun = null!;
    private FirstPersonArms arms = null!;
    private IPlayerMotor player = null!;
    private WeaponReloadSystem reload = null!;
    private WeaponShootingSystem fire = null!;
    private GunAim aim = null!;
    /// <summary>From the start of a reload to its end or, if it is broken off, until the gun is put away.</summary>
    [NotCloned] private bool showsReload;

    public static SceneObject Template(GunItem item, Transform templates)
    {
        SceneObject held = GunItem.CreateTemplateRoot(item, templates);
        var gun = held.AddComponent<FirstPersonGun>(); // added first: the other components depend on its Awake
        gun.reload = GunTraits.Of(item.build.Gun).LoadsSingleRounds
            ? held.AddComponent<WeaponSequentialReloadSystem>() : held.AddComponent<WeaponStandardReloadSystem>();
        gun.fire = (item.isHitscan, GameTables.Shipped.Gun(item.build.Gun).Category == GUN_CATEGORY.SHOTGUN) switch
        {
            (true, true) => held.AddComponent<WeaponRayShotgunShootingSystem>(),
            (true, _) => held.AddComponent<WeaponRayShootingSystem>(),
            (_, true) => held.AddComponent<WeaponPhysicsShotgunShootingSystem>(),
            _ => held.AddComponent<WeaponPhysicsShootingSystem>(),
        };
        var shown = held.AddComponent<GunAnimatorSystem>();
        shown.behaviours = [gun.fire, gun.reload];
        (shown.selectState, shown.fireState, shown.fireZoomState) =
            (new AnimatorState(ArmClips.Draw, 0, 0), new AnimatorState(ArmClips.Fire, 1, 0.02f), new AnimatorState(ArmClips.Fire, 1, 0.02f));
        shown.dryFireState = shown.dryFireZoomState = new AnimatorState(ArmClips.DryFire, 1, 0.02f);
        shown.zoomInState = shown.zoomOutState = AnimatorState.none;
        shown.proceduralStates = [GunItem.PlayOn<GunAnimatorSystem.ProceduralState>(gun.reload, nameof(gun.reload.OnReloadCallback), ArmClips.ReloadEmpty),
            GunItem.PlayOn<GunAnimatorSystem.ProceduralState>(gun.reload, nameof(gun.reload.OnReloadClipCallback), ArmClips.Reload)];
        return held;
    }

    protected override void Awake()
    {
        gun = ((GunItem)GetComponent<EquippableObjectIdentifier>()!.item).Spawn();
        player = GetComponentInParent<IPlayerMotor>(includeInactive: true)!;
        arms = FirstPersonArms.Make(Outfit.OfPlayer, sceneObject);
        arms.Hold(gun);
        aim = new GunAim(gun, arms, player);
        GunSway.Add(sceneObject, arms);
        WeaponSetup.Apply(gun, fire);
        WeaponSetup.Apply(gun, reload);
        fire.OnFireCallback += ShowShot;
        if (fire is WeaponPhysicsShootingSystem thrower) thrower.OnFireBulletCallback += gun.ApplyBulletCamo;
        if (fire is WeaponRayShootingSystem caster) caster.OnFireHitCallback += hit => BulletTracer.Draw(caster.firePoint.position, hit.point);
        fire.OnDryFireCallback += () => AudioManager.instance.PlayGunDryFire(gun.itemID);
        reload.OnStartReloadCallback += ShowReload;
        reload.OnEndReloadCallback += () =>
        {
            showsReload = false;
            gun.bulletChainController?.ToggleAllBullet(true);
        };
        if (reload is not WeaponSequentialReloadSystem byHand) return;
        byHand.OnLoopReloadCallback += () => gun.gunAnim.SetTrigger("Reload");
        byHand.OnBeforeEndReloadTimerCallback += () => gun.gunAnim.SetTrigger("SkipReload");
    }

    protected override void OnEnable()
    {
        aim.Begin();
        showsReload = false;
        // Resets whatever an interrupted reload left open.
        arms.ResetPose();
        gun.ShowAtRest(empty: reload.ammoCount == 0);
    }
    protected override void OnDisable() => aim.End();
    protected override void Update() => aim.Update(canAim: !showsReload);

    private void ShowShot()
    {
        gun.ShowShot(reload.ammoCount);
        gun.ThrowShotCases();
        Transform eye = player.View.GetCamera().transform;
        Shot?.Invoke(eye.position, eye.forward);
    }

    // The round-by-round reload has no opening of its own for an empty gun.
    private void ShowReload()
    {
        showsReload = true;
        gun.ShowReload(reload.ammoCount == 0 && reload is not WeaponSequentialReloadSystem);
    }
}

/// <summary>Animates a gun. One that fires while its holder sprints is levelled, until it has been silent for a moment.</summary>
internal sealed class GunAnimatorSystem : WeaponAnimatorSystem
{
    private const float LevelSeconds = 0.5f;
    private static readonly AnimatorState Level = new(ArmClips.Walk, 0, 0.08f);
    [NotCloned] private float levelUntil;
    [NotCloned] private bool sprints;

    protected override void Awake()
    {
        base.Awake();
        GetComponent<WeaponShootingSystem>()!.OnFireCallback += () =>
        {
            if (sprints && Time.time >= levelUntil) CrossFadeAnimation(Level);
            levelUntil = Time.time + LevelSeconds;
        };
    }

    public override void SetSprintingParameter(bool value) => base.SetSprintingParameter((sprints = value) && Time.time >= levelUntil);
}
