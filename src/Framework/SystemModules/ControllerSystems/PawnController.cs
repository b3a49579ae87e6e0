/*
 * Reads the two movement axes into inputVector on each Update, for derived classes to turn into
 * movement.
 */
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules.ControllerSystems;

/// <summary>Adds the player's movement input.</summary>
public abstract class PawnController : Controller, IControlInput
{
    /// <summary>Right and forward, each from -1 to 1.</summary>
    [NotCloned] protected internal Vector2 inputVector;

    public virtual Vector2 GetControlInput() => inputVector;
    /// <summary>
    /// Treats input shorter than 1e-5 as none, so that callers can normalize the rest without
    /// dividing by zero.
    /// </summary>
    protected bool HasInput => inputVector.LengthSquared() >= 1e-10f;

    protected override void Update() => ReadInput();
    protected virtual void ReadInput() =>
        inputVector = new(InputReceiver.MovementHorizontalAction.ReadValue(), InputReceiver.MovementVerticalAction.ReadValue());
}
