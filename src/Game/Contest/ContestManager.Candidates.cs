/*
 * Gathers other players' entries in three collections keyed by player ID: rows found, players
 * ruled out and finished entries. GetLeaderboardStart empties them and reads a first page, then
 * EntriesFulfilled moves the start towards the top while fewer than 20 entries are finished. Each
 * page read waits for the names and guns of its new players, so the count is up to date before the
 * next step is decided. Only a failed first page makes the result false; later failures just end
 * the search.
 */
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game;

/// <summary>The entries to vote on: those that rank near the player's own.</summary>
public sealed partial class ContestManager
{
    private const int FetchRadius = 20, FirstRetry = 2, RetryStep = 5, MaxRetry = 20;

    /// <summary>Leaderboard rows by player.</summary>
    private readonly Dictionary<string, PlayerLeaderboardEntry> fetchedEntries = [];
    /// <summary>Players whose entry can't be shown.</summary>
    private readonly HashSet<string> removedEntries = [];
    /// <summary>
    /// The finished entries. Their number, not that of the rows, decides whether the search goes
    /// on, because a row may turn out to have no name or no usable gun.
    /// </summary>
    private readonly Dictionary<string, PlayerEntry> voteEntryDetails = [];

    /// <summary>Collects the entries. False if the leaderboard could not be read.</summary>
    private async Task<bool> GetLeaderboardStart(Session login)
    {
        Log.Info("GetLeaderboardStart initiated.");
        ForgetCandidates();
        Log.Info($"player is in leaderboard {playerInLeaderboard}");
        bool fetched = await FetchLeaderboardEntries(login, playerInLeaderboard ? playerPosition : 0);
        if (fetched) await EntriesFulfilled(login);
        Log.Info("GetLeaderboardStart completed.");
        return fetched;
    }

    /// <summary>Looks further and further above the player's own place, until there are enough entries.</summary>
    private async Task EntriesFulfilled(Session login)
    {
        // The offsets are 2, 7, 12 and 17, so from position 50 the extra pages start at 48, 43, 38
        // and 33. These pages overlap, and TryAdd passes over the rows already known.
        int retryAttempt = FirstRetry;
        // The search also ends when the next offset would reach position 0: from position 10 it
        // reads the pages at 8 and 3, then returns without the warning below.
        for (; voteEntryDetails.Count < FetchRadius && retryAttempt < MaxRetry; retryAttempt += RetryStep)
            if (!await FetchLeaderboardEntries(login, Math.Max(0, playerPosition - retryAttempt)) || playerPosition <= retryAttempt + RetryStep) return;
        if (voteEntryDetails.Count < FetchRadius) Log.Warning("Maximum retry attempts reached. Unable to fulfill the required entries.");
    }

    private async Task<bool> FetchLeaderboardEntries(Session login, int start)
    {
        Reply<GetLeaderboardResult> page = await login.GetLeaderboard(buildContestLeaderboard, start, FetchRadius);
        if (!page.Succeeded)
        {
            Log.Warning("Error during task execution: " + page.Error.Report());
            return false;
        }
        foreach (PlayerLeaderboardEntry row in page.Result.Leaderboard)
            if (row.PlayFabId == login.PlayFabId) Log.Info("this is the player own id, not adding to fetched entries");
            else if (fetchedEntries.TryAdd(row.PlayFabId, row)) Log.Info($"Added new player: {row.PlayFabId}, with position of {row.Position}");
        await FetchLeaderboardEntriesData(login);
        return true;
    }

    /// <summary>Reads the names and guns of the players found last.</summary>
    private Task FetchLeaderboardEntriesData(Session login)
    {
        // Players already finished or ruled out are left out, so a later page doesn't request them
        // again. ToArray fixes the selection before the first Read starts, since Read changes the
        // collections that the filter consults.
        return Task.WhenAll(fetchedEntries.Values.Where(row => !removedEntries.Contains(row.PlayFabId) && !voteEntryDetails.ContainsKey(row.PlayFabId))
            .ToArray().Select(Read));

        async Task Read(PlayerLeaderboardEntry row)
        {
            const string gun = RecordKeys.BuildContestGun, name = RecordKeys.BuildContestGunName;
            Reply<GetUserDataResult> reply = await login.GetUserData(row.PlayFabId, gun, name);
            if (!reply.Succeeded) Log.Warning("Error fetching user data: " + reply.Error.Report());
            // Without a result both strings are empty, so a failed request rules the player out
            // until the next ForgetCandidates.
            string title = reply.Result?.Data.GetValueOrDefault(name)?.Value ?? "", record = reply.Result?.Data.GetValueOrDefault(gun)?.Value ?? "";
            if (title.Length == 0 || record.Length == 0) Remove("Data missing for ");
            else if (GunSlotData.FromJson(record, out _) is not { } slot || !SavedBuild.TryRead(slot, out GunBuild? build, out _))
                Remove("Invalid gunSlotData for ");
            else voteEntryDetails[row.PlayFabId] = new(row.PlayFabId, row.DisplayName ?? "", title, build, row.StatValue);

            void Remove(string reason)
            {
                removedEntries.Add(row.PlayFabId);
                Log.Info($"{reason}{row.PlayFabId}. Adding to removedEntries.");
            }
        }
    }

    /// <summary>
    /// The three are cleared together: an ID left among the removed or finished ones would keep
    /// that player from being read again.
    /// </summary>
    private void ForgetCandidates()
    {
        fetchedEntries.Clear();
        removedEntries.Clear();
        voteEntryDetails.Clear();
    }
}
