using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules.CameraSystems.Effects;

/// <summary>A procedural effect on the player's camera.</summary>
public abstract class PlayerCameraEffect
{
    [NotCloned] protected PlayerController controller = null!;
    [NotCloned] protected PlayerCamera cameraControl = null!;

    /// <summary>Called once, in the camera's Awake.</summary>
    public virtual void Initialization(PlayerController controller, PlayerCamera cameraControl) =>
        (this.controller, this.cameraControl) = (controller, cameraControl);

    /// <summary>Restarts the effect's coroutine whenever the camera is enabled.</summary>
    internal void Begin(PlayerCamera camera) { if (Processing() is { } steps) camera.StartRoutine(steps); }
    protected virtual IEnumerator? Processing() => null;
}

/// <summary>An effect that moves its own hinge, whose rest pose is the identity.</summary>
public abstract class PlayerCameraHingeEffect : PlayerCameraEffect
{
    public Transform hinge = null!;
    public Transform GetHinge() => hinge;
    public void SetHinge(Transform value) => hinge = value;
}
