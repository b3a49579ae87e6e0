using System.Numerics;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;

namespace Tolerance.Content.Rooms.Proving;

/// <summary>
/// Who stands where on the proving ground, as empty objects that look where one should look. "Cover" holds places behind cover, turned to where
/// danger comes from; each child of "Patrols" is a way of several places; "Agent Starts", "Respawns" and "Pick-up Spots" speak for themselves.
/// </summary>
internal static class Posts
{
    /// <summary>Good places to look from. Whoever walks here sees all sides of everything: the corners and the one in the air stand for that.</summary>
    private static readonly (float X, float Z, float Above, float Turn)[] Trail =
    [
        (0.6f, -32.4f, 0, -6), (-7, -8, 0, -35), (12.2f, 22.6f, 0, 204), (8.2f, -18.9f, 0, 69), (-15.6f, 9.6f, 0, -45),
        (-33, -33, 0, 45), (33, -33, 0, -45), (33, 33, 0, -135), (-33, 33, 0, 135), (0, 0, 16, 0),
    ];

    private static readonly (float X, float Z, float Turn)[] Covers =
    [
        (-11.5f, 1.6f, 180), (-9.8f, 1.7f, 180), (-5.2f, -1.5f, -110), (-17.8f, -10, 40), (-6.2f, 5.4f, 190), (-20.8f, 2.4f, 90), // the village
        // the yard
        (11.2f, -17, -90), (16.6f, -11.4f, 180), (23.6f, -11.3f, 180), (16.4f, -19.9f, 0), (24.2f, -14.7f, 200), (22.1f, -13.6f, 10), (16.6f, -15, -60),
            (25.2f, -21.4f, -80),
        (11, 22.2f, 205), (12.4f, 21.7f, 190), (14.2f, 21.6f, 180), (20.8f, 16.8f, 200), (5, 18.7f, 190), // the hill
        (5.4f, -2.8f, 0), (9.2f, -3.2f, 10), (7.1f, 1.6f, 180), // the ruin
    ];

    private static readonly (string Way, (float X, float Z)[] Places)[] Patrols =
    [
        ("Village Round", [(-13, -4.6f), (-17.4f, -0.2f), (-17, 11.8f), (-5.4f, 11.8f), (-4.4f, 2), (-3.8f, -3.4f), (-8, -6.4f)]),
        ("Yard Round", [(10.4f, -19.7f), (18.4f, -19.7f), (25.4f, -19.4f), (25.1f, -12.6f), (25.1f, -5.5f), (14.2f, -5.5f), (14.2f, -12)]),
        ("Hill Path", [(0, -12), (0.3f, 1.6f), (4.6f, 11), (7, 18.6f), (7.8f, 24.4f), (10.9f, 24.8f)]),
        ("Long Way", [(0, -20), (-3.4f, -7.4f), (-13, -3.4f), (-17, 0.4f), (-17, 11.8f), (-8, 18), (1.6f, 12), (0.6f, 0)]),
    ];

    public static void Mark(Site site, Func<float, float, float> height)
    {
        for (var i = 0; i < Trail.Length; i++)
            site.Spot($"Trail {i + 1}", Trail[i].X, height(Trail[i].X, Trail[i].Z) + Trail[i].Above, Trail[i].Z, Trail[i].Turn);
        site.Spot("Player Start", 0.2f, height(0.2f, -29.5f), -29.5f);
        Group("Cover", "Cover", Covers);
        Group("Agent Starts", "Agent Start", [(-13, -5, 120), (-9.6f, 13, 180), (18, -11, 200), (25.3f, -14, 190), (12.6f, 23, 190), (-21.6f, 6.4f, 130)]);
        Group("Respawns", "Respawn", [(0.2f, -29.5f, 0), (-29.6f, -24, 50), (30, -28, -40), (29.6f, 27, 204), (-29.4f, 28, 140), (-3, 29, 170)]);
        Group("Pick-up Spots", "Pick-up Spot",
            [(-14, -1.6f, 0), (-3.4f, -13, 0), (19.2f, -6.2f, 0), (10.8f, 25.4f, 0), (7.4f, 1, 0), (-24, 12.2f, 0), (15.2f, -17, 0)]);

        var ways = site.Spot("Patrols", 0, 0, 0);
        foreach (var (way, places) in Patrols)
        {
            var path = site.Spot(way, 0, 0, 0, 0, ways);
            for (var i = 0; i < places.Length; i++)
            {
                var (x, z) = places[i];
                var (nextX, nextZ) = places[(i + 1) % places.Length];
                site.Spot($"Point {i + 1}", x, height(x, z), z, MathF.Atan2(nextX - x, nextZ - z) / Angles.ToRadians, path);
            }
        }

        Zone("Zone Village", new(-14.5f, 3, -1), new(25, 9, 30));
        Zone("Zone Yard", new(19.5f, 3, -14.2f), new(21, 8, 19.5f));
        Zone("Zone Hill", new(13, 6.6f, 23.5f), new(12, 5, 11));
        Zone("Zone Mud", new(-21.3f, 0, 15.3f), new(9, 2, 9));
        Zone("Zone Hut", new(-9.7f, 1.6f, -25), new(4.4f, 3.2f, 6.6f));
        Zone("Zone Crate Pool", new(7.6f, 1.5f, -28.6f), new(5, 3, 5));

        void Group(string name, string each, (float X, float Z, float Turn)[] places)
        {
            var group = site.Spot(name, 0, 0, 0);
            for (var i = 0; i < places.Length; i++)
                site.Spot($"{each} {i + 1}", places[i].X, height(places[i].X, places[i].Z), places[i].Z, places[i].Turn, group);
        }

        void Zone(string name, Vector3 middle, Vector3 size)
        {
            var zone = site.Spot(name, middle.X, middle.Y, middle.Z).sceneObject.AddComponent<BoxCollider>();
            (zone.size, zone.isTrigger) = (size, true);
        }
    }
}
