/*
 * Supplies the ReloadProcessing step of its base class by loading one round per pass. After
 * startTime, each pass waits loopTime and moves a round from the reserve to the magazine, until
 * the magazine is full, the reserve is empty or a break is requested; then endTime follows. Input
 * actions request the break by setting a flag that is read only between passes, so a round under
 * way is still loaded.
 */
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Reloads round by round, and can be interrupted to fire.</summary>
public class WeaponSequentialReloadSystem : WeaponReloadSystem
{
    /// <summary>
    /// In seconds. Four rounds with these defaults take 1 + 4 × 1.25 + 1 = 7.
    /// </summary>
    public float startTime = 1, loopTime = 1.25f, endTime = 1;
    /// <summary>Paths of the input actions that interrupt the reload.</summary>
    public string[] breakLoopReloadInputs = [];
    [NotCloned] private bool breakLoopReloadValue;
    [NotCloned] private InputAction[] inputActions = [];

    public event Action? OnBeforeLoopReloadTimerCallback, OnLoopReloadCallback, OnBeforeEndReloadTimerCallback;

    public void BreakReload() => breakLoopReloadValue = true;
    protected void BreakReloadAction(InputContext context) => BreakReload();

    protected override void Awake()
    {
        base.Awake();
        // OfType drops the nulls of paths that match no action. The result is stored so that
        // subscribing and unsubscribing use the same actions; later changes to the paths have no
        // effect on it.
        inputActions = [.. breakLoopReloadInputs.Select(path => InputReceiver.Asset.FindAction(path)).OfType<InputAction>()];
    }
    protected override void RegisterInputActions()
    {
        base.RegisterInputActions();
        foreach (InputAction action in inputActions) action.performed += BreakReloadAction;
    }
    protected override void RemoveInputActions()
    {
        base.RemoveInputActions();
        foreach (InputAction action in inputActions) action.performed -= BreakReloadAction;
    }

    protected override IEnumerator ReloadProcessing()
    {
        breakLoopReloadValue = false; // an earlier trigger press must not interrupt this reload
        yield return new WaitSeconds(startTime);
        // An empty gun has nothing to fire, so it gets one round first.
        for (int needed = maxAmmoCount - ammoCount; needed > 0 && HasReserve && !(breakLoopReloadValue && ammoCount > 0); needed--)
        {
            OnBeforeLoopReloadTimerCallback?.Invoke();
            yield return new WaitSeconds(loopTime);
            // The round is taken from the reserve first and loaded only if that succeeded, so none
            // is created from nothing.
            if (RemoveClip(1)) AddAmmo(1);
            OnLoopReloadCallback?.Invoke();
        }
        // Also reached after a break, so an interrupted reload still plays out its ending.
        OnBeforeEndReloadTimerCallback?.Invoke();
        yield return new WaitSeconds(endTime);
    }

    public float GetStartTime() => startTime;
    public void SetStartTime(float value) => startTime = value;
    public float GetLoopTime() => loopTime;
    public void SetLoopTime(float value) => loopTime = value;
    public float GetEndTime() => endTime;
    public void SetEndTime(float value) => endTime = value;
}
