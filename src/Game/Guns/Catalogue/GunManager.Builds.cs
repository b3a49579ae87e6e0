namespace Tolerance.Game.Guns;

/// <summary>The player's current build, and spawning of live and display guns from builds.</summary>
public sealed partial class GunManager
{
    /// <summary>Inactive parent of clones that belong to no scene.</summary>
    public Transform cloneGunHolder = null!;
    private GunBuild? chosenBuild;

    /// <summary>The build for ranges, the simulator and the proving ground: the last one picked from a rack, or else the player's favourite.</summary>
    public GunBuild ChosenBuild { get => chosenBuild ?? PlayerBuilds.Favourite; set => chosenBuild = value; }

    /// <summary>Raised with a message for the player when a saved build is unusable and the default build is shown instead.</summary>
    public event Action<string>? BuildDamaged;

    internal void ReportDamagedBuild(string gun, string problem)
    {
        Log.Warning($"The saved {gun} can't be read; showing the default build and keeping the record: {problem}");
        BuildDamaged?.Invoke($"Your saved {gun} build is damaged. Showing default parts.");
    }

    /// <summary>Spawns a display model of a saved build; null if the record has no valid gun.</summary>
    public GunDisplay? SpawnDisplay(GunSlotData record, Transform? parent = null)
    {
        if (record.gunSaveData is null) Log.Warning("Invalid gunSlotRef or gunSaveData.");
        else if (SavedBuild.GunOf(record) is not { } gun) Log.Warning($"Invalid GunID: {record.gunSaveData.gunID}");
        else if (!gunAssets.displays.TryGetValue(gun, out GunDisplay? template)) Log.Warning($"No gun found or instantiated for GunID: {gun}.");
        else
        {
            GunDisplay shown = SceneObject.Instantiate(template, parent);
            shown.LoadToSlot(record);
            return shown;
        }
        return null;
    }

    /// <summary>A live gun with this build; null if the catalogue has no such gun.</summary>
    public GunObject? SpawnShootingRangeGun(GunBuild build)
    {
        GunObject? gun = SpawnNewGun(build.Gun);
        gun?.Show(build);
        return gun;
    }

    // The game doesn't call these: it reads ChosenBuild.

    /// <summary>A hidden display gun that shows <see cref="ChosenBuild"/>.</summary>
    public GunDisplay display
    {
        get
        {
            GunBuild build = ChosenBuild;
            if (field.IsAlive() && field.build == build) return field;
            if (field.IsAlive()) SceneObject.Destroy(field.sceneObject);
            displayInstanceId++;
            return field = SpawnDisplay(build.Save(-1), cloneGunHolder)!;
        }
    }

    /// <summary>Changes with every new <see cref="display"/>.</summary>
    public int displayInstanceId { get; private set; }
}
