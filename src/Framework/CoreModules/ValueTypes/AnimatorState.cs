/*
 * Pairs an animator state's name with a cached hash, so that animator calls and comparisons can
 * use the number instead of the text. The constructor and SetName compute the hash together with
 * the name, which keeps the two in step. A string converts to a state, and a state converts back
 * to its name or its hash. Layer and fade time travel along without affecting equality.
 */
namespace VantorFPSRuntime.CoreModules.ValueTypes;

/// <summary>An animator state's name, with its layer and cross-fade time in seconds.</summary>
public struct AnimatorState : IEquatable<AnimatorState>
{
    public static readonly AnimatorState none = new("", 0, 0);

    private string name;
    private int layer;
    private float fixedTime;
    private int nameHash;

    public AnimatorState(string name, int layer, float fixedTime) =>
        (this.name, this.layer, this.fixedTime, nameHash) = (name, layer, fixedTime, Animator.StringToHash(name));

    /// <summary>
    /// A bare string gets layer 0 and a fade of 0.1 seconds.
    /// </summary>
    public static implicit operator AnimatorState(string name) => new(name, 0, 0.1f);
    public static implicit operator int(AnimatorState state) => state.nameHash;
    public static implicit operator string(AnimatorState state) => state.name;

    public readonly string GetName() => name;
    /// <summary>
    /// Renaming must rehash, because equality and the conversion to int read nameHash, not name.
    /// </summary>
    public void SetName(string value) => (name, nameHash) = (value, Animator.StringToHash(value));
    public readonly int GetLayer() => layer;
    public void SetLayer(int value) => layer = value;
    public readonly float GetFixedTime() => fixedTime;
    public void SetFixedTime(float value) => fixedTime = value;
    public readonly int GetNameHash() => nameHash;

    public readonly bool Equals(AnimatorState other) => nameHash == other.nameHash;
    public readonly bool Equals(string other) => nameHash == Animator.StringToHash(other);
    public override readonly bool Equals(object? obj) => obj is AnimatorState other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(name, nameHash);
    public static bool operator ==(AnimatorState a, AnimatorState b) => a.Equals(b);
    public static bool operator !=(AnimatorState a, AnimatorState b) => !a.Equals(b);
}
