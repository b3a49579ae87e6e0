namespace VantorFPSRuntime.SystemModules;

/// <summary>What a piece of ground is covered with: textures, and how much of each lies in each cell of a grid.</summary>
public sealed class TerrainData(Vector3 size, Texture[] layers, float[,,] weights) : IAsset
{
    public Vector3 size { get; } = size;
    /// <summary>The picture of each covering.</summary>
    public Texture[] layers { get; } = layers;
    /// <summary>By row, column and layer.</summary>
    public float[,,] weights { get; } = weights;
}

/// <summary>A piece of ground, from its object's place towards +X and +Z.</summary>
public sealed class Terrain : Component { public TerrainData? terrainData; }
