namespace VantorFPSRuntime.CoreModules.Pattern;

/// <summary>A component with one shared instance, found or created on first use.</summary>
public abstract class Singleton<TMono> : Component where TMono : Singleton<TMono>, new()
{
    private static readonly Lock lockInstance = new();
    private static TMono? instance;
    private static bool applicationIsQuitting;

    static Singleton() => SingletonReset.WhenStartingOver += () => (instance, applicationIsQuitting) = (null, false);
    protected Singleton() { }

    /// <summary>The shared instance. Null once the application is quitting.</summary>
    public static TMono? GetRuntimeInstance()
    {
        if (applicationIsQuitting)
        {
            Log.Warning($"[Singleton] Instance '{typeof(TMono)}' already destroyed on application quit. Won't create again - returning null.");
            return null;
        }
        lock (lockInstance)
        {
            if (instance.IsAlive()) return instance;
            List<TMono> copies = SceneObject.FindAll<TMono>();
            if (copies.Count > 1)
                Log.Error("[Singleton] Something went really wrong  - there should never be more than 1 singleton! Reopening the scene might fix it.");
            if (copies.Count > 0) return instance = copies[0];
            var holder = new SceneObject();
            instance = holder.AddComponent<TMono>();
            holder.name = $"[Singleton] - {typeof(TMono).Name}";
            return instance;
        }
    }

    /// <summary>The newest instance becomes the shared one. On a root object it survives scene changes.</summary>
    protected override void Awake()
    {
        MakeShared();
        if (transform.parent is null) sceneObject.KeepAcrossScenes();
        World.Quitting += OnApplicationQuit;
    }

    protected void MakeShared() => instance = GetComponent<TMono>();

    protected override void OnDestroy() => World.Quitting -= OnApplicationQuit;

    protected virtual void OnApplicationQuit() => applicationIsQuitting = true;
}

/// <summary>Resets singletons and static state when the game restarts within one process, as in tests.</summary>
internal sealed class SingletonReset : IEngineModule
{
    public static event Action? WhenStartingOver;
    static SingletonReset() => World.AddModule(new SingletonReset());
    public void Reset() => WhenStartingOver?.Invoke();
}
