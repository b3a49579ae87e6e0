using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The display guns of racks, menu, contests, events and duels, reused by gun type.</summary>
public sealed partial class GunRackManager
{
    /// <summary>Every display gun that was made and is not forgotten.</summary>
    internal readonly List<GunDisplay> spawnedGunDisplayList = [];

    /// <summary>A display gun for a saved build, which the caller then loads. Null if the record has no valid gun.</summary>
    /// <inheritdoc cref="GetPooledDisplayGun(GunID, bool)"/>
    public GunDisplay? GetPooledDisplayGun(GunSlotData? build, bool forget = false)
    {
        if (build?.gunSaveData is null) Log.Warning("Invalid gunSlotRef or gunSaveData.");
        else if (SavedBuild.GunOf(build) is not { } gun) Log.Warning($"Invalid GunID: {build.gunSaveData.gunID}");
        else return GetPooledDisplayGun(gun, forget);
        return null;
    }

    /// <param name="forget">Forgets the pool first. Pages outside the room do so: they own their guns, and destroy them.</param>
    public GunDisplay? GetPooledDisplayGun(GunID gun, bool forget = false)
    {
        if (forget) spawnedGunDisplayList.Clear();
        GunDisplay? display = spawnedGunDisplayList.Find(made => made.gunItemID == gun && !made.sceneObject.activeInHierarchy && !made.inUse);
        if (display is null)
        {
            if (!GunManager.instance.gunAssets.displays.TryGetValue(gun, out GunDisplay? template))
            {
                Log.Warning($"No gun found or instantiated for GunID: {gun}.");
                return null;
            }
            display = SceneObject.Instantiate(template);
            spawnedGunDisplayList.Add(display);
        }
        display.inUse = true;
        return display;
    }

    /// <summary>The display guns go with their room.</summary>
    private void OnGunRackSceneUnloads() => spawnedGunDisplayList.Clear();
}
