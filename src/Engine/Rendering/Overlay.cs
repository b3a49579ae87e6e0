namespace Tolerance.Engine;

/// <summary>2D content drawn over the scene, such as a canvas.</summary>
public interface IOverlay
{
    /// <summary>Lower ones are drawn first.</summary>
    int order { get; }

    /// <summary>The geometry for a window of this size in pixels, or null. Called for every rendered frame.</summary>
    DrawList? Prepare(int width, int height);
}

/// <summary>The registry of overlays.</summary>
public static class Overlay
{
    private static readonly List<IOverlay> overlays = [];
    private static bool outdated;

    public static void Add(IOverlay overlay) => overlays.Add(overlay);
    public static void Remove(IOverlay overlay) => overlays.Remove(overlay);
    /// <summary>A texture that overlays share was rebuilt, so those already prepared for this frame must be prepared again.</summary>
    public static void Invalidate() => outdated = true;

    internal static void Collect(List<DrawList> lists)
    {
        // Few and nearly always in order: an insertion sort leaves them in place and makes no garbage.
        for (var i = 1; i < overlays.Count; i++)
            for (var k = i; k > 0 && overlays[k - 1].order > overlays[k].order; k--) (overlays[k - 1], overlays[k]) = (overlays[k], overlays[k - 1]);
        for (var tries = 0; tries < 2; tries++)
        {
            lists.Clear();
            outdated = false;
            foreach (var overlay in overlays)
                if (overlay.Prepare(Screen.width, Screen.height) is { } list) lists.Add(list);
            if (!outdated) return;
        }
    }
}
