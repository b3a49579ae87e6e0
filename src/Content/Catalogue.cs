using Tolerance.Engine;

namespace Tolerance.Content;

/// <summary>Makes everything authored known to the engine. Each folder of content tells its own addresses and scenes.</summary>
public static class Catalogue
{
    /// <summary>Begins aside what the first scene needs and takes long: the tables and the guns in the menu's room.</summary>
    public static void Begin() => Task.Run(Rooms.GunsmithWall.PrepareGuns).Forget("Preparing the first room");

    public static void Register()
    {
        new Sounds.SoundSet().Register();
        Rooms.RoomContent.Register();
        Effects.ShotEffects.Register();
        Screens.Shell.ShellContent.Register();
        Screens.ComponentSheet.Register();
        Guns.GunCatalogue.Register();
        Controls.PlayerControls.Register();
        Showroom.Showroom.Register();
        Showroom.GunWall.Register();
        Showroom.GunSheets.Register();
        Effects.ImpactMarks.Register();
        Showroom.FiringBench.Register();
        Targets.TargetKit.Register();
        Targets.Breakables.Register();
    }
}
