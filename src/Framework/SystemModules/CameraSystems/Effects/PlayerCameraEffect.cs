using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules.CameraSystems.Effects;

/// <summary>A small motion of the player's view that comes by itself.</summary>
public abstract class PlayerCameraEffect
{
    [NotCloned] protected PlayerController controller = null!;
    [NotCloned] protected PlayerCamera cameraControl = null!;

    /// <summary>Once, when the camera wakes.</summary>
    public virtual void Initialization(PlayerController controller, PlayerCamera cameraControl) =>
        (this.controller, this.cameraControl) = (controller, cameraControl);

    /// <summary>Each time the camera is switched on: what goes on all the time begins again.</summary>
    internal void Begin(PlayerCamera camera) { if (Processing() is { } steps) camera.StartRoutine(steps); }
    protected virtual IEnumerator? Processing() => null;
}

/// <summary>An effect that moves a hinge of its own, which otherwise rests at zero.</summary>
public abstract class PlayerCameraHingeEffect : PlayerCameraEffect
{
    public Transform hinge = null!;
    public Transform GetHinge() => hinge;
    public void SetHinge(Transform value) => hinge = value;
}
