namespace Tolerance.Engine.Gpu;

/// <summary>
/// The cameras that share one target, and their picture. It is drawn again only when something in it has changed; when nothing
/// moves for a moment, it is drawn a few times more with the eye shifted by parts of a pixel, and the average has perfect edges.
/// </summary>
/// <param name="pace">Lets moving pictures shrink where the machine is too slow for them.</param>
internal sealed class CameraStack(Pace? pace = null)
{
    public const int FramesUntilStill = 6;
    private const float MostFringe = 0.012f; // of the width

    private readonly List<Camera> cameras = [];
    private readonly List<View> views = [];
    private readonly List<ulong> signatures = []; // of the views
    private readonly Passage passage = new();
    private Easel? moving, fine; // the same while moving frames are at full size
    private Tray? tray;
    private ulong drawn;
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
        if (all != drawn || fine == null)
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

    /// <summary>The newest picture, for whoever makes it.</summary>
    public Negative Take()
    {
        if (samples > 0 && samples == SamplesWhenStill) return new(fine!.Sum, IsDeveloped: true);
        if (HasPassage) passage.Follow(cameras[0]); else passage.Forget();
        return Take(moving!, Graphics.edges) with
        {
            IsAveraged = IsAveraged, IsSmeared = Graphics.motionBlur && passage.Moves, GoesOn = passage.GoesOn, Back = passage.Back,
        };
    }

    /// <summary>Draws the newest picture into a target.</summary>
    public void Show(Painter painter, GpuTarget into) => painter.Darkroom.Print(Take(), ref tray, into);

    /// <summary>Draws a fine picture at once.</summary>
    /// <param name="wanted">How often it is drawn for that.</param>
    public void DrawFinest(Painter painter, int width, int height, GpuTarget into, int wanted)
    {
        drawn = Sign(painter, width, height);
        Prepare(width, height);
        for (samples = 0; samples < wanted;) TakeSample(painter);
        painter.Darkroom.Copy(fine!.Sum.Color!, into);
    }

    public void ReleaseTargets()
    {
        if (moving != fine) moving?.Release();
        fine?.Release();
        tray?.Release();
        (moving, fine, tray) = (null, null, null);
    }

    private static int SamplesWhenStill => Graphics.quality switch { Quality.Low => 0, Quality.Medium => 4, _ => Jitter.Count };

    /// <summary>One eye alone looks at a place: its last picture tells where everything was.</summary>
    private bool HasPassage => views is [{ Camera.postProcessing: true }] && (Graphics.motionBlur || Graphics.edges == EdgeSmoothing.Temporal);
    private bool IsAveraged => HasPassage && Graphics.edges == EdgeSmoothing.Temporal;

    private void TakeSample(Painter painter)
    {
        Paint(painter, fine!, ++samples, reuse: false);
        painter.Darkroom.Add(Take(fine!, EdgeSmoothing.None), ref tray, fine!.Sum, samples);
    }

    /// <param name="edges">How stair steps are softened; what strays from its place needs that in any case.</param>
    private Negative Take(Easel easel, EdgeSmoothing edges)
    {
        var camera = cameras[0];
        var glows = camera.postProcessing && Graphics.quality > Quality.Low;
        var fringes = camera.postProcessing ? camera.fringes * MostFringe * easel.Light.Width : 0;
        return new(easel.Light)
        {
            Mood = camera.postProcessing ? new(camera.exposure, camera.vignette, camera.saturation, glows ? 0.25f : 0) : new(camera.exposure, 0, 1, 0),
            Fringes = fringes, Edges = fringes > 0 ? Graphics.edges : edges, Clip = FrameData.ClipOf(camera),
        };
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
            ReleaseTargets();
            fine = new Easel(width, height);
        }
        var size = pace?.Size ?? 1;
        var (movingWidth, movingHeight) = ((int)(width * size), (int)(height * size));
        if (Fits(moving, movingWidth, movingHeight)) return;
        if (moving != fine) moving?.Release();
        moving = Fits(fine, movingWidth, movingHeight) ? fine : new Easel(movingWidth, movingHeight);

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
            if (reuse && signatures[last - 1] == easel.SeenBefore)
            {
                painter.Darkroom.Copy(easel.Before.Color!, easel.LightOnly);
                first = last;
            }
            easel.SeenBefore = reuse ? signatures[last - 1] : 0;
        }
        for (var i = first; i <= last; i++)
        {
            painter.Paint(views[i], easel, sample, shift);
            if (over && i == last - 1) painter.Darkroom.Copy(easel.Light.Color!, easel.Before);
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
