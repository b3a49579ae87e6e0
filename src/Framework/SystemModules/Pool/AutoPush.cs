/*
 * Counts down `delay` seconds from each enabling and then hands the object back to its pool;
 * disabling or PushNow stops the countdown, so a reused object starts with a fresh one and a stale
 * timer cannot push it early.
 */
using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.SystemModules;

/// <summary>Returns an object to its pool after a delay, each time it is enabled.</summary>
public sealed class AutoPush : Component
{
    public float delay;
    [NotCloned] private PoolObject? poolObject;
    [NotCloned] private CoroutineObject? timerCoroutine;

    protected override void Awake() => (poolObject, timerCoroutine) = (GetComponent<PoolObject>(), new(this));
    protected override void OnEnable() => timerCoroutine!.Start(PushLater, force: true);
    protected override void OnDisable() => timerCoroutine!.Stop();

    private IEnumerator PushLater()
    {
        yield return new WaitSeconds(delay);
        poolObject?.Push();
    }

    public void PushNow()
    {
        timerCoroutine?.Stop();
        poolObject?.Push();
    }
}
