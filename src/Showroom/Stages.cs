/*
 * Runs the listed previews' own static Register methods one after another; nothing is kept here,
 * so adding or dropping a preview means editing only this list of calls.
 */
namespace Tolerance.Showroom;

/// <summary>Registers the developer preview scenes, which the game never navigates to.</summary>
public static class Stages
{
    public static void Register()
    {
        ComponentSheet.Register();
        GunWall.Register();
        GunSheets.Register();
        BenchSheet.Register();
        FiringBench.Register();
        CaseFloor.Register();
        PlaceViews.Register();
        OutdoorViews.Register();
        Stroller.Register();
        ArmViews.Register();
        WalkingGround.Register();
        PeopleSheets.Register();
        PeopleRange.Register();
    }
}
