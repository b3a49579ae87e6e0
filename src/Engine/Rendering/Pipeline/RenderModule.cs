using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Gpu;

/// <summary>Draws every camera and the interface once a frame.</summary>
internal sealed unsafe class RenderModule : IEngineModule
{
    /// <summary>An unchanged frame is presented again this often: without a compositor, a window that was covered has lost its contents.</summary>
    private const int RefreshFrames = 15;
    private const int MaxSnapshotSizes = 4;

    private readonly Painter painter = new();
    private readonly Pace pace = new();
    private readonly CameraStack window;
    /// <summary>For one-off renders, by size: lists mix a few thumbnail sizes, and each change of size would make new targets.</summary>
    private readonly Dictionary<(int, int), CameraStack> snapshots = [];
    private readonly ConditionalWeakTable<RenderTexture, CameraStack> textures = [];
    private readonly List<(RenderTexture Texture, CameraStack Stack)> targets = [];
    private readonly FlatPass flat;
    private readonly Printer printer;
    private readonly List<DrawList> overlays = [];
    private GpuTarget backBuffer = GpuTarget.Window(Screen.width, Screen.height);
    private ulong overlaySignature;
    private int unchangedFrames;

    public RenderModule()
    {
        (flat, window) = (new(painter.Surfaces.White), new(pace));
        printer = new(painter.Darkroom);
    }

    public float MovingSize => pace.Size;
    /// <summary>False if the last frame looked like the one before it, and the back buffer was left alone.</summary>
    public bool HasNewFrame { get; private set; }

    /// <summary>Has the next rendered scene compile all the shader variants it may need.</summary>
    public void WarmUp()
    {
        painter.WarmsUp = true;
        painter.Darkroom.WarmUp();
    }

    /// <summary>Frees the window's intermediate targets; the next frame makes new ones.</summary>
    public void ReleaseTargets()
    {
        window.ReleaseTargets();
        printer.ReleaseTargets();
    }

    /// <summary>Reads the back buffer.</summary>
    public PixelTexture Read()
    {
        if (!HasNewFrame) Composite(PictureChange.None);
        var image = backBuffer.Read();
        foreach (ref var pixel in image.Pixels.AsSpan()) pixel |= 0xFF000000;
        return image;
    }

    /// <summary>Draws a camera into its texture now.</summary>
    public void DrawNow(Camera camera, RenderTexture texture, int samples)
    {
        Garbage.Clear();
        if (!snapshots.TryGetValue((texture.width, texture.height), out var stills))
        {
            if (snapshots.Count == MaxSnapshotSizes) snapshots.Clear(); // finalizers free the targets
            snapshots[(texture.width, texture.height)] = stills = new();
        }
        stills.Clear();
        stills.Add(camera);
        stills.DrawFinest(painter, texture.width, texture.height, texture.Open(), samples);
    }

    public void Draw()
    {
        long begun = Stopwatch.GetTimestamp();
        Garbage.Clear();
        window.Clear();
        targets.Clear();
        foreach (var camera in Stage.Cameras)
        {
            if (camera.targetTexture is not { } texture) { window.Add(camera); continue; }
            var stack = textures.GetValue(texture, static _ => new CameraStack());
            if (!targets.Contains((texture, stack)))
            {
                stack.Clear();
                targets.Add((texture, stack));
            }
            stack.Add(camera);
        }
        foreach (var (texture, stack) in targets)
            if (stack.Update(painter, texture.width, texture.height) != PictureChange.None) stack.Show(painter, texture.Open());

        var change = window.IsEmpty ? PictureChange.None : window.Update(painter, Screen.width, Screen.height);
        if (change == PictureChange.Moved) painter.WarmsUp = false;
        Overlay.Collect(overlays);
        var signature = SignOverlays();
        unchangedFrames = change == PictureChange.None && signature == overlaySignature ? unchangedFrames + 1 : 0;
        overlaySignature = signature;
        HasNewFrame = false;
        // The first unchanged frame still differs from the last changed one: it has no motion blur.
        if (unchangedFrames <= 1 || unchangedFrames % RefreshFrames == 0) Composite(change);
        Graphics.CountPicture(begun);
    }

    private ulong SignOverlays()
    {
        var signature = new Signature();
        signature.Add(new Vector4(Screen.width, Screen.height, window.IsEmpty ? 0 : 1, 0));
        foreach (var list in overlays)
        {
            signature.Add(RuntimeHelpers.GetHashCode(list));
            signature.Add(list.Version);
            signature.Add(list.Place.GetValueOrDefault());
            foreach (var command in list.Commands) signature.Add(command.Texture?.Version ?? 0);
        }
        return signature.Value;
    }

    /// <summary>Fills the back buffer: the post-processed scene, then the UI.</summary>
    private void Composite(PictureChange change)
    {
        if (backBuffer.Width != Screen.width || backBuffer.Height != Screen.height) backBuffer = GpuTarget.Window(Screen.width, Screen.height);
        if (window.IsEmpty) backBuffer.Clear(Vector4.UnitW);
        else printer.Make(window.Take(), change, backBuffer);
        foreach (var list in overlays) flat.Draw(list, Screen.width, Screen.height, backBuffer);
        HasNewFrame = true;
    }
}
