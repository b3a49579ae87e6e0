namespace Tolerance.Engine;

/// <summary>A manager of which there is one, alive as long as the game. A second copy removes its own object.</summary>
public abstract class Singleton<T> : Component where T : Singleton<T>
{
    public static T instance { get; private set; } = null!;
    public static bool Exists => instance.IsAlive();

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

    /// <summary>The creation step of the one that stays.</summary>
    protected virtual void Created() { }
    protected virtual void Ended() { }
}
