using System.Numerics;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Game;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Content.Proving;

/// <summary>Players without weapons, whose controllers bring their own eyes: one climbs, one pushes with his weight.</summary>
internal static class Strollers
{
    private const float Height = 1.8f, Girth = 0.28f, EyeHeight = 1.66f;

    public static SceneObject Climber(Transform start)
    {
        SceneObject body = Begin("Climber", start);
        var capsule = body.AddComponent<CharacterController>();
        (capsule.radius, capsule.height, capsule.stepOffset, capsule.slopeLimit) = (Girth, Height, 0.35f, 48);
        var walker = body.AddComponent<FPCharacterController>();
        Lead(walker);
        PlayerBody.Add(walker, walker.cameraControl.camera);
        var climbs = body.AddComponent<LadderClimbSystem>();
        (climbs.cullingLayer, climbs.clampCameraVerticalRotation, climbs.ladderClimbLocomotion.speed) = (1, new(-60, 80), 1.9f);
        return body;
    }

    public static SceneObject Heavy(Transform start)
    {
        SceneObject body = Begin("Heavy", start);
        var capsule = body.AddComponent<CapsuleCollider>();
        (capsule.radius, capsule.height) = (Girth, Height);
        var mass = body.AddComponent<Rigidbody>();
        (mass.mass, mass.freezeRotation, mass.interpolate) = (85, true, true);
        Lead(body.AddComponent<FPRigidbodyController>());
        return body;
    }

    private static SceneObject Begin(string name, Transform start)
    {
        var body = new SceneObject(name) { layer = Layers.Find(LNC.Player), tag = TNC.Player };
        body.SetActive(false);
        body.transform.SetPositionAndRotation(start.position, start.rotation);
        return body;
    }

    private static void Lead(FPController walker)
    {
        Transform head = new SceneObject("Head", walker.transform).transform;
        head.localPosition = new(0, EyeHeight, 0);
        var eye = new SceneObject("Eye", head).AddComponent<Camera>();
        OutdoorContent.Open(eye);
        (eye.fieldOfView, eye.leastAspect, eye.nearClip, eye.vignette, eye.fineEdges) = (60, 16f / 9, 0.05f, 0.3f, true);
        walker.cameraControl = new StrollerEye { camera = eye, hinge = head, defaultFOVSettings = new(60, 0.2f), zoomSettings = new(35, 0.2f), rotationSmooth = new(55), verticalRotationLimits = new(-86, 86) };
        (walker.walkSpeed, walker.runSpeed, walker.sprintSpeed, walker.crouchSpeed, walker.jumpForce, walker.crouchDuration) = (2, 3.8f, 6.2f, 1.7f, 6, 0.3f);
        var look = walker.sceneObject.AddComponent<InteractiveObjectViewer>();
        (look.viewPoint, look.triggerInteraction, look.range) = (eye.transform, TriggerQuery.Collide, 2);
    }
}

/// <summary>The mouse turns this view as far as the other ones.</summary>
internal sealed class StrollerEye : FPCameraControl
{
    protected override void Update()
    {
        if (Time.deltaTime <= 0) return;
        InvertRotation(false, SettingsManager.Exists && SettingsManager.instance.invertsLook);
        sensitivity = new Vector2((ShootingRangeManager.Exists ? ShootingRangeManager.instance.fpsController.swipeDetector.swipeForce : 5) / 60 / Time.deltaTime);
        base.Update();
    }
}
