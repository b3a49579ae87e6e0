namespace Tolerance.Engine;

/// <summary>A manager with a single instance that survives scene loads. A duplicate destroys its own object.</summary>
public abstract class Singleton<T> : Component where T : Singleton<T>
{
    public static T instance { get; private set; } = null!;
    public static bool Exists => instance.IsAlive();
    /// <summary>The instance; null before the game has started and in scenes that do without it.</summary>
    public static T? current => Exists ? instance : null;

    protected sealed override void Awake()
    {
        if (instance.IsAlive()) { SceneObject.Destroy(sceneObject); return; }
        instance = (T)this;
        sceneObject.KeepAcrossScenes();
        Created();
    }
    protected sealed override void OnDestroy()
    {
        if (instance != this) return;
        Ended();
        instance = null!;
    }

    /// <summary>Replaces Awake; not called on duplicates.</summary>
    protected virtual void Created() { }
    protected virtual void Ended() { }
}
