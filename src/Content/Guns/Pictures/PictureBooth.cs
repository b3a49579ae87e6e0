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
internal sealed class PictureBooth : Singleton<PictureBooth>
{
    private const uint OwnLight = 1u << 31;
    private const float Air = 1.06f, Away = 5;
    /// <summary>Supersampling keeps ribs and thin edges from aliasing.</summary>
    private const int Finer = 2, Samples = 2;
    private static readonly TimeSpan FrameShare = TimeSpan.FromMilliseconds(4);
    private static readonly Vector3 Place = new(0, -500, 0);
    private static readonly string Version = typeof(PictureBooth).Module.ModuleVersionId.ToString("N");

    private readonly Queue<IEnumerator> waiting = new();
    private IEnumerator? steps;
    private Camera camera = null!;

    private static string Folder => Path.Combine(Preferences.Folder, "models seen");

    /// <summary>Returns a sprite at once; its texture is filled in when the thumbnail has been rendered.</summary>
    public static Sprite Of(Sitting sitting)
    {
        if (!Exists) new SceneObject(nameof(PictureBooth)).AddComponent<PictureBooth>();
        PixelTexture? ground = sitting.Ground.a > 0 ? new(1, 1, [sitting.Ground.ToRgba32()]) : null;
        var picture = new PixelTexture(sitting.Size.Width, sitting.Size.Height)
        {
            name = sitting.Name, filter = TextureFilter.Trilinear, isPending = true, placeholder = ground,
        };
        if (Graphics.isActive) instance.Prepare(sitting, picture).Forget("Rendering the thumbnail of " + sitting.Name);
        return new Sprite(picture) { meanwhile = sitting.Meanwhile is { } icon ? Icon.Shape(icon) : null };
    }

    protected override void Created()
    {
        transform.position = Place;
        camera = new SceneObject("Camera", transform).AddComponent<Camera>();
        (camera.enabled, camera.postProcessing, camera.background, camera.nearClip, camera.farClip) = (false, false, new(0, 0, 0, 0), Away / 2, Away * 2);
        camera.lightLayers = OwnLight;
        var light = sceneObject.AddComponent<EnvironmentLight>();
        (light.boxes, light.intensity, light.lightLayers) = (EnvironmentLight.ProductRig, 2.2f, OwnLight);
        var sun = new SceneObject("Sun", camera.transform).AddComponent<Light>();
        (sun.type, sun.intensity, sun.lightLayers) = (LightType.Sun, 5, OwnLight);
        sun.transform.localRotation = Angles.ToRotation(40, 25, 0);
        ForgetOldVersions();
    }

    private static void ForgetOldVersions() => Task.Run(() =>
    {
        if (!Directory.Exists(Folder)) return;
        foreach (string old in Directory.GetDirectories(Folder)) if (Path.GetFileName(old) != Version) Directory.Delete(old, recursive: true);
    }).Forget("Removing old thumbnails");

    private async Task Prepare(Sitting sitting, PixelTexture picture)
    {
        string file = Path.Combine(Folder, Version, sitting.Name + ".png");
        PixelTexture? kept = await Crew.Run(() => PixelTexture.Load(file));
        if (kept?.width == picture.width && kept.height == picture.height) { picture.Complete(kept); return; }
        PartModel[] parts = [.. sitting.Parts];
        object? held = await Crew.Run(() =>
        {
            foreach (PartModel part in parts) part.drawing?.Prepare();
            return sitting.Wardrobe?.Invoke();
        });
        waiting.Enqueue(Render(sitting, picture, file, held));
    }

    protected override void Update()
    {
        // Don't slow down loading: no list is visible behind the loading screen.
        if (Roads.Exists && (Roads.instance.IsTravelling || UIManager.instance.loading.IsShown)) return;
        long begun = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(begun) < FrameShare)
        {
            if (steps is null && !waiting.TryDequeue(out steps)) return;
            if (!steps.MoveNext()) steps = null;
        }
    }

    /// <summary>Renders one thumbnail in steps, so that a slow machine can spread them over several frames.</summary>
    /// <param name="held">The model's finish textures, kept alive until they are applied.</param>
    private IEnumerator Render(Sitting sitting, PixelTexture into, string file, object? held)
    {
        SceneObject model = SceneObject.Instantiate(sitting.Model, transform);
        model.SetActive(true);
        (sitting.Dress ?? Plain)(model);
        GC.KeepAlive(held);
        Material[] materials = [.. model.GetComponentsInChildren<Renderer>().SelectMany(static renderer => renderer.sharedMaterials)];
        model.SetActive(false);
        yield return null;

        foreach (Material material in materials)
        {
            material.UploadTextures();
            yield return null;
        }

        using var film = new RenderTexture(into.width * Finer, into.height * Finer);
        (camera.targetTexture, camera.background) = (film, sitting.Ground);
        model.SetActive(true);
        Take(model, sitting);
        model.SetActive(false);
        SceneObject.Destroy(model);
        yield return null;

        if (film.Read() is { } large) Finish(large, into, file).Forget("Rendering the thumbnail of " + sitting.Name);
    }

    private static async Task Finish(PixelTexture large, PixelTexture into, string file)
    {
        PixelTexture taken = await Crew.Run(() => Reduce(large));
        into.Complete(taken);
        if (Preferences.areKept) await Task.Run(() => taken.Save(file));
    }

    private static void Plain(SceneObject model)
    {
        foreach (PartModel part in model.GetComponentsInChildren<PartModel>())
            if (GunManager.instance.GetCamo(CamoID.DEFAULT, part.gunID) is { } asMade) part.Cover(-1, asMade);
    }

    private void Take(SceneObject model, Sitting sitting)
    {
        Renderer[] seen = [.. model.GetComponentsInChildren<Renderer>()];
        foreach (Renderer renderer in seen) renderer.lightLayers = OwnLight;
        camera.transform.localRotation = Angles.ToRotation(sitting.Angle.X, -90 - sitting.Angle.Y, sitting.Tilt);
        Frame(seen, sitting.Size);
        camera.Render(Samples);
    }

    /// <summary>Fits the orthographic camera to the renderers' bounds.</summary>
    private void Frame(Renderer[] seen, (int Width, int Height) picture)
    {
        Quaternion toCamera = Quaternion.Inverse(camera.transform.rotation);
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (Renderer renderer in seen)
        {
            Bounds box = renderer.bounds.Transform(Matrix4x4.CreateFromQuaternion(toCamera));
            (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
        }
        Vector3 size = max - min;
        camera.transform.position = Vector3.Transform((min + max) / 2, camera.transform.rotation) - camera.transform.forward * Away;
        camera.orthographicSize = MathF.Max(size.Y, size.X * picture.Height / picture.Width) / 2 * Air;
    }

    /// <summary>Box-filters the supersampled image and converts premultiplied to straight alpha.</summary>
    private static PixelTexture Reduce(PixelTexture large)
    {
        var small = new PixelTexture(large.width / Finer, large.height / Finer);
        Span<uint> sums = stackalloc uint[4];
        for (int i = 0; i < small.Pixels.Length; i++)
        {
            sums.Clear();
            int corner = i / small.width * Finer * large.width + i % small.width * Finer;
            for (int k = 0; k < Finer * Finer; k++)
            {
                uint pixel = large.Pixels[corner + k / Finer * large.width + k % Finer];
                for (int channel = 0; channel < 4; channel++) sums[channel] += pixel >> 8 * channel & 255;
            }
            if (sums[3] == 0) continue;
            uint straight = sums[3] / (Finer * Finer) << 24;
            for (int channel = 0; channel < 3; channel++) straight |= Math.Min(255, sums[channel] * 255 / sums[3]) << 8 * channel;
            small.Pixels[i] = straight;
        }
        return small;
    }
}
