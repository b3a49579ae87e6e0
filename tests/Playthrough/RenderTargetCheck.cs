using Tolerance.Engine;
using Tolerance.Engine.Gpu;

namespace Tolerance.Playthrough;

/// <summary>
/// Renders the present moment at every quality twice from new render targets, zeroed and then filled with NaN. A difference means that a pass
/// reads what nothing wrote. Game time stands still meanwhile.
/// </summary>
internal static class RenderTargetCheck
{
    private const int Width = 322, Height = 182; // small, and not a multiple of the downsampled targets' sizes

    /// <returns>What went wrong, or null.</returns>
    public static string? Run(string folder)
    {
        if (Graphics.Module is not { } renderer) return "This check needs a window";
        var before = (Graphics.quality, Screen.width, Screen.height);
        Screen.SetSize(Width, Height);
        Graphics.dynamicResolution = false;
        renderer.Draw();
        Jobs.WaitAll(); // for the LODs that this frame asked for
        try
        {
            foreach (Quality quality in Enum.GetValues<Quality>())
            {
                Graphics.quality = quality;
                if (quality == Quality.High) Graphics.antialiasing = Antialiasing.Temporal; // the one pass with a history
                PixelTexture[] clean = Render(renderer, poison: false), poisoned = Render(renderer, poison: true);
                for (int i = 0; i < clean.Length; i++)
                {
                    if (clean[i].Pixels.AsSpan().SequenceEqual(poisoned[i].Pixels)) continue;
                    clean[i].Save(Path.Combine(folder, "clean.png"));
                    poisoned[i].Save(Path.Combine(folder, "poisoned.png"));
                    return $"At {quality} quality the {(i == 0 ? "moving" : "still")} frame depends on uninitialised memory: see clean.png and poisoned.png";
                }
            }
            return null;
        }
        finally
        {
            (GpuDebug.PoisonTargets, Graphics.dynamicResolution, Graphics.quality) = (false, true, before.quality);
            renderer.ReleaseTargets();
            Screen.SetSize(before.width, before.height);
        }
    }

    /// <returns>The first frame, and the still image once it is refined.</returns>
    private static PixelTexture[] Render(RenderModule renderer, bool poison)
    {
        GpuDebug.PoisonTargets = poison;
        renderer.ReleaseTargets();
        renderer.Draw();
        PixelTexture moving = renderer.Read();
        if (Graphics.quality != Quality.Medium) return [moving]; // Low doesn't refine, and High only takes more samples
        for (int i = 0; i < CameraStack.FramesUntilStill + Jitter.Count; i++) renderer.Draw();
        return [moving, renderer.Read()];
    }
}
