using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A camera's vertical opening in degrees for each shape of window.</summary>
public sealed class CameraFOVSettings
{
    public Camera? cam;
    public float defaultFOV, slimFOV, wideFOV;
}

/// <summary>Fits canvases, safe areas and cameras to the shape of the window, also while the player changes it.</summary>
public sealed partial class UIManager
{
    /// <summary>Height by width: slimmer pictures match the height, wider ones the width.</summary>
    private const float SlimBelow = 0.51f, WideAbove = 0.6f;

    public List<CanvasScaler> canvasScalers = [];
    public List<RectTransform> notchedUI = [];
    public List<CameraFOVSettings> fovSettings = [];
    /// <summary>Images that show what a camera sees in the window's full size, and the cameras that belong to them.</summary>
    public List<RawImage> nativeRawImage = [];
    public List<Camera> nativeRenderTextureCams = [];
    public List<RenderTexture> renderTextures = [];
    /// <summary>A desktop window has no notch.</summary>
    public Vector2 notchedOffset = Vector2.Zero;
    private Vector2 loggedScreenSize;
    private float currentAspectRatio;

    private bool IsSlim => currentAspectRatio < SlimBelow;
    private bool IsWide => currentAspectRatio > WideAbove;

    public float GetCurrentAspectRatio() => currentAspectRatio;
    public Vector2 GetNotchedOffset() => notchedOffset;

    public void AspectRatioHandling()
    {
        Measure();
        Log.Info($"{Screen.width}:{Screen.height}");
        canvasScalers.RemoveAll(static scaler => !scaler.IsAlive());
        notchedUI.RemoveAll(static area => !area.IsAlive());
        foreach (CanvasScaler scaler in canvasScalers) Match(scaler);
        if (IsSlim) foreach (RectTransform area in notchedUI) ShiftForNotch(area);
        fovSettings.RemoveAll(static setting => !setting.cam.IsAlive());
        foreach (CameraFOVSettings setting in fovSettings) FitCamera(setting);
        foreach (RenderTexture texture in renderTextures) texture.Resize(Screen.width, Screen.height);
        for (int i = 0; i < nativeRawImage.Count; i++) FitPicture(nativeRawImage[i], i < nativeRenderTextureCams.Count ? nativeRenderTextureCams[i] : null);
    }

    /// <summary>Keeps a camera's opening right for the window, now and at every change.</summary>
    public void AddCamera(CameraFOVSettings setting)
    {
        Measure();
        fovSettings.RemoveAll(old => !old.cam.IsAlive()); // their scene is gone
        fovSettings.Add(setting);
        FitCamera(setting);
    }

    public void HandleCamera(Camera camera, float slimFOV, float wideFOV)
    {
        Measure();
        if (IsSlim) camera.fieldOfView = slimFOV;
        else if (IsWide) camera.fieldOfView = wideFOV;
    }

    /// <summary>Adapts a page's canvas, now and at every change of the window.</summary>
    public void IndividualCanvasAspectHandling(Canvas canvas)
    {
        Measure();
        CanvasScaler scaler = canvas.GetComponent<CanvasScaler>()!;
        if (!canvasScalers.Contains(scaler)) canvasScalers.Add(scaler);
        Match(scaler);
    }

    public void IndividualNotchedUI(RectTransform area)
    {
        Measure();
        if (!IsSlim) return;
        Log.Info("SLIM");
        ShiftForNotch(area);
    }

    private void Measure()
    {
        loggedScreenSize = Screen.size;
        currentAspectRatio = loggedScreenSize.Y / loggedScreenSize.X;
    }

    private void FitCamera(CameraFOVSettings setting) => setting.cam!.fieldOfView = IsSlim ? setting.slimFOV : IsWide ? setting.wideFOV : setting.defaultFOV;

    /// <summary>At least as fine as the window.</summary>
    private static void FitPicture(RawImage image, Camera? camera)
    {
        const int largest = 9999;
        int width = Math.Clamp((int)image.rectTransform.width, Math.Min(Screen.width, largest), largest), height = Math.Clamp((int)image.rectTransform.height, Math.Min(Screen.height, largest), largest);
        if (image.texture is not RenderTexture texture) image.texture = texture = new RenderTexture(width, height); else texture.Resize(width, height);
        if (camera is not null) camera.targetTexture = texture;
    }

    private void Match(CanvasScaler scaler) => scaler.matchWidthOrHeight = IsSlim ? 1 : IsWide ? 0 : 0.5f;

    private void ShiftForNotch(RectTransform area)
    {
        area.SetLeft(notchedOffset.X);
        area.SetRight(notchedOffset.Y);
    }
}
