using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Events;

/// <summary>Registers the templates of the weekly event and PVP pages.</summary>
internal static class EventContent
{
    public static void Register()
    {
        Assets.RegisterTemplate(nameof(WeeklyEventManager), WeeklyScreen.Build);
        Assets.RegisterTemplate(nameof(PVPEventManager), DuelPage.Build);
        Assets.RegisterTemplate(LeaderboardEntryObject.Address, () => LeaderboardRowTemplate.Make(null).sceneObject);
    }
}
