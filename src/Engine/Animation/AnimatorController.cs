namespace Tolerance.Engine;

public enum ParameterKind { Float, Integer, Bool, Trigger }
public readonly record struct AnimatorParameterInfo(string name, ParameterKind kind, float defaultValue);
public enum Compare { IsSet, IsNotSet, Greater, Less }
public sealed record AnimatorCondition(string parameter, Compare compare = Compare.IsSet, float value = 0)
{
    internal int Hash { get; } = Animator.StringToHash(parameter);
}

/// <summary>A transition to another state, taken when all its conditions are met.</summary>
/// <param name="exitTime">The normalised time that the state must reach first; negative for none.</param>
public sealed record StateTransition(string to, float seconds, float exitTime, params AnimatorCondition[] conditions)
{
    internal int Hash { get; } = Animator.StringToHash(to);
}

/// <summary>A state of a layer: a single clip or a blend tree.</summary>
public sealed class StateNode(string name, AnimationClip? clip, BlendTree? blendTree)
{
    public string name { get; } = name;
    public AnimationClip? clip { get; } = clip;
    public BlendTree? blendTree { get; } = blendTree;
    internal readonly List<StateTransition> Transitions = [];
    internal readonly List<StateBehaviour> Behaviours = [];
    internal IEnumerable<AnimationClip> clips => blendTree?.Clips ?? (clip is null ? [] : [clip]);
    /// <summary>Its sub-state machine: the name up to the last dot.</summary>
    internal string Machine { get; } = name[..Math.Max(name.LastIndexOf('.'), 0)];

    /// <summary>Adds a transition that is taken as soon as the conditions are met.</summary>
    public StateNode To(string state, float seconds, params AnimatorCondition[] conditions) => Add(new(state, seconds, -1, conditions));
    /// <summary>Adds a transition that is taken at the end of the clip.</summary>
    public StateNode Then(string state, float seconds = 0, params AnimatorCondition[] conditions) => Add(new(state, seconds, 1, conditions));
    private StateNode Add(StateTransition transition) { Transitions.Add(transition); return this; }
    public StateNode With(params StateBehaviour[] behaviours) { Behaviours.AddRange(behaviours); return this; }
}

/// <summary>An animation layer. Layers play in parallel; higher ones override lower ones by their weight.</summary>
public sealed class LayerNode(string name, float weight)
{
    private readonly Dictionary<int, StateNode> byHash = [];
    public string name { get; } = name;
    public float weight { get; } = weight;
    /// <summary>The first is the default state.</summary>
    internal readonly List<StateNode> States = [];

    /// <param name="state">A name, or a path such as "Zoom.Idle", which can also be looked up by its last segment.</param>
    public StateNode State(string state, AnimationClip? clip = null) => Add(state, new(state, clip, null));
    public StateNode Blend(string state, BlendTree blendTree) => Add(state, new(state, null, blendTree));
    private StateNode Add(string state, StateNode node)
    {
        States.Add(node);
        byHash.TryAdd(Animator.StringToHash(state), node);
        byHash.TryAdd(Animator.StringToHash(state[(state.LastIndexOf('.') + 1)..]), node);
        byHash.TryAdd(Animator.StringToHash($"{name}.{state}"), node);
        return node;
    }

    internal StateNode? Find(int hash) => byHash.GetValueOrDefault(hash);
}

/// <summary>The layers, states and parameters of an <see cref="Animator"/>; shared by all objects of a kind.</summary>
public sealed class AnimatorController(string name = "") : IAsset
{
    public string name { get; } = name;
    internal readonly List<LayerNode> Layers = [];
    internal readonly Dictionary<int, AnimatorParameterInfo> Parameters = [];

    public IEnumerable<AnimatorParameterInfo> parameters => Parameters.Values;
    public IEnumerable<AnimationClip> animationClips => Layers.SelectMany(l => l.States).SelectMany(s => s.clips).Distinct();

    public LayerNode Layer(string layer = "Base Layer", float weight = 1)
    {
        Layers.Add(new(layer, weight));
        return Layers[^1];
    }
    public AnimatorController Parameter(string parameter, ParameterKind kind, float defaultValue = 0)
    {
        Parameters[Animator.StringToHash(parameter)] = new(parameter, kind, defaultValue);
        return this;
    }
}

/// <summary>One animator's own values of its controller's parameters.</summary>
internal sealed class ParameterValues(AnimatorController controller)
{
    private readonly Dictionary<int, float> values = controller.Parameters.ToDictionary(p => p.Key, p => p.Value.defaultValue);

    public float Get(int parameter) => values.GetValueOrDefault(parameter);
    public void Set(int parameter, float value) { if (values.ContainsKey(parameter)) values[parameter] = value; }

    public bool AreMet(AnimatorCondition[] conditions)
    {
        foreach (AnimatorCondition condition in conditions)
        {
            float value = Get(condition.Hash);
            bool holds = condition.compare switch
            {
                Compare.IsSet => value != 0,
                Compare.IsNotSet => value == 0,
                Compare.Greater => value > condition.value,
                _ => value < condition.value,
            };
            if (!holds) return false;
        }
        return true;
    }

    /// <summary>Resets the triggers among the conditions, so that each fires only one transition.</summary>
    public void ConsumeTriggers(AnimatorCondition[] conditions)
    {
        foreach (AnimatorCondition condition in conditions)
            if (controller.Parameters.TryGetValue(condition.Hash, out AnimatorParameterInfo parameter) && parameter.kind == ParameterKind.Trigger)
                values[condition.Hash] = 0;
    }
}
