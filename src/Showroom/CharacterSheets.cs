using System.Collections;
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Guns;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Showroom;

/// <summary>Character contact sheets: a turnaround, every gun, eight frames of every animation, and ragdoll falls.</summary>
public static class CharacterSheets
{
    private const int Frames = 8;

    private static readonly (string Name, float Seconds, float Degrees, Action<Gunner, float> Play)[] Moves =
    [
        ("Idle", 3.7f, 118, (g, t) => g.Advance(t)),
        ("Aim", 0.28f, 118, (g, t) => g.raised = t / 0.28f),
        ("Fire", 0.3f, 118, (g, t) => (g.raised, g.recoil) = (1, t == 0 ? 0 : MathF.Exp((0.0375f - t) * 13))),
        ("Walk", 0, 118, (g, t) => g.velocity = new(0, 1.4f)),
        ("Run", 0, 118, (g, t) => g.velocity = new(0, 3.6f)),
        ("Back", 0, 165, (g, t) => (g.velocity, g.raised) = (new(0, -1.2f), 1)),
        ("Left", 0, 165, (g, t) => (g.velocity, g.raised) = (new(-1.3f, 0), 1)),
        ("Right", 0, 165, (g, t) => (g.velocity, g.raised) = (new(1.3f, 0), 1)),
        ("Reload", 2.3f, 118, (g, t) => (g.raised, g.reloading) = (1, t)),
        ("Hit", 0.6f, 118, (g, t) => (g.raised, g.hitFrom, g.hit) = (1, new(0.3f, 0, -0.95f), t)),
        ("Backwards", 1.5f, 118, (g, t) => Fall(g, DeathAnimations.Backwards, t)),
        ("Forwards", 1.6f, 118, (g, t) => Fall(g, DeathAnimations.Forwards, t)),
        ("Sideways", 1.5f, 190, (g, t) => Fall(g, DeathAnimations.Sideways, t)),
    ];

    public static void Register()
    {
        Scenes.Register("People Around", () =>
        {
            Begin(new(0, 1, -5.2f), new(0, 0.93f, 0), 25);
            for (var i = 0; i < 5; i++) Place(Person.Make(Outfit.All[0]).transform, (i - 2) * 0.8f, 0, i * 72 + 180);
        });
        Scenes.Register("People Guns", () =>
        {
            Begin(new(0, 3.02f, -12), new(0, 3.02f, 0), 31, 30).orthographicSize = 3.08f; // three rows, one above the other
            var guns = Enum.GetValues<GunID>().Where(static gun => GunKits.All.ContainsKey(gun)).ToArray();
            for (var i = 0; i < guns.Length; i++)
            {
                var gunner = Gunner.Make(Outfit.All[i % Outfit.All.Length], guns[i]);
                Place(gunner.transform, (i % 9 - 3.9f) * 1.2f, 0, 235);
                gunner.transform.position += new Vector3(0, (2 - i / 9) * 2.05f, 0);
                gunner.aims = true;
            }
        });
        Scenes.Register("People Falling", BuildFalls);
        foreach (var move in Moves) Scenes.Register("People " + move.Name, () => Lay(move.Seconds, move.Degrees, move.Play));
    }

    /// <summary>Lays out an animation's frames side by side. A duration of 0 means one walk cycle.</summary>
    private static void Lay(float seconds, float degrees, Action<Gunner, float> play)
    {
        Begin(new(0, 3.93f, -12), new(0, 0.93f, 0), 28, 30).orthographicSize = 1.04f;
        for (var i = 0; i < Frames; i++)
        {
            var gunner = Gunner.Make(Outfit.All[0], GunID.M4);
            Place(gunner.transform, (i - 3.5f) * 1.36f, 0, degrees);
            gunner.enabled = false;
            play(gunner, seconds * i / (Frames - 1));
            if (seconds == 0) gunner.cycle = (float)i / Frames;
            if (gunner.dying > 0) gunner.gun.sceneObject.SetActive(false);
            gunner.Pose();
        }
    }

    private static void Fall(Gunner gunner, PoseAnimation death, float time)
    {
        gunner.raised = 1;
        gunner.Pose();
        gunner.limbs.StorePose();
        (gunner.death, gunner.dying) = (death, time);
    }

    /// <summary>Four characters who are shot from different sides, fall and get up again.</summary>
    private static void BuildFalls()
    {
        Begin(new(0, 1.9f, -5.6f), new(0, 0.7f, 0), 38);
        Solid(new(0, -0.25f, 0), new(12, 0.5f, 12));
        Solid(new(1.35f, 0.15f, -0.1f), new(0.9f, 0.3f, 0.5f));
        Props.Put(null, "Step", static part => part.Slab(RoomMaterials.Oak, Shape.Rect(-350, -1800, 500, 900), 0, 300, 6, Face.Top));
        Vector3[] from = [new(0, 0, -1), new(0, 0, 1), new(1, 0, 0.1f), new(0.2f, 0, -1)];
        for (var i = 0; i < from.Length; i++)
        {
            var gunner = Gunner.Make(Outfit.All[i], GunID.M4);
            Place(gunner.transform, (i - 1.5f) * 1.3f, 0.3f, 180 + i * 25);
            (gunner.aims, gunner.raised) = (true, 1);
            gunner.sceneObject.AddComponent<FallDemo>().from = gunner.transform.TransformDirection(from[i]);
        }

        static void Solid(Vector3 center, Vector3 size)
        {
            var solid = new SceneObject("Solid").AddComponent<BoxCollider>();
            (solid.center, solid.size) = (center, size);
        }
    }

    private static void Place(Transform person, float x, float z, float degrees) =>
        person.SetPositionAndRotation(new(x, 0, z), Angles.ToRotation(0, degrees, 0));

    private static Camera Begin(Vector3 eye, Vector3 towards, float fieldOfView, float shadows = 7)
    {
        var room = new SceneObject("Sheet");
        Lamps.Sun(room, "#FFF1E0", 2.6f, new(-2.2f, 4, -3), new(0, 0.8f, 0), shadows);
        Lamps.Studio(room, 0.9f, 0.8f);
        Props.Put(null, "Floor", static part => part.Slab(RoomMaterials.Rubber, Shape.Rect(-4000, -9000, 8000, 18000), -100, 0, 0, Face.Top));
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        (camera.background, camera.fieldOfView) = (Color.Hex("#4A5055"), fieldOfView);
        camera.transform.position = eye;
        camera.transform.LookAt(towards);
        return camera;
    }
}

/// <summary>Kills its character after half a second, then has it get up.</summary>
internal sealed class FallDemo : Component
{
    public Vector3 from;

    protected override void Start() => StartRoutine(DieAndGetUp());

    private IEnumerator DieAndGetUp()
    {
        var gunner = GetComponent<Gunner>()!;
        yield return new WaitSeconds(0.5f);
        gunner.Die(from);
        yield return new WaitSeconds(3.5f);
        gunner.GetUp();
    }
}
