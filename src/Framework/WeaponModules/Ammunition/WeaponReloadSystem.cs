/*
 * Runs a reload from its trigger to the refilled magazine. The input action and the automatic
 * check in LateUpdate both lead to MakeReload, whose coroutine sets the reloading flag, zooms out,
 * raises the events and waits for ReloadProcessing. There a subclass does the timing and moves
 * rounds from clipCount, the reserve, to the inherited ammoCount, the magazine. Awake has to run
 * before OnEnable, which needs the controller found there.
 */
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>
/// Refills the magazine from reserve ammo, counted in rounds, and raises the events that drive reload animations. Aiming is blocked while reloading.
/// </summary>
public abstract class WeaponReloadSystem : AmmoSystem, IReloadSystem, IClipCount
{
    public int clipCount = 256, maxClipCount = 512;
    public bool unlimitedClip;
    /// <summary>A full magazine isn't reloaded.</summary>
    public bool smartReloading = true;
    public bool autoReloading;
    public float autoReloadingDelay = 0.5f;
    [NotCloned] private IPlayerMotor controller = null!;
    [NotCloned] private bool isReloading;
    /// <summary>When the magazine was first seen empty.</summary>
    [NotCloned] private float? autoReloadingDelayTime;
    [NotCloned] private CoroutineObject reloadCoroutine = null!;

    /// <summary>A reload raises the start event, then OnReloadCallback if the magazine is empty or OnReloadClipCallback if not.</summary>
    public event Action? OnStartReloadCallback, OnEndReloadCallback, OnReloadCallback, OnReloadClipCallback;

    public virtual bool IsReloading() => isReloading;
    public void IsReloading(bool value) => isReloading = value;
    public virtual int GetClipCount() => clipCount;
    public void SetClipCount(int count) { if (count >= 0) clipCount = Math.Min(count, maxClipCount); }

    public virtual bool AddClip(int count) => TryAdd(ref clipCount, count, maxClipCount);
    public virtual bool RemoveClip(int count) => HasUnlimitedClip || TryRemove(ref clipCount, count);
    /// <summary>
    /// The weapon's own flag or the global one is enough. RemoveClip then succeeds without lowering
    /// the reserve.
    /// </summary>
    protected bool HasUnlimitedClip => unlimitedClip || WeaponUtilities.UnlimitedClip;
    protected bool HasReserve => HasUnlimitedClip || clipCount > 0;
    /// <summary>
    /// Asked on the input path only; the automatic path starts from an empty magazine anyway.
    /// </summary>
    public bool CheckSmartReloading() => !smartReloading || ammoCount < maxAmmoCount;
    public bool CanZooming() => !isReloading;

    protected override void Awake() => (controller, reloadCoroutine) = (GetComponentInParent<IPlayerMotor>(includeInactive: true)!, new(this));
    protected override void OnEnable()
    {
        // Lets this weapon refuse zooming while it is enabled. OnDisable must remove the same
        // handler, or a disabled weapon would keep its say.
        controller.View.ZoomConditionCallback += CanZooming;
        RegisterInputActions();
    }
    protected override void OnDisable()
    {
        // Stop below can cut Reload short before it clears the flag itself, which would leave the
        // weapon reloading when it is enabled again.
        isReloading = false;
        controller.View.ZoomConditionCallback -= CanZooming;
        RemoveInputActions();
        reloadCoroutine.Stop();
    }

    protected virtual void RegisterInputActions() => InputReceiver.ReloadAction.performed += OnReloadAction;
    protected virtual void RemoveInputActions() => InputReceiver.ReloadAction.performed -= OnReloadAction;
    protected void OnReloadAction(InputContext context) { if (!isReloading && HasReserve && CheckSmartReloading()) MakeReload(); }

    protected override void LateUpdate() { if (CheckAutoReloading()) MakeReload(); }
    protected bool CheckAutoReloading()
    {
        // The wait counts only while the magazine is empty, a reserve exists and no reload runs;
        // any other state resets it. It also counts while autoReloading is off, so switching that
        // on later can trigger a reload at once.
        if (ammoCount > 0 || isReloading || !HasReserve) autoReloadingDelayTime = null;
        else autoReloadingDelayTime ??= Time.time;
        // Subtracting null gives null, and comparing that is false, so the final null test is what
        // stops a reload when no wait is running. First seen empty at 10 s with a delay of 0.5,
        // the magazine is reloaded from 10.5 s on.
        if (!autoReloading || Time.time - autoReloadingDelayTime < autoReloadingDelay || autoReloadingDelayTime is null) return false;
        autoReloadingDelayTime = null;
        return true;
    }

    /// <summary>Starts a reload, unless one is in progress.</summary>
    public virtual void MakeReload() => reloadCoroutine.Start(Reload);

    private IEnumerator Reload()
    {
        // Set before the events, so their handlers already see IsReloading as true and zooming is
        // refused.
        isReloading = true;
        controller.View.ZoomOut();
        OnStartReloadCallback?.Invoke();
        (ammoCount <= 0 ? OnReloadCallback : OnReloadClipCallback)?.Invoke();
        yield return ReloadProcessing();
        // Cleared before the end event, so its handlers see the reload as finished and may start
        // another action.
        isReloading = false;
        OnEndReloadCallback?.Invoke();
    }
    protected abstract IEnumerator ReloadProcessing();

    /// <summary>Tops the magazine up.</summary>
    protected void DefaultCalculate()
    {
        // The reserve limits the refill: 10 of 30 loaded with 15 in reserve gives 25 loaded and 0
        // left. An unlimited reserve fills the gap of 20.
        int loaded = HasUnlimitedClip ? maxAmmoCount - ammoCount : Math.Min(maxAmmoCount - ammoCount, clipCount);
        SetAmmoCount(ammoCount + loaded);
        RemoveClip(loaded);
    }

    /// <summary>Replaces the magazine with a full one; the rounds left in the old one are lost.</summary>
    protected void RealisticCalculate()
    {
        // True if the reserve can supply a whole magazine: 10 of 30 loaded with 100 in reserve
        // becomes 30 and 70. With a smaller reserve the loaded rounds are kept and the reserve is
        // added to them: 10 and 15 become 25 and 0.
        bool full = HasUnlimitedClip || clipCount >= maxAmmoCount;
        SetAmmoCount(full ? maxAmmoCount : clipCount + ammoCount);
        RemoveClip(full ? maxAmmoCount : clipCount);
    }

    public int GetMaxClipCount() => maxClipCount;
    public void SetMaxClipCount(int count) => maxClipCount = Math.Max(0, count);
    public bool UnlimitedClip() => unlimitedClip;
    public void UnlimitedClip(bool value) => unlimitedClip = value;
    public bool SmartReloading() => smartReloading;
    public void SmartReloading(bool value) => smartReloading = value;
    public bool AutoReloading() => autoReloading;
    public void AutoReloading(bool value) => autoReloading = value;
}
