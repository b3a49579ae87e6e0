/*
 * Maps surfaces to lists of decal templates for the lookups in Decal. FindFor tries the key itself
 * first, then the text comparison, and returns null when neither finds an entry, which callers
 * treat as having no decal.
 */
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Serialization.Collections;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime;

public class DecalDictionary : SerializableDictionary<object, PoolObjectStorage>
{
    /// <summary>
    /// Keys and values are kept as two arrays, which the base class reads and replaces through the
    /// overrides below.
    /// </summary>
    private object[]? keys;
    private PoolObjectStorage[]? values;
    protected override object[]? GetKeys() => keys;
    protected override PoolObjectStorage[]? GetValues() => values;
    protected override void SetKeys(object[]? keys) => this.keys = keys;
    protected override void SetValues(PoolObjectStorage[]? values) => this.values = values;
}

/// <summary>The decals for each surface, keyed by physics material or terrain texture.</summary>
public class DecalMapping : ScriptableMappingDictionary<DecalDictionary, object, PoolObjectStorage>
{
    /// <summary>Falls back to comparing keys by their text.</summary>
    internal PoolObject[]? FindFor(object surface) =>
        (TryGetValue(surface, out PoolObjectStorage? decals) || ContainsKey(surface) && (decals = CustomGetValue(surface)) is not null)
            ? decals.GetStorageData() : null;
}
