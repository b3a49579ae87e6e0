using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Tolerance.Engine;

namespace Tolerance.Content.Finishes;

/// <summary>Cache of finish textures and shaders. Textures are generated on first use and held by weak reference.</summary>
public static class FinishCache
{
    private static readonly ConcurrentDictionary<(CamoID, int), WeakReference<FinishMaps>> Cache = new();
    // Materials reference single textures, not the set: this keeps the set alive for as long as its base map is.
    private static readonly ConditionalWeakTable<PixelTexture, FinishMaps> KeepAlive = [];
    private static readonly ConcurrentDictionary<CamoID, Shader> Shaders = new();

    /// <summary>The textures of a finish; null for DEFAULT, which shows each part's own material, and for animated finishes.</summary>
    /// <param name="variant">Index of the colour variant.</param>
    public static FinishMaps? Maps(CamoID id, int variant = 0)
    {
        if (!PatternCatalogue.Entries.ContainsKey(id)) return null;
        if (Cached(id, variant) is { } known) return known;
        FinishMaps maps = FinishMaps.Generate(GameTables.Shipped.Camo(id), variant);
        AddToCache(id, variant, maps);
        return maps;
    }

    /// <summary>The cached textures, if they are still alive.</summary>
    internal static FinishMaps? Cached(CamoID id, int variant) =>
        Cache.TryGetValue((id, variant), out WeakReference<FinishMaps>? known) && known.TryGetTarget(out FinishMaps? maps) ? maps : null;

    internal static void AddToCache(CamoID id, int variant, FinishMaps maps)
    {
        Cache[(id, variant)] = new(maps);
        KeepAlive.AddOrUpdate(maps.BaseMap, maps);
    }

    /// <summary>Creates the shaders of all animated finishes, so that shader warm-up includes them.</summary>
    internal static void PrepareShaders()
    {
        foreach (CamoEntry entry in GameTables.Shipped.Camos.Camos) Shader(entry.CamoID);
    }

    /// <summary>The shader of an animated finish, or null.</summary>
    public static Shader? Shader(CamoID id) =>
        GameTables.Shipped.Camo(id) is { Type: CAMO_TYPE.SHADER } entry ? Shaders.GetOrAdd(id, _ => AnimatedFinishes.Make(entry)) : null;
}
