using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The room's display guns, reused by gun type.</summary>
public sealed partial class GunRackManager
{
    /// <summary>Every display gun made for this room.</summary>
    private readonly List<GunDisplay> spawnedGunDisplayList = [];

    /// <summary>A display of a saved build; null if the record has no valid gun.</summary>
    public GunDisplay? GetPooledDisplayGun(GunSlotData build)
    {
        GunID? gun = SavedBuild.GunOf(build);
        if (spawnedGunDisplayList.Find(display => display.gunItemID == gun && !display.inUse) is { } idle)
        {
            idle.LoadToSlot(build);
            return idle;
        }
        if (GunManager.instance.SpawnDisplay(build, room!.transform) is not { } made) return null;
        spawnedGunDisplayList.Add(made);
        return made;
    }

    /// <summary>The display guns go with their room.</summary>
    private void OnGunRackSceneUnloads() => spawnedGunDisplayList.Clear();
}
