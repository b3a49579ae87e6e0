/*
 * Validates what players earn over time: CheckRewards covers the login calendar, daily missions,
 * achievements, avatar frames and news, and CheckCompetitions covers the contest, weekly events
 * and duels. Both read the shared tables and pass each rule to the Require helpers with a file
 * name and a message. Many rules tie an id to its position or demand a strictly rising list, so
 * inserting an entry in the middle usually means renumbering or adjusting its neighbours. Falling
 * sequences are negated first, so that the same ascending check serves them too.
 */
namespace Tolerance;

internal sealed partial class TableCheck
{
    private void CheckRewards()
    {
        CalendarTable calendar = tables.Calendar;
        Require(calendar.CalenderReward1.Count == calendar.CalenderSize && calendar.CalenderReward2.Count == calendar.CalenderSize,
            "daily-calendar.json", "a calendar needs calenderSize days");
        // Numbering runs on through both calendars: if the first has 7 days, day 8 in a message is
        // the first day of the second.
        foreach ((DailyRewardItem day, int number) in calendar.CalenderReward1.Concat(calendar.CalenderReward2).Select((day, i) => (day, i + 1)))
        {
            // Finish and reticle days are judged by their item, and the remaining types by their
            // amount.
            bool pays = day.RewardType switch
            {
                DAILY_REWARD_TYPE.CAMO => day.CamoData != null,
                DAILY_REWARD_TYPE.RETICLE => day.ReticleData != null,
                _ => day.CurrencyAmount > 0,
            };
            Require(pays, $"daily-calendar.json day {number}", "pays nothing");
        }
        // The test looks at the item fields and not at the reward type, so an item left on a cash
        // day fails as well.
        Require(calendar.CalenderReward2.All(d => d.CamoData == null && d.ReticleData == null), "daily-calendar.json calenderReward2",
            "this calendar repeats, an item would be paid twice");

        MissionTable missions = tables.Missions;
        RequireUnique("daily-missions.json", missions.Missions.Select(m => m.MissionName));
        Require(missions.RequiredMissions <= missions.Missions.Count, "daily-missions.json", "asks for more missions than there are");

        IReadOnlyList<AchievementData> achievements = tables.Achievements.AchievementDataList;
        RequireUnique("achievements.json", achievements.Select(a => a.AchievementId));
        foreach (AchievementData a in achievements)
        {
            string where = $"achievements.json {a.AchievementId}";
            int sign = a.EventType == AchievementEventType.RankingEvent ? -1 : 1; // a better rank is a smaller number
            Require(a.AchievementTierDetails.Count == 3, where, "a card shows three tiers");
            // Ranks of 100, 50 and 10 become -100, -50 and -10, which ascend. The check for values
            // above 0 uses the numbers without the sign.
            RequireAscending(where, a.AchievementTierDetails.Select(t => sign * t.TierRequirement), strictly: true);
            RequireAscending(where + " reward", a.AchievementTierDetails.Select(t => t.TierReward), strictly: true);
            Require(a.AchievementTierDetails.All(t => t is { TierRequirement: > 0, TierReward: > 0 }), where, "requirement or reward at 0");
        }
        // Adding a gun therefore means adding two achievements whose ids are built from its
        // lower-case id. The event type must match too, so an entry with the right id but another
        // event does not count.
        foreach (GunID gun in GameTables.GunIds)
        {
            string name = gun.ToString().ToLowerInvariant();
            Require(achievements.Any(a => a.AchievementId == name + "_operator" && a.EventType == AchievementEventType.GunCollection)
                && achievements.Any(a => a.AchievementId == "trials_" + name && a.EventType == AchievementEventType.Trials),
                "achievements.json", $"{gun} needs its _operator and trials_ entries");
        }
        // A frame's value is its tile index, so the list position has to equal the value.
        Require(tables.Profile.Frames.Select(f => f.FrameID).SequenceEqual(Enum.GetValues<FrameID>()), "profile.json",
            "the frames must be all ids in their order");
        // The id's name marks a panel as seen, so two panels with one id would share that mark.
        RequireUnique("texts.json news", tables.Texts.News.Select(n => n.NewsID));
    }

    private void CheckCompetitions()
    {
        ContestTable contest = tables.Contest;
        RequireAscending("contest.json contestRewards", contest.ContestRewards.Select(t => t.VotePoints), strictly: true);
        // Segments are the steps between tiers: tiers at 10, 30 and 60 points fit segments of 10,
        // 20 and 30, which add up to 60. The index [^1] needs at least one tier.
        Require(contest.SegmentPoints.Sum() == contest.ContestRewards[^1].VotePoints, "contest.json segmentPoints", "must add up to the last tier");
        foreach (ContestTierEntry tier in contest.ContestRewards)
            foreach (RewardEntry reward in tier.RewardsPayout) RequirePayout($"contest.json tier {tier.VotePoints}", reward.Payout);
        Require(contest.Themes.Select((t, i) => t.ThemeId == $"buildContestTheme_{i + 1}").All(right => right), "contest.json themes", "ids count up from 1");
        // Colours are six bare hex digits: FF8800 passes, while #FF8800 has seven characters and
        // fails.
        foreach (ThemeEntry theme in contest.Themes)
            Require(theme.Finishes.Count > 0 && theme.Colors.Count > 0 && theme.Colors.All(hex => hex.Length == 6 && hex.All(char.IsAsciiHexDigit)),
                $"contest.json {theme.ThemeId}", "a theme has finishes and colours");

        WeeklyEventTable weekly = tables.WeeklyEvents;
        // Variations refer to events by number, and the range test below treats that number as a
        // position in this list.
        Require(weekly.Events.Select((e, i) => e.EventId == i).All(right => right), "weekly-events.json", "eventId must equal the position");
        foreach (IReadOnlyList<int> variation in weekly.Variations)
            Require(variation.Count > 0 && variation.Distinct().Count() == variation.Count && variation.All(e => e >= 0 && e < weekly.Events.Count),
                $"weekly-events.json variation [{string.Join(", ", variation)}]", "names no event, or one twice");
        Require(weekly.RewardByRank[^1].LastRank == null, "weekly-events.json rewardByRank", "the last entry is for everyone else");
        // The open-ended last entry is left out because it has no rank to compare. A null further
        // up counts as 0 and breaks the ascent after a positive rank.
        RequireAscending("weekly-events.json rewardByRank", weekly.RewardByRank.SkipLast(1).Select(r => r.LastRank ?? 0), strictly: true);
        RequireAscending("weekly-events.json rivalScores", weekly.Rivals.RivalScores.Select(s => s.Rank), strictly: true);
        // Negating the scores demands that they fall as the rank number rises: 900 then 700
        // becomes -900 then -700.
        RequireAscending("weekly-events.json rivalScores", weekly.Rivals.RivalScores.Select(s => -s.Score), strictly: true);
        // Together with the strict rank order above, fixing both ends keeps every rank on the
        // curve between 1 and the number of rivals.
        Require(weekly.Rivals.RivalScores[0].Rank == 1 && weekly.Rivals.RivalScores[^1].Rank == weekly.Rivals.Count,
            "weekly-events.json rivals", "the curve runs from rank 1 to the last rival");

        DuelTable duels = tables.Duels;
        RequireAscending("pvp.json rewardProgress", duels.RewardProgress.Select(t => t.ScoreRequired), strictly: true);
        RequireAscending("pvp.json prizes", duels.RewardProgress.Select(t => t.PrizeAmount), strictly: true);
        // Since ids equal positions, a map inserted in the middle shifts the ids of those after
        // it.
        Require(duels.PvpRangeData.Select((m, i) => m.MapID == i).All(right => right), "pvp.json pvpRangeData", "mapID must equal the position");
        Require(duels.DefaultBots.Count > 0, "pvp.json defaultBots", "the first duel needs an opponent");

        // Weeks run from Monday, the contest from Wednesday.
        foreach ((string file, DateOnly start, DayOfWeek day) in new[]
        {
            ("weekly-events.json", weekly.FirstStart, DayOfWeek.Monday),
            ("pvp.json", duels.FirstStart, DayOfWeek.Monday),
            ("medal-shop.json", tables.MedalShop.Season.FirstStart, DayOfWeek.Monday),
            ("contest.json", contest.FirstStart, DayOfWeek.Wednesday),
        })
            Require(start.DayOfWeek == day, file, $"{start:yyyy-MM-dd} is not a {day}");
    }
}
