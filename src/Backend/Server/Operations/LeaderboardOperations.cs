/*
 * Serves statistics and their leaderboards to clients, with the title's StatisticRule deciding
 * which names exist, which round is current and what a client may write. Rule and CheckVersion
 * turn the names and versions of leaderboard requests into a known rule and a valid round, or
 * refuse. Page and Around differ in how they choose the first row; both then go through Board,
 * which builds the answer.
 */
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

internal static class LeaderboardOperations
{
    /// <summary>
    /// An absent row count becomes DefaultRows; one above MaxRows is refused, not lowered.
    /// </summary>
    private const int DefaultRows = 10, MaxRows = 100;

    /// <summary>The caller's values in the current rounds. Statistics without a value are omitted.</summary>
    public static GetPlayerStatisticsResult OwnValues(OperationContext call, GetPlayerStatisticsRequest request)
    {
        var result = new GetPlayerStatisticsResult();
        // Without a list of names all of the title's statistics are tried. Unknown names are
        // skipped here, whereas Post and the leaderboard calls refuse them.
        foreach (string name in request.StatisticNames ?? [.. call.Title.Statistics.Keys])
            if (call.Title.Statistics.TryGetValue(name, out StatisticRule? rule) && call.Player.Statistics.Get(name) is { } value)
                result.Statistics.Add(new() { StatisticName = name, Value = value, Version = (uint)rule.VersionAt(call.UtcNow) });
        return result;
    }

    /// <summary>
    /// Updates are checked and posted one by one. If the third is refused, the first two have
    /// already been posted, and the rollback of the transaction removes them.
    /// </summary>
    public static EmptyResult Post(OperationContext call, UpdatePlayerStatisticsRequest request)
    {
        var names = new HashSet<string>();
        foreach (StatisticUpdate update in request.Statistics ?? [])
        {
            StatisticRule rule = Rule(call, update.StatisticName);
            OperationContext.Require(names.Add(rule.Name), BackendErrorCode.DuplicateStatisticName, $"{rule.Name} appears twice in one request");
            // Both limits must be set before a client may write. This has to precede the range
            // check, where comparing with a null limit is false and would give InvalidParams
            // instead.
            OperationContext.Require(rule is { ClientMin: not null, ClientMax: not null },
                BackendErrorCode.APINotEnabledForGameClientAccess, $"{rule.Name} is written by the server only");
            OperationContext.Require(update.Value >= rule.ClientMin && update.Value <= rule.ClientMax,
                BackendErrorCode.InvalidParams, $"{update.Value} is out of range for {rule.Name}");
            int current = rule.VersionAt(call.UtcNow);
            // With round 7 current, an update for 6 is refused as closed and one for 8 as invalid;
            // 7 or no version passes.
            OperationContext.Require(update.Version is null || update.Version == current,
                update.Version < current ? BackendErrorCode.StatisticVersionClosedForWrites : BackendErrorCode.StatisticVersionInvalid,
                "That round is not the current one");
            // Every validator must agree; a title without validators accepts any value that passed
            // the checks above.
            OperationContext.Require(call.Title.StatisticValidators.TrueForAll(allows => allows(call.Player, rule.Name, update.Value)),
                BackendErrorCode.NotAuthorized, $"{update.Value} for {rule.Name} has not been earned");
            call.Player.Statistics.Post(rule.Name, update.Value);
        }
        return new EmptyResult();
    }

    public static GetLeaderboardResult Page(OperationContext call, GetLeaderboardRequest request)
    {
        OperationContext.Require(request.StartPosition >= 0, BackendErrorCode.InvalidParams, "StartPosition must not be negative");
        // Version counts only when UseSpecificVersion is true; otherwise null stands for the
        // current round.
        int? asked = request.UseSpecificVersion == true ? request.Version : null;
        return Board(call, request.StatisticName, asked, request.StartPosition, Rows(request.MaxResultsCount));
    }

    /// <summary>A page centred on the player. A player without a value ranks below the last row.</summary>
    public static GetLeaderboardResult Around(OperationContext call, GetLeaderboardAroundPlayerRequest request)
    {
        int rows = Rows(request.MaxResultsCount);
        int? asked = request.UseSpecificVersion == true ? request.Version : null;
        int version = CheckVersion(call, Rule(call, request.StatisticName), asked);
        Leaderboards boards = call.Transaction.Leaderboards;
        int count = boards.Count(request.StatisticName, version);
        // An unranked player gets the position just after the last row, so the page shows the end
        // of the board.
        int position = boards.PositionOf(call.PlayerOrCaller(request.PlayFabId).Id, request.StatisticName, version) ?? count;
        // At either end of the board the page is shifted, not cut.
        int lastStart = Math.Max(count, position + 1) - rows;
        // With 50 rows on the board and a page of 10, position 48 would start at 43 but is moved
        // back to 40, and position 2 starts at 0 instead of -3. An unranked player has position 50
        // and the page starts at 41: nine rows, with the tenth place left for the player.
        return Board(call, request.StatisticName, asked, Math.Max(0, Math.Min(position - rows / 2, lastStart)), rows);
    }

    /// <summary>
    /// NextReset is the end of the current round even when an older one is shown, and null for a
    /// statistic without rounds.
    /// </summary>
    private static GetLeaderboardResult Board(OperationContext call, string name, int? askedVersion, int start, int count)
    {
        StatisticRule rule = Rule(call, name);
        int version = CheckVersion(call, rule, askedVersion);
        return new()
        {
            Version = version,
            NextReset = rule.Rounds?.EndOf(rule.VersionAt(call.UtcNow)),
            Leaderboard = call.Transaction.Leaderboards.Page(name, version, start, count).ConvertAll(row => new PlayerLeaderboardEntry
            {
                PlayFabId = row.PlayerId, DisplayName = row.DisplayName, Position = row.Position, StatValue = row.Value,
            }),
        };
    }

    private static StatisticRule Rule(OperationContext call, string? name) =>
        name is not null && call.Title.Statistics.TryGetValue(name, out StatisticRule? rule) ? rule
            : throw new RequestRefusedException(BackendErrorCode.StatisticNotFound, $"There is no statistic named {name}");

    private static int CheckVersion(OperationContext call, StatisticRule rule, int? asked)
    {
        int current = rule.VersionAt(call.UtcNow);
        // Rounds count from 0, and past ones stay readable; a future one is refused.
        OperationContext.Require(asked is null || (asked >= 0 && asked <= current), BackendErrorCode.StatisticVersionInvalid, "There is no such round");
        return asked ?? current;
    }

    private static int Rows(int? asked)
    {
        OperationContext.Require(asked is null or (> 0 and <= MaxRows), BackendErrorCode.InvalidParams, $"MaxResultsCount must be between 1 and {MaxRows}");
        return asked ?? DefaultRows;
    }
}
