/*
 * Turns thumbnail requests into sprites whose textures are filled in later. Of creates the pending
 * texture and starts Prepare, which completes it from disk or, once meshes and textures are ready,
 * queues a Render iterator. Update advances one iterator at a time, so two renders do not compete
 * for the one camera. Finish then shrinks the picture on a worker, completes the texture and saves
 * it for the next run.
 */
using System.Collections;
using System.Diagnostics;
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>
/// Renders model thumbnails within a per-frame time budget, far from the scene and on a separate light layer. Results are cached on disk per build of the game.
/// </summary>
internal sealed class ThumbnailRenderer : Singleton<ThumbnailRenderer>
{
    private const uint LightLayer = 1u << 31;
    /// <summary>
    /// The margin leaves the model about 94% of the tighter image dimension (1 / 1.06).
    /// </summary>
    private const float Margin = 1.06f, CameraDistance = 5;
    /// <summary>Supersampling keeps ribs and thin edges from aliasing.</summary>
    private const int Supersampling = 2, Samples = 2;
    private static readonly TimeSpan FrameBudget = TimeSpan.FromMilliseconds(4);
    private static readonly Vector3 Origin = new(0, -500, 0);
    private static readonly string Version = typeof(ThumbnailRenderer).Module.ModuleVersionId.ToString("N");

    private readonly Queue<IEnumerator> waiting = new();
    private IEnumerator? steps;
    private Camera camera = null!;

    private static string Folder => Path.Combine(Preferences.Folder, "models seen");

    /// <summary>Returns a sprite at once; its texture is filled in when the thumbnail has been rendered.</summary>
    public static Sprite Of(ThumbnailRequest request)
    {
        if (!Exists) new SceneObject(nameof(ThumbnailRenderer)).AddComponent<ThumbnailRenderer>();
        var image = new PixelTexture(request.Size.Width, request.Size.Height) { name = request.Name, filter = TextureFilter.Trilinear, isPending = true };
        // Without active graphics nothing is prepared, so the texture stays pending and the sprite
        // keeps its placeholder.
        if (Graphics.isActive) instance.Prepare(request, image).Forget("Rendering the thumbnail of " + request.Name);
        return new Sprite(image) { placeholder = request.PlaceholderIcon is { } icon ? Icon.Shape(icon) : null };
    }

    protected override void Created()
    {
        transform.position = Origin;
        // The camera is disabled because Capture triggers it by hand. With a distance of 5 the
        // clip planes lie at 2.5 and 10, so a model may reach 2.5 units toward the camera from its
        // centre and 5 away from it.
        camera = new SceneObject("Camera", transform).AddComponent<Camera>();
        (camera.enabled, camera.postProcessing, camera.background, camera.nearClip, camera.farClip) =
            (false, false, new(0, 0, 0, 0), CameraDistance / 2, CameraDistance * 2);
        camera.lightLayers = LightLayer;
        var light = sceneObject.AddComponent<EnvironmentLight>();
        (light.boxes, light.intensity, light.lightLayers) = (EnvironmentLight.ProductRig, 2.2f, LightLayer);
        // The sun is a child of the camera, so light falls from the same side of the picture
        // whatever angle a request asks for.
        var sun = new SceneObject("Sun", camera.transform).AddComponent<Light>();
        (sun.type, sun.intensity, sun.lightLayers) = (LightType.Sun, 5, LightLayer);
        sun.transform.localRotation = Angles.ToRotation(40, 25, 0);
        DeleteOldCaches();
    }

    private static void DeleteOldCaches() => Jobs.Run(() =>
    {
        if (!Directory.Exists(Folder)) return;
        foreach (string old in Directory.GetDirectories(Folder)) if (Path.GetFileName(old) != Version) Directory.Delete(old, recursive: true);
    }, lowPriority: true).Forget("Removing old thumbnails");

    private async Task Prepare(ThumbnailRequest request, PixelTexture image)
    {
        string file = Path.Combine(Folder, Version, request.Name + ".png");
        PixelTexture? cached = await Jobs.Run(() => PixelTexture.Load(file));
        // A missing picture makes the first comparison false, and one of another size fails too;
        // both fall through to a new render, which overwrites the file.
        if (cached?.width == image.width && cached.height == image.height) { image.Complete(cached); return; }
        // Enumerating here runs the request's deferred query before the worker starts, which then
        // only walks an array.
        PartModel[] parts = [.. request.Parts];
        object? held = await Jobs.Run(() =>
        {
            foreach (PartModel part in parts) part.builder?.Prepare();
            return request.Preload?.Invoke();
        });
        waiting.Enqueue(Render(request, image, file, held));
    }

    protected override void Update()
    {
        // Don't slow down loading: no list is visible behind the loading screen.
        if (AreaRouter.Exists && (AreaRouter.instance.IsTransitioning || UIManager.instance.CheckLoadingScreenActive())) return;
        long begun = Stopwatch.GetTimestamp();
        // The budget is checked between steps only, so a single long step can overrun it. Work
        // added to Render needs its own yield to keep steps short.
        while (Stopwatch.GetElapsedTime(begun) < FrameBudget)
        {
            if (steps is null && !waiting.TryDequeue(out steps)) return;
            // If a step throws, the iterator stays in the field, but its next MoveNext returns
            // false, so the queue moves on.
            if (!steps.MoveNext()) steps = null;
        }
    }

    /// <summary>Renders one thumbnail in steps, so that a slow machine can spread them over several frames.</summary>
    /// <param name="held">The model's finish textures, kept alive until they are applied.</param>
    private IEnumerator Render(ThumbnailRequest request, PixelTexture into, string file, object? held)
    {
        SceneObject model = SceneObject.Instantiate(request.Model, transform);
        model.SetActive(true);
        (request.Setup ?? ApplyDefaultFinish)(model);
        if (request.HidesCompanions) model.GetComponent<PartModel>()!.HideCompanions();
        GC.KeepAlive(held);
        Material[] materials = [.. model.GetComponentsInChildren<Renderer>().SelectMany(static renderer => renderer.sharedMaterials)];
        // The copy is inactive across each yield, so the frames drawn between steps do not include
        // it.
        model.SetActive(false);
        yield return null;

        foreach (Material material in materials)
        {
            material.UploadTextures();
            yield return null;
        }

        // The target outlives the next yield and is released when the iterator ends, after it has
        // been read. A 512 by 224 picture is drawn at 1024 by 448.
        using var target = new RenderTexture(into.width * Supersampling, into.height * Supersampling);
        (camera.targetTexture, camera.background) = (target, new Color(0, 0, 0, 0));
        model.SetActive(true);
        Capture(model, request);
        model.SetActive(false);
        SceneObject.Destroy(model);
        yield return null;

        if (target.Read() is { } large) Finish(large, into, file).Forget("Rendering the thumbnail of " + request.Name);
    }

    private static async Task Finish(PixelTexture large, PixelTexture into, string file)
    {
        PixelTexture taken = await Jobs.Run(() => Downsample(large));
        // Completing comes before saving, so the picture does not wait for the disk.
        into.Complete(taken);
        if (Preferences.isPersistent) await Jobs.Run(() => taken.Save(file), lowPriority: true);
    }

    private static void ApplyDefaultFinish(SceneObject model)
    {
        // A part whose gun has no default camo keeps the materials it was cloned with.
        foreach (PartModel part in model.GetComponentsInChildren<PartModel>())
            if (GunManager.instance.GetCamo(CamoID.DEFAULT, part.gunID) is { } asMade) part.ApplyCamo(-1, asMade);
    }

    private void Capture(SceneObject model, ThumbnailRequest request)
    {
        Renderer[] renderers = [.. model.GetComponentsInChildren<Renderer>()];
        foreach (Renderer renderer in renderers) renderer.lightLayers = LightLayer;
        // A yaw of 0 turns the camera to -90 degrees, and one of 25 to -115. The rotation has to
        // be set before FitCamera, which measures the model along the camera's axes.
        camera.transform.localRotation = Angles.ToRotation(request.Angle.X, -90 - request.Angle.Y, 0);
        FitCamera(renderers, request.Size);
        camera.Render(Samples);
    }

    /// <summary>Fits the orthographic camera to the renderers' bounds.</summary>
    private void FitCamera(Renderer[] renderers, (int Width, int Height) image)
    {
        Quaternion toCamera = Quaternion.Inverse(camera.transform.rotation);
        // The limits start inverted so that the first box replaces both; a usable size therefore
        // needs at least one renderer.
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (Renderer renderer in renderers)
        {
            Bounds box = renderer.bounds.Transform(Matrix4x4.CreateFromQuaternion(toCamera));
            (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
        }
        Vector3 size = max - min;
        // The centre was measured in camera axes, so it is rotated back to world space before the
        // camera is moved back from it.
        camera.transform.position = Vector3.Transform((min + max) / 2, camera.transform.rotation) - camera.transform.forward * CameraDistance;
        // The orthographic size is half the visible height, so the width is first converted to a
        // height by the aspect ratio. At 512 by 224, a model 1 wide and 0.3 high needs max(0.3,
        // 0.4375) / 2 * 1.06, about 0.232.
        camera.orthographicSize = MathF.Max(size.Y, size.X * image.Height / image.Width) / 2 * Margin;
    }

    /// <summary>Box-filters the supersampled image and converts premultiplied to straight alpha.</summary>
    private static PixelTexture Downsample(PixelTexture large)
    {
        var small = new PixelTexture(large.width / Supersampling, large.height / Supersampling);
        Span<uint> sums = stackalloc uint[4];
        for (int i = 0; i < small.Pixels.Length; i++)
        {
            sums.Clear();
            // Index of the block's first pixel in the large image. With widths 512 and 1024, i =
            // 513 is row 1, column 1, giving 2 * 1024 + 2 = 2050; k = 3 then reads 1025 further
            // on.
            int corner = i / small.width * Supersampling * large.width + i % small.width * Supersampling;
            for (int k = 0; k < Supersampling * Supersampling; k++)
            {
                uint pixel = large.Pixels[corner + k / Supersampling * large.width + k % Supersampling];
                for (int channel = 0; channel < 4; channel++) sums[channel] += pixel >> 8 * channel & 255;
            }
            // An empty block keeps the pixel's initial value, which also avoids dividing by zero
            // below.
            if (sums[3] == 0) continue;
            uint straight = sums[3] / (Supersampling * Supersampling) << 24;
            // Dividing by the alpha sum undoes the premultiplication. Two opaque pixels with a
            // channel at 200 and two clear ones sum to 400 and 510, giving 400 * 255 / 510 = 200
            // at alpha 127. The cap stops a channel brighter than its alpha from spilling into the
            // next one.
            for (int channel = 0; channel < 3; channel++) straight |= Math.Min(255, sums[channel] * 255 / sums[3]) << 8 * channel;
            small.Pixels[i] = straight;
        }
        return small;
    }
}
