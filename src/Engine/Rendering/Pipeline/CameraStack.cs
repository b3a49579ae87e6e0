namespace Tolerance.Engine.Gpu;

/// <summary>
/// The cameras that share one target, and their picture. It is drawn again only when something in it has changed; when nothing
/// moves for a moment, it is drawn a few times more with the eye shifted by parts of a pixel, and the average has perfect edges.
/// </summary>
/// <param name="pace">Lets moving pictures shrink where the machine is too slow for them.</param>
internal sealed class CameraStack(Pace? pace = null)
{
    private const int FramesUntilStill = 6;

    private readonly List<Camera> cameras = [];
    private readonly List<View> views = [];
    private readonly List<ulong> signatures = []; // of the views
    private readonly Passage passage = new();
    private Easel? moving, fine; // the same one where both have one size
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

    /// <summary>Brings the picture up to date for a target of the given size; <see cref="Show"/> draws it there.</summary>
    public PictureChange Update(Painter painter, int width, int height)
    {
        var all = Sign(painter, width, height);
        StageClock.Mark("look");
        if (all != drawn)
        {
            (drawn, still, samples) = (all, 0, 0);
            pace?.Count();
            Prepare(width, height);
            Paint(painter, moving!, 0, reuse: true, IsAveraged ? Jitter.Of(1 + Time.frameCount % Jitter.Count) : default);
            return PictureChange.Moved;
        }
        if (!Graphics.refinesStills || ++still < FramesUntilStill || samples >= SamplesWhenStill) return PictureChange.None;
        TakeSample(painter);
        return samples == SamplesWhenStill ? PictureChange.Refined : PictureChange.None;
    }

    /// <summary>Draws the newest picture into a target.</summary>
    public void Show(Painter painter, GpuTarget into)
    {
        if (samples > 0 && samples == SamplesWhenStill)
        {
            painter.Finisher.Copy(fine!.Sum, into);
            return;
        }
        var fits = moving!.Light.Width == into.Width && moving.Light.Height == into.Height;
        var camera = cameras[0];
        if (HasPassage) passage.Follow(camera); else passage.Forget();
        var smeared = Graphics.motionBlur && passage.Moves ? passage : null;
        if (IsAveraged)
        {
            painter.Finisher.Develop(camera, moving, moving.Toned, mayMove: false, smeared);
            painter.Finisher.Average(moving, passage);
            painter.Finisher.Copy(moving.Past, into);
            return;
        }
        painter.Finisher.Develop(camera, moving, fits ? into : moving.Toned, mayMove: true, smeared, stretched: !fits);
        if (!fits) painter.Finisher.Copy(moving.Toned, into);
    }

    /// <summary>Draws a fine picture at once.</summary>
    /// <param name="wanted">How often it is drawn for that.</param>
    public void DrawFinest(Painter painter, int width, int height, GpuTarget into, int wanted)
    {
        drawn = Sign(painter, width, height);
        Prepare(width, height);
        for (samples = 0; samples < wanted;) TakeSample(painter);
        painter.Finisher.Copy(fine!.Sum, into);
    }

    private static int SamplesWhenStill => Graphics.quality switch { Quality.Low => 0, Quality.Medium => 4, _ => Jitter.Count };

    /// <summary>One eye alone looks at a place: its last picture tells where everything was.</summary>
    private bool HasPassage => views is [{ Camera.postProcessing: true }] && (Graphics.motionBlur || Graphics.edges == EdgeSmoothing.Temporal);
    private bool IsAveraged => HasPassage && Graphics.edges == EdgeSmoothing.Temporal;

    private void TakeSample(Painter painter)
    {
        Paint(painter, fine!, ++samples, reuse: false);
        painter.Finisher.Develop(cameras[0], fine!, fine!.Toned, mayMove: false);
        painter.Finisher.Add(fine!, samples);
    }

    private ulong Sign(Painter painter, int width, int height)
    {
        var all = new Signature();
        all.Add(width);
        all.Add(height);
        all.Add(Graphics.Switches);
        views.Clear();
        foreach (var camera in cameras)
        {
            int still = camera.cullingMask & camera.stillLayers, moving = camera.cullingMask & ~camera.stillLayers;
            if (camera.stillLayers == 0) views.Add(new(camera, camera.cullingMask, camera.clear));
            else views.AddRange(new View(camera, still, camera.clear), new View(camera, moving, ClearMode.Depth));
        }
        signatures.Clear();
        foreach (var view in views)
        {
            all.Add(painter.Look(view));
            signatures.Add(all.Value);
        }
        return all.Value;
    }

    private void Prepare(int width, int height)
    {
        if (Graphics.quality == Quality.Low) (width, height) = (width * 3 / 4, height * 3 / 4);
        if (!Fits(fine, width, height))
        {
            if (moving != fine) moving?.Release();
            fine?.Release();
            moving = fine = new Easel(width, height);
            before = 0;
        }
        var size = pace?.Size ?? 1;
        var (movingWidth, movingHeight) = ((int)(width * size), (int)(height * size));
        if (Fits(moving, movingWidth, movingHeight)) return;
        if (moving != fine) moving?.Release();
        moving = Fits(fine, movingWidth, movingHeight) ? fine : new Easel(movingWidth, movingHeight);
        before = 0;

        static bool Fits(Easel? easel, int width, int height) => easel != null && easel.Light.Width == width && easel.Light.Height == height;
    }

    /// <param name="reuse">Whether all views below the last may keep their light if they see nothing new.</param>
    /// <param name="shift">Parts of a pixel by which a moving picture is off.</param>
    private void Paint(Painter painter, Easel easel, int sample, bool reuse, (float X, float Y) shift = default)
    {
        int last = views.Count - 1, first = 0;
        var over = last > 0 && views[last].Clear == ClearMode.Depth;
        if (over)
        {
            if (reuse && signatures[last - 1] == before)
            {
                painter.Finisher.Copy(easel.Before, easel.LightOnly);
                first = last;
            }
            before = reuse ? signatures[last - 1] : 0;
        }
        for (var i = first; i <= last; i++)
        {
            painter.Paint(views[i], easel, sample, shift);
            if (over && i == last - 1) painter.Finisher.Copy(easel.Light, easel.Before);
        }
    }
}

/// <summary>What a camera sees in some of its layers.</summary>
internal readonly record struct View(Camera Camera, int Layers, ClearMode Clear);

internal enum PictureChange { None, Moved, Refined }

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
