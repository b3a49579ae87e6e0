/*
 * Builds two playable characters that differ only in their physical parts and controller
 * component. Climber and Heavy each create a root, add those parts and hand the controller to
 * Configure, which builds the camera chain, sets the speeds and equips the start weapon. The
 * bodies come last, because PlayerBody looks up the inventory, ladder and grabbing components that
 * are on the player at that moment. From then on AlternativeLook runs each frame and takes its
 * settings from the PlayerCamera passed in as the model, so that camera has to stay available.
 */
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules.CameraSystems;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Content.Proving;

/// <summary>Playable characters built on <see cref="FPController"/>, which has its own camera control: a climber and a rigidbody.</summary>
internal static class AlternativeControllers
{
    private const float EyeHeight = 1.66f;

    public static FPController Climber(Transform start, GunItem startWeapon, PlayerCamera model)
    {
        SceneObject body = ProvingPlayer.CreateRoot("Climber", start);
        ProvingPlayer.AddCapsule(body);
        ProvingPlayer.AddClimbing(body);
        return Configure(body.AddComponent<FPCharacterController>(), start, startWeapon, model);
    }

    public static FPController Heavy(Transform start, GunItem startWeapon, PlayerCamera model)
    {
        SceneObject body = ProvingPlayer.CreateRoot("Hill Player", start);
        ProvingPlayer.AddRigidbody(body);
        return Configure(body.AddComponent<FPRigidbodyController>(), start, startWeapon, model);
    }

    private static FPController Configure(FPController controller, Transform start, GunItem startWeapon, PlayerCamera model)
    {
        Transform head = new SceneObject("Head", StepClimber.ViewOf(controller.sceneObject)).transform;
        head.localPosition = new(0, EyeHeight, 0);
        // The look control turns the head, while the shaker sits on a child between head and eye,
        // so shaking adds to the view direction instead of competing with it.
        Transform shaken = new SceneObject("Shaken", head).AddComponent<CameraShaker>().transform;
        var eye = new SceneObject("Eye", shaken) { tag = TNC.Camera }.AddComponent<Camera>();
        OutdoorContent.SetUpCamera(eye);
        (eye.minAspect, eye.nearClip, eye.vignette, eye.msaaQuality) = (16f / 9, 0.02f, 0.3f, Quality.High);
        controller.cameraControl = new AlternativeLook { camera = eye, hinge = head, model = model, verticalRotationLimits = new(-86, 86) };
        (controller.walkSpeed, controller.runSpeed, controller.sprintSpeed, controller.crouchSpeed, controller.zoomSpeed, controller.crouchZoomSpeed,
            controller.jumpForce,
            controller.crouchDuration) = (2, 3.8f, 6.2f, 1.7f, 1.8f, 1.2f, 6, 0.3f);
        (controller.airControl, controller.airControlPersent) = (true, 3); // to jump onto what one stands against
        PlayerView view = PlayerView.Add(eye);
        ProvingPlayer.Equip(controller.sceneObject, view, start, startWeapon);
        PlayerBody.Add(controller, view);
        return controller;
    }
}

/// <summary>Copies the look settings from the main player's camera, which tracks the options.</summary>
internal sealed class AlternativeLook : FPCameraControl, IScopedLook
{
    public PlayerCamera model = null!;
    public float ScopeMultiplier { get; set; } = 1;

    /// <summary>
    /// The last value written to the camera. It starts at 0, so the first unzoomed Update applies
    /// the setting.
    /// </summary>
    private float appliedFieldOfView;
    public override void Initialize(Component controller)
    {
        base.Initialize(controller);
        defaultFOVSettings = model.defaultFOVSettings;
    }

    protected override void Update()
    {
        // Written only when the setting changes, and not during a zoom, which has its own field of
        // view. It stands before the time check so that a change made while time is stopped shows
        // at once.
        if (!IsZooming() && appliedFieldOfView != defaultFOVSettings.GetValue()) camera.fieldOfView = appliedFieldOfView = defaultFOVSettings.GetValue();
        if (Time.deltaTime <= 0) return;
        InvertRotation(model.IsHorizontalRotationInverted(), model.IsVerticalRotationInverted());
        // The cast requires the model to be a FirstPersonCamera, although the field accepts any
        // PlayerCamera.
        rotationSmooth = ((FirstPersonCamera)model).rotationSmooth;
        // At the hip the factor is 1. Aiming through a scope with a ScopeMultiplier of 0.5 gives
        // 0.6 * 0.5 = 0.3 of the hip speed.
        sensitivity = PlayerLook.DegreesPerSecond(model.sensitivity, IsZooming() ? PlayerLook.AimMultiplier * ScopeMultiplier : 1);
        base.Update();
    }
}
