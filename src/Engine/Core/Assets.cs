using System.Collections.Concurrent;

namespace Tolerance.Engine;

/// <summary>
/// Everything authored, by its address: templates of object trees and shared assets. A maker runs when its thing is first asked for, on the
/// thread that asks; whoever else wants the same thing meanwhile waits for it.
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
    /// <summary>A template: its builder's objects sleep until a copy is made.</summary>
    public static void RegisterTemplate(string address, Func<SceneObject> build) => Register(address, () =>
    {
        SceneObject root = null!;
        World.Build(() => root = build());
        return root;
    });

    public static bool Has(string address) => Known.ContainsKey(address);

    /// <summary>The thing itself, shared by all who ask. Throws if there is none or its maker fails.</summary>
    public static T Load<T>(string address) where T : class
    {
        if (!Known.TryGetValue(address, out Entry? entry)) throw new KeyNotFoundException($"Nothing is known at the address \"{address}\"");
        return (entry.Made ?? entry.Get()) as T ?? throw new InvalidCastException($"\"{address}\" is no {typeof(T).Name}");
    }

    /// <summary>Makes a template on another thread, for those who will ask for it. Its maker must touch no living object.</summary>
    public static Task Prepare(string address)
    {
        if (!Has(address)) throw new KeyNotFoundException($"Nothing is known at the address \"{address}\"");
        return World.BuildAside(() => { if (Has(address)) Load<SceneObject>(address); }, inSpareTime: true); // the game may have ended meanwhile
    }

    public static SceneObject Instantiate(string address, Transform? parent = null) => SceneObject.Instantiate(Load<SceneObject>(address), parent);

    /// <summary>The same, answered in a later frame. It completes with its failure, never not at all.</summary>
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
