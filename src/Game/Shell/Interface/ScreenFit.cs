using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A camera's vertical opening in degrees for each shape of window.</summary>
public sealed class CameraFOVSettings
{
    public Camera? cam;
    public float defaultFOV, slimFOV, wideFOV;
}

/// <summary>Fits canvases, safe areas and cameras to the shape of the window, also while the player changes it.</summary>
public sealed class ScreenFit
{
    /// <summary>Height by width: slimmer pictures match the height, wider ones the width.</summary>
    private const float SlimBelow = 0.51f, WideAbove = 0.6f;

    public List<CanvasScaler> Scalers { get; } = [];
    public List<RectTransform> SafeAreas { get; } = [];
    public List<CameraFOVSettings> Cameras { get; } = [];
    /// <summary>Images that show what a camera sees in the window's full size, and the cameras that belong to them.</summary>
    public List<RawImage> Pictures { get; } = [];
    public List<Camera> PictureCameras { get; } = [];
    /// <summary>Textures as large as the window.</summary>
    public List<RenderTexture> Textures { get; } = [];
    /// <summary>A desktop window has no notch.</summary>
    public Vector2 NotchOffset { get; set; }

    public float AspectRatio => Screen.size.Y / Screen.size.X;
    private bool IsSlim => AspectRatio < SlimBelow;
    private bool IsWide => AspectRatio > WideAbove;

    public void FitAll()
    {
        Log.Info($"{Screen.width}:{Screen.height}");
        // Pages and cameras go with their scenes.
        Scalers.RemoveAll(static scaler => !scaler.IsAlive());
        SafeAreas.RemoveAll(static area => !area.IsAlive());
        Cameras.RemoveAll(static setting => !setting.cam.IsAlive());
        foreach (CanvasScaler scaler in Scalers) Match(scaler);
        foreach (RectTransform area in SafeAreas) Fit(area);
        foreach (CameraFOVSettings setting in Cameras) Fit(setting);
        foreach (RenderTexture texture in Textures) texture.Resize(Screen.width, Screen.height);
        for (int i = 0; i < Pictures.Count; i++) Fit(Pictures[i], i < PictureCameras.Count ? PictureCameras[i] : null);
    }

    public void Add(Canvas canvas)
    {
        CanvasScaler scaler = canvas.GetComponent<CanvasScaler>()!;
        Scalers.RemoveAll(static old => !old.IsAlive());
        if (!Scalers.Contains(scaler)) Scalers.Add(scaler);
        Match(scaler);
    }

    public void Add(CameraFOVSettings setting)
    {
        Cameras.RemoveAll(static old => !old.cam.IsAlive());
        Cameras.Add(setting);
        Fit(setting);
    }

    public void Fit(Camera camera, float slim, float wide)
    {
        if (IsSlim) camera.fieldOfView = slim;
        else if (IsWide) camera.fieldOfView = wide;
    }

    public void Fit(RectTransform area)
    {
        if (!IsSlim) return;
        Log.Info("SLIM");
        area.SetLeft(NotchOffset.X);
        area.SetRight(NotchOffset.Y);
    }

    private void Fit(CameraFOVSettings setting) => setting.cam!.fieldOfView = IsSlim ? setting.slimFOV : IsWide ? setting.wideFOV : setting.defaultFOV;

    /// <summary>At least as fine as the window.</summary>
    private static void Fit(RawImage image, Camera? camera)
    {
        const int largest = 9999;
        int width = Math.Clamp((int)image.rectTransform.width, Math.Min(Screen.width, largest), largest);
        int height = Math.Clamp((int)image.rectTransform.height, Math.Min(Screen.height, largest), largest);
        if (image.texture is not RenderTexture texture) image.texture = texture = new RenderTexture(width, height); else texture.Resize(width, height);
        if (camera is not null) camera.targetTexture = texture;
    }

    private void Match(CanvasScaler scaler) => scaler.matchWidthOrHeight = IsSlim ? 1 : IsWide ? 0 : 0.5f;
}
