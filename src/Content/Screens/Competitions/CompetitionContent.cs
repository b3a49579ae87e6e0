using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Competitions;

/// <summary>Registers the templates of the contest, weekly event and PVP pages.</summary>
internal static class CompetitionContent
{
    public static void Register()
    {
        Assets.RegisterTemplate(nameof(ContestManager), ContestScreen.Build);
        Assets.RegisterTemplate(nameof(WeeklyEventManager), WeeklyScreen.Build);
        Assets.RegisterTemplate(nameof(PVPEventManager), DuelPage.Build);
        Assets.RegisterTemplate(LeaderboardEntryObject.Address, () => LeaderboardRowTemplate.Make(null).sceneObject);
    }
}
