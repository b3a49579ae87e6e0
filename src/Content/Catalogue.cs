namespace Tolerance.Content;

/// <summary>Makes everything authored known to the engine. Each folder of content tells its own addresses and scenes.</summary>
public static class Catalogue
{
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
    }
}
