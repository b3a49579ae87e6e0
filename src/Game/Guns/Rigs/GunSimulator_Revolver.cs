using System.Collections;
using VantorFPSRuntime.WeaponModules;
using PoolSingleton = VantorFPSRuntime.CoreModules.Pattern.Singleton<VantorFPSRuntime.SystemModules.PoolManager>;

namespace Tolerance.Game.Guns;

/// <summary>The cylinder turns by one chamber with each shot and keeps the spent cases until it is emptied.</summary>
public sealed class GunSimulator_Revolver : GunSimulator
{
    private const float DropForce = 0.01f;

    public float rotationDuration = 0.05f;
    /// <summary>Template of a spent case.</summary>
    public BulletShell? spentCase;
    /// <summary>Total cylinder rotation, in chambers.</summary>
    private int turned;

    private BulletChainController? Chambers => gun.GetCurrentActiveGunPartData(PART_CATEGORY.CYLINDER)?.bulletChainController;
    /// <summary>The chamber behind the barrel. The cylinder turns towards the first from the last.</summary>
    private int currentBulletIndex => Chambers is { bullets.Count: > 0 and int count } ? (count - turned % count) % count : 0;

    public override void Initialize()
    {
        base.Initialize();
        BulletShow();
    }

    public void BulletHide()
    {
        if (Chambers is not { bullets: { Count: > 0 and int count } bullets }) return;
        int fired = currentBulletIndex;
        // The hammer may have been drawn past a full chamber, which is fired last.
        for (int i = 1; i < count && !bullets[fired].activeSelf; i++) fired = (fired + count - 1) % count;
        bullets[fired].SetActive(false);
        Log.Info($"[BulletHide] Hiding bullet [{fired}]");
    }

    public void BulletShow() => Chambers?.ToggleAllBullet(true);
    public void RotateCylinder() => StartRoutine(TurnCylinder());

    private IEnumerator TurnCylinder()
    {
        float from = turned++; // whole chambers, so that overlapping turns still end behind the barrel
        Log.Info($"[RotateCylinderSmooth] Target bullet index: {currentBulletIndex}");
        for (float elapsed = 0; elapsed < rotationDuration;)
        {
            elapsed += Time.deltaTime;
            gun.mechanism.Set(Moves.Cylinder, from + Interpolation.SmoothStep(0, rotationDuration, elapsed));
            yield return null;
        }
        Log.Info($"[RotateCylinderSmooth] Rotation finished at bullet index: {currentBulletIndex}");
    }

    /// <summary>The hammer was drawn back by hand: the next chamber comes up, and the hammer falls.</summary>
    public void OnHammer()
    {
        RotateCylinder();
        gun.mechanism.Animate(Moves.Hammer, 0, boltObjResetPosDuration);
        AudioManager.current?.PlayGunDryFire(gun.itemID);
    }

    /// <summary>The cylinder is emptied and filled again.</summary>
    public override void ReloadEvent()
    {
        EmptyChambers();
        BulletShow();
        base.ReloadEvent();
    }

    /// <summary>Drops the spent cases, and the cartridges that were not fired.</summary>
    public void EmptyChambers()
    {
        if (Chambers is not { } chambers) return;
        foreach (SceneObject chamber in chambers.bullets) Drop(chamber.transform, chamber.activeSelf ? gun.shellUnused : spentCase);
        chambers.HideAll();
    }

    private static void Drop(Transform chamber, BulletShell? what)
    {
        if (PoolSingleton.GetRuntimeInstance()?.CreateOrPop<BulletShell>(what, chamber.position, chamber.rotation) is not { } shell) return;
        if (shell.GetRigidbody() is { } body) (body.velocity, body.angularVelocity) = (default, default);
        shell.Throw(-chamber.forward, DropForce);
    }

    public void PlayRevolverOpenSFX() => AudioManager.current?.PlaySFX(AudioManager.instance.revolverOpenSFX);
    public void PlayRevolverCloseSFX() => AudioManager.current?.PlaySFX(AudioManager.instance.revolverCloseSFX);
    public void PlayRevolverShellSFX() => AudioManager.current?.PlaySFX(AudioManager.instance.revolverShellSFX);
}
