using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>A component that reports its preferred size to layout groups.</summary>
public interface IPreferredSize
{
    /// <param name="width">The width it will get, or 0 if unconstrained.</param>
    Vector2 PreferredSize(float width);
}

/// <summary>Keeps the UI layout up to date.</summary>
public static class UISystem
{
    internal static readonly List<CanvasScaler> Scalers = [];
    internal static readonly List<LayoutGroup> Groups = [];

    private static (int Frame, Vector2 Size) lastLayout;

    // The input module drives and resets the UI, so make sure that it is registered.
    static UISystem() => Input.Start();

    /// <summary>Runs the layout once per frame, for all canvases.</summary>
    internal static void LayOutForDrawing()
    {
        if (lastLayout == (Time.frameCount, Screen.size)) return;
        lastLayout = (Time.frameCount, Screen.size);
        LayOut();
    }

    /// <summary>Brings scalers and layout groups up to date, outer groups first. Cheap when nothing has changed.</summary>
    public static void LayOut()
    {
        for (int i = 0; i < Scalers.Count; i++) Scalers[i].Apply();
        // Outer groups are enabled before inner ones, so one pass is enough.
        for (int i = 0; i < Groups.Count; i++)
            if (Groups[i].GetComponentInParent<Canvas>() is { enabled: true }) Groups[i].Rebuild();
    }

    internal static void Reset()
    {
        lastLayout = default;
        Scalers.Clear();
        Groups.Clear();
        Canvas.Reset();
        PointerDispatcher.Reset();
        Focus.Reset();
        DoubleClickGuard.Reset();
    }
}
