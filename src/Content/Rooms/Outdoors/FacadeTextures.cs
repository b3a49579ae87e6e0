using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>A tiling facade texture for distant buildings: 16 by 16 windows, some of them lit.</summary>
internal static class FacadeTextures
{
    public const int Windows = 16;
    private const int Cell = 32, Size = Cell * Windows;

    /// <summary>Facades at dusk, their windows as bright as the evening sky.</summary>
    public static readonly Lazy<Material> Dusk = new(() =>
    {
        var material = new Material(Shader.scenery,
            "house fronts") { mainTexture = new PixelTexture(Size, Size, Draw()) { name = "house fronts", filter = TextureFilter.Trilinear,
            wrap = TextureWrap.Repeat } };
        material.SetColor(Material.EmissionColor, new Color(1.25f, 1.2f, 1.15f));
        return material;
    });

    private static uint[] Draw()
    {
        var pixels = new uint[Size * Size];
        var random = new Random(3);
        Vector3[] lamps = [new(1, 0.78f, 0.48f), new(1, 0.70f, 0.38f), new(1, 0.86f, 0.64f), new(0.75f, 0.86f, 1), new(0.98f, 0.62f, 0.34f)];
        for (var row = 0; row < Windows; row++)
        {
            var busy = random.NextSingle() < 0.25f ? 0.6f : 0.2f; // some office floors are mostly lit
            for (var column = 0; column < Windows; column++)
            {
                var lit = random.NextSingle() < busy;
                var lamp = lamps[random.Next(lamps.Length)] * (0.45f + 0.55f * random.NextSingle());
                var blind = random.NextSingle() * 0.7f;
                for (var y = 0; y < Cell; y++)
                    for (var x = 0; x < Cell; x++)
                    {
                        var window = x is > 7 and < 24 && y is > 6 and < 26 && x != 15 && x != 16;
                        var grain = 0.94f + 0.08f * random.NextSingle();
                        Vector3 c = window ? new(0.30f, 0.36f, 0.42f) : new Vector3(0.86f) * grain * (y is 26 or 27 && x is > 5 and < 26 ? 1.12f : 1);
                        if (window && lit) c = lamp * (y < 6 + blind * 20 ? 0.75f : 1) * (0.8f + 0.2f * y / 26f);
                        c = Vector3.Clamp(c, Vector3.Zero, Vector3.One) * 255;
                        pixels[(row * Cell + y) * Size + column * Cell + x] = (uint)c.X | (uint)c.Y << 8 | (uint)c.Z << 16 | (window && lit ? 0u : 0xFF000000);
                    }
            }
        }
        return pixels;
    }
}
