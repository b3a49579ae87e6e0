/*
 * Links a behaviour to the one named by targetBehaviour and decides from a list of conditions when
 * to switch. IsComplete only reads the conditions; their owner and their enabled state reach them
 * through the Internal_ methods, which pass each call on to the whole list. Initialisation has to
 * come before the first test for conditions that look up components there.
 */
using VantorFPSRuntime.AIModules.Conditions;

namespace VantorFPSRuntime.AIModules.Transitions;

public interface ITransition { bool IsComplete(); }
public interface ITransitionConditions { void AddCondition(Condition condition); bool RemoveCondition(Condition condition); }

/// <summary>A transition to another behaviour, taken when all its conditions hold. Muted conditions are skipped; a muted transition is never taken.</summary>
public class Transition : ITransition, ITransitionConditions
{
    public string targetBehaviour = "";
    public List<Condition> conditions = [];
    public bool mute;

    public Transition() { }
    /// <summary>
    /// The spread copies the array into a new list, so later edits of the caller's array don't show
    /// here.
    /// </summary>
    public Transition(string targetBehaviour, params Condition[] conditions) => (this.targetBehaviour, this.conditions) = (targetBehaviour, [.. conditions]);

    /// <summary>
    /// An empty list, or one with only muted conditions, counts as complete, so such a transition
    /// is taken at once unless it is muted itself.
    /// </summary>
    public virtual bool IsComplete()
    {
        if (mute) return false;
        // Stops at the first unmuted condition that fails, so those after it aren't evaluated in
        // this call.
        foreach (Condition condition in conditions) if (!condition.IsMuted() && !condition.IsExecuted()) return false;
        return true;
    }

    /// <summary>
    /// Only extends the list. The condition takes part in those Internal_ calls that come after it
    /// was added.
    /// </summary>
    public virtual void AddCondition(Condition condition) => conditions.Add(condition);
    public virtual bool RemoveCondition(Condition condition) => conditions.Remove(condition);
    public void RemoveCondition(int index) => conditions.RemoveAt(index);
    public void ClearConditions() => conditions.Clear();
    public T? FindCondition<T>() where T : Condition => conditions.OfType<T>().FirstOrDefault();
    /// <returns>Null if there is none.</returns>
    public List<T>? FindConditions<T>() where T : Condition => conditions.OfType<T>().ToList() is { Count: > 0 } found ? found : null;
    public string GetTargetBehaviour() => targetBehaviour;
    public void SetTargetBehaviour(string value) => targetBehaviour = value;
    public bool IsMuted() => mute;
    public void SetMute(bool value) => mute = value;
    public List<Condition> GetConditions() => conditions;
    /// <summary>
    /// Keeps the given list itself, so the caller and the transition then share it.
    /// </summary>
    public void SetConditions(List<Condition> value) => conditions = value;
    public Condition GetCondition(int index) => conditions[index];
    public void SetCondition(int index, Condition condition) => conditions[index] = condition;
    public int GetConditionCount() => conditions.Count;

    /// <summary>
    /// Muted conditions are initialised too, and likewise enabled and disabled below, so they are
    /// ready when unmuted later.
    /// </summary>
    public void Internal_Initialization(AIController owner) { foreach (Condition condition in conditions) condition.Internal_Initialize(owner); }
    public void Internal_Enable() { foreach (Condition condition in conditions) condition.Internal_Enable(); }
    public void Internal_Disable() { foreach (Condition condition in conditions) condition.Internal_Disable(); }
}
