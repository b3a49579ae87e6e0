/*
 * Connects events raised by the engine or by other components to listeners set up in a scene or in
 * code. EventCallbackReceiver hooks its configured entries up once in Awake, while
 * TriggerEventReceiver forwards the three trigger messages to three separate events.
 * AnimatorEventDisabler works the other way and switches an animator's events off. The three
 * components are independent of each other.
 */
using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.CoreModules;

/// <summary>Invokes configured scene events when other components raise named events.</summary>
public sealed class EventCallbackReceiver : Component
{
    public sealed class CallbackReceiver : CallbackEvent<SceneEvent>;

    public CallbackReceiver[] callbacks = [];

    protected override void Awake()
    {
        // Registers the entries present at this moment; a null set of actions is skipped when the
        // callback comes.
        foreach (CallbackReceiver callback in callbacks) callback.RegisterCallback(actions => actions?.Invoke());
    }
}

/// <summary>Invokes scene events when a collider enters, stays in or leaves this object's trigger.</summary>
public sealed class TriggerEventReceiver : Component, ITriggerEnter, ITriggerStay, ITriggerExit
{
    public sealed class TriggerEvent : SceneEvent<Transform>;

    private bool observe = true;
    /// <summary>
    /// Created with the component, so listeners can be added before Awake has run.
    /// </summary>
    public readonly TriggerEvent onEnterEvent = new(), onStayEvent = new(), onExitEvent = new();

    /// <summary>
    /// Listeners get the transform of the collider that entered, not that of this trigger.
    /// </summary>
    public void OnTriggerEnter(Collider other) => onEnterEvent.Invoke(other.transform);
    public void OnTriggerStay(Collider other) => onStayEvent.Invoke(other.transform);
    public void OnTriggerExit(Collider other) => onExitEvent.Invoke(other.transform);

    public void RegisterEnterEvent(Action<Transform> listener) => onEnterEvent.AddListener(listener);
    public void RegisterStayEvent(Action<Transform> listener) => onStayEvent.AddListener(listener);
    public void RegisterExitEvent(Action<Transform> listener) => onExitEvent.AddListener(listener);
    /// <summary>
    /// Takes the listener that was registered, so keep a reference to the delegate if it has to be
    /// removed later.
    /// </summary>
    public void RemoveEnterEvent(Action<Transform> listener) => onEnterEvent.RemoveListener(listener);
    public void RemoveStayEvent(Action<Transform> listener) => onStayEvent.RemoveListener(listener);
    public void RemoveExitEvent(Action<Transform> listener) => onExitEvent.RemoveListener(listener);
    /// <summary>
    /// Also drops listeners added by other code, so use RemoveEnterEvent to withdraw a single one.
    /// </summary>
    public void RemoveAllEnterEvents() => onEnterEvent.RemoveAllListeners();
    public void RemoveAllStayEvents() => onStayEvent.RemoveAllListeners();
    public void RemoveAllExitEvents() => onExitEvent.RemoveAllListeners();

    /// <summary>A flag for other code; the receiver itself ignores it.</summary>
    public bool Observe() => observe;
    public void Observe(bool value) => observe = value;
}

/// <summary>Disables the animation events of this object's animator.</summary>
public sealed class AnimatorEventDisabler : Component
{
    /// <summary>
    /// Done once in Awake: an object without an animator is left alone, and one added later is not
    /// affected.
    /// </summary>
    protected override void Awake() { if (GetComponent<Animator>() is { } animator) animator.fireEvents = false; }
}
