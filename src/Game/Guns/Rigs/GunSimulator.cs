namespace Tolerance.Game.Guns;

public enum SIM_GUN_STATE { READY, CHARGED, SHOOTING, EMPTY, RELOAD }

/// <summary>
/// The rig of a gun: what its mechanism does beyond moving. Clips call it at the right moment, and so do the hands that work the gun's
/// parts in the simulator; it is the same in whosever hands the gun is.
/// </summary>
public partial class GunSimulator : Component
{
    public GunObject gun { get; private set; } = null!;
    /// <summary>In whose hands it is.</summary>
    [NotCloned] public IGunHolder? holder;
    protected ShootingSystem? shooter => holder as ShootingSystem;
    protected int rounds => shooter?.currentBulletCount ?? 0;

    /// <summary>Something was done to the gun by hand that a display should tell.</summary>
    public event Action? Worked;
    protected void TellOfWork() => Worked?.Invoke();

    public SIM_GUN_STATE currentState => rounds <= 0 ? SIM_GUN_STATE.EMPTY : shooter!.isShootingButtonPressed ? SIM_GUN_STATE.SHOOTING : SIM_GUN_STATE.READY;

    /// <summary>The clip that a shot plays on the gun as it is built.</summary>
    public virtual string simGunBoltAnimString => "Bolt";
    protected string BoltClipOf(PART_CATEGORY part) => gun.GetCurrentActivePartIndex(part) is >= 0 and int fitted ? "Bolt_" + fitted : "Bolt";

    protected override void Awake() => gun = GetComponent<GunObject>()!;

    /// <summary>Begins anew in the hands of someone who will work it part by part.</summary>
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
