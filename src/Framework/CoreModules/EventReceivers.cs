using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.CoreModules;

/// <summary>Carries out designed lists of actions when other components raise named events.</summary>
public sealed class EventCallbackReceiver : Component
{
    public sealed class CallbackReceiver : CallbackEvent<SceneEvent>;

    public CallbackReceiver[] callbacks = [];

    protected override void Awake()
    {
        foreach (CallbackReceiver callback in callbacks) callback.RegisterCallback(actions => actions?.Invoke());
    }
}

/// <summary>Carries out lists of actions when something enters, stays in or leaves the trigger on this object.</summary>
public sealed class TriggerEventReceiver : Component, ITriggerEnter, ITriggerStay, ITriggerExit
{
    public sealed class TriggerEvent : SceneEvent<Transform>;

    private bool observe = true;
    public readonly TriggerEvent onEnterEvent = new(), onStayEvent = new(), onExitEvent = new();

    public void OnTriggerEnter(Collider other) => onEnterEvent.Invoke(other.transform);
    public void OnTriggerStay(Collider other) => onStayEvent.Invoke(other.transform);
    public void OnTriggerExit(Collider other) => onExitEvent.Invoke(other.transform);

    public void RegisterEnterEvent(Action<Transform> listener) => onEnterEvent.AddListener(listener);
    public void RegisterStayEvent(Action<Transform> listener) => onStayEvent.AddListener(listener);
    public void RegisterExitEvent(Action<Transform> listener) => onExitEvent.AddListener(listener);
    public void RemoveEnterEvent(Action<Transform> listener) => onEnterEvent.RemoveListener(listener);
    public void RemoveStayEvent(Action<Transform> listener) => onStayEvent.RemoveListener(listener);
    public void RemoveExitEvent(Action<Transform> listener) => onExitEvent.RemoveListener(listener);
    public void RemoveAllEnterEvents() => onEnterEvent.RemoveAllListeners();
    public void RemoveAllStayEvents() => onStayEvent.RemoveAllListeners();
    public void RemoveAllExitEvents() => onExitEvent.RemoveAllListeners();

    /// <summary>A mark for others; the receiver itself doesn't heed it.</summary>
    public bool Observe() => observe;
    public void Observe(bool value) => observe = value;
}

/// <summary>Keeps the animator of this object from calling operations.</summary>
public sealed class AnimatorEventDisabler : Component
{
    protected override void Awake() { if (GetComponent<Animator>() is { } animator) animator.fireEvents = false; }
}
