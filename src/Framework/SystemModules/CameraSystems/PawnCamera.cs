/*
 * Turns the look actions into a turning speed once per Update, which subclasses apply later, in
 * LateUpdate.
 */
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules.CameraSystems;

/// <summary>A camera driven by the player's look input.</summary>
public abstract class PawnCamera : EntityCamera, IControlInput
{
    /// <summary>Degrees per second per unit of input, horizontal and vertical.</summary>
    public Vector2 sensitivity = new(175, 175);
    /// <summary>
    /// Holds 1 or -1 per axis, so that it can simply be multiplied in.
    /// </summary>
    private Vector2 invertRotation = Vector2.One;
    [NotCloned] protected Vector2 inputVector;

    public virtual Vector2 GetControlInput() => inputVector;
    public void InvertRotation(bool x, bool y) => invertRotation = new(x ? -1 : 1, y ? -1 : 1);
    public bool IsHorizontalRotationInverted() => invertRotation.X < 0;
    public bool IsVerticalRotationInverted() => invertRotation.Y < 0;

    protected override void Update() => ReadInput();
    /// <summary>
    /// The result is a speed, not yet scaled by frame time: an input of 0.5 at 175 gives 87.5
    /// degrees per second, or -87.5 when inverted. Whoever applies it multiplies by Time.deltaTime.
    /// </summary>
    protected virtual void ReadInput() =>
        inputVector = CalculateSensitivity() * new Vector2(InputReceiver.CameraHorizontalAction.ReadValue(), InputReceiver.CameraVerticalAction.ReadValue())
            * invertRotation;
    protected virtual Vector2 CalculateSensitivity() => sensitivity;

    public Vector2 GetSensitivity() => sensitivity;
    public void SetSensitivity(Vector2 value) => sensitivity = value;
}
