/*
 * Runs a scene in which the keyboard drives the first-person arms. Build makes the hall, camera
 * and light, Begin attaches this component to the camera, and Start creates the arms and takes the
 * first item. From then on Update reads the keys: Take swaps the item, Go sets the walking
 * parameters, Act starts an action and Aim moves the holder. A null GunID stands for the grenade
 * throughout.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Characters.Arms;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom;

/// <summary>
/// Previews the first-person arms. W walks, Q sprints, I stands still, G aims, F fires, R reloads, E reloads from empty, V strikes, C draws, X holsters and T
/// throws a grenade; 1 to 5 select rifle, pistol, shotgun, knife and grenade.
/// </summary>
public sealed class ArmsPreview : Component
{
    private FirstPersonArms arms = null!;
    /// <summary>
    /// The item to start with, set by Begin and read once in Start. Take does not update it.
    /// </summary>
    private GunID? held;

    public static void Build(GunID? gun)
    {
        RangeHall.Build();
        var eye = new SceneObject("Eye").AddComponent<Camera>();
        (eye.fieldOfView, eye.exposure, eye.nearClip) = (58, 1.05f, 0.02f);
        eye.transform.position = new(0, 1.65f, 0.6f);
        var key = new SceneObject("Key").AddComponent<Light>();
        (key.type, key.color, key.intensity, key.shadows, key.shadowArea) = (LightType.Sun, Color.Hex("#FFEBD0"), 2.6f, true, 2);
        key.transform.localRotation = Angles.ToRotation(48, 40, 0);
        Begin(eye, gun);
    }

    /// <summary>
    /// The component sits on the camera's own object, so its transform is the eye, and the arms are
    /// made with that transform.
    /// </summary>
    public static void Begin(Camera eye, GunID? gun) => eye.sceneObject.AddComponent<ArmsPreview>().held = gun;

    // A gun is assembled in Awake, which is deferred while a scene is being built.
    protected override void Start()
    {
        arms = FirstPersonArms.Make(Outfit.All[1], transform);
        Take(held);
    }

    private void Take(GunID? gun)
    {
        // Noted before Hold, which puts the new item in place of this one. It is null on the first
        // call, when nothing has to be destroyed.
        SceneObject? last = arms.gun?.sceneObject ?? arms.grenade?.sceneObject;
        if (gun is { } id)
        {
            var taken = Assets.Instantiate($"Guns/{id}").GetComponent<GunObject>()!;
            // Lives on the gun's object, so it is destroyed together with the gun.
            hands = taken.sceneObject.AddComponent<BenchHands>();
            arms.Hold(taken);
        }
        else arms.Hold(GrenadeInHand.Make());
        if (last is not null) SceneObject.Destroy(last);
        arms.aims = false;
    }

    /// <summary>
    /// Indexed by number key: Digit1 + 2, the 3 key, takes MB590, and the null at the end takes the
    /// grenade.
    /// </summary>
    private static readonly GunID?[] Choice = [GunID.M4, GunID.GLOCK, GunID.MB590, GunID.COMBATKNIFE, null];
    private BenchHands? hands;

    /// <summary>
    /// Camera position and target of each outside view, in the eye's local space.
    /// </summary>
    private static readonly (Vector3 From, Vector3 To)[] Sides = [(new(0.66f, -0.10f, 0.30f), new(0.05f, -0.22f, 0.38f)),
        (new(-0.30f, 0.12f, 0.14f), new(0.1f, -0.20f, 0.38f)), (new(0.55f, 0.16f, 0.75f), new(0.10f, -0.2f, 0.40f)),
        (new(0.12f, 0.35f, 0.45f), new(0.08f, -0.2f, 0.42f))];
    private Camera? beside;
    private int side;

    /// <summary>O cycles through outside views of the hands.</summary>
    private void LookBeside()
    {
        // Made on the first press and reused. It has no parent, so it stays where it was put until
        // the next press.
        beside ??= new SceneObject("Beside").AddComponent<Camera>();
        (beside.fieldOfView, beside.nearClip, beside.exposure) = (34, 0.02f, 1.4f);
        // Switches off the eye's camera, so that the outside view replaces it.
        GetComponent<Camera>()!.enabled = false;
        beside.transform.position = transform.TransformPoint(Sides[side].From);
        beside.transform.LookAt(transform.TransformPoint(Sides[side].To));
        // Runs 0, 1, 2, 3 and then back to 0, as (3 + 1) % 4 is 0.
        side = (side + 1) % Sides.Length;
    }

    protected override void Update()
    {
        Graphics.supersampleStills = true;
        for (var i = 0; i < Choice.Length; i++) if (Input.GetKeyDown(KeyCode.Digit1 + i)) Take(Choice[i]);
        // Narrows with the aim: 58 from the hip, 51 halfway and 44 when fully aimed.
        GetComponent<Camera>()!.fieldOfView = float.Lerp(58, 44, arms.aiming);
        if (Input.GetKeyDown(KeyCode.O)) LookBeside();
        if (Input.GetKeyDown(KeyCode.I)) Go(0);
        if (Input.GetKeyDown(KeyCode.W)) Go(2);
        if (Input.GetKeyDown(KeyCode.Q)) Go(5, runs: true);
        if (Input.GetKeyDown(KeyCode.C)) arms.animator.Play(ArmClips.Draw);
        if (Input.GetKeyDown(KeyCode.X)) arms.animator.SetTrigger(ArmClips.Hide);
        if (Input.GetKeyDown(KeyCode.V)) Act(ArmClips.Melee);
        if (Input.GetKeyDown(KeyCode.T)) Act(ArmClips.Throw);
        if (Input.GetKeyDown(KeyCode.G)) Aim(!arms.aims);
        // The keys below need a gun; with a grenade in hand the frame ends here.
        if (arms.gun is not { } gun) return;
        if (Input.GetKeyDown(KeyCode.F))
        {
            Act(ArmClips.Fire);
            if (arms.gun.itemID != GunID.COMBATKNIFE) hands?.Fire();
            // The preview keeps no count of rounds, so each shot shows the same number: 29 for a
            // magazine of 30.
            gun.ShowShot(rounds: gun.liveStats.magazine - 1);
        }
        // A gun without a reload clip ignores R and E.
        if (gun.reloadClip is null) return;
        if (Input.GetKeyDown(KeyCode.R)) { Act(ArmClips.Reload); hands!.Reload(empty: false); }
        if (Input.GetKeyDown(KeyCode.E)) { Act(ArmClips.ReloadEmpty); hands!.Reload(empty: true); }
    }

    private void Aim(bool aims)
    {
        // Without a gun or an active sight the aim state stays as it is.
        if (arms.gun is not { } gun || gun.GetCurrentActiveSight() is not { } sight) return;
        arms.aims = aims;
        // The conjugate of a unit quaternion is its inverse, so this takes the hinge rotation out
        // of the sight's. If the two are equal, the turn is the identity and the holder only
        // moves.
        Quaternion turn = Angles.ToRotation(sight.aimDownSightGunRot) * Quaternion.Conjugate(Angles.ToRotation(gun.fpsGunHingeRot));
        arms.holder.TweenLocalPosition(aims ? sight.aimDownSightGunPos : gun.fpsGunHingePos, 0.2f);
        arms.holder.TweenLocalRotation(aims ? turn : Quaternion.Identity, 0.2f);
    }

    private void Go(float speed, bool runs = false)
    {
        arms.animator.SetFloat(ArmClips.Speed, speed);
        arms.animator.SetBool(ArmClips.IsSprinting, runs);
    }
    /// <summary>
    /// Blends into the state over 0.04, on layer 1, where Draw is started with Play and no blend
    /// time.
    /// </summary>
    private void Act(string state) => arms.animator.CrossFadeInFixedTime(state, 0.04f, 1);
}
