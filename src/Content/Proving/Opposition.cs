/*
 * Puts a slice of a fixed cast onto the ground, each opponent with a start, a gun and a list of
 * points to walk. Summon makes the object and starts Come without waiting for it. Come prepares
 * the meshes, then the shared cover map, and only then the opponents, since each is handed that
 * map.
 */
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.AIModules.CoverSystem;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Content.Proving;

/// <summary>Sends opponents onto the proving ground, each to a round of his own.</summary>
internal sealed class Opposition : Component
{
    /// <summary>
    /// Summon takes a slice from the top, so the order decides who comes first. There are six
    /// entries: first + count above 6 throws. No two share a start.
    /// </summary>
    private static readonly (int Outfit, GunID Gun, int Start, string Round, int FirstPoint, bool ShotFlies)[] Cast =
    [
        (1, GunID.AK, 1, "Village Round", 0, false),
        (0, GunID.G3, 4, "Yard Round", 2, true), // his round leaves out what is seen from the gate
        (2, GunID.MP5, 5, "Hill Path", 3, false), (3, GunID.SCAR, 2, "Long Way", 4, false), (4, GunID.UZI, 3, "Yard Round", 4, false),
        (5, GunID.M4, 6, "Village Round", 3, false),
    ];
    /// <summary>How many a visitor meets.</summary>
    public const int Usual = 2;

    private Transform ground = null!;

    /// <param name="first">How many of the cast are there already.</param>
    public static void Summon(Transform ground, int first = 0, int count = Usual) =>
        new SceneObject("Opposition").AddComponent<Opposition>().Come(ground, Cast[first..(first + count)]).Forget("Sending the opponents");

    private async Task Come(Transform place, (int Outfit, GunID Gun, int Start, string Round, int FirstPoint, bool ShotFlies)[] cast)
    {
        ground = place;
        // Clears only the AIEnemy bit of the mask, so a second Summon on the same ground changes
        // nothing more.
        ground.GetComponentInChildren<WalkableArea>(includeInactive: true)!.layers &= ~(1 << Layers.Find(LNC.AIEnemy));
        // The meshes are worked on in a pool thread, so the frames go on meanwhile.
        await Task.Run(() => { foreach (var one in cast) Person.MeshOf(Outfit.All[one.Outfit]); });
        // This object may have been destroyed during the wait; then nobody is sent.
        if (!this.IsAlive()) return;
        var covers = sceneObject.AddComponent<CoverMap>();
        covers.coverPoints = [.. ground.FindDeep("Cover")!.Children.Select(static point => new CoverPoint { point = point, angle = 120 })];
        foreach (var one in cast)
        {
            Transform start = ground.FindDeep($"Agent Start {one.Start}")!;
            Opponent.Make(Outfit.All[one.Outfit], one.Gun, start, Round(one.Round, one.FirstPoint), covers, one.ShotFlies);
        }
    }

    private WayPointMap Round(string name, int from)
    {
        var map = new SceneObject(name, transform).AddComponent<WayPointMap>();
        // Skips the first points: with from = 2 the checks see 2, 1, 0, so the third child is the
        // first one added. Skipped points are not appended at the end.
        foreach (Transform point in ground.FindDeep(name)!.Children) if (from-- <= 0) map.Add(point);
        return map;
    }
}
