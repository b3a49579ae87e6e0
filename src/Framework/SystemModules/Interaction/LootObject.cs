namespace VantorFPSRuntime.SystemModules;

/// <summary>A pickup, disposed of once it is used up.</summary>
public abstract class LootObject : InteractiveObject
{
    public enum DisposeMode { Hide, Destroy, PushInPool }

    public DisposeMode disposeMode = DisposeMode.Destroy;
    /// <summary>Its own pool component.</summary>
    public PoolObject? poolObject;

    public override bool Execute(Transform other)
    {
        if (!OnLoot(other)) return false;
        if (!IsUsedUp) return true;
        switch (disposeMode)
        {
            case DisposeMode.Hide: sceneObject.SetActive(false); break;
            case DisposeMode.PushInPool when poolObject.IsAlive(): poolObject.Push(); break;
            default: SceneObject.Destroy(sceneObject); break;
        }
        return true;
    }

    protected abstract bool OnLoot(Transform other);
    protected virtual bool IsUsedUp => true;
}
