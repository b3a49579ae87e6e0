using System.Numerics;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Game;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules.CameraSystems;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Content.Proving;

/// <summary>Playable characters built on <see cref="FPController"/>, which has its own camera control: a climber and a rigidbody.</summary>
internal static class AlternativeControllers
{
    private const float EyeHeight = 1.66f;

    public static FPController Climber(Transform start, GunItem own, PlayerCamera model)
    {
        SceneObject body = ProvingPlayer.Begin("Climber", start);
        ProvingPlayer.AddCapsule(body);
        ProvingPlayer.AddClimbing(body);
        return Lead(body.AddComponent<FPCharacterController>(), start, own, model);
    }

    public static FPController Heavy(Transform start, GunItem own, PlayerCamera model)
    {
        SceneObject body = ProvingPlayer.Begin("Heavy", start);
        ProvingPlayer.AddWeight(body);
        return Lead(body.AddComponent<FPRigidbodyController>(), start, own, model);
    }

    private static FPController Lead(FPController walker, Transform start, GunItem own, PlayerCamera model)
    {
        Transform head = new SceneObject("Head", walker.transform).transform;
        head.localPosition = new(0, EyeHeight, 0);
        Transform shaken = new SceneObject("Shaken", head).AddComponent<CameraShaker>().transform;
        var eye = new SceneObject("Eye", shaken) { tag = TNC.Camera }.AddComponent<Camera>();
        OutdoorContent.Open(eye);
        (eye.minAspect, eye.nearClip, eye.vignette, eye.msaaQuality) = (16f / 9, 0.02f, 0.3f, Quality.High);
        walker.cameraControl = new AlternativeLook { camera = eye, hinge = head, model = model, zoomSettings = new(35, 0.2f),
            verticalRotationLimits = new(-86, 86) };
        (walker.walkSpeed, walker.runSpeed, walker.sprintSpeed, walker.crouchSpeed, walker.zoomSpeed, walker.crouchZoomSpeed, walker.jumpForce,
            walker.crouchDuration) = (2, 3.8f, 6.2f, 1.7f, 1.8f, 1.2f, 6, 0.3f);
        PlayerView view = PlayerView.Add(eye);
        ProvingPlayer.Equip(walker.sceneObject, view, start, own);
        PlayerBody.Add(walker, view);
        return walker;
    }
}

/// <summary>Copies the look settings from the main player's camera, which tracks the options.</summary>
internal sealed class AlternativeLook : FPCameraControl
{
    public PlayerCamera model = null!;

    private float appliedFieldOfView;
    public override void Initialize(Component controller)
    {
        base.Initialize(controller);
        defaultFOVSettings = model.defaultFOVSettings;
    }

    protected override void Update()
    {
        if (!IsZooming() && appliedFieldOfView != defaultFOVSettings.GetValue()) camera.fieldOfView = appliedFieldOfView = defaultFOVSettings.GetValue();
        if (Time.deltaTime <= 0) return;
        InvertRotation(model.IsHorizontalRotationInverted(), model.IsVerticalRotationInverted());
        rotationSmooth = ((FirstPersonCamera)model).rotationSmooth;
        sensitivity = PlayerLook.DegreesPerSecond(model.sensitivity, IsZooming());
        base.Update();
    }
}
