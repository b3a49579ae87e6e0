/*
 * Builds a list of contest entries around the player's place on the board. It looks up that place,
 * then reads up to three leaderboard pages in turn, fetching the name and gun of a page's new
 * players in parallel. No further page is read once 20 entries are there, but the last page is
 * kept whole, so the list can be longer. A failed lookup, or a failed page while the list is
 * empty, gives null; a later failure returns what was collected.
 */
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game;

/// <summary>Fetches the entries to vote on: those ranked near the player's own.</summary>
internal static class CandidatePool
{
    private const int TargetCount = 20;

    /// <summary>Null if the leaderboard request failed.</summary>
    public static async Task<List<PlayerEntry>?> GetLeaderboardStart(Session login, string board)
    {
        Log.Info("GetLeaderboardStart initiated.");
        List<PlayerEntry>? entries = await EntriesFulfilled(login, board);
        Log.Info("GetLeaderboardStart completed.");
        return entries;
    }

    private static async Task<List<PlayerEntry>?> EntriesFulfilled(Session login, string board)
    {
        Reply<GetLeaderboardResult> own = await login.GetLeaderboardAroundPlayer(board, 1);
        if (!own.Succeeded) return Failed(own.Error);
        Log.Info($"player is in leaderboard {own.Result.Leaderboard.Count > 0}");
        // Anything but exactly one row counts as position 0, so the search begins at the top.
        int position = own.Result.Leaderboard is [{ } row] ? row.Position : 0;
        var entries = new List<PlayerEntry>();
        // Pages can overlap: for position 30, those starting at 10 and 0 share positions 10 to 19.
        // A player whose data was missing stays in the set too and isn't requested again.
        var fetchedEntries = new HashSet<string>();
        // Try the page from the player's rank down, then the page above it, then the top.
        foreach (int start in new[] { position, Math.Max(0, position - TargetCount), 0 }.Distinct())
        {
            // Position 30 gives the starts 30, 10 and 0; position 5 gives only 5 and 0, as the
            // duplicate is dropped.
            if (entries.Count >= TargetCount) break;
            Reply<GetLeaderboardResult> page = await login.GetLeaderboard(board, start, TargetCount);
            if (!page.Succeeded) return entries.Count > 0 ? entries : Failed(page.Error);
            var reads = new List<Task<PlayerEntry?>>();
            foreach (PlayerLeaderboardEntry other in page.Result.Leaderboard)
                if (other.PlayFabId == login.PlayFabId) Log.Info("this is the player own id, not adding to fetched entries");
                else if (fetchedEntries.Add(other.PlayFabId))
                {
                    Log.Info($"Added new player: {other.PlayFabId}, with position of {other.Position}");
                    reads.Add(FetchEntry(login, other));
                }
            // WhenAll returns results in the order of the reads, so a page's entries keep their
            // leaderboard order; OfType drops the nulls.
            entries.AddRange((await Task.WhenAll(reads)).OfType<PlayerEntry>());
        }
        if (entries.Count < TargetCount) Log.Warning("Maximum retry attempts reached. Unable to fulfill the required entries.");
        return entries;
    }

    /// <summary>Fetches one entry; null if its name or gun is missing. An invalid build falls back to the stock gun.</summary>
    private static async Task<PlayerEntry?> FetchEntry(Session login, PlayerLeaderboardEntry row)
    {
        const string gun = RecordKeys.BuildContestGun, name = RecordKeys.BuildContestGunName;
        Reply<GetUserDataResult> reply = await login.GetUserData(row.PlayFabId, gun, name);
        if (!reply.Succeeded) Log.Warning("Error fetching user data: " + reply.Error.Report());
        // Without a result both strings are empty, so a failed request costs this one player and
        // not the whole page.
        string title = reply.Result?.Data.GetValueOrDefault(name)?.Value ?? "", build = reply.Result?.Data.GetValueOrDefault(gun)?.Value ?? "";
        if (!string.IsNullOrWhiteSpace(title) && build.Length > 0)
            return new(row.PlayFabId, row.DisplayName ?? "", title, GunStage.ParseBuild(GunSlotData.FromJson(build, out _)), row.StatValue);
        Log.Info($"Data missing for {row.PlayFabId}. Adding to removedEntries.");
        return null;
    }

    private static List<PlayerEntry>? Failed(BackendError fault)
    {
        Log.Warning("Error during task execution: " + fault.Report());
        return null;
    }
}
