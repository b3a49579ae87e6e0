namespace VantorFPSRuntime.SystemModules;

/// <summary>Wipes a pooled object's trail, or it would draw a streak from its last place to its next.</summary>
public sealed class ShellTrailDisposer : Component
{
    [NotCloned] private TrailRenderer? trail;

    protected override void Awake()
    {
        trail = GetComponent<TrailRenderer>();
        if (trail is not null && GetComponentInParent<PoolObject>(includeInactive: true) is { } pooled) pooled.OnBeforePushCallback += DisposeTrail;
    }

    public void DisposeTrail() => trail?.Clear();
}
