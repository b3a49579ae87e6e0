/*
 * Registers builders under the names by which the reward managers, their tiles and the achievement
 * emblems are requested. Emblems get one address for each pair of symbol and tier count, from 0 to
 * 3.
 */
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Rewards;

/// <summary>Registers the templates of the daily rewards, missions and achievements.</summary>
internal static class RewardContent
{
    public static void Register()
    {
        Assets.RegisterTemplate(nameof(DailyRewardManager), CalendarScreen.Build);
        Assets.RegisterTemplate("Daily Login Item Prefab", CalendarScreen.BuildDayTile);
        Assets.RegisterTemplate(nameof(DailyMissionsManager), MissionScreen.Build);
        Assets.RegisterTemplate(nameof(AchievementManager), AchievementScreen.Build);
        Assets.RegisterTemplate("Achievement Card Prefab", AchievementScreen.BuildCard);
        Color[] metals = [Emblems.None, Emblems.Bronze, Emblems.Silver, Emblems.Gold];
        foreach (string symbol in Emblems.Symbols)
            for (int tiers = 0; tiers < metals.Length; tiers++)
            {
                // The copy is needed because the lambda runs later: by then the shared loop
                // variable would be 4, past the end of metals.
                Color metal = metals[tiers];
                Assets.Register(AchievementEmblem.AddressOf(symbol, tiers), () => Emblems.Of(symbol, metal));
            }
    }
}
