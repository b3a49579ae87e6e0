namespace Tolerance.Game.Guns;

public enum SIM_GUN_STATE { READY, CHARGED, SHOOTING, EMPTY, RELOAD }

/// <summary>
/// A gun's rig: the logic of its mechanism. Driven by animation events and by manual operation in the simulator, and independent of who holds the gun.
/// </summary>
public partial class GunSimulator : Component
{
    public GunObject gun { get; private set; } = null!;
    [NotCloned] public IGunHolder? holder;
    protected ShootingSystem? shooter => holder as ShootingSystem;
    protected int rounds => shooter?.currentBulletCount ?? 0;

    /// <summary>Raised after a manual operation, so that the HUD can refresh.</summary>
    public event Action? StateChanged;
    protected void NotifyStateChanged() => StateChanged?.Invoke();

    public SIM_GUN_STATE currentState => rounds <= 0 ? SIM_GUN_STATE.EMPTY : shooter!.isShootingButtonPressed ? SIM_GUN_STATE.SHOOTING : SIM_GUN_STATE.READY;

    /// <summary>The clip a shot plays with the current build.</summary>
    public virtual string simGunBoltAnimString => "Bolt";
    protected string BoltClipOf(PART_CATEGORY part) => gun.GetCurrentActivePartIndex(part) is >= 0 and int fitted ? "Bolt_" + fitted : "Bolt";

    protected override void Awake() => gun = GetComponent<GunObject>()!;

    /// <summary>Resets the rig for manual operation.</summary>
    public virtual void Initialize() => ResetGunSimulator();

    public void ResetGunSimulator()
    {
        (isSafe, isHeldOpen, magazineIsOut, triggerHeld) = (false, false, false, false);
        open.Clear();
        ShowSelector();
    }

    protected override void OnDestroy()
    {
        foreach (SceneObject part in spawnedPhysicsParts) SceneObject.Destroy(part.IsAlive() ? part : null);
    }
}
