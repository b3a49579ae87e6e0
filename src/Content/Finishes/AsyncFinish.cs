using Tolerance.Engine;

namespace Tolerance.Content.Finishes;

/// <summary>Streams in a finish's textures: a low-resolution placeholder at once, full resolution once a worker thread has generated it.</summary>
internal sealed class AsyncFinish(CamoID id)
{
    /// <summary>Placeholder resolution, small enough to generate on the main thread.</summary>
    private const int PlaceholderSize = 48;
    /// <summary>Texture sets still being generated, by variant.</summary>
    private readonly Dictionary<int, FinishMaps> pending = [];

    public FinishMaps Maps(int variant)
    {
        if (FinishCache.Cached(id, variant) is { } painted) return painted;
        if (pending.TryGetValue(variant, out FinishMaps? known)) return known;
        FinishMaps placeholder = FinishMaps.Generate(GameTables.Shipped.Camo(id), variant, PlaceholderSize);
        // Whether the finish needs a normal map is only known at full resolution, so start with a flat one.
        PixelTexture flat = FinishMaps.NewTexture(1);
        flat.Pixels[0] = new Color(0.5f, 0.5f, 1).ToRgba32();
        FinishMaps maps = pending[variant] = new(Upscale(placeholder.BaseMap), Upscale(placeholder.MetallicMap), Upscale(flat),
            placeholder.EmissionMap is { } glow ? Upscale(glow) : null);
        if (Graphics.isActive) GenerateFullSize(maps, variant).Forget("Generating finish textures");
        return maps;
    }

    private async Task GenerateFullSize(FinishMaps maps, int variant)
    {
        FinishMaps painted = await Jobs.Run(() => FinishMaps.Generate(GameTables.Shipped.Camo(id), variant));
        // One texture per frame, to spread the GPU uploads.
        (PixelTexture? Into, PixelTexture? From)[] textures =
        [
            (maps.BaseMap, painted.BaseMap), (maps.MetallicMap, painted.MetallicMap), (maps.NormalMap, painted.NormalMap),
            (maps.EmissionMap, painted.EmissionMap),
        ];
        foreach ((PixelTexture? into, PixelTexture? from) in textures)
        {
            if (into is null || from is null) continue;
            into.Complete(from);
            await Wait.NextFrame();
        }
        FinishCache.AddToCache(id, variant, maps);
        pending.Remove(variant);
    }

    private static PixelTexture Upscale(PixelTexture placeholder)
    {
        PixelTexture large = FinishMaps.NewTexture(FinishMaps.Size);
        for (int i = 0; i < large.Pixels.Length; i++)
            large.Pixels[i] = placeholder.Pixels[i / large.width * placeholder.height / large.height * placeholder.width
                + i % large.width * placeholder.width / large.width];
        return large;
    }
}
