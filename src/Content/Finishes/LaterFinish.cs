using Tolerance.Engine;

namespace Tolerance.Content.Finishes;

/// <summary>Streams in a finish's textures: a low-resolution placeholder at once, full resolution once a worker thread has generated it.</summary>
internal sealed class LaterFinish(CamoID id)
{
    /// <summary>Placeholder resolution, small enough to generate on the main thread.</summary>
    private const int RoughSize = 48;
    /// <summary>Texture sets still being generated, by variant.</summary>
    private readonly Dictionary<int, FinishMaps> coming = [];

    public FinishMaps Maps(int variant)
    {
        if (Finishes.Known(id, variant) is { } painted) return painted;
        if (coming.TryGetValue(variant, out FinishMaps? known)) return known;
        FinishMaps rough = FinishMaps.Paint(GameTables.Shipped.Camo(id), variant, RoughSize);
        // Whether the finish needs a normal map is only known at full resolution, so start with a flat one.
        PixelTexture flat = FinishMaps.Picture(1);
        flat.Pixels[0] = new Color(0.5f, 0.5f, 1).ToRgba32();
        FinishMaps maps = coming[variant] = new(Enlarge(rough.BaseMap), Enlarge(rough.MetallicMap), Enlarge(flat),
            rough.EmissionMap is { } glow ? Enlarge(glow) : null);
        if (Graphics.isActive) Finish(maps, variant).Forget("Generating finish textures");
        return maps;
    }

    private async Task Finish(FinishMaps maps, int variant)
    {
        FinishMaps painted = await Crew.Run(() => FinishMaps.Paint(GameTables.Shipped.Camo(id), variant));
        // One texture per frame, to spread the GPU uploads.
        (PixelTexture? Into, PixelTexture? From)[] pictures =
        [
            (maps.BaseMap, painted.BaseMap), (maps.MetallicMap, painted.MetallicMap), (maps.NormalMap, painted.NormalMap),
            (maps.EmissionMap, painted.EmissionMap),
        ];
        foreach ((PixelTexture? into, PixelTexture? from) in pictures)
        {
            if (into is null || from is null) continue;
            into.Complete(from);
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
