/*
 * Builds two player bodies with cameras of their own and steers their view by the game's mouse
 * settings. Climber and Heavy differ in the physical parts they add and in the controller type;
 * both then pass through Lead, which hangs a head and camera on the body, sets the speeds and
 * equips the gun. StrollerEye, given to the controller there, recomputes the sensitivity in its
 * Update before the base class turns the view.
 */
using System.Numerics;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Engine;
using Tolerance.Game;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Content.Proving;

/// <summary>Players whose controllers bring their own eyes: one climbs, one pushes with his weight.</summary>
internal static class Strollers
{
    private const float EyeHeight = 1.66f;

    public static FPController Climber(Transform start, GunItem own)
    {
        SceneObject body = Walker.Begin("Climber", start);
        Walker.AddCapsule(body);
        Walker.AddClimbing(body);
        return Lead(body.AddComponent<FPCharacterController>(), start, own);
    }

    public static FPController Heavy(Transform start, GunItem own)
    {
        SceneObject body = Walker.Begin("Heavy", start);
        Walker.AddWeight(body);
        return Lead(body.AddComponent<FPRigidbodyController>(), start, own);
    }

    private static FPController Lead(FPController walker, Transform start, GunItem own)
    {
        // The head carries the height and is the hinge of the view, while the camera sits at its
        // origin, so turning the head doesn't shift the eye.
        Transform head = new SceneObject("Head", walker.transform).transform;
        head.localPosition = new(0, EyeHeight, 0);
        var eye = new SceneObject("Eye", head).AddComponent<Camera>();
        OutdoorContent.Open(eye);
        (eye.fieldOfView, eye.leastAspect, eye.nearClip, eye.vignette, eye.fineEdges) = (60, 16f / 9, 0.02f, 0.3f, Quality.High);
        walker.cameraControl = new StrollerEye { camera = eye, hinge = head, defaultFOVSettings = new(60, 0.2f), zoomSettings = new(35, 0.2f),
            rotationSmooth = new(55), verticalRotationLimits = new(-86, 86) };
        (walker.walkSpeed, walker.runSpeed, walker.sprintSpeed, walker.crouchSpeed, walker.zoomSpeed, walker.crouchZoomSpeed, walker.jumpForce, walker.crouchDuration) = (2, 3.8f, 6.2f, 1.7f, 1.8f, 1.2f, 6, 0.3f);
        Walker.Equip(walker.sceneObject, eye, start, own);
        PlayerBody.Add(walker, eye);
        return walker;
    }
}

/// <summary>The mouse turns this view as far as the other ones.</summary>
internal sealed class StrollerEye : FPCameraControl
{
    protected override void Update()
    {
        // Without elapsed time the division below has no usable result, so the view rests for that
        // frame.
        if (Time.deltaTime <= 0) return;
        InvertRotation(false, SettingsManager.Exists && SettingsManager.instance.invertsLook);
        // Shorter frames get a larger factor: a force of 5 gives 5 at 1/60 s and 10 at 1/120 s.
        sensitivity = new Vector2((ShootingRangeManager.Exists ? ShootingRangeManager.instance.fpsController.swipeDetector.swipeForce : 5) / 60 / Time.deltaTime);
        base.Update();
    }
}
