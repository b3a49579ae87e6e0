using System.Numerics;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules.ControllerModules;
using ControllerState = VantorFPSRuntime.SystemModules.ControllerSystems.ControllerState;

namespace Tolerance.Game;

/// <summary>The player on a range: mouse look, aiming, firing, reloading and the HUD.</summary>
public sealed partial class FPSController : ShootingSystem
{
    /// <summary>Degrees per pixel before sensitivity, the same for swipes and the mouse.</summary>
    private const float LookPerPixel = Time.FrameLength;

    public Camera fpsMainCam = null!;
    /// <summary>The camera's pitch pivot.</summary>
    public Transform fpsMainCamHinge = null!;
    /// <summary>The gun's parent, in camera space.</summary>
    public Transform fpsGunHolder = null!;
    public CameraShaker camShaker = null!;
    /// <summary>The hit zones of body and head, on only in a duel.</summary>
    public Collider fpsCollider = null!, headCollider = null!;
    [NotCloned] private IGunHands? hands;
    public FPSControlsBool controls { get; private set; } = FPSControlsBool.All;
    /// <summary>Presses the trigger in every frame.</summary>
    public bool shoot;

    [NotCloned] private Routine? waitForReloadCompleteCorou;
    private float equippedGunRecoilDuration, hipFireCamShakeStrength, adsCamShakeStrength;
    private bool isInspecting;

    public override void Initialize()
    {
        base.Initialize();
        ClearOnBulletShotEvent();
        OnBulletShotCallback += ShowShot;
        OnProjectileShotCallback += () => hands?.LoadLauncher();
        OnFireBulletCallback += SpareShooter;
        OnFireProjectileCallback += SpareShooter;
        PVPEventToggle(false);
        BindHud();
        fpsCollider.sceneObject.AddComponent<RemoteCollider>().Initialize(this);
        headCollider.sceneObject.AddComponent<RemoteCollider>().Initialize(this, _headShot: true);
        SettingsManager.instance.SwipeForceChanged += force => swipeDetector.swipeForce = force;
    }

    public override void EquipGun(GunObject? _gun)
    {
        if (_gun is null) { Log.Error("gunObject is null"); return; }
        StopGunRoutines();
        ApplyGunStats(_gun);
        Log.Info($"$$$ [EquipGuin] firingPoint = {firePoint.name}");
        hands?.Hold(_gun);
        _gun.transform.SetParent(fpsGunHolder, keepWorldPose: false);
        _gun.transform.SetLocalPose(Vector3.Zero, Angles.ToRotation(_gun.fpsGunHingeRot));
        _gun.transform.localScale = Vector3.One;
        LookStraight();
        SetUpSight(_gun);
        equippedGunRecoilDuration = _gun.CalculateRecoilStatForGameplay();
        if (_gun.recoilMapping?.GetValue(ControllerState.FPS) is { } pattern)
            (hipFireCamShakeStrength, adsCamShakeStrength) = (pattern.hipFireCamShakeStrength, pattern.adsCamShakeStrength);
        camShaker.Strength = hipFireCamShakeStrength;
        ShowGun(_gun);
        hands?.Draw();
        DoPreGunJob();
        swipeDetector.ResetAll();
    }

    /// <summary>Attaches the first-person hands and re-equips the current gun.</summary>
    public void AttachHands(IGunHands taken)
    {
        (hands, fpsGunHolder) = (taken, taken.holder);
        if (equippedGun.IsAlive()) EquipGun(equippedGun);
    }

    /// <summary>Releases a gun that is about to be destroyed.</summary>
    public void UnequipGun()
    {
        StopGunRoutines();
        preGunJobCorou?.Stop();
        hands?.Drop();
        (equippedGun, isShootingButtonPressed, isReloading) = (null, false, false);
    }

    // Stops the previous gun's firing, reload and inspection.
    private void StopGunRoutines()
    {
        StopFiring();
        waitForReloadCompleteCorou?.Stop();
        waitForReloadCompleteCorou = null;
        isInspecting = reloadsNext = false;
    }

    public void ToggleFPSControls(FPSControlsBool allowed)
    {
        controls = allowed;
        if (!allowed.canShoot) OnShootButtonUp();
    }

    protected override void Update()
    {
        if (shoot) OnShootButtonDown();
        if (reloadsNext && !isReloading) OnReloadButton();
        if (!fpsMainCam.enabled) return;
        if (controls.canSwipe && enablePlayer) Look(); else TurnSmoothed(customRotation);
        fpsMainCamHinge.localRotation = Angles.ToRotation(-pitch, 0, 0);
        CalculateRecoil();
        UpdateCrosshair(defaultCrosshairSpread, false);
    }

    /// <summary>The current look sensitivity.</summary>
    public float degreesPerPixel => LookPerPixel * swipeDetector.swipeForce * (isZooming ? currentSightZoomMultiplier : 1);

    private void Look()
    {
        Vector2 speed = new Vector2(1, SettingsManager.instance.invertsLook ? -1 : 1) * degreesPerPixel;
        // Mouse look is raw; swipes are smoothed.
        Vector2 mouse = Input.captureMouse ? Input.mouseDelta * speed : default;
        Vector3 drag = Input.captureMouse ? default : swipeDetector.GetDragVector();
        Vector2 swipe = new Vector2(drag.X, drag.Y) * speed;
        CounterRecoil(mouse + swipe);
        Turn(mouse);
        TurnSmoothed(swipe + customRotation);
    }

    /// <summary>Faces a direction with a level view.</summary>
    public void Face(Quaternion rotation)
    {
        transform.rotation = rotation;
        LookStraight();
    }
}
