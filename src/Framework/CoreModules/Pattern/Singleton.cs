namespace VantorFPSRuntime.CoreModules.Pattern;

/// <summary>A component of which the scenes hold one shared copy, found or made when it is first asked for.</summary>
public abstract class Singleton<TMono> : Component where TMono : Singleton<TMono>, new()
{
    private static readonly Lock lockInstance = new();
    private static TMono? instance;
    private static bool applicationIsQuitting;

    static Singleton() => SingletonReset.WhenStartingOver += () => (instance, applicationIsQuitting) = (null, false);
    protected Singleton() { }

    /// <summary>The shared copy. Null once the program is ending.</summary>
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

    /// <summary>The newest copy becomes the shared one. At the top of its tree it survives scene changes.</summary>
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

/// <summary>Has singletons and switches forgotten when the game starts over in one process, as tests do.</summary>
internal sealed class SingletonReset : IEngineModule
{
    public static event Action? WhenStartingOver;
    static SingletonReset() => World.Use(new SingletonReset());
    public void Reset() => WhenStartingOver?.Invoke();
}
