using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Playthrough;

/// <summary>Leak test: opens ranges with various guns and leaves them in mid-action. Nothing may remain in the menu.</summary>
internal sealed class RangeSoak(ScriptedInput input, Action<float> hunt, Action<float> advance, Action draw)
{
    private const string GpuObjects = "GPU objects";
    private static readonly SceneId[] RangeScenes =
        [SceneId.Practice, SceneId.Destruction, SceneId.Moving, SceneId.Aimbot, SceneId.Melon, SceneId.Shrink, SceneId.Pid, SceneId.Trials];
    private static readonly GunID[] Guns = [GunID.M4, GunID.MB590, GunID.GP100, GunID.M2010, GunID.TOMAHAWK, GunID.M249, GunID.CROSSBOW];

    /// <summary>The moments at which a visit ends.</summary>
    private Action[] Moments => field ??=
    [
        () => { },                                                                  // at once
        () => advance(2),                                                           // in the countdown
        () => { advance(5); hunt(1.5f); },                                          // in the middle of a wave
        () => { advance(5); input.Press(default); advance(0.3f); },                 // with the trigger held
        () => { advance(5); hunt(0.6f); input.Key(KeyCode.R); advance(0.4f); },     // while reloading
        () => { advance(5); input.Press(default, 1); advance(0.1f); input.Release(default, 1); advance(0.3f); }, // while aiming
        () => { advance(5); World.SetFocus(false); advance(0.2f); },                // from another window
        () => { advance(16); advance(1.2f); },                                      // at the result
    ];

    public string? Run(int visits)
    {
        // Frames are rendered only to upload everything to the GPU.
        Graphics.quality = Quality.Low;
        // The first round fills every cache. The second must add nothing.
        Round();
        Dictionary<string, int> before = Count();
        Round();
        Dictionary<string, int> after = Count();
        // Meshes are uploaded when first seen, so GPU objects can only be judged once every range has met every moment. A leak adds one per visit.
        bool checksGpu = visits >= RangeScenes.Length * Moments.Length;
        if (!checksGpu) foreach (Dictionary<string, int> count in new[] { before, after }) count.Remove(GpuObjects);
        string[] grown = [.. after.Where(entry => entry.Value > before.GetValueOrDefault(entry.Key) + (entry.Key == GpuObjects ? visits / 2 : 0))
            .Select(entry => $"{entry.Key}: {before.GetValueOrDefault(entry.Key)} -> {entry.Value}")];
        string counted = checksGpu ? "scene and GPU objects" : "scene objects (GPU objects are not checked)";
        Console.WriteLine($"{2 * visits} visits; {before.Values.Sum()} {counted} after half of them, {after.Values.Sum()} after all");
        return grown.Length == 0 ? null : "Leaked: " + string.Join(", ", grown);

        void Round() { for (int i = 0; i < visits; i++) Visit(i, i / RangeScenes.Length + i); }
    }

    private void Visit(int rangeIndex, int moment)
    {
        GunManager.instance.ChosenBuild = GunBuild.Default(Guns[rangeIndex % Guns.Length]);
        ShootingRangeManager range = ShootingRangeManager.instance;
        range.eventTimeLimit = 11;
        range.OnOpenShootingRange(RangeScenes[rangeIndex % RangeScenes.Length]);
        advance(1);
        draw();
        Moments[moment % Moments.Length]();
        draw();
        range.OnQuitShootingRange(null);
        advance(1.5f);
        input.Release(default);
        World.SetFocus(true);
        advance(0.2f);
        draw();
    }

    /// <summary>Counts scene objects by their root, and GPU objects.</summary>
    private Dictionary<string, int> Count()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        for (int i = 0; i < 4; i++) draw();
        var count = World.RootObjects.GroupBy(static top => top.name)
            .ToDictionary(static group => group.Key, static group => group.Sum(static top => Below(top.transform)));
        count[GpuObjects] = Graphics.gpuObjectCount;
        return count;
        // Pools are skipped: they keep their peak size.
        static int Below(Transform node)
        {
            int sum = 1;
            if (node.name == "PoolManager") return 1;
            foreach (Transform child in node.Children) sum += Below(child);
            return sum;
        }
    }
}
