using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Playthrough;

/// <summary>Opens ranges with all sorts of guns and leaves them in the middle of everything. In the menu nothing may be left of a visit.</summary>
internal sealed class RangeSoak(ScriptedInput input, Action<float> hunt, Action<float> advance, Action draw)
{
    private const string OnCard = "GPU objects";
    private static readonly Place[] Places =
        [Place.Practice, Place.Destruction, Place.Moving, Place.Aimbot, Place.Melon, Place.Shrink, Place.Pid, Place.Trials];
    private static readonly GunID[] Guns = [GunID.M4, GunID.MB590, GunID.GP100, GunID.M2010, GunID.TOMAHAWK, GunID.M249, GunID.CROSSBOW];

    /// <summary>In which moment a visit ends.</summary>
    private Action[] Moments => field ??=
    [
        () => { },                                                                  // at once
        () => advance(2),                                                           // in the countdown
        () => { advance(5); hunt(1.5f); },                                          // in the middle of a wave
        () => { advance(5); input.Press(default); advance(0.3f); },                 // with the trigger held
        () => { advance(5); hunt(0.6f); input.Key(KeyCode.R); advance(0.4f); },     // while loading
        () => { advance(5); input.Press(default, 1); advance(0.1f); input.Release(default, 1); advance(0.3f); }, // over the sights
        () => { advance(5); World.SetFocus(false); advance(0.2f); },                // from another window
        () => { advance(16); advance(1.2f); },                                      // at the result
    ];

    public string? Run(int visits)
    {
        // Nobody looks at the pictures; they only bring everything to the card.
        Graphics.quality = Quality.Low;
        // What is made at its first use and kept must all be there after one round of the visits. A second round may add nothing.
        Round();
        Dictionary<string, int> before = Count();
        Round();
        Dictionary<string, int> after = Count();
        // Meshes are uploaded when first seen, so GPU objects can only be judged once every place has met every moment. A leak adds one per visit.
        bool checksGpu = visits >= Places.Length * Moments.Length;
        if (!checksGpu) foreach (Dictionary<string, int> count in new[] { before, after }) count.Remove(OnCard);
        string[] grown = [.. after.Where(entry => entry.Value > before.GetValueOrDefault(entry.Key) + (entry.Key == OnCard ? visits / 2 : 0))
            .Select(entry => $"{entry.Key}: {before.GetValueOrDefault(entry.Key)} -> {entry.Value}")];
        string counted = checksGpu ? "scene and GPU objects" : "scene objects (GPU objects are not checked)";
        Console.WriteLine($"{2 * visits} visits; {before.Values.Sum()} {counted} after half of them, {after.Values.Sum()} after all");
        return grown.Length == 0 ? null : "Something was left behind: " + string.Join(", ", grown);

        void Round() { for (int i = 0; i < visits; i++) Visit(i, i / Places.Length + i); }
    }

    private void Visit(int place, int moment)
    {
        GunManager.instance.ChosenBuild = GunBuild.AsNew(Guns[place % Guns.Length]);
        ShootingRangeManager range = ShootingRangeManager.instance;
        range.eventTimeLimit = 11;
        range.OnOpenShootingRange(Places[place % Places.Length]);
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

    /// <summary>Everything alive, by the top object it belongs to, and what the graphics card holds.</summary>
    private Dictionary<string, int> Count()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        for (int i = 0; i < 4; i++) draw();
        var count = World.Top.GroupBy(static top => top.name)
            .ToDictionary(static group => group.Key, static group => group.Sum(static top => Below(top.transform)));
        count[OnCard] = Graphics.gpuObjectCount;
        return count;
        // A pool keeps as much as was once needed at a time.
        static int Below(Transform node)
        {
            int sum = 1;
            if (node.name == "PoolManager") return 1;
            foreach (Transform child in node.Children) sum += Below(child);
            return sum;
        }
    }
}
