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
        public required Func<object> Factory;
        public object? Value;

        public object Get() { lock (this) return Value ??= Factory(); }
    }
    private static readonly ConcurrentDictionary<string, Entry> Entries = new(StringComparer.Ordinal);

    public static void Register(string address, Func<object> factory) => Entries[address] = new() { Factory = factory };
    /// <summary>Registers a template: an object tree that stays inactive and is only cloned.</summary>
    public static void RegisterTemplate(string address, Func<SceneObject> build) => Register(address, () =>
    {
        SceneObject root = null!;
        World.Build(() => root = build());
        return root;
    });

    private static readonly Dictionary<string, string[]> Labels = [];

    /// <summary>Groups addresses under a label, so that they can be loaded together.</summary>
    public static void Label(string label, params string[] addresses) => Labels[label] = addresses;
    public static IReadOnlyList<string> Labelled(string label) => Labels.GetValueOrDefault(label, []);

    public static bool Has(string address) => Entries.ContainsKey(address);

    /// <summary>Returns the shared instance. Throws if the address is unknown or the factory fails.</summary>
    public static T Load<T>(string address) where T : class
    {
        if (!Entries.TryGetValue(address, out Entry? entry)) throw new KeyNotFoundException($"No asset is registered at \"{address}\"");
        return (entry.Value ?? entry.Get()) as T ?? throw new InvalidCastException($"\"{address}\" is not a {typeof(T).Name}");
    }

    /// <summary>Builds a template ahead of use on a worker thread. Its factory must not touch live objects.</summary>
    /// <param name="lowPriority">For what isn't needed soon.</param>
    public static Task PreloadAsync(string address, bool lowPriority = true)
    {
        if (!Has(address)) throw new KeyNotFoundException($"No asset is registered at \"{address}\"");
        return World.BuildOnWorker(() => { if (Has(address)) Load<SceneObject>(address); }, lowPriority); // the game may have quit meanwhile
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
        foreach (Entry entry in Entries.Values) (entry.Value as IDisposable)?.Dispose();
        Entries.Clear();
        Labels.Clear();
    }
}
