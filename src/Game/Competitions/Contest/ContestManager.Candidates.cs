/*
 * Gathers other players' contest entries for voting, from the player's own rank or from the top if
 * the player isn't listed. GetLeaderboardStart clears the old state, reads a page of ids, loads
 * names and guns, searches further if too few are usable, and finally reads the makers' names and
 * votes. An id goes from fetchedEntries into either voteEntryDetails or removedEntries, and is
 * then not loaded again. The leaderboard name and the player's position must be known before the
 * call.
 */
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game;

/// <summary>The entries to vote on: those that rank near the player's own.</summary>
public sealed partial class ContestManager
{
    /// <summary>
    /// FetchRadius is both the page size and the number of entries wanted. The retries start 2, 7,
    /// 12 and 17 places above the player; the next would be 22, which is past MaxRetry.
    /// </summary>
    private const int FetchRadius = 20, FirstRetry = 2, RetryStep = 5, MaxRetry = 20;

    /// <summary>Players found on the leaderboard.</summary>
    private readonly HashSet<string> fetchedEntries = [];
    /// <summary>Players whose entry can't be shown.</summary>
    private readonly HashSet<string> removedEntries = [];
    /// <summary>
    /// Keyed by player id. An entry gets in only with a title and a gun that could be read.
    /// </summary>
    private readonly Dictionary<string, PlayerEntry> voteEntryDetails = [];

    /// <summary>Collects the entries. False if the leaderboard could not be read.</summary>
    private async Task<bool> GetLeaderboardStart(Session login)
    {
        Log.Info("GetLeaderboardStart initiated.");
        ForgetCandidates();
        Log.Info($"player is in leaderboard {playerInLeaderboard}");
        bool fetched = await (playerInLeaderboard ? FetchLeaderboardEntriesAroundPlayer(login) : GetTopLeaderboard(login));
        if (fetched)
        {
            await FetchLeaderboardEntriesData(login);
            await EntriesFulfilled(login);
            // Scores are read last, so that entries found by the extra searches get theirs too.
            await FetchPlayersEntryScore(login);
        }
        Log.Info("GetLeaderboardStart completed.");
        return fetched;
    }

    private Task<bool> GetTopLeaderboard(Session login) => FetchLeaderboardEntries(login, 0);
    /// <summary>
    /// The page begins at the player's own place and runs down the board from there; places above
    /// it come only from the retries.
    /// </summary>
    private Task<bool> FetchLeaderboardEntriesAroundPlayer(Session login) => FetchLeaderboardEntries(login, playerPosition);
    private Task<bool> AdditionalFetchLeaderboardEntries(Session login, int retryAttempt) =>
        FetchLeaderboardEntries(login, Math.Max(0, playerPosition - retryAttempt));

    /// <summary>Looks further and further above the player's own place, until there are enough entries.</summary>
    private async Task EntriesFulfilled(Session login)
    {
        int retryAttempt = FirstRetry;
        for (; voteEntryDetails.Count < FetchRadius && retryAttempt < MaxRetry; retryAttempt += RetryStep)
        {
            // A failed page ends the search but keeps what was found, and GetLeaderboardStart
            // still returns true.
            if (!await AdditionalFetchLeaderboardEntries(login, retryAttempt)) return;
            await FetchLeaderboardEntriesData(login);
            // Stops when the next attempt would reach the top of the board. At position 10 the
            // attempts 2 and 7 start at places 8 and 3, then 10 <= 12 ends the search.
            if (playerPosition <= retryAttempt + RetryStep) return;
        }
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
        // The player's own row is skipped, so nobody is offered their own entry. Pages overlap,
        // and the set drops ids that are already known.
        foreach (PlayerLeaderboardEntry row in page.Result.Leaderboard)
            if (row.PlayFabId == login.PlayFabId) Log.Info("this is the player own id, not adding to fetched entries");
            else if (fetchedEntries.Add(row.PlayFabId)) Log.Info($"Added new player: {row.PlayFabId}, with position of {row.Position}");
        return true;
    }

    /// <summary>Reads the names and guns of the players found last.</summary>
    private Task FetchLeaderboardEntriesData(Session login)
    {
        // Ids already loaded or rejected are left out, so a retry reads only new ones. ToArray
        // fixes the selection before the first Read runs, because Read changes the collections
        // that the filter looks at.
        return Task.WhenAll(fetchedEntries.Where(id => !removedEntries.Contains(id) && !voteEntryDetails.ContainsKey(id)).ToArray().Select(Read));

        async Task Read(string id)
        {
            const string gun = RecordKeys.BuildContestGun, name = RecordKeys.BuildContestGunName;
            Reply<GetUserDataResult> reply = await login.GetUserData(id, gun, name);
            if (!reply.Succeeded) Log.Warning("Error fetching user data: " + reply.Error.Report());
            // A reply without a Result leaves both strings empty, so that player is removed just
            // like one without an entry and isn't asked again until ForgetCandidates runs.
            string title = reply.Result?.Data.GetValueOrDefault(name)?.Value ?? "", record = reply.Result?.Data.GetValueOrDefault(gun)?.Value ?? "";
            if (title.Length == 0 || record.Length == 0) Remove("Data missing for ");
            else if (GunSlotData.FromJson(record, out _) is not { } slot || !SavedBuild.TryRead(slot, out GunBuild? build, out _))
                Remove("Invalid gunSlotData for ");
            else voteEntryDetails[id] = new(id, title, build);

            void Remove(string reason)
            {
                removedEntries.Add(id);
                Log.Info($"{reason}{id}. Adding to removedEntries.");
            }
        }
    }

    /// <summary>Reads who made the entries, and how many votes they have by now.</summary>
    private async Task FetchPlayersEntryScore(Session login)
    {
        // The reads run side by side, and each changes only its own entry. If one fails, that
        // entry keeps the name and score it had and the others are unaffected.
        await Task.WhenAll(voteEntryDetails.Values.Select(Read));
        Log.Info("All player statistics fetched and updated.");

        async Task Read(PlayerEntry entry)
        {
            Reply<GetLeaderboardResult> around = await login.GetLeaderboardAroundPlayer(buildContestLeaderboard, 1, entry.PlayFabId);
            if (!around.Succeeded) Log.Warning("Error retrieving player statistics: " + around.Error.Report());
            else if (around.Result.Leaderboard.Find(row => row.PlayFabId == entry.PlayFabId) is { } row)
            {
                (entry.DisplayName, entry.StatValue) = (row.DisplayName ?? "", row.StatValue);
                Log.Info($"updated {row.PlayFabId} score to {row.StatValue}");
            }
        }
    }

    /// <summary>
    /// The three collections must be cleared together: an id left in removedEntries would keep that
    /// player out of the next round.
    /// </summary>
    private void ForgetCandidates()
    {
        fetchedEntries.Clear();
        removedEntries.Clear();
        voteEntryDetails.Clear();
    }
}
