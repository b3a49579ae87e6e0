/*
 * Turns a look-and-press or a trigger contact into one call of the abstract Execute. A viewer
 * calls Activate and Diactivate as its gaze comes and goes; between the two, the object remembers
 * who is looking and keeps its message code up to date. The input handler uses that remembered
 * viewer, while a trigger contact passes its own transform and needs no activation. Both routes
 * end in TryExecute, which checks interactable and raises the executed event only on success.
 */
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules;

/// <summary>How an object is used: by looking at it and pressing a key, or by entering its trigger.</summary>
public enum InvokeType { Viewer, Trigger }

/// <summary>An object that the player can use. While it is looked at, its message code tells the HUD which prompt to show.</summary>
public abstract class InteractiveObject : Component, ITriggerEnter
{
    public InvokeType invokeType = InvokeType.Trigger;
    /// <summary>The path of the input action that uses it.</summary>
    public string inputPath = "";
    public bool interactable = true;
    /// <summary>Recomputes the message code periodically while the object is looked at.</summary>
    public bool refreshMessage = true;
    public float refreshMessageRate = 0.15f;
    public float cullingDistance = 5;
    /// <summary>The layers that can trigger it.</summary>
    public int cullingLayer = 1;
    [NotCloned] protected int storedMessageCode;
    [NotCloned] private bool isActive;
    /// <summary>
    /// The viewer's transform, set only while isActive is true. It can be destroyed in the
    /// meantime, so it is tested with IsAlive before use.
    /// </summary>
    [NotCloned] private Transform? activator;
    [NotCloned] private InputAction? inputAction;
    [NotCloned] private CoroutineObject coroutineObject = null!;
    /// <summary>
    /// Built once in Awake from refreshMessageRate, so a later change of the rate has no effect on
    /// it.
    /// </summary>
    [NotCloned] private WaitSeconds refreshPause = null!;

    public event Action<Transform>? OnExecutedCallback;
    public event Action<Transform, int>? OnBecomeActiveCallback, OnCalculateMessageCodeCallback;
    public event Action? OnBecomeInactiveCallback;

    public bool IsActive() => isActive;
    public int GetMessageCode() => storedMessageCode;
    public InputAction? InputAction => inputAction;

    protected override void Awake()
    {
        // A viewer object can't work without an action, so a path that isn't found throws here. A
        // trigger object may leave the path empty and then has no action at all.
        if (inputPath.Length > 0 || invokeType == InvokeType.Viewer) inputAction = InputReceiver.Asset.FindAction(inputPath, throwIfNotFound: true);
        (coroutineObject, refreshPause) = (new(this), new(refreshMessageRate));
    }
    protected override void OnEnable() { if (inputAction is not null) inputAction.performed += OnInputAction; }
    protected override void OnDisable()
    {
        // The action comes from the shared input asset, so a disabled object has to unsubscribe or
        // it would still be called.
        if (inputAction is not null) inputAction.performed -= OnInputAction;
        Diactivate();
    }

    /// <summary>
    /// Runs for each enabled object that shares the action; isActive picks out the one being looked
    /// at.
    /// </summary>
    private void OnInputAction(InputContext context)
    {
        if (invokeType == InvokeType.Viewer && isActive && context.performed && activator.IsAlive()) TryExecute(activator);
    }
    public virtual void OnTriggerEnter(Collider other)
    {
        if (invokeType == InvokeType.Trigger && VantorExtension.HasLayer(cullingLayer, other.sceneObject.layer)) TryExecute(other.transform);
    }
    private void TryExecute(Transform other) { if (interactable && Execute(other)) OnExecutedCallback?.Invoke(other); }

    /// <summary>Called when a viewer starts looking at it.</summary>
    public void Activate(Transform other)
    {
        // A repeated call by the same viewer changes nothing. Another viewer takes over without an
        // inactive event in between.
        if (isActive && activator == other) return;
        (activator, isActive) = (other, true);
        // The activator and isActive must be set before this, since the loop in Refresh ends as
        // soon as either fails its test.
        if (refreshMessage) coroutineObject.Start(Refresh, force: true); else Calculate(other);
        OnBecomeActiveCallback?.Invoke(other, storedMessageCode);
    }

    /// <summary>
    /// Can be called at any time, as OnDisable does: an inactive object returns at once and raises
    /// no event. The state is cleared first, so listeners already see IsActive as false.
    /// </summary>
    public void Diactivate()
    {
        if (!isActive) return;
        (activator, isActive) = (null, false);
        coroutineObject.Stop();
        OnBecomeInactiveCallback?.Invoke();
    }

    private IEnumerator Refresh()
    {
        while (isActive && activator.IsAlive())
        {
            Calculate(activator);
            yield return refreshPause;
        }
    }
    private void Calculate(Transform other)
    {
        CalculateMessageCode(other, out storedMessageCode);
        OnCalculateMessageCodeCallback?.Invoke(other, storedMessageCode);
    }

    /// <summary>
    /// The base code is 0. Subclasses override this to report their state, and it may run many
    /// times during one look, so it should have no side effects.
    /// </summary>
    protected virtual void CalculateMessageCode(Transform other, out int messageCode) => messageCode = 0;
    /// <returns>Whether the interaction succeeded.</returns>
    public abstract bool Execute(Transform other);

    public void Interactable(bool value) => interactable = value;
    public InvokeType GetInvokeType() => invokeType;
    public void SetInvokeType(InvokeType value) => invokeType = value;
    public string GetInputPath() => inputPath;
    public float GetCullingDistance() => cullingDistance;
    public void SetCullingDistance(float value) => cullingDistance = value;
    public int GetCullingLayer() => cullingLayer;
    public void SetCullingLayer(int value) => cullingLayer = value;
}
