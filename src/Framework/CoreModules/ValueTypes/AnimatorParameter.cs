/*
 * Pairs a parameter name with its animator hash and converts implicitly from a string and to an
 * int. The constructor and SetName set both together, while GetNameHash fills in a hash that is
 * still 0, as in a default value.
 */
namespace VantorFPSRuntime.CoreModules.ValueTypes;

/// <summary>An animator parameter's name and its hash.</summary>
public struct AnimatorParameter : IEquatable<AnimatorParameter>
{
    public static readonly AnimatorParameter none = new("");

    private string name;
    private int nameHash;

    public AnimatorParameter(string name) => (this.name, nameHash) = (name, Animator.StringToHash(name));

    public static implicit operator AnimatorParameter(string name) => new(name);
    public static implicit operator int(AnimatorParameter parameter) => parameter.GetNameHash();

    public readonly string GetName() => name;
    public void SetName(string value) => (name, nameHash) = (value, Animator.StringToHash(value));
    /// <summary>
    /// Zero means not yet computed. The result is stored only in the copy it is called on, so the
    /// int conversion, which receives a copy, leaves the caller's value unchanged.
    /// </summary>
    public int GetNameHash() => nameHash == 0 ? nameHash = Animator.StringToHash(name ?? "") : nameHash;
    public void RegerenateHash() => nameHash = Animator.StringToHash(name ?? "");

    /// <summary>
    /// Compares stored hashes only and does not compute a missing one.
    /// </summary>
    public readonly bool Equals(AnimatorParameter other) => nameHash == other.nameHash;
    public readonly bool Equals(string other) => nameHash == Animator.StringToHash(other);
    public override readonly bool Equals(object? obj) => obj is AnimatorParameter other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(name, nameHash);
    public static bool operator ==(AnimatorParameter a, AnimatorParameter b) => a.Equals(b);
    public static bool operator !=(AnimatorParameter a, AnimatorParameter b) => !a.Equals(b);
}
