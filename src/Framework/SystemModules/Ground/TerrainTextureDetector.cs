namespace VantorFPSRuntime.SystemModules;

/// <summary>Finds a terrain's dominant texture at a point. Keeps the terrain data it was given, even if the terrain's is replaced.</summary>
public struct TerrainTextureDetector
{
    private readonly Terrain? terrain;
    private TerrainData? terrainData;
    private int alphamapWidth, alphamapHeight;
    private float[,,]? splatmapData;
    private int numTextures;

    public TerrainTextureDetector(Terrain terrain)
    {
        this.terrain = terrain;
        if (terrain.terrainData is { } data) SetTerrainData(data);
    }

    public readonly Terrain? GetTerrain() => terrain;
    public void SetTerrainData(TerrainData value)
    {
        (terrainData, splatmapData) = (value, value.weights);
        (alphamapHeight, alphamapWidth) = (value.weights.GetLength(0), value.weights.GetLength(1));
        numTextures = alphamapWidth * alphamapHeight == 0 ? 0 : value.weights.GetLength(2);
    }

    public readonly Vector3 ConvertToSplatMapCoordinate(Vector3 worldPosition)
    {
        Vector3 part = (worldPosition - terrain!.transform.position) / terrainData!.size;
        return new(part.X * alphamapWidth, 0, part.Z * alphamapHeight);
    }

    /// <summary>The layer with the highest weight; the first wins a tie.</summary>
    public readonly int GetActiveTextureId(Vector3 position)
    {
        if (numTextures <= 0) return 0;
        Vector3 cell = ConvertToSplatMapCoordinate(position);
        // A hit on the very edge belongs to the last cell.
        int row = Math.Clamp((int)cell.Z, 0, alphamapHeight - 1), column = Math.Clamp((int)cell.X, 0, alphamapWidth - 1), best = 0;
        for (int layer = 0; layer < numTextures; layer++)
            if (splatmapData![row, column, layer] > splatmapData[row, column, best]) best = layer;
        return best;
    }
    public readonly Texture? GetActiveTexture(Vector3 position) => terrainData?.layers is { Length: > 0 } layers ? layers[GetActiveTextureId(position)] : null;

    public readonly TerrainData? GetTerrainData() => terrainData;
    public readonly int GetAlphamapWidth() => alphamapWidth;
    public readonly int GetAlphamapHeight() => alphamapHeight;
    public readonly float[,,]? GetSplatmapData() => splatmapData;
    public readonly int GetNumTextures() => numTextures;
}
