namespace Tolerance.Game.Guns;

/// <summary>The templates of all guns.</summary>
public sealed class GunDataAsset : IAsset
{
    public Dictionary<GunID, GunObject> gunData = [];
    /// <summary>Lightweight display models of the same guns, for racks and menus.</summary>
    public Dictionary<GunID, GunDisplay> displays = [];
}

/// <summary>Gun-specific finishes by gun id; shared ones under UNASSIGNED.</summary>
public sealed class CamoDataAsset : IAsset
{
    public Dictionary<GunID, List<CamoData>> camoData = [];
}

public sealed class ReticleDataAsset : IAsset
{
    public List<ReticleData> reticleData = [];
}
