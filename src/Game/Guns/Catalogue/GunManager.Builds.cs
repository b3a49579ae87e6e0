namespace Tolerance.Game.Guns;

/// <summary>The build that the player takes along, and the live and display guns made from builds.</summary>
public sealed partial class GunManager
{
    /// <summary>Inactive parent of clones that belong to no scene.</summary>
    public Transform cloneGunHolder = null!;
    private GunBuild? chosenBuild;

    /// <summary>The gun for ranges, the simulator and the proving ground: the last one taken from a rack, or else the player's favourite.</summary>
    public GunBuild ChosenBuild { get => chosenBuild ?? OwnBuilds.Favourite; set => chosenBuild = value; }

    /// <summary>A saved build could not be used. The text tells the player; the gun shows its default build.</summary>
    public event Action<string>? BuildDamaged;

    internal void ReportDamagedBuild(string gun, string problem)
    {
        Log.Warning($"The saved {gun} can't be read, so it is shown as new and stays saved: {problem}");
        BuildDamaged?.Invoke($"Your saved {gun} build is damaged. Showing default parts.");
    }

    /// <summary>A light model that shows a saved build; null where the record names no gun.</summary>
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
