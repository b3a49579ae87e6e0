using System.Numerics;

namespace Tolerance.Engine;

/// <summary>What a layer is playing.</summary>
/// <param name="length">Of the state's clip, in seconds.</param>
/// <param name="normalizedTime">Playback time in clip lengths; keeps growing past 1.</param>
public readonly record struct AnimatorStateInfo(string name, float length, float normalizedTime)
{
    public bool IsName(string state) => name == state || name.EndsWith("." + state, StringComparison.Ordinal);
}

/// <summary>Plays a controller's state machine on the nodes below it. Clip events call components on the same object.</summary>
public sealed class Animator : Component
{
    private AnimatorController? controller_;
    [NotCloned] private ParameterValues? values;
    [NotCloned] private LayerPlayer[] layers = [];
    [NotCloned] private AnimationBindings? bindings;
    [NotCloned] private readonly Queue<PendingEvent> pendingEvents = [];
    [NotCloned] private float lastDeltaTime;
    [NotCloned] private int[] seenEntryCounts = [];
    [NotCloned] private StateNode?[] currentStates = [];

    public AnimatorController? controller { get => controller_; set { controller_ = value; Rebind(); } }
    public float speed = 1;
    /// <summary>Whether clip events are raised.</summary>
    public bool fireEvents = true;
    /// <summary>Keeps playing while the game is paused.</summary>
    public bool unscaledTime;
    /// <summary>Moves the object by the root motion of its clips.</summary>
    public bool applyRootMotion;
    /// <summary>Root motion velocity in world space.</summary>
    public Vector3 velocity => Layers().Length == 0 ? default : transform.TransformDirection(layers[0].RootVelocity() * speed);
    /// <summary>The object's position with this frame's root motion applied.</summary>
    public Vector3 rootPosition => transform.position + velocity * lastDeltaTime;
    /// <summary>During a clip event: the blend weight of the clip that raised it.</summary>
    public float eventWeight { get; private set; } = 1;
    /// <summary>Raised when root motion is due. A listener replaces the default and must move the object itself.</summary>
    public event Action? onRootMotion;
    /// <summary>Raised after the nodes are posed, for IK and other corrections.</summary>
    public event Action? posed;

    /// <summary>The FNV-1a hash by which states and parameters can be addressed instead of their names.</summary>
    public static int StringToHash(string text)
    {
        uint hash = 2166136261;
        foreach (char letter in text) hash = (hash ^ letter) * 16777619;
        return (int)hash;
    }

    protected override void OnEnable() => AnimatorModule.Register(this);
    protected override void OnDisable() => AnimatorModule.Unregister(this);

    /// <summary>Restores the rest pose and restarts, binding to the current hierarchy.</summary>
    public void Rebind()
    {
        bindings?.ResetToRestPose();
        (bindings, values, layers) = (null, null, []);
    }

    private LayerPlayer[] Layers()
    {
        if (bindings is not null || controller_ is null) return layers;
        bindings = new AnimationBindings(transform, controller_);
        values = new ParameterValues(controller_);
        layers = [.. controller_.Layers.Select(layer => new LayerPlayer(layer, values))];
        (seenEntryCounts, currentStates) = ([.. layers.Select(static _ => -1)], new StateNode?[layers.Length]);
        return layers;
    }

    public float GetLayerWeight(int layer) => Has(layer) ? layers[layer].Weight : 0;
    public void SetLayerWeight(int layer, float weight) { if (Has(layer)) layers[layer].Weight = Math.Clamp(weight, 0, 1); }
    public int GetLayerIndex(string name) => Array.FindIndex(Layers(), layer => layer.Node.name == name);
    private bool Has(int layer) => layer >= 0 && layer < Layers().Length;

    public AnimatorStateInfo GetCurrentAnimatorStateInfo(int layer = 0) => Has(layer) ? layers[layer].Info : default;
    public bool IsInTransition(int layer = 0) => Has(layer) && layers[layer].IsFading;
    public bool HasState(int layer, int hash) => Has(layer) && layers[layer].Node.Find(hash) is not null;

    /// <summary>Plays a state without a fade. Unknown states are ignored.</summary>
    /// <param name="layer">-1 for every layer that has the state.</param>
    public void Play(string state, int layer = -1, float normalizedTime = 0) => Play(StringToHash(state), layer, normalizedTime);
    public void Play(int state, int layer = -1, float normalizedTime = 0) => CrossFadeInFixedTime(state, 0, layer, normalizedTime);
    /// <summary>Cross-fades to a state over the given time.</summary>
    public void CrossFadeInFixedTime(string state, float seconds, int layer = -1) => CrossFadeInFixedTime(StringToHash(state), seconds, layer);
    public void CrossFadeInFixedTime(int state, float seconds, int layer = -1, float normalizedTime = 0)
    {
        for (int i = 0; i < Layers().Length; i++)
            if ((layer < 0 || i == layer) && layers[i].Node.Find(state) is { } node) layers[i].CrossFade(node, seconds, normalizedTime);
    }

    public void SetFloat(string parameter, float value) => Set(StringToHash(parameter), value);
    public void SetBool(string parameter, bool value) => Set(StringToHash(parameter), value ? 1 : 0);
    public void SetTrigger(string parameter) => Set(StringToHash(parameter), 1);
    public void SetFloat(int parameter, float value) => Set(parameter, value);
    public void SetInteger(int parameter, int value) => Set(parameter, value);
    public void SetBool(int parameter, bool value) => Set(parameter, value ? 1 : 0);
    public void SetTrigger(int parameter) => Set(parameter, 1);
    public void ResetTrigger(int parameter) => Set(parameter, 0);
    public float GetFloat(string parameter) => Get(StringToHash(parameter));
    public bool GetBool(string parameter) => Get(StringToHash(parameter)) != 0;
    public bool HasParameter(string parameter) => controller_?.Parameters.ContainsKey(StringToHash(parameter)) ?? false;
    public IEnumerable<AnimatorParameterInfo> parameters => controller_?.parameters ?? [];

    private float Get(int parameter) { Layers(); return values?.Get(parameter) ?? 0; }
    private void Set(int parameter, float value) { Layers(); values?.Set(parameter, value); }

    /// <summary>The length in seconds of the first clip of that name, 0 without one.</summary>
    public float GetClipLength(string clip) => controller_?.animationClips.FirstOrDefault(c => c.name == clip)?.length ?? 0;

    /// <summary>Advances playback and poses the nodes. A step of 0 only poses them.</summary>
    public void Evaluate(float seconds)
    {
        if (Layers().Length == 0) return;
        foreach (LayerPlayer layer in layers) layer.Advance(seconds * speed, pendingEvents);
        for (int i = 0; i < layers.Length; i++) NotifyBehaviours(i);
        ApplyRootMotion(seconds);
        bindings!.Pose(layers, values!, forceWrite: posed is not null);
        for (int i = 0; i < layers.Length; i++) foreach (StateBehaviour behaviour in currentStates[i]?.Behaviours ?? NoBehaviours) behaviour.OnStateIK(this, i);
        posed?.Invoke();
        while (pendingEvents.TryDequeue(out PendingEvent next))
        {
            eventWeight = next.Weight;
            if (fireEvents) next.Event.call(this);
        }
        eventWeight = 1;
    }
    private static readonly List<StateBehaviour> NoBehaviours = [];

    private void NotifyBehaviours(int index)
    {
        (LayerPlayer layer, StateNode? before) = (layers[index], currentStates[index]);
        StateNode? now = currentStates[index] = layer.Current;
        if (seenEntryCounts[index] == layer.EntryCount)
        {
            foreach (StateBehaviour behaviour in now?.Behaviours ?? NoBehaviours) behaviour.OnStateUpdate(this, index);
            return;
        }
        seenEntryCounts[index] = layer.EntryCount;
        bool otherMachine = before?.Machine != now?.Machine;
        foreach (StateBehaviour behaviour in before?.Behaviours ?? NoBehaviours)
        {
            behaviour.OnStateExit(this, index);
            if (otherMachine) behaviour.OnStateMachineExit(this, index);
        }
        foreach (StateBehaviour behaviour in now?.Behaviours ?? NoBehaviours)
        {
            if (otherMachine) behaviour.OnStateMachineEnter(this, index);
            behaviour.OnStateEnter(this, index);
        }
    }

    private void ApplyRootMotion(float seconds)
    {
        lastDeltaTime = seconds;
        for (int i = 0; i < layers.Length; i++)
            foreach (StateBehaviour behaviour in currentStates[i]?.Behaviours ?? NoBehaviours) behaviour.OnStateMove(this, i);
        if (onRootMotion is not null) onRootMotion();
        else if (applyRootMotion) transform.position = rootPosition;
    }

    internal void Advance() => Evaluate(unscaledTime ? Time.unscaledDeltaTime : Time.deltaTime);
}

/// <summary>Updates all enabled animators once per frame.</summary>
internal sealed class AnimatorModule : IEngineModule
{
    private static readonly AnimatorModule Instance = new();
    private readonly UpdateList<Animator> playing = new();
    public ModuleOrder order => ModuleOrder.Animation;

    public static void Register(Animator animator) { World.AddModule(Instance); Instance.playing.Add(animator); }
    public static void Unregister(Animator animator) => Instance.playing.Remove(animator);

    public void Animate()
    {
        for (int i = 0, count = playing.Count; i < count; i++)
            if (playing[i] is { } animator) try { animator.Advance(); } catch (Exception e) { Log.Failure(animator, "Evaluate", e); }
        playing.Compact();
    }

    public void Reset() => playing.Clear();
}
