using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Screens;

/// <summary>Embedded in-game screenshots for news, events, maps and loading screens. Each is decoded once, in the background, and cached.</summary>
internal static class EmbeddedImages
{
    private static readonly Dictionary<string, PixelTexture> Cache = [];

    public static PixelTexture Load(string name)
    {
        if (Cache.TryGetValue(name, out PixelTexture? cached)) return cached;
        using Stream stream = typeof(EmbeddedImages).Assembly.GetManifestResourceStream($"Pictures/{name}.png")
            ?? throw new FileNotFoundException($"No embedded image named {name}");
        var file = new byte[stream.Length];
        stream.ReadExactly(file);
        return Cache[name] = PixelTexture.ReadLater(file);
    }

    /// <summary>A centre crop with the given aspect ratio.</summary>
    public static Sprite Crop(string name, float aspect)
    {
        PixelTexture texture = Load(name);
        float height = texture.width / aspect / texture.height;
        return new Sprite(texture) { uvMin = new(0, 0.5f - height / 2), uvMax = new(1, 0.5f + height / 2) };
    }
}
