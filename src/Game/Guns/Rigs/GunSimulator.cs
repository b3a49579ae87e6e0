using System.Numerics;

namespace Tolerance.Game.Guns;

public enum SIM_GUN_STATE { READY, CHARGED, SHOOTING, EMPTY, RELOAD }

/// <summary>
/// A gun's rig: the logic of its mechanism, driven by the simulator's touch parts and by animation events. Its trigger fires only from
/// <see cref="SIM_GUN_STATE.READY"/>.
/// </summary>
public partial class GunSimulator : Component
{
    private const float MagazineLifeSeconds = 3, SqueezeSeconds = 0.02f, TriggerReturnSeconds = 0.2f;
    /// <summary>What moves when the action is worked by hand.</summary>
    private static readonly string[] BoltPieces =
        [Moves.Slide, Moves.Bolt, Moves.BoltHandle, Moves.ChargingHandle, Moves.Pump, Moves.Lever, Moves.String];

    public float boltObjResetPosDuration = 0.1f;

    public GunObject gun { get; private set; } = null!;
    [NotCloned] public IGunHolder? holder;
    public SIM_GUN_STATE currentState { get; private set; }
    private readonly List<SceneObject> spawnedPhysicsParts = [];

    protected ShootingSystem? shooter => holder as ShootingSystem;
    /// <summary>A reload or cycling clip is playing, which blocks manual operation.</summary>
    public bool isBusy => shooter is { isReloading: true };
    private int rounds => shooter?.currentBulletCount ?? 0;

    /// <summary>The clip a shot plays with the current build.</summary>
    public virtual string simGunBoltAnimString => "Bolt";
    protected string BoltClipOf(PART_CATEGORY part) => gun.GetCurrentActivePartIndex(part) is >= 0 and int fitted ? "Bolt_" + fitted : "Bolt";

    protected override void Awake() => gun = GetComponent<GunObject>()!;

    /// <summary>Readies the rig each time the simulator shows its gun.</summary>
    public virtual void Initialize()
    {
        ResetGunSimulator();
        ToggleAnim(false);
        ShowSelector();
    }

    public void ResetGunSimulator() => currentState = SIM_GUN_STATE.READY;

    protected override void Update()
    {
        if (currentState == SIM_GUN_STATE.SHOOTING && rounds <= 0) OnTriggerRelease();
        // Cartridges also come by the reload button, shell by shell, or as the next blade.
        else if (currentState == SIM_GUN_STATE.EMPTY && rounds > 0) ResetGunSimulator();
    }

    public void OnTriggerDown()
    {
        ResetAnimTrigger("CHARGE");
        ResetAnimTrigger("RELOAD");
        DoTriggerTween(1, SqueezeSeconds);
        if (currentState != SIM_GUN_STATE.READY) return;
        currentState = SIM_GUN_STATE.SHOOTING;
        shooter?.OnShootButtonDown();
        gun.ToggleBulletAnimObj(false);
        gun.ToggleEmptyBulletAnimObj(true);
    }

    public void OnTriggerRelease()
    {
        DoTriggerTween(0, TriggerReturnSeconds);
        shooter?.OnShootButtonUp();
        if (rounds <= 0) currentState = SIM_GUN_STATE.EMPTY;
        else if (currentState == SIM_GUN_STATE.SHOOTING) currentState = SIM_GUN_STATE.READY;
        OnChargeHandleTouch();
    }

    /// <summary>Blends the animator's trigger layer in or out.</summary>
    private void DoTriggerTween(float squeezed, float time) =>
        Tweens.Value(gun.gunAnim.GetLayerWeight(1), squeezed, time, weight => gun.ControlGunAnimLayer(1, weight, 0), this, Moves.Trigger);

    /// <summary>Shows a cartridge on the bolt face if the gun is loaded.</summary>
    public void OnChargeHandleTouch()
    {
        gun.ToggleBulletAnimObj(rounds > 0);
        gun.ToggleEmptyBulletAnimObj(false);
    }

    /// <summary>The bolt, slide, pump or lever was pulled through: the chambered cartridge is ejected, and the action closes.</summary>
    public void ChargePulledEvent()
    {
        if (currentState == SIM_GUN_STATE.READY)
        {
            if (shooter is { } owner && owner.RemoveAmmo(1)) owner.ThrowUnusedShell();
            if (rounds <= 0) currentState = SIM_GUN_STATE.EMPTY;
        }
        PlayBoltPull();
        TriggerAnim("CHARGE");
        OnBolt();
        if (GunSimulatorManager.Exists) GunSimulatorManager.instance.UpdateAmmoUI();
    }

    /// <summary>Closes the action.</summary>
    public void OnBolt()
    {
        if (!Array.Exists(BoltPieces, piece => gun.mechanism.Get(piece) != 0)) return;
        foreach (string piece in BoltPieces) gun.mechanism.Animate(piece, 0, boltObjResetPosDuration).SetEase(Ease.OutBack);
        gun.mechanism.Animate(Moves.Catch, 0, boltObjResetPosDuration);
        PlayBoltRelease();
    }

    protected virtual void PlayBoltPull() { }
    protected virtual void PlayBoltRelease() => gun.BoltEvent();

    /// <summary>Swaps the magazine for a full one.</summary>
    public virtual void ReloadEvent()
    {
        TriggerAnim("RELOAD");
        currentState = SIM_GUN_STATE.READY;
        shooter?.OnReloadButton();
        gun.UnloadEvent();
        CreatePhysicsMag();
        gun.ToggleBulletChainEvent();
        OnBolt();
    }

    /// <summary>Drops a copy of the magazine. Copies are reused once they have disappeared.</summary>
    public void CreatePhysicsMag()
    {
        if (gun.mechanism.Find(Moves.Magazine) is not { } magazine || magazine.isFixed) return;
        SceneObject? copy = spawnedPhysicsParts.Find(part => part.IsAlive() && !part.activeInHierarchy);
        if (copy is null)
        {
            copy = SceneObject.Instantiate(magazine.sceneObject);
            copy.name = "Dropped Magazine";
            copy.SetLayerRecursively(GameLayers.PhysicsShell);
            Fit(copy.AddComponent<BoxCollider>());
            copy.AddComponent<Rigidbody>();
            copy.SetActive(false);
            copy.AddComponent<TimedObjectDisabler>().timer = MagazineLifeSeconds;
            spawnedPhysicsParts.Add(copy);
        }
        copy.transform.SetPositionAndRotation(magazine.transform.position, magazine.transform.rotation);
        copy.SetActive(true);
        Rigidbody body = copy.GetComponent<Rigidbody>()!;
        (body.velocity, body.angularVelocity) = (Vector3.Zero, Vector3.Zero);
    }

    private static void Fit(BoxCollider box)
    {
        Matrix4x4 toPart = box.transform.worldToLocal;
        Bounds? size = null;
        foreach (MeshRenderer shape in box.sceneObject.GetComponentsInChildren<MeshRenderer>())
        {
            if (shape.mesh is not { } mesh) continue;
            Bounds own = mesh.bounds.Transform(shape.transform.localToWorld * toPart);
            size = size?.Including(own) ?? own;
        }
        if (size is { } found) (box.center, box.size) = (found.Center, found.Size);
    }

    /// <summary>Advances the selector to the next fire mode.</summary>
    public void OnFiringModeButton() => shooter?.OnChangeFiringModeButton();

    /// <summary>Animates the selector to the current fire mode. The modes are spread evenly up to 1; 0 is safe, which no mode uses.</summary>
    public void ShowSelector()
    {
        if (shooter is not { } owner || gun.firingModes.Count == 0) return;
        int position = 1 + gun.firingModes.Count(mode => mode.firingMode > owner.currentFiringMode);
        gun.mechanism.Animate(Moves.Selector, (float)position / gun.firingModes.Count, 0.08f);
    }

    protected override void OnDestroy()
    {
        foreach (SceneObject part in spawnedPhysicsParts) SceneObject.Destroy(part.IsAlive() ? part : null);
    }
}
