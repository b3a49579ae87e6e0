/*
 * Base class for the states of an agent's state machine, with an idle state that does nothing.
 * RegisterBehaviour comes first: it stores the owner that the other steps rely on and initializes
 * the transitions. After that the Internal_ methods drive the state from outside, passing enable,
 * update and disable on to the protected hooks that subclasses override. Internal_CheckTrasition
 * asks the transitions whether to leave and hands the switch to the owner.
 */
using VantorFPSRuntime.AIModules.Transitions;
using VantorFPSRuntime.Attributes;

namespace VantorFPSRuntime.AIModules.Behaviour;

public interface IBehaviourName { string GetName(); }
public interface IBehaviourOwner { AIController GetOwner(); }
public interface IBehaviourTransitions { void AddTransition(Transition transition); bool RemoveTransition(Transition transition); }

/// <summary>One state of an <see cref="AIController"/>, with its outgoing transitions.</summary>
public abstract class AIBehaviour : IBehaviourOwner, IBehaviourTransitions
{
    public SceneEvent onEnableEvent = new(), onDisableEvent = new();
    public List<Transition> transitions = [];
    /// <summary>
    /// Null until RegisterBehaviour runs, so a constructor or field initializer can't use it.
    /// </summary>
    [NotCloned] protected AIController owner = null!;

    public virtual AIController GetOwner() => owner;
    public virtual void AddTransition(Transition transition) => transitions.Add(transition);
    public virtual bool RemoveTransition(Transition transition) => transitions.Remove(transition);
    public void RemoveTransition(int index) => transitions.RemoveAt(index);
    public void ClearTransitions() => transitions.Clear();
    /// <summary>
    /// Hands out the live list, so a caller's changes to it change this behaviour.
    /// </summary>
    public List<Transition> GetTransitions() => transitions;
    public void SetTransitions(List<Transition> value) => transitions = value;
    public Transition GetTransition(int index) => transitions[index];
    public void SetTransition(int index, Transition transition) => transitions[index] = transition;
    public int GetTransitionCount() => transitions.Count;

    public void RegisterBehaviour(AIController owner)
    {
        // Set before OnInitialize, because overrides fetch components and create coroutines
        // through it. Transitions added after this call are not initialized here.
        this.owner = owner;
        foreach (Transition transition in transitions) transition.Internal_Initialization(owner);
        OnInitialize();
    }

    protected virtual void OnInitialize() { }
    protected virtual void OnEnable() { }
    protected abstract void Update();
    protected virtual void OnDisable() { }

    public void Internal_EnableBehaviour()
    {
        foreach (Transition transition in transitions) transition.Internal_Enable();
        onEnableEvent.Invoke();
        OnEnable();
    }
    public void Internal_UpdateBehaviour() => Update();
    public void Internal_DisableBehaviour()
    {
        foreach (Transition transition in transitions) transition.Internal_Disable();
        onDisableEvent.Invoke();
        OnDisable();
    }

    /// <summary>Takes every transition that is complete, so the last one wins.</summary>
    public void Internal_CheckTrasition()
    {
        // Count is read again on each pass, so a switch that changes the list doesn't throw as it
        // would in a foreach.
        for (int i = 0; i < transitions.Count; i++) if (transitions[i].IsComplete()) owner.SwitchBehaviour(transitions[i].targetBehaviour);
    }
}

/// <summary>Does nothing.</summary>
[AIBehaviourMenu("Idle", "Idle", Hide = true)]
public class AIIdleBehaviour : AIBehaviour
{
    public const string IDLE_BEHAVIOUR = "Idle";
    protected override void Update() { }
}
