using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Tolerance.Engine;

namespace Tolerance.Content.Finishes;

/// <summary>The finishes of the game, made when a gun first wears them and kept for as long as anything does.</summary>
public static class Finishes
{
    private static readonly ConcurrentDictionary<(CamoID, int), WeakReference<FinishMaps>> Painted = new();
    // Materials hold the pictures one by one: as long as the first is worn, the set stays together.
    private static readonly ConditionalWeakTable<PixelTexture, FinishMaps> Worn = [];
    private static readonly ConcurrentDictionary<CamoID, Shader> Living = new();

    /// <summary>The pictures of a painted finish; null for DEFAULT, which shows each part's own material, and for living ones.</summary>
    /// <param name="variant">Which of the finish's colour sets, 0 for its first.</param>
    public static FinishMaps? Maps(CamoID id, int variant = 0)
    {
        if (!PatternBook.Pages.ContainsKey(id)) return null;
        if (Known(id, variant) is { } known) return known;
        FinishMaps maps = FinishMaps.Paint(GameTables.Shipped.Camo(id), variant);
        Remember(id, variant, maps);
        return maps;
    }

    /// <summary>The pictures if something wears them.</summary>
    internal static FinishMaps? Known(CamoID id, int variant) =>
        Painted.TryGetValue((id, variant), out WeakReference<FinishMaps>? known) && known.TryGetTarget(out FinishMaps? maps) ? maps : null;

    internal static void Remember(CamoID id, int variant, FinishMaps maps)
    {
        Painted[(id, variant)] = new(maps);
        Worn.AddOrUpdate(maps.BaseMap, maps);
    }

    /// <summary>Makes the moving ones known, so that the driver can be made ready for them.</summary>
    internal static void PrepareLiving()
    {
        foreach (CamoEntry entry in GameTables.Shipped.Camos.Camos) Shader(entry.CamoID);
    }

    /// <summary>The shader of a finish that moves, or null.</summary>
    public static Shader? Shader(CamoID id) =>
        GameTables.Shipped.Camo(id) is { Type: CAMO_TYPE.SHADER } entry ? Living.GetOrAdd(id, _ => LivingFinishes.Make(entry)) : null;
}
