namespace VantorFPSRuntime.SystemModules;

/// <summary>Clears a pooled object's trail, which would otherwise streak from its old position to the new one.</summary>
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
