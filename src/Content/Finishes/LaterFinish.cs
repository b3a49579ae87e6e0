using Tolerance.Engine;

namespace Tolerance.Content.Finishes;

/// <summary>A painted finish on guns in sight: a rough form of it is there at once, and its pictures follow when they have been painted aside.</summary>
internal sealed class LaterFinish(CamoID id)
{
    /// <summary>Pixels to a side that are painted in no time.</summary>
    private const int RoughSize = 48;
    /// <summary>What is being painted, by variant.</summary>
    private readonly Dictionary<int, FinishMaps> coming = [];

    public FinishMaps Maps(int variant)
    {
        if (Finishes.Known(id, variant) is { } painted) return painted;
        if (coming.TryGetValue(variant, out FinishMaps? known)) return known;
        FinishMaps rough = FinishMaps.Paint(GameTables.Shipped.Camo(id), variant, RoughSize);
        // What has no relief is only known when all of it is painted.
        PixelTexture flat = FinishMaps.Picture(1);
        flat.Pixels[0] = new Color(0.5f, 0.5f, 1).ToRgba32();
        FinishMaps maps = coming[variant] = new(Enlarge(rough.BaseMap), Enlarge(rough.MetallicMap), Enlarge(flat),
            rough.EmissionMap is { } glow ? Enlarge(glow) : null);
        if (Graphics.isActive) Finish(maps, variant).Forget("Painting a finish");
        return maps;
    }

    private async Task Finish(FinishMaps maps, int variant)
    {
        FinishMaps painted = await Crew.Run(() => FinishMaps.Paint(GameTables.Shipped.Camo(id), variant));
        // One a frame: each goes to the card anew.
        (PixelTexture? Into, PixelTexture? From)[] pictures =
        [
            (maps.BaseMap, painted.BaseMap), (maps.MetallicMap, painted.MetallicMap), (maps.NormalMap, painted.NormalMap),
            (maps.EmissionMap, painted.EmissionMap),
        ];
        foreach ((PixelTexture? into, PixelTexture? from) in pictures)
        {
            if (into is null || from is null) continue;
            into.Take(from);
            await Wait.NextFrame();
        }
        Finishes.Remember(id, variant, maps);
        coming.Remove(variant);
    }

    private static PixelTexture Enlarge(PixelTexture rough)
    {
        PixelTexture large = FinishMaps.Picture(FinishMaps.Size);
        for (int i = 0; i < large.Pixels.Length; i++)
            large.Pixels[i] = rough.Pixels[i / large.width * rough.height / large.height * rough.width + i % large.width * rough.width / large.width];
        return large;
    }
}
