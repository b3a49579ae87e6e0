/*
 * Writes one configured value to an animator parameter when the chosen state callback arrives.
 * Every override passes its own Callback value to Set, which ignores those that differ from the
 * configured one and otherwise writes the value field that fits the parameter type.
 */
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.SystemModules.AnimatorStateBehaviours;

/// <summary>Sets an animator parameter in the chosen state callback.</summary>
public class UpdateParameter : StateBehaviour
{
    public enum Callback { StateMachineEnter, StateMachineExit, StateEnter, StateExit, StateIK, StateMove, StateUpdate }

    /// <summary>
    /// One instance reacts to one callback; setting a parameter on both enter and exit takes two
    /// instances.
    /// </summary>
    public Callback callback = Callback.StateEnter;
    /// <summary>
    /// Decides which value field is read: floatValue, intValue, or boolValue for both booleans and
    /// triggers. The others are ignored.
    /// </summary>
    public ParameterKind type;
    public AnimatorParameter parameter;
    public float floatValue;
    public int intValue;
    /// <summary>For a trigger: whether it is set or reset.</summary>
    public bool boolValue;

    public override void OnStateMachineEnter(Animator animator, int layer) => Set(animator, Callback.StateMachineEnter);
    public override void OnStateMachineExit(Animator animator, int layer) => Set(animator, Callback.StateMachineExit);
    public override void OnStateEnter(Animator animator, int layer) => Set(animator, Callback.StateEnter);
    public override void OnStateExit(Animator animator, int layer) => Set(animator, Callback.StateExit);
    public override void OnStateIK(Animator animator, int layer) => Set(animator, Callback.StateIK);
    public override void OnStateMove(Animator animator, int layer) => Set(animator, Callback.StateMove);
    public override void OnStateUpdate(Animator animator, int layer) => Set(animator, Callback.StateUpdate);

    private void Set(Animator animator, Callback now)
    {
        // With StateUpdate, StateIK or StateMove the write is repeated each time that callback
        // arrives, so a trigger is set again as well.
        if (now != callback) return;
        int hash = parameter.GetNameHash();
        switch (type)
        {
            case ParameterKind.Float: animator.SetFloat(hash, floatValue); break;
            case ParameterKind.Integer: animator.SetInteger(hash, intValue); break;
            case ParameterKind.Bool: animator.SetBool(hash, boolValue); break;
            case ParameterKind.Trigger: if (boolValue) animator.SetTrigger(hash); else animator.ResetTrigger(hash); break;
        }
    }
}
