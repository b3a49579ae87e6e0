namespace Tolerance.Game.Guns;

/// <summary>The player's current build, and spawning of live guns from builds.</summary>
public sealed partial class GunManager
{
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

    /// <summary>A live gun with this build; null if the catalogue has no such gun.</summary>
    public GunObject? SpawnShootingRangeGun(GunBuild build)
    {
        GunObject? gun = SpawnNewGun(build.Gun);
        gun?.Show(build);
        return gun;
    }
}
