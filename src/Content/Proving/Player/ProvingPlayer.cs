/*
 * Assembles a playable character entirely in code. Build and BuildRigidbody each create an
 * inactive root and give it a collision body, then hand their controller to Configure, which sets
 * the speeds, builds the camera rig, adds the view and calls Equip for health, weapons, sounds and
 * interaction. The order counts: the rigidbody's StepClimber must exist before the camera, the
 * camera before the view, and the view before the inventory that hangs on it. PlayerClimbing and
 * PlayerWeapons adapt the ladder and weapon systems for the bodies built here.
 */
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Game;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.CameraSystems.Effects;
using VantorFPSRuntime.SystemModules.ControllerModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.SystemModules.InventoryModules.GroupInventory;
using VantorFPSRuntime.WeaponModules;
using ControllerState = VantorFPSRuntime.SystemModules.ControllerSystems.ControllerState;

namespace Tolerance.Content.Proving;

/// <summary>Builds the proving ground's player: controller, camera, inventory, audio and health.</summary>
internal static class ProvingPlayer
{
    /// <summary>
    /// In metres from the feet, which are the root's origin. Both kinds of body share these sizes,
    /// and StepClimber reads them back from the capsule when it checks for headroom.
    /// </summary>
    private const float Height = 1.8f, EyeHeight = 1.66f, Radius = 0.28f;

    /// <summary>The default player: a character controller that can climb ladders.</summary>
    public static PlayerCharacterController Build(Transform start, GunItem? startWeapon)
    {
        SceneObject body = CreateRoot("Player", start);
        AddCapsule(body);
        AddClimbing(body);
        PlayerCharacterController controller = Configure(body.AddComponent<PlayerCharacterController>(), start, startWeapon);
        // Switched on only when everything is in place. BuildRigidbody leaves this step to its
        // caller.
        body.SetActive(true);
        return controller;
    }

    /// <summary>A rigidbody player that pushes and is pushed by physics objects.</summary>
    public static PlayerRigidbodyController BuildRigidbody(Transform start, GunItem? startWeapon)
    {
        SceneObject body = CreateRoot("Yard Player", start);
        AddRigidbody(body);
        return Configure(body.AddComponent<PlayerRigidbodyController>(), start, startWeapon);
    }

    /// <summary>Lets go of a crate or a ladder while the body is still active: only then is the weapon drawn again.</summary>
    public static void FreeHands(SceneObject body)
    {
        // Either component may be missing: the rigidbody player, for one, is built without
        // PlayerClimbing. StopClimb is called only during a climb.
        body.GetComponent<GrabbingSystem>()?.Drop();
        if (body.GetComponent<PlayerClimbing>() is { } climbs && climbs.IsClimbing()) climbs.StopClimb();
    }

    /// <summary>The player's root, inactive until this character is chosen.</summary>
    public static SceneObject CreateRoot(string name, Transform start)
    {
        var body = new SceneObject(name) { layer = Layers.Find(LNC.Player), tag = TNC.Player };
        body.SetActive(false);
        body.transform.SetPositionAndRotation(start.position, start.rotation);
        return body;
    }
    public static void AddCapsule(SceneObject body)
    {
        var capsule = body.AddComponent<CharacterController>();
        (capsule.radius, capsule.height, capsule.stepOffset, capsule.slopeLimit) = (Radius, Height, 0.35f, 48);
    }
    public static void AddRigidbody(SceneObject body)
    {
        // The centre at half the height, 0.9, makes the capsule span 0 to 1.8 above the root, so
        // the root's position is where the feet are. StepClimber relies on that.
        var capsule = body.AddComponent<CapsuleCollider>();
        (capsule.radius, capsule.height, capsule.center) = (Radius, Height, new(0, Height / 2, 0));
        // With its rotation frozen, the capsule can't be tipped over by what it runs into.
        // Interpolation smooths its movement between physics steps.
        var mass = body.AddComponent<Rigidbody>();
        (mass.mass, mass.freezeRotation, mass.interpolate) = (85, true, true);
        // Comes before the controller and the camera. Its Awake looks up the motor, which is added
        // later, so the root must still be inactive here. BuildCamera then finds its view pivot
        // through ViewOf; without it the eye would hang on the root and hop at each step.
        StepClimber.Add(body);
    }
    public static void AddClimbing(SceneObject body)
    {
        // The culling mask below needs the PhysicsShell bit besides layer 0, because ProvingScene
        // puts a ladder's rungs on that layer.
        var climbs = body.AddComponent<PlayerClimbing>();
        climbs.hideOnLadder = climbs.getBackOnStop = climbs.clampHorizontalRotation = true;
        climbs.clampCameraHorizontalRotation = new(-110, 110); // enough to look over either shoulder
        (climbs.cullingLayer, climbs.clampCameraVerticalRotation, climbs.ladderClimbLocomotion.speed,
            climbs.ladderClimbLocomotion.offset) = (1 | 1 << GameLayers.PhysicsShell, new(-60, 80), 1.9f, 0.42f);
    }

    /// <summary>
    /// Generic so that each caller gets its own controller type back. Colliders and, for a
    /// rigidbody, the StepClimber must already be on the body.
    /// </summary>
    private static T Configure<T>(T controller, Transform start, GunItem? startWeapon) where T : PlayerController
    {
        SceneObject body = controller.sceneObject;
        (controller.walkSpeed, controller.runSpeed, controller.sprintSpeed, controller.crouchSpeed,
            controller.zoomSpeed, controller.crouchZoomSpeed) = (2, 3.8f, 6.2f, 1.7f, 1.8f, 1.2f);
        (controller.jumpForce, controller.crouchHoldInteraction, controller.crouchDuration) = (6, true, 0.3f);
        (controller.wallCheckRange, controller.groundCheckRange, controller.groundCheckRadius) = (0.05f, 0.75f, 0.22f);
        PlayerLook eye = BuildCamera(body, controller);
        controller.playerCamera = eye;
        PlayerView view = PlayerView.Add(eye.camera);
        // Must precede the lines below: they read the weapon container, which AddInventory
        // creates.
        Equip(body, view, start, startWeapon);
        // Camera shake moves the view more than the weapon.
        var hands = body.AddComponent<WeaponRenderProcessing>();
        (hands.mainCamera, hands.weaponHinge) = (view.Eye, body.GetComponent<WeaponInventorySystem>()!.container);
        PlayerBody.Add(controller, view);
        return controller;
    }

    /// <summary>Adds what every controller type shares: audio, health, inventory, footsteps and interaction.</summary>
    public static void Equip(SceneObject body, PlayerView view, Transform start, GunItem? startWeapon)
    {
        PlayerSettings.Bind(body.AddComponent<AudioSource>());
        AddHealth(body, start);
        AddInventory(body, view, startWeapon);
        AddFootsteps(body);
        // The ray begins at Reach, level with the eye, so pulling the camera back into third
        // person doesn't use up its 2.3 metres.
        var look = body.AddComponent<InteractiveObjectViewer>();
        (look.viewPoint, look.triggerInteraction, look.range) = (view.Reach, TriggerQuery.Collide, 2.3f);
    }

    // Each camera effect has its own nested pivot.
    private static PlayerLook BuildCamera(SceneObject body, PlayerController controller)
    {
        // Head, Bob, Landing and Sway are nested in this order, so the movements add up instead of
        // overwriting each other. ViewOf gives the smoothed pivot of a rigidbody player, or the
        // root where there is no StepClimber.
        Transform head = Hinge("Head", StepClimber.ViewOf(body)), bob = Hinge("Bob", head), land = Hinge("Landing", bob), sway = Hinge("Sway", land);
        head.localPosition = new(0, EyeHeight, 0);
        // As the camera's parent, this pivot is what PlayerView calls Eye. The hands hang on it
        // too, so they stay when the camera moves away.
        Transform shaken = new SceneObject("Shaken", sway).AddComponent<CameraShaker>().transform;
        var camera = new SceneObject("Eye", shaken) { tag = TNC.Camera }.AddComponent<Camera>();
        OutdoorContent.SetUpCamera(camera);
        (camera.fieldOfView, camera.minAspect, camera.nearClip, camera.vignette, camera.msaaQuality) =
            (GameplayPage.DefaultFieldOfView, 16f / 9, 0.02f, 0.3f, Quality.High);

        var eye = body.AddComponent<PlayerLook>();
        (eye.hinge, eye.target, eye.controller, eye.camera, eye.verticalRotationLimits) = (head, body.transform, controller, camera, new(-86, 86));
        PlayerSettings.Bind(eye);
        eye.defaultFOVSettings = new FieldOfViewSettings(GameplayPage.DefaultFieldOfView, 0.2f, Curve.Linear());
        // The vertical frequency is twice the sideways one: the view rises and falls twice for
        // each swing from side to side.
        var steps = new HeadBobSettings { positionBobEnabled = true, xPositionAmplitude = 0.010f,
            yPositionAmplitude = 0.014f, xPositionFrequency = 1, yPositionFrequency = 2 };
        // Size scales the amplitudes and pace the frequencies. Sprinting, for example, doubles the
        // sideways 0.010 to 0.020. Crouched walking is a combination of flags and needs its own
        // entry.
        foreach ((ControllerState state, float size, float pace) in new[]
            {
                (ControllerState.Walking, 0.8f, 1.9f), (ControllerState.Running, 1.2f, 2.6f), (ControllerState.Sprinting, 2f, 3.2f),
                (ControllerState.Walking | ControllerState.Crouched, 0.9f, 1.6f)
            })
            steps.multipliers.Add(state, new(size, pace));
        eye.cameraEffects = [new CameraHeadBobEffect { hinge = bob, settings = steps },
            new CameraLandingEffect { hinge = land, amountLimit = new(0.02f, 0.28f), amountPersent = 0.02f },
            new CameraSideSwayEffect { hinge = sway, maxAngle = 1.1f }, new SprintFOVEffect { sprintFOV = new(5, 0.4f, Curve.Linear(), additive: true) }];
        return eye;

        static Transform Hinge(string name, Transform parent) => new SceneObject(name, parent).transform;
    }

    private static void AddHealth(SceneObject body, Transform start)
    {
        var health = body.AddComponent<FPHealth>();
        health.healthEffect = [new RegenerationEffect { increasePoints = 2, rateTime = 0.25f, delayTime = 5 }];
        // Position and rotation are read once, here. Moving the start object later doesn't move
        // the respawn.
        health.characterRespawnEvent = new RespawnEngineEvent { delay = 3, position = start.position, rotation = start.eulerAngles };
        // Each entry is a damage and its range of impact speeds. The ranges adjoin without gaps:
        // 14 costs 15 points, 16 costs 40, and 18 or more costs 100. Below 12.5 nothing is lost.
        health.velocityDamages = [new(15, new(12.5f, 15)), new(40, new(15, 18)), new(100, new(18, 200))];
        health.voice = new SceneObject("Voice", body.transform).AddComponent<AudioSource>();
        health.damageSounds = new(Sound("bodyHit"), Sound("bodyLands"), Sound("bodyHit"));
        // The two ranges meet at 30: a hit of 15 gets the 1.2 degree kick, one of 40 gets the 4
        // degree kick.
        health.damageShakes = [new() { damageRange = new(1, 30), shakeDirection = new(default, new(-1, 0.4f, 0.6f)), shakeSettings = Kick(1.2f) },
            new() { damageRange = new(30, 1000), shakeDirection = new(default, new(-1, 0.4f, 1)), shakeSettings = Kick(4) }];

        static AudioClip Sound(string name) => Assets.Load<AudioClip>("Sounds/" + name);
        // The strength is the same on all three axes. Only shakeDirection tells them apart.
        static KickShake.Settings Kick(float degrees)
        {
            var kick = new KickShake.Settings();
            kick.SetStrength(new(default, new(degrees)));
            return kick;
        }
    }

    private static void AddInventory(SceneObject body, PlayerView view, GunItem? startWeapon)
    {
        var weapons = body.AddComponent<PlayerWeapons>();
        (weapons.container, weapons.scrollItems) = (new SceneObject("Hands", view.Eye).transform, true);
        foreach ((string kind, string[] slots) in new[]
            {
                (GunItem.Primary, (string[])["1", "2"]), (GunItem.Sidearm, ["3"]), (GunItem.Melee, ["4"]), (GunItem.Grenades, ["5"])
            })
        {
            var group = new InventoryGroup();
            // A slot starts empty, and its key is also the path of the input action that selects
            // it. Renaming the actions means renaming these.
            foreach (string slot in slots) group.AddSlot("Player/Slot " + slot, null);
            weapons.groups.Add(kind, group);
        }
        // Needs the groups filled above, as it looks one up by the weapon's type. AddItem returns
        // the key of the slot used, which becomes the one drawn at the start. Without a start
        // weapon the slots stay empty.
        if (startWeapon is not null) weapons.startInputKey = weapons.groups[startWeapon.itemType].AddItem(startWeapon)!;

        // Rays start at Reach, but what is held hangs on the eye, so it doesn't follow a
        // third-person camera. The range is tied to the crate joint in ProvingScene, which breaks
        // 4.5 from the feet: eye height 1.66 plus 2.2 already makes 3.86.
        var grabs = body.AddComponent<GrabbingSystem>();
        (grabs.playerCamera, grabs.attachBody, grabs.grabRange, grabs.throwForce) = (view.Reach, view.Eye, 2.2f, 70);
        (grabs.cullingLayer, grabs.throwSound) = (1, AudioManager.instance.GetGunFireAudio(GunID.TOMAHAWK));
    }

    /// <summary>
    /// The speed ranges must fit the speeds set in Configure: crouching at 1.7 and walking at 2
    /// fall into the first, running at 3.8 into the second, and sprinting at 6.2 just into the
    /// third. Below 0.3 there are no steps.
    /// </summary>
    private static void AddFootsteps(SceneObject body)
    {
        var steps = body.AddComponent<FootstepSoundSystem>();
        (steps.processingType, steps.mapping, steps.range, steps.heightOffset) =
            (FootstepSoundSystem.ProcessingType.Interval, Assets.Load<FootstepSoundMapping>(FootstepSurfaces.Address), 0.25f, 0.3f);
        // Step intervals from crouching speed up to sprinting.
        steps.intervals = [new(0.62f, new(0.3f, 3.2f)), new(0.52f, new(3.2f, 6)), new(0.38f, new(6, 20)), new(0.29f, new(20, 200))];
    }
}

/// <summary>On a ladder the mouse keeps the player's sensitivity.</summary>
internal sealed class PlayerClimbing : LadderClimbSystem
{
    protected override void SaveCameraSettings()
    {
        base.SaveCameraSettings();
        // Set after the base call, so that this value is the one that remains. It is read anew at
        // each call and needs an IClimber on the same object.
        cameraSensitivity = GetComponent<IClimber>()!.LookSettings.Sensitivity;
    }
}

/// <summary>Each notch of the wheel draws another weapon, past the empty slots. The grenade key says when there is none to throw.</summary>
internal sealed class PlayerWeapons : WeaponInventorySystem
{
    private readonly InputAction grenadeKey = InputReceiver.Asset.FindAction("Player/Quick Grenade")!;

    protected override void Update()
    {
        base.Update();
        // WasPressedThisFrame limits the message to once per press, however long the key is held.
        if (grenadeKey.WasPressedThisFrame() && FindItem<GrenadeItem>() is null) UIManager.instance.ToggleSimplePopupUI("No grenades");
    }

    protected override void OnScrollItem()
    {
        // Both are noted before the loop because the base call changes the selection, and an empty
        // slot on the way would lose what was held.
        EquippableItem? held = ChosenItem;
        string? from = lastUsedInputKey;
        // One pass per input at most, so the loop ends even if every other slot is empty.
        for (int slots = Inputs.Count(); slots > 0; slots--)
        {
            base.OnScrollItem();
            // Stops at a slot with a different item, back at the first slot, or when no slot is
            // selected. With weapons in slots 1 and 3 only, scrolling up from 1 passes 2 and stops
            // at 3. With one weapon it goes all the way round to where it began.
            if (lastUsedInputKey is not { } key || key == from || TryGetItem(key, out InventoryItem? item) && item is not null && item != held) return;
        }
    }
}
