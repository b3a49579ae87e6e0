namespace Tolerance.Showroom;

/// <summary>The scenes in which something is looked at by itself. No road of the game leads there.</summary>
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
