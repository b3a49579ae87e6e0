using System.Collections;
using System.Numerics;

namespace Tolerance.Game.Guns;

public enum SIM_GUN_STATE { READY, CHARGED, SHOOTING, EMPTY, RELOAD }

/// <summary>
/// A gun's rig: the logic of its mechanism, driven by the simulator's touch parts and by animation events. Its trigger fires only from
/// <see cref="SIM_GUN_STATE.READY"/>.
/// </summary>
public partial class GunSimulator : Component
{
    private const float MagazineLifeSeconds = 3, MagazineSpin = 3, OutOfWellSeconds = 0.12f;
    /// <summary>Speeds at which a magazine is pushed aside: in its fall, when it already stands on the bench, and when it is too long to fall at all.</summary>
    private const float FallingPush = 0.9f, StandingPush = 1.5f, LongPush = 2.2f;
    private const float Standing = -0.5f, Long = 0.265f;
    private const float SqueezeSeconds = 0.02f, TriggerReturnSeconds = 0.2f;
    /// <summary>What moves when the action is worked by hand.</summary>
    private static readonly string[] BoltPieces =
        [Moves.Slide, Moves.Bolt, Moves.BoltHandle, Moves.ChargingHandle, Moves.Pump, Moves.Lever, Moves.String];

    public float boltObjResetPosDuration = 0.1f;

    public GunObject gun { get; private set; } = null!;
    public SIM_GUN_STATE currentState { get; private set; }
    /// <summary>The fitted body and handguard of a long gun, as indices in their categories.</summary>
    protected int activeBodyIndex { get; private set; }
    protected int activeHandguardIndex { get; private set; }
    /// <summary>The part that decides which bolt clip a shot plays, on guns that have several.</summary>
    protected virtual int? boltClipIndex => null;
    private readonly List<SceneObject> spawnedPhysicsParts = [];

    protected static GunSimShootingController controller => GunSimulatorManager.instance.shootingController;

    protected override void Awake() => gun = GetComponent<GunObject>()!;

    public void UpdateActiveBodyIndex(int index)
    {
        Log.Info($"Active body index: {index}");
        activeBodyIndex = index;
    }
    public void UpdateActiveHandguardIndex(int index) => activeHandguardIndex = index;

    /// <summary>Readies the rig each time the simulator shows its gun.</summary>
    public virtual void Initialize()
    {
        ResetGunSimulator();
        RemoveDroppedMagazines(); // another one may be fitted now
        ToggleAnim(false);
        ShowSelector(controller.currentFiringMode);
        if (boltClipIndex is { } part) GunSimulatorManager.instance.SetBoltAnimString($"Bolt_{part}");
    }

    public void ResetGunSimulator() => currentState = SIM_GUN_STATE.READY;

    protected override void Update()
    {
        if (currentState == SIM_GUN_STATE.SHOOTING && controller.GetAmmoCount() <= 0) OnTriggerRelease();
        // Cartridges also come by the reload button, shell by shell, or as the next blade.
        else if (currentState == SIM_GUN_STATE.EMPTY && controller.GetAmmoCount() > 0) ResetGunSimulator();
    }

    public void OnTriggerDown()
    {
        ResetAnimTrigger("CHARGE");
        ResetAnimTrigger("RELOAD");
        DoTriggerTween(1, SqueezeSeconds);
        if (currentState is not (SIM_GUN_STATE.READY or SIM_GUN_STATE.EMPTY)) return;
        currentState = controller.GetAmmoCount() > 0 ? SIM_GUN_STATE.SHOOTING : SIM_GUN_STATE.EMPTY; // the fire key may have emptied it
        controller.OnShootButtonDown();
        if (currentState == SIM_GUN_STATE.EMPTY) return; // it only clicks
        gun.ToggleBulletAnimObj(false);
        gun.ToggleEmptyBulletAnimObj(true);
    }

    public void OnTriggerRelease()
    {
        DoTriggerTween(0, TriggerReturnSeconds);
        controller.OnShootButtonUp();
        if (controller.GetAmmoCount() <= 0) currentState = SIM_GUN_STATE.EMPTY;
        else if (currentState == SIM_GUN_STATE.SHOOTING) currentState = SIM_GUN_STATE.READY;
        OnChargeHandleTouch();
    }

    /// <summary>Blends the animator's trigger layer in or out.</summary>
    private void DoTriggerTween(float squeezed, float time) =>
        Tweens.Value(gun.gunAnim.GetLayerWeight(1), squeezed, time, weight => gun.ControlGunAnimLayer(1, weight, 0), this, Moves.Trigger);

    /// <summary>Shows a cartridge on the bolt face if the gun is loaded.</summary>
    public void OnChargeHandleTouch()
    {
        gun.ToggleBulletAnimObj(controller.GetAmmoCount() > 0);
        gun.ToggleEmptyBulletAnimObj(false);
    }

    /// <summary>The bolt, slide, pump or lever was pulled through: the chambered cartridge is ejected, and the action closes.</summary>
    public void ChargePulledEvent()
    {
        if (currentState == SIM_GUN_STATE.READY)
        {
            if (controller.RemoveAmmo(1))
            {
                controller.ThrowUnusedShell();
                gun.bulletChainController?.VisuallyExpendBullet(controller.GetAmmoCount());
            }
            if (controller.GetAmmoCount() <= 0) currentState = SIM_GUN_STATE.EMPTY;
        }
        TriggerAnim("CHARGE");
        OnBolt();
        GunSimulatorManager.instance.UpdateAmmoUI();
    }

    /// <summary>Closes the action.</summary>
    public void OnBolt()
    {
        if (!Array.Exists(BoltPieces, piece => gun.mechanism.Get(piece) != 0)) return;
        foreach (string piece in BoltPieces) gun.mechanism.Animate(piece, 0, boltObjResetPosDuration).SetEase(Ease.OutBack);
        gun.mechanism.Animate(Moves.Catch, 0, boltObjResetPosDuration);
        gun.mechanism.Animate(Moves.Barrel, 0, boltObjResetPosDuration);
        PlayBoltRelease();
    }

    public void PlayBoltPull() => AudioManager.current?.PlayActionBack(gun.itemID);
    private void PlayBoltRelease() => AudioManager.current?.PlayActionForward(gun.itemID);

    /// <summary>Swaps the magazine for a full one.</summary>
    public virtual void ReloadEvent()
    {
        TriggerAnim("RELOAD");
        currentState = SIM_GUN_STATE.READY;
        controller.OnReloadButton();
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
            Util.SetLayerRecursively(copy, GameLayers.PhysicsShell);
            AddColliders(copy);
            copy.AddComponent<Rigidbody>();
            Clatter.Attach(copy, "metalLands", gentlest: 0.1f); // a long magazine falls only a few centimetres
            copy.SetActive(false);
            copy.AddComponent<TimedObjectDisabler>().timer = MagazineLifeSeconds;
            spawnedPhysicsParts.Add(copy);
        }
        ShowSameCartridges(copy.transform, magazine.transform);
        copy.transform.SetPositionAndRotation(magazine.transform.position, magazine.transform.rotation);
        copy.SetActive(true);
        Rigidbody body = copy.GetComponent<Rigidbody>()!;
        (body.velocity, body.angularVelocity) = (Vector3.Zero, Vector3.Zero);
        StartRoutine(PushAside(body));
    }

    /// <summary>A reused copy may have been made of a fuller or an emptier magazine.</summary>
    private static void ShowSameCartridges(Transform copy, Transform magazine)
    {
        for (int i = 0; i < magazine.childCount; i++)
        {
            copy.GetChild(i).sceneObject.SetActive(magazine.GetChild(i).sceneObject.activeSelf);
            ShowSameCartridges(copy.GetChild(i), magazine.GetChild(i));
        }
    }

    /// <summary>Right under the gun a dropped magazine would stand in the next one. It falls out of its well first.</summary>
    private IEnumerator PushAside(Rigidbody magazine)
    {
        yield return new WaitSeconds(OutOfWellSeconds);
        if (!magazine.IsAlive()) yield break;
        bool isLong = magazine.GetComponent<CapsuleCollider>() is { height: > Long };
        magazine.velocity += gun.transform.right * (isLong ? LongPush : magazine.velocity.Y > Standing ? StandingPush : FallingPush);
        magazine.angularVelocity = gun.transform.forward * -MagazineSpin; // or it could stay upright where it lands
    }

    /// <summary>A plate with round edges, on which a magazine can't stand.</summary>
    private static void AddColliders(SceneObject magazine)
    {
        Matrix4x4 toPart = magazine.transform.worldToLocal;
        Bounds? size = null;
        foreach (MeshRenderer shape in magazine.GetComponentsInChildren<MeshRenderer>())
        {
            if (shape.mesh is not { } mesh) continue;
            Bounds own = mesh.bounds.Transform(shape.transform.localToWorld * toPart);
            size = size?.Including(own) ?? own;
        }
        if (size is not { } box) return;
        float radius = MathF.Min(box.Size.X, box.Size.Z) / 2;
        foreach (float edge in new[] { box.Min.Z + radius, box.Max.Z - radius })
        {
            var side = magazine.AddComponent<CapsuleCollider>();
            (side.radius, side.height, side.center) = (radius, box.Size.Y, box.Center with { Z = edge });
        }
    }

    /// <summary>Advances the selector to the next fire mode.</summary>
    public void OnFiringModeButton() => controller.OnChangeFiringModeButton();

    /// <summary>Animates the selector to a fire mode. The modes are spread evenly up to 1; 0 is safe, which no mode uses.</summary>
    public void ShowSelector(FIRING_MODE chosen)
    {
        if (gun.firingModes.Count == 0) return;
        int position = 1 + gun.firingModes.Count(mode => mode.firingMode > chosen);
        gun.mechanism.Animate(Moves.Selector, (float)position / gun.firingModes.Count, 0.08f);
    }

    protected override void OnDestroy() => RemoveDroppedMagazines();
    private void RemoveDroppedMagazines()
    {
        foreach (SceneObject part in spawnedPhysicsParts) SceneObject.Destroy(part.IsAlive() ? part : null);
        spawnedPhysicsParts.Clear();
    }
}
