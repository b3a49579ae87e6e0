/*
 * Assembles the shooting range's object tree in code, without a stored prefab. Register hands
 * Build to the asset registry, and Build makes the manager, then the player's body, then the three
 * screens, because the range screen takes the finished shooter. ShooterArms sits on the shooter
 * and works later: once the game has started it has the arm meshes built in a job and attaches the
 * hands, so the range can be used before they exist.
 */
using Tolerance.Content.Characters;
using Tolerance.Content.Characters.Arms;
using Tolerance.Content.Ranges;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Content.Screens.Range;

/// <summary>Builds the range manager with the player's colliders, camera and HUD.</summary>
internal static class ShooterRig
{
    /// <summary>
    /// EyeHeight places both the camera hinge and the head zone, and HipFov sets both the camera
    /// and the default FOV settings, so each pair changes together.
    /// </summary>
    private const float EyeHeight = 1.62f, HipFov = 60;

    public static void Register() => Assets.RegisterTemplate(nameof(ShootingRangeManager), Build);

    private static SceneObject Build()
    {
        var range = new SceneObject(nameof(ShootingRangeManager)).AddComponent<ShootingRangeManager>();
        range.fpsControllerHolder = new SceneObject("Player", range.transform).transform;
        FPSController shooter = range.fpsController = BuildBody(range.fpsControllerHolder);
        RangeScreen.Build(shooter, range);
        EventScreen.Build(range);
        DuelScreen.Build(range, 2);
        // The yes button reads Stay and the no button reads Leave, so code that handles the answer
        // must take no as leaving.
        range.quitShootingRangePopup = new PopupData
        {
            popUpHeader = "Leave the range?", popupYesButtonString = "Stay", popupNoButtonString = "Leave",
            noSprite = PopupPlate.Main, noButtonTextColor = Style.OnBone,
        };
        // Records with an empty name get no entry. The scene picks the icon, with "range" for
        // every scene not listed, and the two entries added by hand come last.
        range.shootingRanges = [.. RangeRecords.All.Where(static record => record.Name.Length > 0)
            .Select(static record => Entry(record.Scene, record.Name, record.Mode, record.Scene switch
            {
                SceneId.Trials => "achieve", SceneId.Destruction => "exploded", _ => "range",
            })),
            Entry(SceneId.ProvingGround, "Proving ground", ShootingRangeData.MODE.FREE, "aim"),
            Entry(SceneId.Simulator, "Simulator", ShootingRangeData.MODE.FREE, "simulate")];
        return range.sceneObject;
    }

    private static ShootingRangeData Entry(SceneId scene, string name, ShootingRangeData.MODE mode, string icon) =>
        new() { id = scene, displayName = name, mode = mode, iconSprite = Icons.Sprite(icon) };

    private static FPSController BuildBody(Transform player)
    {
        var shooter = new SceneObject(nameof(FPSController), player).AddComponent<FPSController>();
        shooter.fpsMainCamHinge = new SceneObject("Head", shooter.transform).transform;
        shooter.fpsMainCamHinge.localPosition = new(0, EyeHeight, 0);
        // One shaker serves as both camera and recoil shaker, so both act on the same transform
        // above the eye.
        shooter.camShaker = shooter.recoilShaker = new SceneObject("Shaken", shooter.fpsMainCamHinge).AddComponent<CameraShaker>();
        Camera eye = shooter.fpsMainCam = new SceneObject("Eye", shooter.camShaker.transform).AddComponent<Camera>();
        (eye.fieldOfView, eye.minAspect, eye.nearClip, eye.vignette, eye.msaaQuality, eye.enabled) = (HipFov, 16f / 9, 0.02f, 0.3f, Quality.High, false);
        shooter.defaultFOVSettings = new FieldOfViewSettings(HipFov, 0.25f, Curve.Linear());
        shooter.fpsGunHolder = new SceneObject("Gun Holder", eye.transform).transform;
        // The capsule's centre is at half its height, so it reaches from 0 to 1.56. The head
        // sphere is centred at 1.62 + 0.04 = 1.66 with radius 0.11, so it starts at 1.55 and the
        // two leave no gap.
        var body = new SceneObject("Body", shooter.transform).AddComponent<CapsuleCollider>();
        (body.center, body.height, body.radius, body.enabled) = (new(0, 0.78f, 0), 1.56f, 0.3f, false);
        var head = new SceneObject("Head Zone", shooter.transform).AddComponent<SphereCollider>();
        (head.center, head.radius, head.enabled) = (new(0, EyeHeight + 0.04f, 0), 0.11f, false);
        body.sceneObject.layer = head.sceneObject.layer = Layers.Find(LNC.Player);
        (shooter.fpsCollider, shooter.headCollider) = (body, head);
        // The shooter is assigned only after AddComponent returns, so an Awake that runs during
        // the call can't use it yet.
        shooter.sceneObject.AddComponent<ShooterInput>().shooter = shooter;
        shooter.sceneObject.AddComponent<ShooterArms>().shooter = shooter;
        return shooter;
    }
}

/// <summary>Builds the first-person arms on a worker thread. Until they are ready, the gun is shown without them.</summary>
internal sealed class ShooterArms : Component
{
    public FPSController shooter = null!;

    protected override void Start() { if (Graphics.isActive) BuildArms().Forget("Building the first-person arms"); }

    private async Task BuildArms()
    {
        // An uncached build uses all cores for seconds, so let startup finish first.
        await Wait.Until(static () => GameManager.instance.hasStarted);
        Outfit outfit = Outfit.OfPlayer;
        // The mesh is requested in a job first, so the heavy work is done before Make is called
        // for the same outfit.
        await Jobs.Run(() => FirstPersonArms.MeshOf(outfit), lowPriority: true);
        // The component may have been destroyed during the waits above, and the shooter and its
        // camera with it.
        if (this.IsAlive()) shooter.AttachHands(FirstPersonArms.Make(outfit, shooter.fpsMainCam.transform));
        // The proving ground also shows the body, and the first visit would wait for it.
        await Jobs.Run(() => { Person.MeshOf(outfit); Person.TrunkOf(outfit); }, lowPriority: true);
    }
}
