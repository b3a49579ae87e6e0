/*
 * Three flags record how far a component has come: awake, running and started. RefreshRunning
 * compares whether the component should run with whether it does, and on a change registers or
 * unregisters it with World and calls OnEnable or OnDisable. RunStart needs a running component,
 * and RunDestroy closes the cycle. Exceptions from the lifecycle methods are caught and logged, so
 * a failing component doesn't stop its caller. ComponentCalls finds out once per type which update
 * methods are overridden, and World receives the answer with each registration.
 */
using System.Collections;

namespace Tolerance.Engine;

/// <summary>
/// A behaviour attached to an object. Lifecycle: Awake once when the object is first active, OnEnable, Start before its first frame, the per-frame updates,
/// OnDisable, OnDestroy. A clone starts the lifecycle from the beginning.
/// </summary>
public abstract class Component
{
    /// <summary>
    /// Has no NotCloned, unlike the flags below, so a clone of a disabled component is disabled
    /// too.
    /// </summary>
    private bool enabled_ = true;
    [NotCloned] private readonly ComponentCalls calls;
    [NotCloned] internal bool awake, running, started;
    [NotCloned] internal List<Routine>? routines;

    protected Component() => calls = ComponentCalls.Of(GetType());

    [field: NotCloned] public SceneObject sceneObject { get; internal set; } = null!;
    public Transform transform => sceneObject.transform;
    public string name { get => sceneObject.name; set => sceneObject.name = value; }
    [field: NotCloned] internal bool Destroyed { get; set; }

    public bool enabled
    {
        get => enabled_;
        // Before Awake the value is only stored; RefreshRunning takes it into account once awake
        // is set.
        set { if (enabled_ == value) return; enabled_ = value; if (awake) RefreshRunning(); }
    }
    public bool isActiveAndEnabled => enabled_ && !Destroyed && sceneObject.activeInHierarchy;

    protected virtual void Awake() { }
    protected virtual void OnEnable() { }
    protected virtual void Start() { }
    protected virtual void FixedUpdate() { }
    protected virtual void Update() { }
    protected virtual void LateUpdate() { }
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }

    public T? GetComponent<T>() where T : class => sceneObject.GetComponent<T>();
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class => sceneObject.GetComponentInChildren<T>(includeInactive);
    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class => sceneObject.GetComponentInParent<T>(includeInactive);

    /// <summary>Starts a coroutine owned by this component; its first step runs before this returns. Null if the object is inactive.</summary>
    public Routine? StartRoutine(IEnumerator steps)
    {
        if (Destroyed || !sceneObject.activeInHierarchy)
        {
            Log.Warning($"{sceneObject.name}: can't start a routine on an inactive object");
            return null;
        }
        return Routine.Start(this, steps);
    }
    public void StopRoutine(Routine? routine) => routine?.Stop();
    public void StopAllRoutines()
    {
        if (routines is null) return;
        // Going backwards and checking the upper bound again keeps the index valid if a Stop
        // shortens the list, even by several entries.
        for (int i = routines.Count - 1; i >= 0 && i < routines.Count; i--) routines[i].Stop();
    }

    internal void RunAwake()
    {
        if (awake || Destroyed) return;
        // Set before the call, so Awake isn't run again if it re-enters this method or throws.
        awake = true;
        try { Awake(); } catch (Exception e) { Log.Failure(this, nameof(Awake), e); }
    }

    internal void RefreshRunning()
    {
        bool should = awake && isActiveAndEnabled;
        if (should == running) return;
        // Updated before the callbacks, which may re-enter. If OnEnable sets enabled to false, the
        // nested call sees a running component, unregisters it and calls OnDisable before OnEnable
        // returns.
        running = should;
        if (should)
        {
            World.Register(this, calls);
            try { OnEnable(); } catch (Exception e) { Log.Failure(this, nameof(OnEnable), e); }
        }
        else
        {
            World.Unregister(this, calls);
            try { OnDisable(); } catch (Exception e) { Log.Failure(this, nameof(OnDisable), e); }
        }
    }

    internal void RunStart()
    {
        // A component that isn't running keeps started false and can still get its Start later.
        // Disabling and enabling it afterwards doesn't repeat the call.
        if (started || !running) return;
        started = true;
        try { Start(); } catch (Exception e) { Log.Failure(this, nameof(Start), e); }
    }

    internal void RunFixedUpdate() { try { FixedUpdate(); } catch (Exception e) { Log.Failure(this, nameof(FixedUpdate), e); } }
    internal void RunUpdate() { try { Update(); } catch (Exception e) { Log.Failure(this, nameof(Update), e); } }
    internal void RunLateUpdate() { try { LateUpdate(); } catch (Exception e) { Log.Failure(this, nameof(LateUpdate), e); } }

    /// <summary>Destroys the component. OnDestroy is called only if Awake was.</summary>
    internal void RunDestroy()
    {
        // If Destroyed is already set, the component should no longer run, so one that is running
        // gets OnDisable here, ahead of OnDestroy.
        if (awake) RefreshRunning();
        StopAllRoutines();
        if (!awake) return;
        awake = false;
        try { OnDestroy(); } catch (Exception e) { Log.Failure(this, nameof(OnDestroy), e); }
    }
}

/// <summary>Which update methods a component type overrides, so that empty ones are never called.</summary>
internal sealed record ComponentCalls(bool Start, bool Fixed, bool Frame, bool Late)
{
    private static readonly Dictionary<Type, ComponentCalls> Cache = [];

    public static ComponentCalls Of(Type type)
    {
        lock (Cache)
        {
            if (Cache.TryGetValue(type, out ComponentCalls? calls)) return calls;
            return Cache[type] = new(Has("Start"), Has("FixedUpdate"), Has("Update"), Has("LateUpdate"));
        }
        // GetMethod finds the most derived override. If A overrides Update and B inherits from A,
        // the declaring type for B is A, not Component, so B counts as having it.
        bool Has(string method) => type.GetMethod(method, System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic |
            System.Reflection.BindingFlags.Public, Type.EmptyTypes)!.DeclaringType != typeof(Component);
    }
}
