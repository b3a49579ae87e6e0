namespace Tolerance.Game.Guns;

/// <summary>Guns to hold and fire, made from the builds that display guns show.</summary>
public sealed partial class GunManager
{
    /// <summary>Carries copies that no scene owns.</summary>
    public Transform cloneGunHolder = null!;
    /// <summary>The manager's own copy of the display gun that was last made into a live one; it goes along from scene to scene.</summary>
    public GunDisplay? display { get; private set; }
    /// <summary>Changes with every new <see cref="display"/>.</summary>
    public int displayInstanceId { get; private set; }

    /// <summary>
    /// Raised for a display gun's copy and its live gun, with the page that asked for them; pages that make guns for their visitors remember
    /// and remove them.
    /// </summary>
    public event Action<SceneObject, string>? GunSpawned;
    /// <summary>A saved build could not be used. The text tells the player; the gun shows its default build.</summary>
    public event Action<string>? BuildDamaged;

    internal void ReportDamagedBuild(string gun, string problem)
    {
        Log.Warning($"The saved {gun} can't be read, so it is shown as new and stays saved: {problem}");
        BuildDamaged?.Invoke($"Your saved {gun} is damaged and shown as new");
    }

    /// <summary>A light model that shows a saved build; null where the record names no gun.</summary>
    public GunDisplay? SpawnDisplay(GunSlotData record, Transform? parent = null)
    {
        if (SavedBuild.GunOf(record) is not { } gun || !gunAssets.displays.TryGetValue(gun, out GunDisplay? template))
        {
            Log.Warning("Invalid GunID: " + record.gunSaveData?.gunID);
            return null;
        }
        GunDisplay display = SceneObject.Instantiate(template, parent);
        display.LoadToSlot(record);
        return display;
    }

    /// <summary>A live gun with a display gun's build; none where the catalogue has no such gun.</summary>
    /// <param name="spawnPos">The page that asks.</param>
    public GunObject? SpawnShootingRangeGun(GunDisplay display, string spawnPos)
    {
        Keep(display);
        if (SpawnNewGun(display.gunItemID) is not { } gun) return null;
        GunSpawned?.Invoke(this.display!.sceneObject, spawnPos);
        GunSpawned?.Invoke(gun.sceneObject, spawnPos);
        gun.Show(display.build);
        return gun;
    }

    /// <summary>Takes a copy of a display gun along to the next scene, as <see cref="display"/>.</summary>
    public void Keep(GunDisplay shown)
    {
        GunDisplay copy = SceneObject.Instantiate(shown, cloneGunHolder);
        SceneObject.Destroy(display.IsAlive() ? display.sceneObject : null);
        (display, displayInstanceId) = (copy, displayInstanceId + 1);
    }
}
