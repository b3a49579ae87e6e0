using System.Collections;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;
using PoolSingleton = VantorFPSRuntime.CoreModules.Pattern.Singleton<VantorFPSRuntime.SystemModules.PoolManager>;

namespace Tolerance.Game.Guns;

/// <summary>The cylinder turns by one chamber with each shot, keeps the spent cases and is filled chamber by chamber.</summary>
public sealed class GunSimulator_Revolver : GunSimulator
{
    private const float EjectorSeconds = 0.12f, LoadSeconds = 0.22f, DropForce = 0.01f;

    public float rotationDuration = 0.05f;
    /// <summary>Template of a spent case.</summary>
    public BulletShell? spentCase;
    /// <summary>Total cylinder rotation, in chambers.</summary>
    private int turned;
    private readonly HashSet<int> spent = [];

    /// <summary>The hammer was drawn back by hand, which has turned the cylinder already.</summary>
    public bool isCocked { get; private set; }
    public bool isSwungOut => gun.mechanism.Get(Moves.Crane) > 0.9f;

    private BulletChainController? Chambers => gun.GetCurrentActiveGunPartData(PART_CATEGORY.CYLINDER)?.bulletChainController;

    public override void Initialize()
    {
        base.Initialize();
        isCocked = false;
        spent.Clear();
        BulletShow();
    }

    public void BulletHide()
    {
        if (Chambers is not { bullets.Count: > 0 } chambers) return;
        int fired = (isCocked ? turned - 1 : turned) % chambers.bullets.Count;
        if (chambers.bullets[fired].activeSelf) spent.Add(fired); // a dry pull leaves no case
        chambers.VisuallyExpendBullet(fired);
        Log.Info($"[BulletHide] Hiding bullet [{fired}]");
    }

    public void BulletShow()
    {
        Chambers?.ToggleAllBullet(true);
        spent.Clear();
    }

    public void RotateCylinder()
    {
        if (isCocked) isCocked = false; else StartRoutine(TurnCylinder());
    }

    public void Cock()
    {
        if (isCocked) return;
        StartRoutine(TurnCylinder());
        isCocked = true;
    }

    private IEnumerator TurnCylinder()
    {
        float from = turned++;
        int chamber = turned % (Chambers?.bullets.Count ?? 1);
        Log.Info($"[RotateCylinderSmooth] Target bullet index: {chamber}");
        for (float elapsed = 0; elapsed < rotationDuration;)
        {
            elapsed += Time.deltaTime;
            gun.mechanism.Set(Moves.Cylinder, from + Interpolation.SmoothStep(0, rotationDuration, elapsed));
            yield return null;
        }
        Log.Info($"[RotateCylinderSmooth] Rotation finished at bullet index: {chamber}");
    }

    /// <summary>Ejects all cases and cartridges.</summary>
    public void PushEjector()
    {
        gun.mechanism.Animate(Moves.Ejector, 1, EjectorSeconds).OnComplete(() => gun.mechanism.Animate(Moves.Ejector, 0, EjectorSeconds));
        PlayRevolverShellSFX();
        if (shooter is { } owner) owner.currentBulletCount = 0;
        NotifyStateChanged();
    }

    /// <summary>Pushes one cartridge into the next empty chamber.</summary>
    public override void ReloadEvent()
    {
        if (shooter is not { } owner || Chambers is not { } chambers || owner.currentBulletCount >= chambers.bullets.Count) return;
        if (spent.Count > 0) { PushEjector(); return; } // eject the spent cases first
        SceneObject round = chambers.bullets[(turned + owner.currentBulletCount) % chambers.bullets.Count];
        round.SetActive(true);
        MovingPiece piece = round.GetComponent<MovingPiece>()!;
        Tweens.Value(1, 0, LoadSeconds, piece.Pose, piece, "load");
        owner.LoadRound();
        gun.LoadEvent();
        NotifyStateChanged();
    }

    public void PlayRevolverOpenSFX() { if (AudioManager.Exists) AudioManager.instance.PlaySFX(AudioManager.instance.revolverOpenSFX); }
    public void PlayRevolverCloseSFX() { if (AudioManager.Exists) AudioManager.instance.PlaySFX(AudioManager.instance.revolverCloseSFX); }
    public void PlayRevolverSFX() { if (AudioManager.Exists) AudioManager.instance.PlaySFX(AudioManager.instance.revolverShellSFX); }

    /// <summary>Cases and cartridges fall out, and the chambers are empty.</summary>
    public void PlayRevolverShellSFX()
    {
        PlayRevolverSFX();
        if (Chambers is not { } chambers) return;
        for (int i = 0; i < chambers.bullets.Count; i++)
            if (spent.Contains(i) || chambers.bullets[i].activeSelf) Drop(chambers.bullets[i].transform, spent.Contains(i) ? spentCase : gun.shellUnused);
        spent.Clear();
        chambers.HideAll();
    }

    private static void Drop(Transform chamber, BulletShell? what)
    {
        if (PoolSingleton.GetRuntimeInstance()?.CreateOrPop<BulletShell>(what, chamber.position, chamber.rotation) is not { } shell) return;
        if (shell.GetRigidbody() is { } body) (body.velocity, body.angularVelocity) = (default, default);
        shell.Throw(-chamber.forward, DropForce);
    }
}
