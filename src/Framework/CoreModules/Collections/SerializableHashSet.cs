/*
 * Wraps a HashSet<T> so that it can be stored as a plain list. OnBeforeSerialize copies the
 * elements into keys; OnAfterDeserialize builds a new set from them and drops the list. The other
 * members forward to the live set, and the non-generic base lets both hooks be called without
 * knowing T.
 */
namespace VantorFPSRuntime.CoreModules.Serialization.Collections;

public abstract class SerializableHashSetBase : IStorable
{
    protected SerializableHashSetBase() { }
    public abstract void OnAfterDeserialize();
    public abstract void OnBeforeSerialize();
}

/// <summary>A set serialised as a list. Deserialising resets it to the default comparer.</summary>
public class SerializableHashSet<T> : SerializableHashSetBase, ISet<T>, IReadOnlyCollection<T>
{
    /// <summary>
    /// Replaced by OnAfterDeserialize, so a reference or enumerator taken earlier still sees the
    /// old set.
    /// </summary>
    [NotCloned] protected HashSet<T> hashSet;
    /// <summary>
    /// A snapshot, held from OnBeforeSerialize until OnAfterDeserialize uses it up. Changes made to
    /// the set in between are not in it.
    /// </summary>
    private List<T>? keys;

    public SerializableHashSet() => hashSet = [];
    public SerializableHashSet(IEnumerable<T> collection) => hashSet = [.. collection];
    public SerializableHashSet(IEqualityComparer<T> comparer) => hashSet = new(comparer);
    public SerializableHashSet(IEnumerable<T> collection, IEqualityComparer<T> comparer) => hashSet = new(collection, comparer);

    public override void OnBeforeSerialize() => keys = [.. hashSet];
    public override void OnAfterDeserialize()
    {
        // Without a list there is nothing to restore, so the current set and its comparer stay.
        if (keys is null) return;
        // For example, a case-insensitive set holding "A" refuses "a" before this step and accepts
        // it afterwards.
        hashSet = [.. keys];
        keys = null;
    }

    public int Count => hashSet.Count;
    public IEqualityComparer<T> Comparer => hashSet.Comparer;
    public bool IsReadOnly => false;
    public bool Add(T item) => hashSet.Add(item);
    /// <summary>
    /// The interface method returns nothing, so a duplicate is ignored silently, where the public
    /// Add returns false.
    /// </summary>
    void ICollection<T>.Add(T item) => hashSet.Add(item);
    public void Clear() => hashSet.Clear();
    public bool Contains(T item) => hashSet.Contains(item);
    public void CopyTo(T[] array) => hashSet.CopyTo(array);
    public void CopyTo(T[] array, int arrayIndex) => hashSet.CopyTo(array, arrayIndex);
    public void CopyTo(T[] array, int arrayIndex, int count) => hashSet.CopyTo(array, arrayIndex, count);
    public bool Remove(T item) => hashSet.Remove(item);
    public int RemoveWhere(Predicate<T> match) => hashSet.RemoveWhere(match);
    public void TrimExcess() => hashSet.TrimExcess();
    public void ExceptWith(IEnumerable<T> other) => hashSet.ExceptWith(other);
    public void IntersectWith(IEnumerable<T> other) => hashSet.IntersectWith(other);
    public void SymmetricExceptWith(IEnumerable<T> other) => hashSet.SymmetricExceptWith(other);
    public void UnionWith(IEnumerable<T> other) => hashSet.UnionWith(other);
    public bool IsSubsetOf(IEnumerable<T> other) => hashSet.IsSubsetOf(other);
    public bool IsProperSubsetOf(IEnumerable<T> other) => hashSet.IsProperSubsetOf(other);
    public bool IsSupersetOf(IEnumerable<T> other) => hashSet.IsSupersetOf(other);
    public bool IsProperSupersetOf(IEnumerable<T> other) => hashSet.IsProperSupersetOf(other);
    public bool Overlaps(IEnumerable<T> other) => hashSet.Overlaps(other);
    public bool SetEquals(IEnumerable<T> other) => hashSet.SetEquals(other);
    /// <summary>
    /// Returns the struct enumerator, so foreach on this type allocates nothing; the two interface
    /// versions box it.
    /// </summary>
    public HashSet<T>.Enumerator GetEnumerator() => hashSet.GetEnumerator();
    IEnumerator<T> IEnumerable<T>.GetEnumerator() => hashSet.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => hashSet.GetEnumerator();
}
