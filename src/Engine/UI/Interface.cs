using System.Numerics;

namespace Tolerance.Engine.UI;

/// <summary>What can tell a layout group how large it would like to be.</summary>
public interface ISized
{
    /// <param name="width">The width it will get, or 0 if that is open.</param>
    Vector2 PreferredSize(float width);
}

/// <summary>Keeps the interface's layout up to date.</summary>
public static class Interface
{
    internal static readonly List<CanvasScaler> Scalers = [];
    internal static readonly List<LayoutGroup> Groups = [];

    private static (int Frame, Vector2 Size) drawn;

    // Whoever has an interface has input, which leads the interface through the frame.
    static Interface() => Input.Start();

    /// <summary>The same, once for all canvases of a frame.</summary>
    internal static void LayOutForDrawing()
    {
        if (drawn == (Time.frameCount, Screen.size)) return;
        drawn = (Time.frameCount, Screen.size);
        LayOut();
    }

    /// <summary>Brings scalers and layout groups up to date, outer groups first. Cheap when nothing has changed.</summary>
    public static void LayOut()
    {
        for (int i = 0; i < Scalers.Count; i++) Scalers[i].Apply();
        // Outer groups wake before inner ones, so that one round settles them all.
        for (int i = 0; i < Groups.Count; i++)
            if (Groups[i].GetComponentInParent<Canvas>() is { enabled: true }) Groups[i].Rebuild();
    }

    internal static void Reset()
    {
        drawn = default;
        Scalers.Clear();
        Groups.Clear();
        Canvas.Reset();
        Pointers.Reset();
        Focus.Reset();
        DoublePress.Reset();
        Screen.Reset();
    }
}
