using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Guns;

/// <summary>
/// Takes pictures of models for lists: one a frame, far from every room and in light of its own. A picture is empty until it is taken,
/// and kept on the disk for as long as the game's version stays.
/// </summary>
internal sealed class PictureBooth : Singleton<PictureBooth>
{
    private const uint OwnLight = 1u << 31;
    private const float Air = 1.06f, Away = 5;
    /// <summary>Pictures are taken larger and reduced, or ribs and edges would break up into dots.</summary>
    private const int Finer = 2;
    private static readonly Vector3 Place = new(0, -500, 0);
    private static readonly string Version = typeof(PictureBooth).Module.ModuleVersionId.ToString("N");

    private readonly Queue<(SceneObject Model, PixelTexture Into, string File, Vector2 Angle, Action<SceneObject>? Dress)> waiting = new();
    private Camera camera = null!;

    private static string Folder => Path.Combine(Preferences.Folder, "models seen");

    /// <summary>The picture of a model, seen from its right.</summary>
    /// <param name="name">Its name on the disk.</param>
    /// <param name="parts">All that has to be drawn for it.</param>
    /// <param name="angle">Degrees that the camera stands above and before it.</param>
    /// <param name="dress">Prepares the copy that is photographed; without it all parts are in their plain finish.</param>
    public static Sprite Of(string name, SceneObject model, IEnumerable<PartModel> parts, (int Width, int Height) size, Vector2 angle, Action<SceneObject>? dress = null)
    {
        if (!Exists) new SceneObject(nameof(PictureBooth)).AddComponent<PictureBooth>();
        var picture = new PixelTexture(size.Width, size.Height) { name = name, filter = TextureFilter.Mipmaps };
        if (Graphics.isActive) instance.Prepare(name, model, [.. parts], picture, angle, dress).Forget("The picture of " + name);
        return new Sprite(picture);
    }

    protected override void Created()
    {
        transform.position = Place;
        camera = new SceneObject("Camera", transform).AddComponent<Camera>();
        (camera.enabled, camera.postProcessing, camera.background, camera.nearClip, camera.farClip) = (false, false, new(0, 0, 0, 0), Away / 2, Away * 2);
        var light = sceneObject.AddComponent<StudioLight>();
        (light.boxes, light.followsCamera, light.intensity, light.lightLayers) = (StudioLight.ForGuns(), true, 2.2f, OwnLight);
        var sun = new SceneObject("Sun", camera.transform).AddComponent<Light>();
        (sun.type, sun.intensity, sun.lightLayers) = (LightType.Sun, 5, OwnLight);
        sun.transform.localRotation = Angles.ToRotation(40, 25, 0);
        ForgetOldVersions();
    }

    private static void ForgetOldVersions() => Task.Run(() =>
    {
        if (!Directory.Exists(Folder)) return;
        foreach (string old in Directory.GetDirectories(Folder)) if (Path.GetFileName(old) != Version) Directory.Delete(old, recursive: true);
    }).Forget("Removing old pictures");

    private async Task Prepare(string name, SceneObject model, PartModel[] parts, PixelTexture picture, Vector2 angle, Action<SceneObject>? dress)
    {
        string file = Path.Combine(Folder, Version, name + ".png");
        PixelTexture? kept = await Task.Run(() => PixelTexture.Load(file));
        if (kept?.width == picture.width && kept.height == picture.height) Fill(picture, kept);
        else
        {
            await Task.Run(() => { foreach (PartModel part in parts) (part.drawing as PartDrawing)?.Prepare(); });
            waiting.Enqueue((model, picture, file, angle, dress));
        }
    }

    protected override void Update()
    {
        if (!waiting.TryDequeue(out var order)) return;
        SceneObject model = SceneObject.Instantiate(order.Model, transform);
        using var film = new RenderTexture(order.Into.width * Finer, order.Into.height * Finer);
        camera.targetTexture = film;
        model.SetActive(true);
        (order.Dress ?? Plain)(model);
        Take(model, order.Into, order.Angle);
        SceneObject.Destroy(model);
        if (film.Read() is not { } large) return;
        PixelTexture taken = Reduce(large);
        Fill(order.Into, taken);
        if (Preferences.areKept) Keep(taken, order.File);
    }

    // Apart, for the call that it makes takes memory where its method begins, and most frames have no order.
    private static void Keep(PixelTexture taken, string file) => Task.Run(() => taken.Save(file)).Forget("Keeping a picture");

    private static void Plain(SceneObject model)
    {
        foreach (PartModel part in model.GetComponentsInChildren<PartModel>())
            if (GunManager.instance.GetCamo(CamoID.DEFAULT, part.gunID) is { } asMade) part.Cover(-1, asMade);
    }

    private void Take(SceneObject model, PixelTexture into, Vector2 angle)
    {
        Renderer[] seen = [.. model.GetComponentsInChildren<Renderer>()];
        foreach (Renderer renderer in seen) renderer.lightLayers = OwnLight;
        camera.transform.localRotation = Angles.ToRotation(angle.X, -90 - angle.Y, 0);
        Frame(seen, into);
        camera.Render();
    }

    /// <summary>Fills the picture with everything that is seen.</summary>
    private void Frame(Renderer[] seen, PixelTexture into)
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
        camera.flatSize = MathF.Max(size.Y, size.X * into.height / into.width) / 2 * Air;
    }

    private static void Fill(PixelTexture picture, PixelTexture from)
    {
        from.Pixels.CopyTo(picture.Pixels, 0);
        picture.MarkChanged(0, picture.height);
    }

    /// <summary>Makes one pixel of several, and takes the alpha out of its colour.</summary>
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
