using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Rooms;
using Tolerance.Engine;

namespace Tolerance.Showroom;

/// <summary>Armed characters on the indoor range.</summary>
public static class CharacterRange
{
    public const string Scene = "People Range";
    private static readonly GunID[] Guns = [GunID.M4, GunID.AK, GunID.SCAR, GunID.MP5, GunID.GLOCK, GunID.SVD];

    public static void Register()
    {
        Scenes.Register(Scene + " Outfits", () => Build(new(0, 1.45f, 0.6f), new(0, 1.08f, 5), 38, [.. Guns.Select((gun, i) =>
            (Outfit.All[i], gun, new Vector3((i - 2.5f) * 0.88f, 0, 5.2f + MathF.Abs(i - 2.5f) * 0.12f), 192f - i * 5, false))]));
        Scenes.Register(Scene + " Duel", BuildDuel);
        Scenes.Register(Scene + " Six", () => Build(new(0, 1.62f, 0.4f), new(0.1f, 1.25f, 6), 60, [.. Guns.Select((gun, i) =>
            (Outfit.All[i], gun, new Vector3((i % 3 - 1) * 1.5f, 0, 4.5f + i * 1.5f), 165f + i * 7, i % 2 == 0))]));
    }

    /// <summary>An opponent who patrols the hall and fires at the camera.</summary>
    private static void BuildDuel()
    {
        var (camera, people) = Build(new(0, 1.6f, 0.4f), new(0.2f, 1.2f, 5), 46, (Outfit.All[0], GunID.M4, new(-1.6f, 0, 6), 90, false));
        var gunner = people[0];
        var sentry = gunner.sceneObject.AddComponent<Sentry>();
        (sentry.gunner, sentry.posts, sentry.foe) = (gunner, [new(0.9f, 0, 4.6f), new(-0.7f, 0, 6.5f), new(1.6f, 0, 9)], camera.transform);
    }

    private static (Camera, List<Gunner>) Build(Vector3 eye, Vector3 towards, float fieldOfView,
        params (Outfit Outfit, GunID Gun, Vector3 Place, float Degrees, bool Aims)[] people)
    {
        Assets.Instantiate(RangeHall.Address);
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        (camera.fieldOfView, camera.exposure) = (fieldOfView, 0.95f);
        camera.transform.position = eye;
        camera.transform.LookAt(towards);
        var gunners = new List<Gunner>();
        foreach (var (outfit, gun, place, degrees, aims) in people)
        {
            var gunner = Gunner.Make(outfit, gun);
            gunner.transform.SetPositionAndRotation(place, Angles.ToRotation(0, degrees, 0));
            gunner.aims = aims;
            gunners.Add(gunner);
        }
        return (camera, gunners);
    }
}
