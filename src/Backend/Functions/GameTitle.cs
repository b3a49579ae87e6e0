/*
 * Builds the one Title object through which the generic server reaches this game's rules. Create
 * makes a single Schedule and a single GunRacks and hands them to the feature classes, whose AddTo
 * methods register cloud functions, validators and hooks on the title. Wrapping the registered
 * functions in FunctionGuard comes last, because it covers only what is in the table by then.
 */
using Tolerance.Backend.Population;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Configures the generic server for this game: currencies, catalogues, leaderboards, schedule, functions and simulated players.</summary>
public static class GameTitle
{
    public static Title Create(GameTables tables)
    {
        var title = new Title { MainCatalog = CatalogNames.Guns };
        var schedule = new Schedule(tables);
        foreach (CurrencyEntry currency in tables.Wallet.Currencies)
            title.Currencies[currency.Code] = new(currency.Code, currency.Start, currency.RechargeSeconds, currency.RechargeMax);
        AddStatistics(title, tables, schedule);
        // Each period maps a time to a version number, which is how counters such as the daily
        // free entries start afresh. Days need no table data; the other periods follow the
        // schedule.
        title.Periods[Period.Day] = Schedule.Day;
        title.Periods[Period.Week] = schedule.Weekly.VersionAt;
        title.Periods[Period.Contest] = schedule.Contest.VersionAt;
        title.Periods[Period.DuelEvent] = schedule.Duels.VersionAt;
        new TitleData(tables, schedule).AddTo(title);
        new Catalogs(tables).AddTo(title);

        var simulatedPlayers = new SimulatedPlayers(tables, schedule);
        title.CatchUp = (transaction, _) => simulatedPlayers.Advance(transaction);
        var racks = new GunRacks(tables);
        // The lock filter, the recovery hook, Grants and Shop share this one GunRacks instance.
        title.DataFilter = racks.EnforceLock;
        title.Recovered = racks.RestoreMissing;
        new Prizes(tables).AddTo(title);
        new GunCards(tables).AddTo(title);
        new Grants(tables, racks).AddTo(title);
        new DailyRewards(tables).AddTo(title);
        new Rewards(tables).AddTo(title);
        new RewardLedgerQuery(tables).AddTo(title);
        new SupplyDrops(tables).AddTo(title);
        new Shop(tables, schedule, racks).AddTo(title);
        new EventEntries(tables, schedule).AddTo(title);
        new Contest(tables, schedule).AddTo(title);
        // This joins the score check that EventEntries adds to the same list, so a validator has
        // to return true for statistics it does not judge.
        title.StatisticValidators.Add((player, statistic, index) => ProfilePictures.CanEquip(player, tables, statistic, index));
        title.ClockRolledBack = transaction =>
        {
            foreach (Player player in transaction.RealPlayers()) player.ClampToCurrentPeriod(Period.Day);
            SimulatedPlayers.OnClockRollback(transaction);
        };
        new WeeklyEvents(tables, schedule, simulatedPlayers).AddTo(title);
        AccountFunctions.AddTo(title);
        // ToArray takes a snapshot, so the loop does not enumerate the table it is writing to. A
        // function registered after this line would skip the playerID check and the requestId
        // handling.
        foreach ((string name, CloudFunction function) in title.Functions.ToArray()) title.Functions[name] = FunctionGuard.Wrap(name, function);
        return title;
    }

    private static void AddStatistics(Title title, GameTables tables, Schedule schedule)
    {
        // Avatar and frame bounds are list indexes, so ten avatars allow 0 to 9. The weekly totals
        // have no practical upper bound here because EventEntries limits their growth by the runs
        // entered. Duel wins are summed, so WinDuel posts 1 for each win instead of a new total.
        foreach (StatisticRule rule in new StatisticRule[]
        {
            // Clients may only post level 1, for a new account; the level rises through upgrades.
            new(StatisticNames.PlayerLevel, Aggregation.Max, ClientMin: 1, ClientMax: 1),
            new(StatisticNames.Avatar, ClientMin: 0, ClientMax: tables.Profile.Avatars.Count - 1),
            new(StatisticNames.Frame, ClientMin: 0, ClientMax: tables.Profile.Frames.Count - 1),
            new(StatisticNames.RoomStyle, ClientMin: 0, ClientMax: tables.Racks.RoomStyles.Count),
            new(StatisticNames.Weekly, Rounds: schedule.Weekly, ClientMin: 0, ClientMax: int.MaxValue),
            new(StatisticNames.WeeklyTest, Rounds: schedule.Weekly, ClientMin: 0, ClientMax: int.MaxValue),
            new(StatisticNames.Contest, Rounds: schedule.Contest),
            new(StatisticNames.ContestTest, Rounds: schedule.Contest),
            new(StatisticNames.Duels, Aggregation.Sum),
            new(StatisticNames.EventDuels, Aggregation.Sum, schedule.Duels),
        }) title.Statistics[rule.Name] = rule;
    }
}
