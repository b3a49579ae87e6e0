using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Serialization.Collections;

namespace VantorFPSRuntime.SystemModules;

using VantorFPSRuntime.CoreModules.Pattern;

public interface IPoolObject { void Push(); }

/// <summary>Something that is kept when it is done, for the next one who needs its like.</summary>
public class PoolObject : Component, IPoolObject
{
    /// <summary>A template and all its copies share it.</summary>
    private string poolObjectID = VantorExtension.GenerateID(7);
    [NotCloned] private PoolManager? poolManager;
    /// <summary>Lies in a pool, waiting. Only the pool changes it.</summary>
    [NotCloned] internal bool Stored;

    public event Action? OnBeforePushCallback, OnAfterPushCallback;

    public string GetPoolObjectID() => poolObjectID;
    public void SetPoolObjectID(string value) => poolObjectID = value;

    /// <summary>Goes back into the pool. One that lies there already stays as it is.</summary>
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

    /// <summary>A routine that pushes after some game time. Whoever asks for it runs it.</summary>
    public virtual IEnumerator DelayedPush(float time)
    {
        yield return new WaitSeconds(time);
        Push();
    }

    protected virtual void OnBeforePush() { }
    protected virtual void OnAfterPush() { }
}

/// <summary>Templates to choose from, boxed so that they can be stored as one value.</summary>
public class PoolObjectStorage : SerializationStorage<PoolObject[]>;
