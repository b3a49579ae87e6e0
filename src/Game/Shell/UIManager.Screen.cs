using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Fits canvases, safe areas and cameras to the shape of the window, also while the player changes it.</summary>
public sealed partial class UIManager
{
    /// <summary>Height by width: slimmer pictures match the height, wider ones the width.</summary>
    private const float SlimBelow = 0.51f, WideAbove = 0.6f;

    public List<CanvasScaler> canvasScalers = [];
    public List<RectTransform> notchedUI = [];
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

    private void Match(CanvasScaler scaler) => scaler.matchWidthOrHeight = IsSlim ? 1 : IsWide ? 0 : 0.5f;

    private void ShiftForNotch(RectTransform area)
    {
        area.SetLeft(notchedOffset.X);
        area.SetRight(notchedOffset.Y);
    }
}
