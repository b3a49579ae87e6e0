using System.Numerics;

namespace Tolerance.Game.Guns;

// Manual operation: trigger, action, magazine and selector.
public partial class GunSimulator
{
    private const float MagazineLifeSeconds = 3, FallSeconds = 0.45f, OfferSeconds = 0.3f, PushSeconds = 0.2f;
    private const float SqueezeSeconds = 0.02f, TriggerReturnSeconds = 0.2f, BoltReturnSeconds = 0.1f;
    /// <summary>Channel value at which a fresh magazine waits below the well.</summary>
    public const float MagazineReadyPosition = 0.45f;

    public bool isSafe { get; private set; }
    /// <summary>The bolt or slide is locked back.</summary>
    public bool isHeldOpen { get; protected set; }
    public bool magazineIsOut { get; private set; }
    /// <summary>Parts that are out of their rest position. Any of them blocks firing.</summary>
    private readonly HashSet<string> open = [];
    private readonly List<SceneObject> spawnedPhysicsParts = [];

    private bool triggerHeld, hadRounds;

    /// <summary>A reload or cycling clip is playing, which blocks manual operation.</summary>
    public bool isBusy => shooter is { isReloading: true };
    public bool isClosed => open.Count == 0;
    public bool canFire => !isSafe && isClosed;
    private bool HoldsOpen => gun.gunMagEmptyClip is not null && gun.mechanism.Has(Moves.Catch);
    private string Breech => gun.mechanism.Has(Moves.Slide) ? Moves.Slide : Moves.Bolt;

    /// <summary>Completes a manual magazine change. False if none is in progress, so the reload clip is needed.</summary>
    public bool Load()
    {
        if (!magazineIsOut) return false;
        gun.mechanism.Animate(Moves.Magazine, 0, PushSeconds).OnComplete(ReloadEvent);
        return true;
    }

    public void OnTriggerDown()
    {
        (triggerHeld, hadRounds) = (true, rounds > 0);
        DoTriggerTween(1, SqueezeSeconds);
        if (canFire) shooter?.OnShootButtonDown();
    }

    public void OnTriggerRelease()
    {
        triggerHeld = false;
        DoTriggerTween(0, TriggerReturnSeconds);
        shooter?.OnShootButtonUp();
    }

    /// <summary>Blends the animator's trigger layer in or out.</summary>
    private void DoTriggerTween(float squeezed, float time) =>
        Tweens.Value(gun.gunAnim.GetLayerWeight(1), squeezed, time, weight => gun.ControlGunAnimLayer(1, weight, 0), this, Moves.Trigger);

    // Releases a held trigger when the magazine runs dry, the safety goes on or the action is opened.
    protected override void Update()
    {
        if (!triggerHeld) return;
        if (hadRounds && rounds == 0 || !canFire && shooter is { isShootingButtonPressed: true }) OnTriggerRelease();
        hadRounds = rounds > 0;
    }

    /// <summary>The action was grabbed or closed: shows a cartridge on the bolt face if the gun is loaded.</summary>
    public void OnChargeHandleTouch()
    {
        gun.ToggleBulletAnimObj(rounds > 0);
        gun.ToggleEmptyBulletAnimObj(false);
    }

    /// <summary>Records whether a part that must be closed to fire is open.</summary>
    public void SetOpen(string move, bool isOpen) { if (isOpen && !isHeldOpen) open.Add(move); else open.Remove(move); }

    public virtual void PlayBoltPull() { }
    public virtual void PlayBoltRelease() => gun.BoltEvent();

    /// <summary>The bolt, slide, pump or lever is fully back: ejects the chambered round.</summary>
    public virtual void ChargePulledEvent()
    {
        if (shooter is { } owner && owner.RemoveAmmo(1)) owner.ThrowUnusedShell();
        gun.mechanism.Animate(Moves.Hammer, 0, 0.05f); // cycling cocks the hammer
        SetOpen(Moves.Hammer, false);
        PlayBoltPull();
        isHeldOpen = HoldsOpen && rounds == 0 && !magazineIsOut;
        NotifyStateChanged();
    }

    /// <summary>Releases a locked-back bolt or slide.</summary>
    public void OnBolt()
    {
        if (!isHeldOpen) return;
        isHeldOpen = false;
        gun.mechanism.Set(Moves.Catch, 0);
        gun.mechanism.Animate(Breech, 0, BoltReturnSeconds).SetEase(Ease.OutBack);
        gun.BoltEvent();
    }

    /// <summary>Updates the rig's state after a firing or reload clip.</summary>
    public virtual void SyncAfterClip() => isHeldOpen = HoldsOpen && rounds == 0;

    /// <summary>Drops the magazine and shows a fresh one below the well.</summary>
    public void ReleaseMagazine()
    {
        if (magazineIsOut || gun.mechanism.Find(Moves.Magazine) is null) return;
        CreatePhysicsMag();
        gun.UnloadEvent();
        magazineIsOut = true;
        if (shooter is { } owner) owner.currentBulletCount = Math.Min(owner.currentBulletCount, isHeldOpen ? 0 : 1);
        gun.bulletChainController?.ToggleAllBullet(true);
        // The fresh magazine appears once the old one has fallen clear.
        gun.mechanism.Set(Moves.Magazine, MagazineReadyPosition + 0.2f);
        SceneObject fresh = gun.mechanism.Find(Moves.Magazine)!.sceneObject;
        fresh.SetActive(false);
        gun.mechanism.Animate(Moves.Magazine, MagazineReadyPosition, OfferSeconds).SetDelay(FallSeconds).OnStart(() => fresh.SetActive(true))
            .OnKill(() => fresh.SetActive(true));
        NotifyStateChanged();
    }

    /// <summary>A full magazine was inserted.</summary>
    public virtual void ReloadEvent()
    {
        if (!magazineIsOut) return;
        magazineIsOut = false;
        shooter?.OnReloadButton();
        gun.ToggleBulletChainEvent();
        gun.LoadEvent();
        OnBolt();
        NotifyStateChanged();
    }

    /// <summary>Drops a physics copy of the magazine. Copies are pooled and despawn after a few seconds.</summary>
    public void CreatePhysicsMag()
    {
        MovingPiece magazine = gun.mechanism.Find(Moves.Magazine)!;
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
        // Tumbles sideways, clear of the next magazine.
        body.velocity = gun.transform.right * Rng.Range(0.35f, 0.55f) - gun.transform.forward * Rng.Range(0.1f, 0.4f);
        body.angularVelocity = gun.transform.forward * -Rng.Range(2f, 4) + gun.transform.right * Rng.Range(-2f, 2);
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

    /// <summary>Advances the selector: each fire mode in turn, then safe.</summary>
    public void OnFiringModeButton()
    {
        if (shooter is not { } owner) return;
        bool last = gun.firingModes.Count > 0 && owner.currentFiringMode == gun.firingModes[^1].firingMode;
        if (!isSafe && last && gun.mechanism.Has(Moves.Selector)) isSafe = true;
        else
        {
            owner.OnChangeFiringModeButton();
            isSafe = false;
        }
        ShowSelector();
        NotifyStateChanged();
    }

    /// <summary>Animates the selector to the current setting: 0 is safe, and the fire modes are spread evenly up to 1.</summary>
    public void ShowSelector()
    {
        if (shooter is not { } owner || gun.firingModes.Count == 0) return;
        int position = 1 + gun.firingModes.Count(mode => mode.firingMode > owner.currentFiringMode);
        gun.mechanism.Animate(Moves.Selector, isSafe ? 0 : (float)position / gun.firingModes.Count, 0.08f);
    }
}
