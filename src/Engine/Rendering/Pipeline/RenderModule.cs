using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Gpu;

/// <summary>
/// The renderer's entry point: each frame it renders cameras into their textures, then the window's cameras, then composites them with the UI.
/// </summary>
internal sealed unsafe class RenderModule : IEngineModule
{
    /// <summary>An unchanged frame is presented again this often: without a compositor, a window that was covered has lost its contents.</summary>
    private const int RefreshFrames = 15;
    private const int MaxSnapshotSizes = 4;

    private readonly ScenePass scenePass = new();
    private readonly DynamicResolution resolution = new();
    private readonly CameraStack windowCameras;
    /// <summary>For one-off renders, by size: lists mix a few thumbnail sizes, and each change of size would make new targets.</summary>
    private readonly Dictionary<(int, int), CameraStack> snapshots = [];
    private readonly ConditionalWeakTable<RenderTexture, CameraStack> textures = [];
    private readonly List<(RenderTexture Texture, CameraStack Stack)> targets = [];
    private readonly UIPass uiPass;
    private readonly Compositor compositor;
    private readonly List<DrawList> overlays = [];
    private GpuTarget backBuffer = GpuTarget.BackBuffer(Screen.width, Screen.height);
    private ulong overlaySignature;
    private int unchangedFrames;

    public RenderModule()
    {
        (uiPass, windowCameras) = (new(scenePass.Opaque.White), new(resolution));
        compositor = new(scenePass.PostProcessor);
    }

    public float RenderScale => resolution.Scale;
    /// <summary>False if the last frame looked like the one before it, and the back buffer was left alone.</summary>
    public bool HasNewFrame { get; private set; }

    /// <summary>Has the next rendered scene compile all the shader variants it may need.</summary>
    public void WarmUp()
    {
        scenePass.WarmsUp = true;
        scenePass.PostProcessor.WarmUp();
    }

    /// <summary>Frees the window's intermediate targets; the next frame makes new ones.</summary>
    public void ReleaseTargets()
    {
        windowCameras.ReleaseTargets();
        compositor.ReleaseTargets();
    }

    /// <summary>Reads the back buffer.</summary>
    public PixelTexture Read()
    {
        if (!HasNewFrame) Composite(ImageChange.None);
        var image = backBuffer.Read();
        foreach (ref var pixel in image.Pixels.AsSpan()) pixel |= 0xFF000000;
        return image;
    }

    /// <summary>Renders a camera into a texture immediately.</summary>
    public void RenderNow(Camera camera, RenderTexture texture, int samples)
    {
        GpuDeleteQueue.Flush();
        if (!snapshots.TryGetValue((texture.width, texture.height), out var snapshot))
        {
            if (snapshots.Count == MaxSnapshotSizes) snapshots.Clear(); // finalizers free the targets
            snapshots[(texture.width, texture.height)] = snapshot = new();
        }
        snapshot.Clear();
        snapshot.Add(camera);
        snapshot.RenderSupersampled(scenePass, texture.width, texture.height, texture.BeginDraw(), samples);
    }

    public void Draw()
    {
        long begun = Stopwatch.GetTimestamp();
        GpuDeleteQueue.Flush();
        windowCameras.Clear();
        targets.Clear();
        foreach (var camera in RenderScene.Cameras)
        {
            if (camera.targetTexture is not { } texture) { windowCameras.Add(camera); continue; }
            var stack = textures.GetValue(texture, static _ => new CameraStack());
            if (!targets.Contains((texture, stack)))
            {
                stack.Clear();
                targets.Add((texture, stack));
            }
            stack.Add(camera);
        }
        foreach (var (texture, stack) in targets)
            if (stack.Update(scenePass, texture.width, texture.height) != ImageChange.None) stack.Resolve(scenePass, texture.BeginDraw());

        var change = windowCameras.IsEmpty ? ImageChange.None : windowCameras.Update(scenePass, Screen.width, Screen.height);
        if (change == ImageChange.Moved) scenePass.WarmsUp = false;
        Overlay.Collect(overlays);
        var signature = OverlaySignature();
        unchangedFrames = change == ImageChange.None && signature == overlaySignature ? unchangedFrames + 1 : 0;
        overlaySignature = signature;
        HasNewFrame = false;
        // The first unchanged frame still differs from the last changed one: it has no motion blur.
        if (unchangedFrames <= 1 || unchangedFrames % RefreshFrames == 0) Composite(change);
        Graphics.CountFrame(begun);
    }

    private ulong OverlaySignature()
    {
        var signature = new Signature();
        signature.Add(new Vector4(Screen.width, Screen.height, windowCameras.IsEmpty ? 0 : 1, 0));
        foreach (var list in overlays)
        {
            signature.Add(RuntimeHelpers.GetHashCode(list));
            signature.Add(list.Version);
            signature.Add(list.ToClip.GetValueOrDefault());
            foreach (var command in list.Commands) signature.Add(command.Texture?.Version ?? 0);
        }
        return signature.Value;
    }

    /// <summary>Fills the back buffer: the post-processed scene, then the UI.</summary>
    private void Composite(ImageChange change)
    {
        if (backBuffer.Width != Screen.width || backBuffer.Height != Screen.height) backBuffer = GpuTarget.BackBuffer(Screen.width, Screen.height);
        if (windowCameras.IsEmpty) backBuffer.Clear(Vector4.UnitW);
        else compositor.Draw(windowCameras.ToPostInput(), change, backBuffer);
        foreach (var list in overlays) uiPass.Draw(list, Screen.width, Screen.height, backBuffer);
        HasNewFrame = true;
    }
}
