using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules.CameraSystems.Effects;

/// <summary>Widens the field of view while sprinting.</summary>
public class SprintFOVEffect : PlayerCameraEffect
{
    public FieldOfViewSettings sprintFOV = new(10, 0.5f, Curve.Linear(), additive: true);
    [NotCloned] private bool isSprintFOV;

    protected override IEnumerator Processing()
    {
        // Polled every frame, so that it also ends when the player stops abruptly.
        while (true)
        {
            bool sprints = controller.HasState(ControllerState.Sprinting);
            if (cameraControl.IsZooming()) isSprintFOV = false; // the end of aiming resets the view
            else if (sprints != isSprintFOV)
                cameraControl.ChangeFieldOfView((isSprintFOV = sprints) ? sprintFOV : cameraControl.defaultFOVSettings, force: true);
            yield return null;
        }
    }
}
