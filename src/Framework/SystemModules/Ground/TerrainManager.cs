/*
 * Keeps one texture detector per terrain in the scene, so that a surface lookup need not search
 * the scene. The cache is filled in Awake and rebuilt after each scene load, leaving out terrains
 * whose names are on the exclusion list.
 */
namespace VantorFPSRuntime.SystemModules;

using VantorFPSRuntime.CoreModules.Pattern;

/// <summary>Caches the scene's terrains, for footsteps and decals.</summary>
public class TerrainManager : Singleton<TerrainManager>
{
    /// <summary>
    /// Exact terrain names. A change shows only after the next CacheAllTerrains call.
    /// </summary>
    private List<string> excludingTerrains = [];
    private TerrainTextureDetector[]? terrainTextureDetectors;

    protected override void Awake()
    {
        base.Awake();
        CacheAllTerrains(excludingTerrains);
        Scenes.Loaded += OnSceneLoaded;
    }
    protected override void OnDestroy()
    {
        base.OnDestroy();
        Scenes.Loaded -= OnSceneLoaded;
    }

    /// <summary>The manager outlives its scene, so it refreshes the cache for each new one.</summary>
    private void OnSceneLoaded(string scene) => CacheAllTerrains(excludingTerrains);

    /// <summary>
    /// A terrain without data still takes a slot, as a default detector whose terrain is null, so
    /// callers must expect such entries. Passing null excludes nothing, but the next scene load
    /// applies the stored list again.
    /// </summary>
    public void CacheAllTerrains(List<string>? excluding = null) => terrainTextureDetectors =
        [.. SceneObject.FindAll<Terrain>().Where(t => excluding is null || !excluding.Contains(t.name))
            .Select(t => t.terrainData is null ? default : new TerrainTextureDetector(t))];

    /// <summary>
    /// Returns a copy, since the detector is a struct; changes to it must be written back with
    /// SetTerrainTextureDetector. The index must be below GetTerrainTextureDetectorsLength, which
    /// is 0 before caching.
    /// </summary>
    public TerrainTextureDetector GetTerrainTextureDetector(int index) => terrainTextureDetectors![index];
    public void SetTerrainTextureDetector(int index, TerrainTextureDetector value) => terrainTextureDetectors![index] = value;
    public int GetTerrainTextureDetectorsLength() => terrainTextureDetectors?.Length ?? 0;
    public TerrainTextureDetector[]? GetTerrainTextureDetectors() => terrainTextureDetectors;
    public void SetTerrainTextureDetectors(TerrainTextureDetector[]? value) => terrainTextureDetectors = value;
    public List<string> GetExcludingTerrains() => excludingTerrains;
    public void SetExcludingTerrains(List<string> value) => excludingTerrains = value;
    public string GetExcludingTerrain(int index) => excludingTerrains[index];
    public void SetExcludingTerrain(int index, string value) => excludingTerrains[index] = value;
}
