namespace Tolerance.Engine.Gpu;

/// <summary>
/// The cameras that share one target, and their picture. It is drawn again only when something in it has changed; when nothing
/// moves for a moment, it is drawn a few times more with the eye shifted by parts of a pixel, and the average has perfect edges.
/// </summary>
internal sealed class CameraStack
{
    private const int FramesUntilStill = 6;

    private readonly List<Camera> cameras = [];
    private readonly List<ulong> signatures = [];
    private Easel? easel;
    private ulong drawn, before;
    private int still, samples;

    public bool IsEmpty => cameras.Count == 0;

    public void Clear() => cameras.Clear();
    public void Add(Camera camera)
    {
        var place = cameras.Count;
        while (place > 0 && cameras[place - 1].depth > camera.depth) place--;
        cameras.Insert(place, camera);
    }

    /// <summary>Brings the picture up to date in a target of the given size.</summary>
    /// <param name="open">Called only when there is something to draw.</param>
    /// <returns>Whether the picture had changed.</returns>
    public bool Draw(Painter painter, int width, int height, Func<GpuTarget> open)
    {
        var all = Sign(painter, width, height);
        if (all != drawn)
        {
            (drawn, still, samples) = (all, 0, 0);
            Prepare(width, height);
            Paint(painter, 0, reuse: true);
            painter.Finisher.Smooth(easel!, open());
            return true;
        }
        if (!Graphics.refinesStills || ++still < FramesUntilStill || samples >= SamplesWhenStill) return false;
        TakeSample(painter);
        if (samples == SamplesWhenStill) painter.Finisher.Copy(easel!.Sum, open());
        return false;
    }

    /// <summary>Draws the finest picture at once.</summary>
    public void DrawFinest(Painter painter, int width, int height, GpuTarget into)
    {
        drawn = Sign(painter, width, height);
        Prepare(width, height);
        for (samples = 0; samples < Jitter.Count;) TakeSample(painter);
        painter.Finisher.Copy(easel!.Sum, into);
    }

    private static int SamplesWhenStill => Graphics.quality switch { Quality.Low => 0, Quality.Medium => 4, _ => Jitter.Count };

    private void TakeSample(Painter painter)
    {
        Paint(painter, ++samples, reuse: false);
        painter.Finisher.Add(easel!, samples);
    }

    private ulong Sign(Painter painter, int width, int height)
    {
        var all = new Signature();
        all.Add(width);
        all.Add(height);
        all.Add((int)Graphics.quality);
        signatures.Clear();
        foreach (var camera in cameras)
        {
            all.Add(painter.Look(camera));
            signatures.Add(all.Value);
        }
        return all.Value;
    }

    private void Prepare(int width, int height)
    {
        if (Graphics.quality == Quality.Low) (width, height) = (width * 3 / 4, height * 3 / 4);
        if (easel?.Light.Width == width && easel.Light.Height == height) return;
        Release();
        easel = new Easel(width, height);
    }

    /// <param name="reuse">Whether all cameras below the last may keep their light if they see nothing new.</param>
    private void Paint(Painter painter, int sample, bool reuse)
    {
        int last = cameras.Count - 1, first = 0;
        if (reuse && last > 0 && cameras[last].clear == ClearMode.Depth)
        {
            if (signatures[last - 1] == before)
            {
                painter.Finisher.Copy(easel!.Before, easel.LightOnly);
                first = last;
            }
            before = signatures[last - 1];
        }
        for (var i = first; i <= last; i++)
        {
            painter.Paint(cameras[i], easel!, sample);
            if (reuse && i == last - 1 && cameras[last].clear == ClearMode.Depth) painter.Finisher.Copy(easel!.Light, easel.Before);
        }
        painter.Finisher.Develop(cameras[0], easel!);
    }

    private void Release()
    {
        easel?.Release();
        (easel, before) = (null, 0);
    }
}

/// <summary>Shifts within a pixel that fill it evenly. The first is none.</summary>
internal static class Jitter
{
    public const int Count = 8;

    public static (float X, float Y) Of(int sample) => sample == 0 ? (0, 0) : (Digits(sample, 2) - 0.5f, Digits(sample, 3) - 0.5f);

    private static float Digits(int number, int radix)
    {
        float result = 0, part = 1f / radix;
        for (; number > 0; number /= radix, part /= radix) result += number % radix * part;
        return result;
    }
}
