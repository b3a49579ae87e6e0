/*
 * Runs an AI agent as a state machine over a dictionary of named behaviours. Awake registers the
 * behaviours with this controller and Start enters the one named by startBehaviour; from then on
 * Update runs the active behaviour and LateUpdate checks its transitions. Each change of behaviour
 * ends in EnterBehaviour. Subclasses supply the actual movement through the abstract methods.
 */
using System.Globalization;
using VantorFPSRuntime.AIModules.Behaviour;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Serialization.Collections;

namespace VantorFPSRuntime.AIModules;

public interface IControllerVelocity { Vector3 GetVelocity(); }
public interface IControllerOrientation { void UpdateOrientation(bool value); }
public interface IControllerDestination { void SetDestination(Vector3 position); bool IsReachDestination(); }
public interface IControllerMovement { void IsMoving(bool value); }
public interface IBehaviourCollections { IEnumerable<string> GetBehaviourNames(); IEnumerable<AIBehaviour> GetBehaviours(); }

/// <summary>An AI agent's state machine: one of several named behaviours is active, and its transitions are checked at the end of each frame.</summary>
public abstract class AIController : Component, IControllerVelocity, IControllerOrientation,
    IControllerDestination, IControllerMovement, IBehaviourCollections, IAgentStats
{
    /// <summary>
    /// Exposes the entries to the base class as two plain arrays, one of keys and one of values,
    /// which stay null until they are set.
    /// </summary>
    public sealed class Behaviours : SerializableDictionary<string, AIBehaviour>
    {
        private string[]? keys;
        private AIBehaviour[]? values;
        protected override string[]? GetKeys() => keys;
        protected override AIBehaviour[]? GetValues() => values;
        protected override void SetKeys(string[]? keys) => this.keys = keys;
        protected override void SetValues(AIBehaviour[]? values) => this.values = values;
    }

    public string startBehaviour = AIIdleBehaviour.IDLE_BEHAVIOUR;
    public Behaviours behaviours = new() { [AIIdleBehaviour.IDLE_BEHAVIOUR] = new AIIdleBehaviour() };
    /// <summary>
    /// Null until a behaviour is entered. Only EnterBehaviour sets it, together with
    /// activeBehaviour, so name and object match.
    /// </summary>
    [field: NotCloned] public string? activeBehaviourName { get; private set; }
    [field: NotCloned] public AIBehaviour? activeBehaviour { get; private set; }

    public string GetStartBehaviour() => startBehaviour;
    public void SetStartBehaviour(string value) => startBehaviour = value;
    public string? GetActiveBehaviour() => activeBehaviourName;
    public virtual IEnumerable<string> GetBehaviourNames() => behaviours.Keys;
    public virtual IEnumerable<AIBehaviour> GetBehaviours() => behaviours.Values;
    public bool TryGetBehaviour(string name, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out AIBehaviour? behaviour) =>
        behaviours.TryGetValue(name, out behaviour);

    /// <summary>
    /// Computed anew on each read. A velocity of (3, 0, 4) gives a speed of 5.0, with a decimal
    /// point in every system language.
    /// </summary>
    public IEnumerable<(string Property, string Value)> stats =>
    [
        ("Speed", string.Create(CultureInfo.InvariantCulture, $"{GetVelocity().Length():0.0}")),
        ("Velocity", string.Create(CultureInfo.InvariantCulture, $"{GetVelocity():0.0}")), ("Behaviour", activeBehaviourName ?? ""),
    ];

    protected override void Awake() => RegisterBehaviours();
    protected override void Start() => SwitchToStartBehaviour();
    protected override void Update() => activeBehaviour?.Internal_UpdateBehaviour();
    protected override void LateUpdate() => activeBehaviour?.Internal_CheckTrasition();

    public void RegisterBehaviours()
    {
        // Subclasses may override the list of names, so each one is looked up, and names without a
        // behaviour are skipped.
        foreach (string name in GetBehaviourNames()) if (TryGetBehaviour(name, out AIBehaviour? behaviour)) behaviour.RegisterBehaviour(this);
    }

    public void SwitchToStartBehaviour()
    {
        // If the name is unknown, no behaviour is entered here, and while none is active Update
        // and LateUpdate do nothing.
        if (TryGetBehaviour(startBehaviour, out AIBehaviour? first)) EnterBehaviour(startBehaviour, first);
    }

    /// <summary>Switches to a behaviour, or restarts it if it is the active one. Unknown names are ignored.</summary>
    public void SwitchBehaviour(string name)
    {
        // Looked up before anything is disabled, so that an unknown name leaves the active
        // behaviour running.
        if (!TryGetBehaviour(name, out AIBehaviour? next)) return;
        activeBehaviour?.Internal_DisableBehaviour();
        EnterBehaviour(name, next);
    }
    private void EnterBehaviour(string name, AIBehaviour next)
    {
        (activeBehaviourName, activeBehaviour) = (name, next);
        // Comes after both properties are set, so code that runs while the behaviour is being
        // enabled already finds it as the active one.
        next.Internal_EnableBehaviour();
    }

    /// <summary>Suspends the state machine, or resumes the active behaviour.</summary>
    public virtual void Sleep(bool value)
    {
        // The active behaviour stays remembered during sleep, so waking enables the same one again
        // instead of going back to the start behaviour.
        if (value) activeBehaviour?.Internal_DisableBehaviour(); else activeBehaviour?.Internal_EnableBehaviour();
        enabled = !value;
    }

    public abstract Vector3 GetVelocity();
    /// <summary>Whether navigation controls the agent's rotation.</summary>
    public abstract void UpdateOrientation(bool value);
    public abstract void SetDestination(Vector3 position);
    public abstract bool IsReachDestination();
    /// <summary>Resumes or stops movement.</summary>
    public abstract void IsMoving(bool value);
}
