/*
 * A dictionary that can be stored by a serialiser that handles arrays but not dictionaries. All
 * normal access goes to the inner Dictionary. OnBeforeSerialize copies its entries into two
 * parallel arrays held by the subclass, and OnAfterDeserialize rebuilds it from them and drops the
 * arrays. The rest forwards the generic and untyped dictionary interfaces to the same inner
 * object.
 */
using System.Diagnostics.CodeAnalysis;

namespace VantorFPSRuntime.CoreModules.Serialization.Collections;

/// <summary>
/// Has no type parameters, so code can handle any such dictionary without knowing its key and value
/// types.
/// </summary>
public abstract class SerializableDictionaryBase : IStorable
{
    protected SerializableDictionaryBase() { }
    public abstract void OnAfterDeserialize();
    public abstract void OnBeforeSerialize();
}

/// <summary>A dictionary serialised as two arrays, which subclasses hold in the fields "keys" and "values".</summary>
public abstract class SerializableDictionary<TKey, TValue> : SerializableDictionaryBase, IDictionary<TKey, TValue>, IReadOnlyDictionary<TKey, TValue>,
    IDictionary where TKey : notnull
{
    /// <summary>
    /// Readonly, so loading refills this instance and keeps the comparer given to the constructor.
    /// </summary>
    [NotCloned] protected readonly Dictionary<TKey, TValue> dictionary;

    public SerializableDictionary() => dictionary = [];
    /// <summary>
    /// Copies the entries; later changes to the source don't show here.
    /// </summary>
    public SerializableDictionary(IDictionary<TKey, TValue> dictionary) => this.dictionary = new(dictionary);
    public SerializableDictionary(IEqualityComparer<TKey> comparer) => dictionary = new(comparer);
    public SerializableDictionary(int capacity) => dictionary = new(capacity);
    public SerializableDictionary(IDictionary<TKey, TValue> dictionary, IEqualityComparer<TKey> comparer) => this.dictionary = new(dictionary, comparer);
    public SerializableDictionary(int capacity, IEqualityComparer<TKey> comparer) => dictionary = new(capacity, comparer);

    /// <summary>
    /// Null when no arrays are stored, as after a load. A subclass must return here what SetKeys
    /// last stored, and likewise for the values.
    /// </summary>
    protected abstract TKey[]? GetKeys();
    protected abstract TValue[]? GetValues();
    protected abstract void SetKeys(TKey[]? keys);
    protected abstract void SetValues(TValue[]? values);
    /// <summary>
    /// This and the five helpers below need the arrays to be present and throw when they are null,
    /// so they are of use only between the two serialisation steps.
    /// </summary>
    protected TKey GetKey(int index) => GetKeys()![index];
    protected TValue GetValue(int index) => GetValues()![index];
    protected void SetKey(int index, TKey key) => GetKeys()![index] = key;
    protected void SetValue(int index, TValue value) => GetValues()![index] = value;
    protected int GetKeyLength() => GetKeys()!.Length;
    protected int GetValueLength() => GetValues()!.Length;

    public override void OnBeforeSerialize()
    {
        // Keys and Values enumerate in the same order as long as the dictionary isn't changed in
        // between, so index i in both arrays belongs to one entry.
        SetKeys([.. dictionary.Keys]);
        SetValues([.. dictionary.Values]);
    }

    public override void OnAfterDeserialize()
    {
        // Missing arrays or unequal lengths, such as 3 keys and 2 values, leave the dictionary as
        // it was, since the pairs couldn't be matched.
        if (GetKeys() is not { } keys || GetValues() is not { } values || keys.Length != values.Length) return;
        dictionary.Clear();
        // TryAdd keeps the first of two equal keys instead of throwing: keys a, a with values 1, 2
        // load as a = 1.
        for (int i = 0; i < keys.Length; i++)
        {
            // A key that refers to a deleted asset must not drop the entries after it.
            if (keys[i] is null) Log.Warning($"{GetType().Name}: entry {i} has no key and is skipped");
            else dictionary.TryAdd(keys[i], values[i]);
        }
        // Frees the second copy of the data. It also makes a repeated call return at the check
        // above, so it can't overwrite changes made since the load.
        SetKeys(null);
        SetValues(null);
    }

    /// <summary>
    /// Reading an absent key throws; writing adds it or replaces its value.
    /// </summary>
    public TValue this[TKey key] { get => dictionary[key]; set => dictionary[key] = value; }
    public int Count => dictionary.Count;
    public bool IsReadOnly => false;
    public Dictionary<TKey, TValue>.KeyCollection Keys => dictionary.Keys;
    public Dictionary<TKey, TValue>.ValueCollection Values => dictionary.Values;
    /// <summary>
    /// Unlike the indexer, throws if the key is already there.
    /// </summary>
    public void Add(TKey key, TValue value) => dictionary.Add(key, value);
    public void Add(KeyValuePair<TKey, TValue> item) => dictionary.Add(item.Key, item.Value);
    public bool Remove(TKey key) => dictionary.Remove(key);
    /// <summary>
    /// Removes the entry only if its value matches too: with a = 1 stored, removing (a, 2) returns
    /// false and changes nothing.
    /// </summary>
    public bool Remove(KeyValuePair<TKey, TValue> item) => Contains(item) && dictionary.Remove(item.Key);
    public bool ContainsKey(TKey key) => dictionary.ContainsKey(key);
    public bool ContainsValue(TValue value) => dictionary.ContainsValue(value);
    public bool Contains(KeyValuePair<TKey, TValue> item) =>
        dictionary.TryGetValue(item.Key, out TValue? value) && EqualityComparer<TValue>.Default.Equals(value, item.Value);
    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => dictionary.TryGetValue(key, out value);
    public void Clear() => dictionary.Clear();
    /// <summary>
    /// Dictionary implements this method only explicitly, hence the cast.
    /// </summary>
    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex) => ((ICollection<KeyValuePair<TKey, TValue>>)dictionary).CopyTo(array, arrayIndex);
    /// <summary>
    /// Returns the struct enumerator, so a foreach over this type doesn't box it; enumerating
    /// through an interface does. Changing keys by adding entries during the loop makes the
    /// enumerator throw.
    /// </summary>
    public Dictionary<TKey, TValue>.Enumerator GetEnumerator() => dictionary.GetEnumerator();

    /// <summary>
    /// Explicit, because the public Keys and Values return the concrete collection types and can't
    /// satisfy the interfaces as well.
    /// </summary>
    ICollection<TKey> IDictionary<TKey, TValue>.Keys => dictionary.Keys;
    ICollection<TValue> IDictionary<TKey, TValue>.Values => dictionary.Values;
    IEnumerable<TKey> IReadOnlyDictionary<TKey, TValue>.Keys => dictionary.Keys;
    IEnumerable<TValue> IReadOnlyDictionary<TKey, TValue>.Values => dictionary.Values;
    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => dictionary.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => dictionary.GetEnumerator();

    /// <summary>
    /// Gives access to Dictionary's explicit IDictionary members, which do the type checks for the
    /// untyped methods below.
    /// </summary>
    private IDictionary Untyped => dictionary;
    /// <summary>
    /// Reading gives null for an absent key or one of another type, but writing a key or value of
    /// the wrong type throws.
    /// </summary>
    object? IDictionary.this[object key] { get => Untyped[key]; set => Untyped[key] = value; }
    ICollection IDictionary.Keys => Untyped.Keys;
    ICollection IDictionary.Values => Untyped.Values;
    public bool IsFixedSize => false;
    public bool IsSynchronized => false;
    public object SyncRoot => Untyped.SyncRoot;
    /// <summary>
    /// Throws for a wrong type as well as for a key already present.
    /// </summary>
    void IDictionary.Add(object key, object? value) => Untyped.Add(key, value);
    /// <summary>A key of another type counts as absent.</summary>
    bool IDictionary.Contains(object key) => Untyped.Contains(key);
    /// <summary>
    /// A key of another type is ignored; a null key throws.
    /// </summary>
    void IDictionary.Remove(object key) => Untyped.Remove(key);
    void ICollection.CopyTo(Array array, int index) => Untyped.CopyTo(array, index);
    IDictionaryEnumerator IDictionary.GetEnumerator() => Untyped.GetEnumerator();
}
