using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Serialization.Collections;

namespace VantorFPSRuntime.SystemModules;

using VantorFPSRuntime.CoreModules.Pattern;

public interface IPoolObject { void Push(); }

/// <summary>An object that is returned to a pool for reuse.</summary>
public class PoolObject : Component, IPoolObject
{
    /// <summary>Shared by a template and all its instances.</summary>
    private string poolObjectID = VantorExtension.GenerateID(7);
    [NotCloned] private PoolManager? poolManager;
    /// <summary>True while in a pool. Only the pool changes it.</summary>
    [NotCloned] internal bool Stored;

    public event Action? OnBeforePushCallback, OnAfterPushCallback;

    public string GetPoolObjectID() => poolObjectID;
    public void SetPoolObjectID(string value) => poolObjectID = value;

    /// <summary>Returns the object to the pool, unless it is there already.</summary>
    public virtual void Push()
    {
        if (Stored || !this.IsAlive()) return;
        OnBeforePush();
        OnBeforePushCallback?.Invoke();
        poolManager = poolManager.IsAlive() ? poolManager : Singleton<PoolManager>.GetRuntimeInstance();
        poolManager?.Push(this);
        OnAfterPush();
        OnAfterPushCallback?.Invoke();
    }

    protected override void Awake() => poolManager = Singleton<PoolManager>.GetRuntimeInstance();

    /// <summary>A coroutine that pushes the object after a delay in game time. The caller runs it.</summary>
    public virtual IEnumerator DelayedPush(float time)
    {
        yield return new WaitSeconds(time);
        Push();
    }

    protected virtual void OnBeforePush() { }
    protected virtual void OnAfterPush() { }
}

/// <summary>A serialisable list of templates to choose from.</summary>
public class PoolObjectStorage : SerializationStorage<PoolObject[]>;
