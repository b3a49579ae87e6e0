using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Serialization.Collections;
using VantorFPSRuntime.SystemModules;

namespace VantorFPSRuntime;

public class DecalDictionary : SerializableDictionary<object, PoolObjectStorage>
{
    private object[]? keys;
    private PoolObjectStorage[]? values;
    protected override object[]? GetKeys() => keys;
    protected override PoolObjectStorage[]? GetValues() => values;
    protected override void SetKeys(object[]? keys) => this.keys = keys;
    protected override void SetValues(PoolObjectStorage[]? values) => this.values = values;
}

/// <summary>The marks for each surface: a physics material, or a texture of the ground.</summary>
public class DecalMapping : ScriptableMappingDictionary<DecalDictionary, object, PoolObjectStorage>
{
    /// <summary>A surface that only reads like a known one is known too.</summary>
    internal PoolObject[]? FindFor(object surface) =>
        (TryGetValue(surface, out PoolObjectStorage? marks) || ContainsKey(surface) && (marks = CustomGetValue(surface)) is not null)
            ? marks.GetStorageData() : null;
}
