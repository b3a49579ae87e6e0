using System.Collections.Concurrent;

namespace Tolerance.Engine;

/// <summary>
/// The registry of templates and shared assets, by address. A factory runs on first use, on the calling thread; other threads that load the same asset block
/// until it is done.
/// </summary>
public static class Assets
{
    private sealed class Entry
    {
        public required Func<object> Make;
        public object? Made;

        public object Get() { lock (this) return Made ??= Make(); }
    }
    private static readonly ConcurrentDictionary<string, Entry> Known = new(StringComparer.Ordinal);

    public static void Register(string address, Func<object> make) => Known[address] = new() { Make = make };
    /// <summary>Registers a template: an object tree that stays inactive and is only cloned.</summary>
    public static void RegisterTemplate(string address, Func<SceneObject> build) => Register(address, () =>
    {
        SceneObject root = null!;
        World.Build(() => root = build());
        return root;
    });

    public static bool Has(string address) => Known.ContainsKey(address);

    /// <summary>Returns the shared instance. Throws if the address is unknown or the factory fails.</summary>
    public static T Load<T>(string address) where T : class
    {
        if (!Known.TryGetValue(address, out Entry? entry)) throw new KeyNotFoundException($"No asset is registered at \"{address}\"");
        return (entry.Made ?? entry.Get()) as T ?? throw new InvalidCastException($"\"{address}\" is not a {typeof(T).Name}");
    }

    /// <summary>Builds a template ahead of use on a worker thread. Its factory must not touch live objects.</summary>
    public static Task Prepare(string address)
    {
        if (!Has(address)) throw new KeyNotFoundException($"No asset is registered at \"{address}\"");
        return World.BuildAside(() => { if (Has(address)) Load<SceneObject>(address); }, inSpareTime: true); // the game may have quit meanwhile
    }

    public static SceneObject Instantiate(string address, Transform? parent = null) => SceneObject.Instantiate(Load<SceneObject>(address), parent);

    /// <summary>Instantiates in the next frame. The task always completes, with the exception on failure.</summary>
    public static async Task<SceneObject> InstantiateAsync(string address, Transform? parent = null)
    {
        await Wait.NextFrame();
        return Instantiate(address, parent);
    }
    internal static void Reset()
    {
        foreach (Entry entry in Known.Values) (entry.Made as IDisposable)?.Dispose();
        Known.Clear();
    }
}
