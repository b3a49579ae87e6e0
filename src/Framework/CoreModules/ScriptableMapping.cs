using System.Diagnostics.CodeAnalysis;
using VantorFPSRuntime.CoreModules.Serialization.Collections;

namespace VantorFPSRuntime.CoreModules;

/// <summary>A data asset shared by all its users.</summary>
public abstract class DataAsset : IAsset
{
    public string name = "";
    public override string ToString() => $"{name} ({GetType().Name})";
}

public interface IScriptableMapping { int GetMappingLength(); }

/// <summary>An asset that maps keys to values.</summary>
public abstract class ScriptableMapping : DataAsset, IScriptableMapping
{
    protected ScriptableMapping() { }
    public abstract int GetMappingLength();
}

/// <summary>A mapping keyed by index. Past the end, reads return the default and writes are ignored.</summary>
public class ScriptableMappingArray<T> : ScriptableMapping
{
    protected T[]? mappingValues;

    public T[]? GetMappingValues() => mappingValues;
    public void SetMappingValues(T[]? value) => mappingValues = value;
    public T? GetMappingValue(int index) => index < GetMappingLength() ? mappingValues![index] : default;
    public void SetMappingValue(int index, T value) { if (index < GetMappingLength()) mappingValues![index] = value; }
    public override int GetMappingLength() => mappingValues?.Length ?? 0;
}

/// <summary>Keys are looked up by equality or by their ToString text, so that a copy of a material matches the original.</summary>
public class ScriptableMappingDictionary<TDictionary, TKey, TValue> : ScriptableMapping
    where TDictionary : SerializableDictionary<TKey, TValue>, new() where TKey : notnull
{
    protected TDictionary mapping = new();

    /// <summary>Never replaces a value.</summary>
    public bool Add(TKey key, TValue value)
    {
        if (mapping.ContainsKey(key)) return false;
        mapping.Add(key, value);
        return true;
    }
    public bool Remove(TKey key) => mapping.Remove(key);
    public void ClearMapping() => mapping.Clear();
    public TValue GetValue(TKey key) => mapping[key];
    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => mapping.TryGetValue(key, out value);
    public void SetValue(TKey key, TValue value) => mapping[key] = value;
    public override int GetMappingLength() => mapping.Count;
    public TKey[] GetKeys() => [.. mapping.Keys];

    /// <summary>Compares keys by their text.</summary>
    public bool ContainsKey(TKey? key) => key is not null && TryFindByText(key, out _);

    /// <summary>Looks the key up by its text; falls back to the first value.</summary>
    public TValue CustomGetValue(TKey key)
    {
        if (mapping.Count == 0) throw new ArgumentOutOfRangeException(nameof(key), $"{this} is empty");
        if (key is null) throw new NullReferenceException($"{this} was given a null key");
        return TryFindByText(key, out TValue? value) ? value : mapping.Values.First();
    }

    private bool TryFindByText(TKey key, [MaybeNullWhen(false)] out TValue found)
    {
        string? text = key.ToString();
        foreach ((TKey stored, TValue value) in mapping)
            if (stored.ToString() == text) { found = value; return true; }
        found = default;
        return false;
    }

    public TDictionary GetMapping() => mapping;
    public void SetMapping(TDictionary value) => mapping = value;
}
