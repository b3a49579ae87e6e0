using System.Numerics;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;

namespace Tolerance.Content.Rooms.Proving;

/// <summary>
/// The proving ground's gameplay markers. "Cover" holds cover points that face the threat, each child of "Patrols" is a route of waypoints, and "Agent Starts",
/// "Respawns" and "Pick-up Spots" hold spawn points.
/// </summary>
internal static class ProvingMarkers
{
    /// <summary>Viewpoints. The player roams freely here, so those in the corners, behind the hill and in the air keep all sides from being culled.</summary>
    private static readonly (float X, float Z, float Above, float Turn)[] Trail =
    [
        (0.6f, -32.4f, 0, -6), (-7, -8, 0, -35), (12.2f, 22.6f, 0, 204), (8.2f, -18.9f, 0, 69), (-15.6f, 9.6f, 0, -45),
        (-33, -33, 0, 45), (33, -33, 0, -45), (33, 33, 0, -135), (13, 32.4f, 0, 180), (-33, 33, 0, 135), (0, 0, 16, 0),
    ];

    /// <summary>Waist-high walls, three metres long, to shoot over. Each has a cover point close behind its middle on either side.</summary>
    public static readonly (float X, float Z, float Turn, bool Sandbags)[] LowWalls =
    [
        (-10.65f, 0.3f, 0, true), (-6.2f, -1.2f, 64, false), (-11.2f, -7.9f, -15, false), (-18.4f, -3.6f, 75, true), (-2.6f, 7.4f, 80, false), // the village
        (-12, 14.6f, 0, false), (-24, 7, 30, false), (-18.4f, -13.6f, 35, false),
        (9.9f, -16.9f, 84, false), (16.4f, -12.6f, 8, false), (22.8f, -12.6f, -14, false), (23.2f, -21.8f, 80, false), (17, -3, 5, false), // the yard
        (4.8f, -13, -20, true), (5.2f, -7.6f, 70, false), (-3.6f, -10.6f, 15, false), (-13.6f, -18.6f, 20, false), // along the road
        (-23.4f, -18.6f, 50, false), (-29, -11.6f, 0, false), (-19, -28, 75, false), (25, -26.6f, 30, false), // the outskirts
        (13.6f, 3, 60, false), (24.4f, 0.4f, -25, false), (24, 8.6f, 55, false), (-16, 22, -30, false), (-4.6f, 20.4f, 50, true), (-26, 21.6f, -45, false),
    ];

    /// <summary>Cover points behind other props.</summary>
    private static readonly (float X, float Z, float Turn)[] Covers =
    [
        (-16.9f, -9.4f, 40), (-5.5f, 5.4f, 186), (-20.3f, 2.4f, 90), (16.4f, -19.1f, 0), (24.3f, -15, 180), (20.3f, -13.3f, 10), (15.6f, -15, -60),
        (11, 22, 208), (12.2f, 21.5f, 194), (14.2f, 21.4f, 180), (10.3f, 22.7f, 254), (20.8f, 16.8f, 200), (5, 18.7f, 190), // the hill
        (5.4f, -2.8f, 0), (9.2f, -3.2f, 10), (7.1f, 1.6f, 180), // the ruin
    ];

    private static readonly (string Way, (float X, float Z)[] Places)[] Patrols =
    [
        ("Village Round", [(-13, -4.6f), (-17.4f, -0.2f), (-17, 11.8f), (-5.4f, 10.8f), (-4.4f, 2), (-3.8f, -3.4f), (-8, -6.4f)]),
        ("Yard Round", [(10.4f, -19.7f), (18.4f, -19.7f), (25.4f, -19.4f), (25.1f, -12.6f), (25.1f, -5.5f), (14.2f, -5.5f), (14.2f, -12)]),
        ("Hill Path", [(0, -12), (0.3f, 1.6f), (4.6f, 11), (7, 18.6f), (7.8f, 24.4f), (10.9f, 24.8f)]),
        ("Long Way", [(0, -20), (-3.4f, -7.4f), (-13, -3.4f), (-17, 0.4f), (-17, 11.8f), (-8, 18), (1.6f, 12), (0.6f, 0)]),
    ];

    public static void AddTo(LevelBuilder site, Func<float, float, float> height)
    {
        for (var i = 0; i < Trail.Length; i++)
            site.AddMarker($"Trail {i + 1}", Trail[i].X, height(Trail[i].X, Trail[i].Z) + Trail[i].Above, Trail[i].Z, Trail[i].Turn);
        site.AddMarker("Player Start", 0.2f, height(0.2f, -29.5f), -29.5f);
        Group("Cover", "Cover", [.. Covers,
            .. LowWalls.SelectMany(static wall => new[] { Behind(wall.X, wall.Z, wall.Turn), Behind(wall.X, wall.Z, wall.Turn + 180) })]);
        Group("Agent Starts", "Agent Start", [(-13, -5, 120), (-9.6f, 13, 180), (18, -11, 200), (25.3f, -14, 190), (12.6f, 23, 190), (-21.6f, 6.4f, 130)]);
        Group("Respawns", "Respawn", [(0.2f, -29.5f, 0), (-29.6f, -24, 50), (30, -28, -40), (29.6f, 27, 204), (-29.4f, 28, 140), (-3, 29, 170)]);
        Group("Pick-up Spots", "Pick-up Spot",
            [(-14.6f, -1.4f, 0), (-2.6f, -14.4f, 70), (17.6f, -10.4f, 0), (12, 27, 0), (7.4f, 0.2f, -8), (-25, 11, 40), (13.6f, -17.6f, 90)]);

        var routes = site.AddMarker("Patrols", 0, 0, 0);
        foreach (var (route, points) in Patrols)
        {
            var path = site.AddMarker(route, 0, 0, 0, 0, routes);
            for (var i = 0; i < points.Length; i++)
            {
                var (x, z) = points[i];
                var (nextX, nextZ) = points[(i + 1) % points.Length];
                site.AddMarker($"Point {i + 1}", x, height(x, z), z, MathF.Atan2(nextX - x, nextZ - z) / Angles.ToRadians, path);
            }
        }

        Zone("Zone Village", new(-14.5f, 3, -1), new(25, 9, 30));
        Zone("Zone Yard", new(19.5f, 3, -14.2f), new(21, 8, 19.5f));
        Zone("Zone Hill", new(13, 6.6f, 23.5f), new(12, 5, 11));
        Zone("Zone Mud", new(-21.3f, 0, 15.3f), new(9, 2, 9));
        Zone("Zone Hut", new(-9.7f, 1.6f, -25), new(4.4f, 3.2f, 6.6f));
        Zone("Zone Crate Pool", new(7.6f, 1.5f, -28.6f), new(5, 3, 5));

        void Group(string name, string each, (float X, float Z, float Turn)[] points)
        {
            var group = site.AddMarker(name, 0, 0, 0);
            for (var i = 0; i < points.Length; i++)
                site.AddMarker($"{each} {i + 1}", points[i].X, height(points[i].X, points[i].Z), points[i].Z, points[i].Turn, group);
        }

        static (float, float, float) Behind(float x, float z, float turn) =>
            (x - 0.8f * MathF.Sin(turn * Angles.ToRadians), z - 0.8f * MathF.Cos(turn * Angles.ToRadians), turn);

        void Zone(string name, Vector3 middle, Vector3 size)
        {
            var zone = site.AddMarker(name, middle.X, middle.Y, middle.Z).sceneObject.AddComponent<BoxCollider>();
            (zone.size, zone.isTrigger) = (size, true);
        }
    }
}
