/*
 * Passes one call on to the static Register of each listed preview type, in this order; a new
 * preview needs its own line here to be registered along with the others.
 */
namespace Tolerance.Showroom;

/// <summary>Registers the developer preview scenes, which the game never navigates to.</summary>
public static class ShowroomScenes
{
    public static void Register()
    {
        ComponentSheet.Register();
        GunWall.Register();
        GunSheets.Register();
        BenchSheet.Register();
        FiringBench.Register();
        CaseFloor.Register();
        IndoorViews.Register();
        OutdoorViews.Register();
        PreviewWalker.Register();
        ArmViews.Register();
        PathfindingDemo.Register();
        CharacterSheets.Register();
        CharacterRange.Register();
    }
}
