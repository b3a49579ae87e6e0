using Tolerance.Engine;

namespace Tolerance.Playthrough;

/// <summary>Counts scene and GPU objects to find leaks.</summary>
internal sealed class LeakCounter(GameWindow? window)
{
    private const int SettlingFrames = 120;
    private Dictionary<string, int>? before;
    private int gpuObjects;

    /// <summary>The first count is kept; later ones must not exceed it.</summary>
    public string? Take()
    {
        // GPU objects are deleted in a frame rendered after their owners were collected.
        for (int round = 0; round < 3; round++)
        {
            for (int i = 0; i < SettlingFrames; i++) World.Frame(Time.FrameLength, draw: window is not null && i % 20 == 0);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        World.Frame(Time.FrameLength, draw: window is not null);
        Dictionary<string, int> now = World.RootObjects.SelectMany(static top => Below(top.transform, top.name)).CountBy(static path => path).ToDictionary();
        if (before is null) { (before, gpuObjects) = (now, Graphics.gpuObjectCount); return null; }
        int more = now.Values.Sum() - before.Values.Sum(), moreGpuObjects = Graphics.gpuObjectCount - gpuObjects;
        if (more <= 0 && moreGpuObjects <= 0) return null;
        IEnumerable<string> grown = now.Select(entry => (entry.Key, More: entry.Value - before.GetValueOrDefault(entry.Key)))
            .Where(static entry => entry.More > 0)
            .OrderByDescending(static entry => entry.More).Take(8).Select(static entry => $"{entry.More} {entry.Key}");
        return $"{more} objects and {moreGpuObjects} meshes and textures leaked: {string.Join(", ", grown)}";
    }

    /// <summary>Every object by the names of its first three ancestors.</summary>
    private static IEnumerable<string> Below(Transform node, string path, int depth = 1)
    {
        yield return path;
        for (int i = 0; i < node.childCount; i++)
            foreach (string below in Below(node.GetChild(i), depth < 4 ? path + "/" + node.GetChild(i).name : path, depth + 1)) yield return below;
    }
}
