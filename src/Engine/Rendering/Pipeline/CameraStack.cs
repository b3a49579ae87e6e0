/*
 * Decides for each frame whether a group of cameras must be rendered, refined or left alone.
 * Update hashes the size, settings and views; a changed hash renders into the moving targets,
 * while an unchanged one eventually adds samples to the still targets' accumulation. ToPostInput
 * then picks whichever image is current, so it has to follow Update. The views and running hashes
 * built by ComputeSignature are shared state that RenderViews and the history checks read later.
 */
namespace Tolerance.Engine.Gpu;

/// <summary>
/// The cameras that share one target. Their image is rendered again only when something in it changes. Once it has been still for a moment, it is
/// supersampled progressively with sub-pixel jitter.
/// </summary>
/// <param name="resolution">Scales moving frames; null for a fixed size.</param>
internal sealed class CameraStack(DynamicResolution? resolution = null)
{
    public const int FramesUntilStill = 6;
    private const float MaxChromaticAberration = 0.012f; // as a fraction of the width

    private readonly List<Camera> cameras = [];
    private readonly List<CameraView> views = [];
    private readonly List<ulong> signatures = []; // running hash after each view
    private readonly CameraHistory history = new();
    private SceneTargets? movingTargets, stillTargets; // the same while moving frames are at full size
    private PostTargets? postTargets;
    private ulong renderedSignature;
    /// <summary>
    /// Unchanged updates since the last moving frame, and samples accumulated so far; both restart
    /// at zero when the signature changes.
    /// </summary>
    private int stillFrames, samples;

    public bool IsEmpty => cameras.Count == 0;

    public void Clear() => cameras.Clear();
    public void Add(Camera camera)
    {
        // Walks back only past greater depths, so cameras of equal depth keep the order in which
        // they were added.
        var index = cameras.Count;
        while (index > 0 && cameras[index - 1].depth > camera.depth) index--;
        cameras.Insert(index, camera);
    }

    /// <summary>Renders the HDR image for a target of this size if needed; <see cref="Resolve"/> then post-processes it.</summary>
    public ImageChange Update(ScenePass pass, int width, int height)
    {
        // Must come first, even when nothing is rendered, since it also rebuilds the views that
        // the code below uses.
        var signature = ComputeSignature(pass, width, height);
        if (signature != renderedSignature || stillTargets == null)
        {
            (renderedSignature, stillFrames, samples) = (signature, 0, 0);
            resolution?.OnFrame();
            EnsureTargets(width, height);
            // The remainder runs from 0 to 7, so adding 1 cycles through samples 1 to 8 and skips
            // sample 0, which has no offset.
            RenderViews(pass, movingTargets!, 0, reuse: true, UsesTaa ? Jitter.Of(1 + Time.frameCount % Jitter.Count) : default);
            return ImageChange.Moved;
        }
        // After a moving frame, five unchanged updates do nothing and the sixth adds the first
        // sample. With four samples wanted, the ninth reports Refined, and later ones report None.
        if (!Graphics.supersampleStills || ++stillFrames < FramesUntilStill || samples >= SamplesWhenStill) return ImageChange.None;
        AccumulateSample(pass);
        return samples == SamplesWhenStill ? ImageChange.Refined : ImageChange.None;
    }

    /// <summary>The latest image with its post-processing settings.</summary>
    public PostInput ToPostInput()
    {
        // Until the last sample is in, the moving image stays on show. The check for more than
        // zero keeps Low quality, which wants zero samples, from choosing an accumulation that was
        // not filled.
        if (samples > 0 && samples == SamplesWhenStill) return new(stillTargets!.Accumulation, IsTonemapped: true);
        // Resetting makes the next tracked frame count as a first one, so it does not reproject
        // from a camera position recorded long before.
        if (NeedsHistory) history.Update(cameras[0]); else history.Reset();
        return ToPostInput(movingTargets!, Graphics.antialiasing) with
        {
            UsesTaa = UsesTaa, UsesMotionBlur = Graphics.motionBlur && history.HasMoved, HasHistory = history.IsValid, Reprojection = history.Reprojection,
        };
    }

    /// <summary>Post-processes the latest image into a target.</summary>
    public void Resolve(ScenePass pass, GpuTarget into) => pass.PostProcessor.Apply(ToPostInput(), ref postTargets, into);

    /// <summary>Renders all samples at once.</summary>
    public void RenderSupersampled(ScenePass pass, int width, int height, GpuTarget into, int sampleCount)
    {
        renderedSignature = ComputeSignature(pass, width, height);
        EnsureTargets(width, height);
        // The loop has no increment because AccumulateSample advances the field itself.
        for (samples = 0; samples < sampleCount;) AccumulateSample(pass);
        pass.PostProcessor.Blit(stillTargets!.Accumulation.Color!, into);
    }

    public void ReleaseTargets()
    {
        // Both fields may hold the same object, which must be released only once.
        if (movingTargets != stillTargets) movingTargets?.Release();
        stillTargets?.Release();
        postTargets?.Release();
        (movingTargets, stillTargets, postTargets) = (null, null, null);
    }

    private static int SamplesWhenStill => Graphics.quality switch { Quality.Low => 0, Quality.Medium => 4, _ => Jitter.Count };

    /// <summary>Reprojection needs a single view, with one depth buffer.</summary>
    private bool NeedsHistory => views is [{ Camera.postProcessing: true }] && (Graphics.motionBlur || Graphics.antialiasing == Antialiasing.Temporal);
    private bool UsesTaa => NeedsHistory && Graphics.antialiasing == Antialiasing.Temporal;

    private void AccumulateSample(ScenePass pass)
    {
        // Samples count from 1. The cached background is not reused, because each sample has to
        // render all views with its own number.
        RenderViews(pass, stillTargets!, ++samples, reuse: false);
        pass.PostProcessor.Accumulate(ToPostInput(stillTargets!, Antialiasing.None), ref postTargets, stillTargets!.Accumulation, samples);
    }

    /// <param name="antialiasing">Overridden under chromatic aberration, whose shifted channels always need it.</param>
    private PostInput ToPostInput(SceneTargets targets, Antialiasing antialiasing)
    {
        var camera = cameras[0];
        var hasBloom = camera.postProcessing && Graphics.quality > Quality.Low;
        // The shift in pixels: a camera setting of 0.5 at a width of 1920 gives 0.5 * 0.012 * 1920
        // = 11.52.
        var aberration = camera.postProcessing ? camera.chromaticAberration * MaxChromaticAberration * targets.Scene.Width : 0;
        return new(targets.Scene)
        {
            Grading = camera.postProcessing ? new(camera.exposure, camera.vignette, camera.saturation, hasBloom ? 0.25f : 0) : new(camera.exposure, 0, 1, 0),
            ChromaticAberration = aberration, Antialiasing = aberration > 0 ? Graphics.antialiasing : antialiasing, Clip = FrameUniforms.ClipOf(camera),
        };
    }

    private ulong ComputeSignature(ScenePass pass, int width, int height)
    {
        var signature = new Signature();
        signature.Add(width);
        signature.Add(height);
        signature.Add(Graphics.SettingsHash);
        views.Clear();
        foreach (var camera in cameras)
        {
            // Splits the layers so that the static part can be cached. A culling mask of 0111 with
            // static layers 0110 gives 0110 and 0001; the dynamic view clears only depth, which
            // keeps the static colours beneath it.
            int staticMask = camera.cullingMask & camera.staticLayers, dynamicMask = camera.cullingMask & ~camera.staticLayers;
            if (camera.staticLayers == 0) views.Add(new(camera, camera.cullingMask, camera.clear));
            else views.AddRange(new CameraView(camera, staticMask, camera.clear), new CameraView(camera, dynamicMask, ClearMode.Depth));
        }
        signatures.Clear();
        foreach (var view in views)
        {
            signature.Add(pass.SignatureOf(view));
            // Entry i covers the size, the settings and views 0 to i, so an equal entry means that
            // nothing up to that view has changed.
            signatures.Add(signature.Value);
        }
        return signature.Value;
    }

    private void EnsureTargets(int width, int height)
    {
        // Low quality renders at three quarters of each side, so 1920 x 1080 becomes 1440 x 810.
        if (Graphics.quality == Quality.Low) (width, height) = (width * 3 / 4, height * 3 / 4);
        if (!Fits(stillTargets, width, height))
        {
            // A new full size drops the moving and post-processing targets too, so the moving ones
            // are chosen afresh below.
            ReleaseTargets();
            stillTargets = new SceneTargets(width, height);
        }
        var scale = resolution?.Scale ?? 1;
        var (movingWidth, movingHeight) = ((int)(width * scale), (int)(height * scale));
        if (Fits(movingTargets, movingWidth, movingHeight)) return;
        if (movingTargets != stillTargets) movingTargets?.Release();
        // At a scale of 1 both names share one set, which saves a second allocation and is why the
        // line above checks before releasing.
        movingTargets = Fits(stillTargets, movingWidth, movingHeight) ? stillTargets : new SceneTargets(movingWidth, movingHeight);

        static bool Fits(SceneTargets? targets, int width, int height) => targets != null && targets.Scene.Width == width && targets.Scene.Height == height;
    }

    /// <param name="reuse">Whether the views below the last may come from the cached background if unchanged.</param>
    /// <param name="jitter">TAA offset in pixels.</param>
    private void RenderViews(ScenePass pass, SceneTargets targets, int sample, bool reuse, (float X, float Y) jitter = default)
    {
        int last = views.Count - 1, first = 0;
        // Only a last view that clears depth alone, with another view beneath it, leaves a
        // background worth keeping.
        var isOverlay = last > 0 && views[last].Clear == ClearMode.Depth;
        if (isOverlay)
        {
            if (reuse && signatures[last - 1] == targets.BackgroundSignature)
            {
                // Copies back colour only; the last view clears depth itself.
                pass.PostProcessor.Blit(targets.Background.Color!, targets.SceneColorOnly);
                first = last;
            }
            // Samples record 0 in place of a signature, so that a moving frame sharing these
            // targets does not take a sample's background for its own.
            targets.BackgroundSignature = reuse ? signatures[last - 1] : 0;
        }
        for (var i = first; i <= last; i++)
        {
            pass.Render(views[i], targets, sample, jitter);
            // Copied once everything beneath the last view is drawn and before that view covers
            // it. When the cache was used, the loop starts at the last view and skips this.
            if (isOverlay && i == last - 1) pass.PostProcessor.Blit(targets.Scene.Color!, targets.Background);
        }
    }
}

/// <summary>A camera restricted to some of its layers.</summary>
internal readonly record struct CameraView(Camera Camera, int Layers, ClearMode Clear);

internal enum ImageChange { None, Moved, Refined }

/// <summary>Sub-pixel offsets from the Halton (2, 3) sequence. Sample 0 has none.</summary>
internal static class Jitter
{
    public const int Count = 8;

    /// <summary>
    /// Subtracting a half centres the offsets on the pixel: sample 1 gives 1/2 and 1/3, hence (0,
    /// -0.167).
    /// </summary>
    public static (float X, float Y) Of(int sample) => sample == 0 ? (0, 0) : (Halton(sample, 2) - 0.5f, Halton(sample, 3) - 0.5f);

    private static float Halton(int number, int radix)
    {
        float result = 0, fraction = 1f / radix;
        // Mirrors the number's digits behind the point: 6 is 110 in base 2, read from its lowest
        // digit as 0/2 + 1/4 + 1/8 = 0.375.
        for (; number > 0; number /= radix, fraction /= radix) result += number % radix * fraction;
        return result;
    }
}
