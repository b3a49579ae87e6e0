/*
 * Makes crosshair presets that are painted in code, and the ring texture that one of them shares
 * with the loading page. Ring and Arms each put a painter at the canvas's centre and pass the
 * preset through Ready, which initializes it for the player and leaves it hidden.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.UIModules.IMGUI.Crosshair;

namespace Tolerance.Content.Proving;

/// <summary>Immediate-mode crosshairs: a ring for shotguns, and thick lines for the rigidbody player.</summary>
internal static class PaintedCrosshairs
{
    private const int Pixels = 256;
    private static Texture? ring;
    /// <summary>
    /// Drawn on first use and then kept, since Draw computes 256 * 256 pixels.
    /// </summary>
    public static Texture RingTexture => ring ??= Draw();

    public static ShotgunCrosshairPreset Ring(Transform canvas, IPlayerMotor player) => Ready(new ShotgunCrosshairPreset(Painter(canvas, "Ring"))
    {
        element = new(RingTexture, 56, 56) { outlineAmount = 0 },
    }, player);

    public static GunCrosshairPreset Arms(Transform canvas, IPlayerMotor player) =>
        Ready(new GunCrosshairPreset(Painter(canvas, "Painted Arms")), player);

    private static CrosshairPainter Painter(Transform canvas, string name) => Widgets.Add<CrosshairPainter>(canvas, name).At(Corner.Center, 0, 0, 0, 0);
    private static T Ready<T>(T preset, IPlayerMotor player) where T : CrosshairPreset
    {
        preset.Initialize(player);
        preset.SetVisibility(false);
        return preset;
    }

    private static PixelTexture Draw()
    {
        const float middle = Pixels / 2f, width = 5;
        var pixels = new uint[Pixels * Pixels];
        for (int i = 0; i < pixels.Length; i++)
        {
            // Distance of the pixel's centre from a circle of radius 128 - 5 - 2 = 121.
            float off = MathF.Abs(new Vector2(i % Pixels + 0.5f - middle, i / Pixels + 0.5f - middle).Length() - (middle - width - 2));
            // Alpha goes in the top byte over white: full up to 4 pixels from the circle, then
            // falling to 0 at 5, which smooths the edge.
            pixels[i] = (uint)(255 * Math.Clamp(width - off, 0, 1)) << 24 | 0xFFFFFF;
        }
        return new(Pixels, Pixels, pixels) { name = "Ring" };
    }
}
