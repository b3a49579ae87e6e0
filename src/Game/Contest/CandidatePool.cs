using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game;

/// <summary>Entries of other players to vote on: those that stand near the player's own place on the board.</summary>
internal static class CandidatePool
{
    private const int Wanted = 20;

    /// <summary>Null if the board could not be read.</summary>
    public static async Task<List<PlayerEntry>?> GetLeaderboardStart(Session login, string board)
    {
        Reply<GetLeaderboardResult> own = await login.GetLeaderboardAroundPlayer(board, 1);
        if (!own.Succeeded) return Failed(own.Error);
        int place = own.Result.Leaderboard is [{ } row] ? row.Position : 0;
        var entries = new List<PlayerEntry>();
        // From the player's place downwards, then what stands above it.
        foreach (int start in new[] { place, Math.Max(0, place - Wanted), 0 }.Distinct())
        {
            if (entries.Count >= Wanted) break;
            Reply<GetLeaderboardResult> page = await login.GetLeaderboard(board, start, Wanted);
            if (!page.Succeeded) return entries.Count > 0 ? entries : Failed(page.Error);
            IEnumerable<PlayerLeaderboardEntry> unseen = page.Result.Leaderboard
                .Where(row => row.PlayFabId != login.PlayFabId && !entries.Exists(known => known.PlayFabId == row.PlayFabId));
            entries.AddRange((await Task.WhenAll([.. unseen.Select(row => Read(login, row))])).OfType<PlayerEntry>());
        }
        return entries;
    }

    /// <summary>The entry that leads now; null if there is none.</summary>
    public static async Task<PlayerEntry?> First(Session login, string board)
    {
        Reply<GetLeaderboardResult> page = await login.GetLeaderboard(board, 0, 2);
        foreach (PlayerLeaderboardEntry row in page.Result?.Leaderboard ?? [])
            if (row.PlayFabId != login.PlayFabId && await Read(login, row) is { } entry) return entry;
        return null;
    }

    /// <summary>What somebody has stored of an entry; none without a name. A gun that can't be built is shown as the plain one.</summary>
    private static async Task<PlayerEntry?> Read(Session login, PlayerLeaderboardEntry row)
    {
        const string gun = RecordKeys.BuildContestGun, name = RecordKeys.BuildContestGunName;
        Reply<GetUserDataResult> reply = await login.GetUserData(row.PlayFabId, gun, name);
        if (!reply.Succeeded) Log.Warning("An entry could not be read: " + reply.Error.Report());
        string title = reply.Result?.Data.GetValueOrDefault(name)?.Value ?? "", build = reply.Result?.Data.GetValueOrDefault(gun)?.Value ?? "";
        if (string.IsNullOrWhiteSpace(title) || build.Length == 0) return null;
        return new(row.PlayFabId, row.DisplayName ?? "", title, GunStage.Read(GunSlotData.FromJson(build, out _)), row.StatValue);
    }

    private static List<PlayerEntry>? Failed(BackendError fault)
    {
        Log.Warning("The contest's board could not be read: " + fault.Report());
        return null;
    }
}
