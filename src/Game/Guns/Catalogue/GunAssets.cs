namespace Tolerance.Game.Guns;

/// <summary>The templates of all guns.</summary>
public sealed class GunDataAsset : IAsset
{
    public Dictionary<GunID, GunObject> gunData = [];
    /// <summary>The light models of the same guns, for racks and pages.</summary>
    public Dictionary<GunID, GunDisplay> displays = [];
}

/// <summary>The finishes: those of one gun under its id, those that fit every gun under UNASSIGNED.</summary>
public sealed class CamoDataAsset : IAsset
{
    public Dictionary<GunID, List<CamoData>> camoData = [];
}

public sealed class ReticleDataAsset : IAsset
{
    public List<ReticleData> reticleData = [];
}
