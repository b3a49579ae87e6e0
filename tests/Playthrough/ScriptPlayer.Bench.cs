/*
 * Drives the workshop's bench to photograph reticles and exploded guns for visual comparison. Both
 * kinds of sheet go through OpenBench for each gun build, then switch the bench to the wanted view
 * and hand the captured frames to ContactSheet. The files land in the player's output folder.
 */
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Playthrough;

// Contact sheets of the workshop's bench.
public sealed partial class ScriptPlayer
{
    private static WorkshopManager Workshop => WorkshopManager.instance;

    /// <summary>Saves the reticle or exploded-view contact sheets, or opens the bench with a stock gun.</summary>
    private string? Bench(string what)
    {
        if (what == "reticles") SaveReticleSheets();
        else if (what == "exploded") SaveExplodedSheet();
        else OpenBench(GunBuild.Default(Enum.Parse<GunID>(what)));
        return null;
    }

    private void OpenBench(GunBuild build)
    {
        // A bench that is still open is left first. Otherwise the wait below could be satisfied by
        // the previous gun's bench.
        if (Workshop.basicBuildMode) Wait(AreaRouter.instance.Return());
        Workshop.PrepEditGun(build);
        Until(static () => Workshop.basicBuildMode && !AreaRouter.instance.IsTransitioning);
        Advance(1.5f);
    }

    private void SaveReticleSheets()
    {
        // The index is the part's place in its own gun's kit, which is what the build needs to
        // mount it.
        var sights = GameTables.GunIds.SelectMany(static gun =>
            (GameTables.Shipped.PartKits[gun].Category(PART_CATEGORY.SIGHT)?.GunParts ?? []).Select((part, index) => (Gun: gun, Part: part, Index: index)));
        // A sight shared by several guns is shown once, on the first gun that has it.
        foreach ((GunID gun, PartEntry part, int index) in sights.Where(static s => s.Part.CustomizeType is not null).DistinctBy(static s => s.Part.Id))
        {
            GunBuild build = GunBuild.Default(gun);
            OpenBench(build.With(PART_CATEGORY.SIGHT, build[PART_CATEGORY.SIGHT] with { Index = index }));
            Workshop.OnReticleButtonClick();
            Advance(1);
            // Select is lazy: each reticle is applied and captured only when Save asks for the
            // next picture.
            ContactSheet.Save(Path.Combine(folder, part.Id + ".png"), GunManager.instance.reticleAssets.reticleData.Select(reticle =>
            {
                Workshop.OnChangeReticle(reticle, true);
                return ContactSheet.Center(Capture(), Screen.height / 4);
            }), columns: 10, downscale: 1);
        }
    }

    private void SaveExplodedSheet() => ContactSheet.Save(Path.Combine(folder, "exploded.png"), GameTables.GunIds.Select(gun =>
    {
        OpenBench(GunBuild.Default(gun));
        Workshop.ToggleQuickBuildMode(true);
        Advance(1);
        return Capture();
    }), columns: 4, downscale: 2);
}
