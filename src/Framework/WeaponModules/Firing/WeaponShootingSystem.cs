/*
 * Runs one coroutine per selected fire mode, which polls the trigger flag set by the input events.
 * Each loop calls TryShoot, which spends a round, prepares recoil and spread, calls the subclass's
 * MakeShoot and then removes the spread; a failed attempt becomes a dry fire. EndBurstIfIdle, at
 * the end of each loop iteration, detects that shooting has stopped and starts the recoil
 * recovery. Subclasses get the start and the direction of a shot from CalculateShootOrigin and
 * TowardsCrosshair.
 */
using Tolerance.Engine.Audio;
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Turns the player's trigger input into shots. Subclasses implement the shot itself.</summary>
public abstract partial class WeaponShootingSystem : Component
{
    protected static readonly Vector2 ViewportCenter = new(0.5f, 0.5f);

    [NotCloned] private AmmoSystem ammoSystem = null!;
    [NotCloned] protected IPlayerMotor controller = null!;
    [NotCloned] private AudioSource? audioSource;
    [NotCloned] private IReloadSystem? reloadSystem;
    /// <summary>
    /// isShooting marks a shot in the current loop iteration; lastShootingState lasts for the whole
    /// burst, so the two together show when it ends.
    /// </summary>
    [NotCloned] private bool isAttackKeyPerformed, isShooting, lastShootingState;
    [NotCloned] private FireMode activeFireMode;
    [NotCloned] private CoroutineObject fireModeCoroutine = null!;

    public event Action? OnFireCallback, OnDryFireCallback;

    public bool IsShooting() => isShooting;
    /// <summary>The selected fire mode.</summary>
    public FireMode GetActiveFireMode() => activeFireMode;

    protected override void Awake()
    {
        (ammoSystem, reloadSystem, audioSource) = (GetComponent<AmmoSystem>()!, GetComponent<IReloadSystem>(), GetComponent<AudioSource>());
        (controller, fireModeCoroutine) = (GetComponentInParent<IPlayerMotor>(includeInactive: true)!, new(this));
        Enum.TryParse(startFireMode, out activeFireMode); // the HUD shows it while the weapon is still being drawn
    }
    protected override void OnEnable()
    {
        isAttackKeyPerformed = false;
        RegisterInputActions();
        // Enabling starts the loop that OnDisable stopped, and returns to the starting mode
        // whatever was selected before.
        if (Enum.TryParse(startFireMode, out FireMode mode)) ActiveFireMode(mode);
    }
    protected override void OnDisable()
    {
        isAttackKeyPerformed = false;
        fireModeCoroutine.Stop();
        RemoveInputActions();
    }
    protected override void Update() => CalculateRecoil();

    protected virtual void RegisterInputActions()
    {
        InputReceiver.AttackAction.performed += OnShootAction;
        InputReceiver.AttackAction.canceled += OnShootAction;
        InputReceiver.SwitchFireModeAction.performed += OnFireModeChangedAction;
    }
    protected virtual void RemoveInputActions()
    {
        InputReceiver.AttackAction.performed -= OnShootAction;
        InputReceiver.AttackAction.canceled -= OnShootAction;
        InputReceiver.SwitchFireModeAction.performed -= OnFireModeChangedAction;
    }
    protected void OnShootAction(InputContext context) => isAttackKeyPerformed = context.performed;
    protected void OnFireModeChangedAction(InputContext context) => MoveNextFireMode();

    public void ActiveFireMode(FireMode mode)
    {
        activeFireMode = mode;
        Func<IEnumerator>? loop = mode switch
        {
            FireMode.Single => SingleFireModeProcessing, FireMode.Queue => QueueFireModeProcessing, FireMode.Free => FreeFireModeProcessing, _ => null,
        };
        // Mute has no loop, so stopping the current one is what keeps the weapon from firing. The
        // forced start replaces a loop that may still be running.
        if (loop is null) fireModeCoroutine.Stop(); else fireModeCoroutine.Start(loop, force: true);
    }

    /// <summary>Cycles to the next supported mode.</summary>
    public void MoveNextFireMode()
    {
        FireMode next = activeFireMode;
        // Three steps visit each mode once and end at the current one. With Single and Free
        // supported, Single skips Queue and goes to Free. If only the current mode is supported,
        // it is reached again and its loop isn't restarted.
        for (int i = 0; i < 3; i++)
        {
            next = next switch { FireMode.Single => FireMode.Queue, FireMode.Queue => FireMode.Free, _ => FireMode.Single };
            if ((fireMode & next) == 0) continue;
            if (next != activeFireMode) ActiveFireMode(next);
            return;
        }
    }

    /// <summary>
    /// A weapon without a reload system counts as not reloading. The flag survives a reload, so a
    /// trigger still held when it ends fires then.
    /// </summary>
    private bool WantsToFire => isAttackKeyPerformed && reloadSystem?.IsReloading() != true;

    protected virtual IEnumerator SingleFireModeProcessing()
    {
        for (WaitSeconds interval = ConvertRPMToInstruction(singleRPM); ;)
        {
            if (WantsToFire)
            {
                if (!TryShoot()) DryFire();
                // Clearing the flag makes one press give one shot; the key must be pressed again
                // for the next.
                isAttackKeyPerformed = false;
                yield return interval;
            }
            EndBurstIfIdle();
            yield return null;
        }
    }

    protected virtual IEnumerator QueueFireModeProcessing()
    {
        for (WaitSeconds interval = ConvertRPMToInstruction(queueRPM); ;)
        {
            if (WantsToFire)
                for (int left = queueCount; left > 0;)
                {
                    // The burst doesn't look at the trigger again, so letting go doesn't cut it
                    // short. With 2 rounds left and a count of 3 it fires twice, then clicks once
                    // and ends.
                    if (TryShoot()) left--;
                    else
                    {
                        DryFire();
                        left = 0;
                    }
                    // Cleared with each shot, so a press made between shots starts no second
                    // burst; one still held after the last shot does.
                    isAttackKeyPerformed = false;
                    yield return interval;
                }
            EndBurstIfIdle();
            yield return null;
        }
    }

    protected virtual IEnumerator FreeFireModeProcessing()
    {
        for (WaitSeconds interval = ConvertRPMToInstruction(freeRPM); ;)
        {
            if (WantsToFire)
            {
                // The flag stays set after a shot, so fire goes on while the key is held.
                if (TryShoot()) yield return interval;
                else
                {
                    DryFire();
                    // Without this an empty weapon would click on every pass while the key is
                    // held.
                    isAttackKeyPerformed = false;
                    yield return null;
                }
            }
            EndBurstIfIdle();
            yield return null;
        }
    }

    private bool TryShoot()
    {
        // The round is spent first, so a failed attempt changes no recoil state and plays no
        // effects.
        if (!ammoSystem.RemoveAmmo(1)) return false;
        // Only the first shot of a burst rewinds the recoil pattern; later ones continue it.
        if (!lastShootingState) OnBeforeShooting();
        lastShootingState = true;
        // Must come before MakeShoot, which reads the spread set here. With no pattern for the
        // motor's current state, the shot has no spread or kick.
        if (recoilMapping?.TryGetValue(controller.GetState(), out RecoilPattern? pattern) == true) ExecuteRecoil(pattern);
        MakeShoot();
        PlayFireSound();
        PlayParticleEffects();
        ResetRecoilChanges();
        // Set before the event, so that its listeners already see IsShooting as true.
        isShooting = true;
        OnFireCallback?.Invoke();
        return true;
    }

    private void DryFire()
    {
        PlayDryFireSound();
        OnDryFireCallback?.Invoke();
    }

    /// <summary>A loop iteration without a shot ends the burst and starts recoil recovery.</summary>
    private void EndBurstIfIdle()
    {
        // The iteration that fired only clears isShooting; the next one without a shot ends the
        // burst. Held automatic fire sets the flag again in between, so it stays one burst.
        if (!isShooting && lastShootingState)
        {
            OnAfterShooting();
            lastShootingState = false;
        }
        isShooting = false;
    }

    /// <summary>
    /// The muzzle position or, if something is in front of the muzzle but not of the player's eye, the eye: over low cover and past a corner a shot goes
    /// where the player looks. So it does if the muzzle is already past what the player looks at.
    /// </summary>
    protected Vector3 CalculateShootOrigin(Camera camera, int layers)
    {
        // The eye is this component's own position, not the camera's, which may be behind the
        // player.
        Vector3 eye = transform.position, muzzle = firePoint.position, ahead = transform.forward;
        // The eye is used if any of four lines is blocked: eye to muzzle, one unit ahead of the
        // muzzle, straight ahead of the eye to the muzzle's depth, or muzzle to target. The last
        // stops 0.05 short, since the target's own surface would otherwise always count as an
        // obstacle: for a target 10 away it checks 9.95.
        return Blocked(eye, muzzle) || Blocked(muzzle, muzzle + ahead) || Blocked(eye, eye + ahead * Vector3.Dot(muzzle - eye, ahead))
            || UnderCrosshair(camera, layers, out _) is { } target && Blocked(muzzle, target - Vector3.Normalize(target - muzzle) * 0.05f) ? eye : muzzle;

        bool Blocked(Vector3 from, Vector3 to) => Physics.Linecast(from, to, layers, TriggerQuery.Ignore);
    }

    /// <summary>The direction from a point to what is under the crosshair.</summary>
    protected Vector3 TowardsCrosshair(Vector3 origin, Camera camera, int layers) =>
        UnderCrosshair(camera, layers, out Vector3 ahead) is { } target && Vector3.Dot(target - origin, ahead) > 0 ? Vector3.Normalize(target - origin) : ahead;

    /// <summary>What the player looks at, ignoring anything between a third-person camera and the shooter.</summary>
    private Vector3? UnderCrosshair(Camera camera, int layers, out Vector3 ahead)
    {
        Ray view = camera.ViewportToRay(ViewportCenter);
        ahead = view.Direction;
        // The search starts level with the shooter: 3 units along the view for a camera 3 behind,
        // and at the camera itself if the shooter isn't ahead of it.
        Vector3 from = view.Origin + ahead * MathF.Max(Vector3.Dot(transform.position - view.Origin, ahead), 0);
        return Physics.Raycast(from, ahead, out RaycastHit hit, layers, TriggerQuery.Ignore) ? hit.point : null;
    }

    /// <summary>
    /// Called once per round spent, with the spread already set; a subclass that fires pellets
    /// repeats the shot itself.
    /// </summary>
    protected abstract void MakeShoot();
    protected virtual void PlayFireSound() => audioSource?.PlayOneShot(fireSounds.FetchClip());
    protected virtual void PlayDryFireSound() => audioSource?.PlayOneShot(dryFireSounds.FetchClip());
    protected virtual void PlayParticleEffects() { foreach (ParticleSystem effect in particleEffects) effect.Play(); }
}
