/*
 * Runs the subclass's OnLoot when the pickup is used and, if that succeeds, hides, pools or
 * destroys the object. A refused pickup stays as it is.
 */
namespace VantorFPSRuntime.SystemModules;

/// <summary>A pickup, disposed of once it is taken.</summary>
public abstract class LootObject : InteractiveObject
{
    public enum DisposeMode { Hide, Destroy, PushInPool }

    public DisposeMode disposeMode = DisposeMode.Destroy;
    /// <summary>Its own pool component.</summary>
    public PoolObject? poolObject;

    public override bool Execute(Transform other)
    {
        if (!OnLoot(other)) return false;
        switch (disposeMode)
        {
            case DisposeMode.Hide: sceneObject.SetActive(false); break;
            // Without a living pool component this case doesn't match, and the object is destroyed
            // by the default case.
            case DisposeMode.PushInPool when poolObject.IsAlive(): poolObject.Push(); break;
            default: SceneObject.Destroy(sceneObject); break;
        }
        return true;
    }

    protected abstract bool OnLoot(Transform other);
}
