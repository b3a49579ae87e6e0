using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules.CameraSystems.Effects;

/// <summary>Widens the view of one who sprints.</summary>
public class SprintFOVEffect : PlayerCameraEffect
{
    public FieldOfViewSettings sprintFOV = new(10, 0.5f, Curve.Linear(), additive: true);
    [NotCloned] private bool isSprintFOV;

    protected override IEnumerator Processing()
    {
        // Asked in each frame, so that it also ends for one who stops dead.
        while (true)
        {
            bool sprints = controller.HasState(ControllerState.Sprinting);
            if (sprints != isSprintFOV && !cameraControl.IsZooming())
                cameraControl.ChangeFieldOfView((isSprintFOV = sprints) ? sprintFOV : cameraControl.defaultFOVSettings, force: true);
            yield return null;
        }
    }
}
