using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Screens;

/// <summary>Embedded in-game screenshots for news, events, maps and loading screens. Each is decoded once and cached.</summary>
internal static class Photographs
{
    private static readonly Dictionary<string, PixelTexture> Known = [];

    public static PixelTexture Of(string name)
    {
        if (Known.TryGetValue(name, out PixelTexture? known)) return known;
        using Stream stream = typeof(Photographs).Assembly.GetManifestResourceStream($"Pictures/{name}.png")
            ?? throw new FileNotFoundException($"No embedded image named {name}");
        var file = new byte[stream.Length];
        stream.ReadExactly(file);
        return Known[name] = PixelTexture.Read(file);
    }

    /// <summary>A centre crop with the given aspect ratio.</summary>
    public static Sprite Cut(string name, float aspect)
    {
        PixelTexture picture = Of(name);
        float height = picture.width / aspect / picture.height;
        return new Sprite(picture) { uvMin = new(0, 0.5f - height / 2), uvMax = new(1, 0.5f + height / 2) };
    }
}
