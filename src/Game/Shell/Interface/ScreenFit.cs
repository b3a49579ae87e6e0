using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A camera's vertical field of view in degrees for each class of aspect ratio.</summary>
public sealed class CameraFOVSettings
{
    public Camera? cam;
    public float defaultFOV, slimFOV, wideFOV;
}

/// <summary>Adapts canvases, safe areas and cameras to the window's aspect ratio, also on resize.</summary>
public sealed class ScreenFit
{
    /// <summary>Thresholds of height / width: canvases match the height in slim windows and the width in wide ones.</summary>
    private const float SlimBelow = 0.51f, WideAbove = 0.6f;

    public List<CanvasScaler> Scalers { get; } = [];
    public List<RectTransform> SafeAreas { get; } = [];
    public List<CameraFOVSettings> Cameras { get; } = [];
    /// <summary>Images that show a camera's render texture, and the matching cameras.</summary>
    public List<RawImage> CameraImages { get; } = [];
    public List<Camera> ImageCameras { get; } = [];
    /// <summary>Render textures kept at the window's size.</summary>
    public List<RenderTexture> Textures { get; } = [];
    /// <summary>A desktop window has no notch.</summary>
    public Vector2 NotchOffset { get; set; }

    public float AspectRatio => Screen.size.Y / Screen.size.X;
    private bool IsSlim => AspectRatio < SlimBelow;
    private bool IsWide => AspectRatio > WideAbove;

    public void FitAll()
    {
        Log.Info($"{Screen.width}:{Screen.height}");
        // Drop entries that were destroyed with their scenes.
        Scalers.RemoveAll(static scaler => !scaler.IsAlive());
        SafeAreas.RemoveAll(static area => !area.IsAlive());
        Cameras.RemoveAll(static setting => !setting.cam.IsAlive());
        foreach (CanvasScaler scaler in Scalers) Match(scaler);
        foreach (RectTransform area in SafeAreas) Fit(area);
        foreach (CameraFOVSettings setting in Cameras) Fit(setting);
        foreach (RenderTexture texture in Textures) texture.Resize(Screen.width, Screen.height);
        for (int i = 0; i < CameraImages.Count; i++) Fit(CameraImages[i], i < ImageCameras.Count ? ImageCameras[i] : null);
    }

    public void Add(Canvas canvas)
    {
        CanvasScaler scaler = canvas.GetComponent<CanvasScaler>()!;
        Scalers.RemoveAll(static old => !old.IsAlive());
        if (!Scalers.Contains(scaler)) Scalers.Add(scaler);
        Match(scaler);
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

    /// <summary>Gives the image a render texture of at least the window's resolution.</summary>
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
