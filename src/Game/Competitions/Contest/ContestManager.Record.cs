using System.Globalization;
using System.Text.Json;
using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The current contest and the player's entry, as last fetched from the backend.</summary>
public sealed partial class ContestManager
{
    public BuildEventData? buildEventData { get; private set; }
    public DateTime? themeEndTime { get; private set; }
    private BuildContestClaimData claim = new();

    /// <summary>The player's entry. It remains after its contest ends, until that is settled.</summary>
    public PlayerEntry? playerOwnEntry { get; private set; }
    /// <summary>The theme that the player's gun was entered for, once that contest has ended.</summary>
    private ThemeData? endedTheme;
    public bool gunSubmit => playerOwnEntry is not null;
    /// <summary>The votes for the player's entry.</summary>
    public int voteCount { get; private set; }
    /// <summary>The entry's place on the leaderboard, from 0.</summary>
    private int playerPosition;
    private bool playerInLeaderboard;
    public int tierUnlocked => claim.TierUnlocked;
    public IReadOnlyList<int> tierClaimed => claim.TierClaimed;
    public int clientCurrentVersion => claim.CurrentVersion;
    /// <summary>The player has an entry in a contest that has ended but is not settled yet.</summary>
    public bool isContestEnded => gunSubmit && clientCurrentVersion != runningVersion;
    public bool isRewardPending => isContestEnded || UnclaimedTiers().Any();

    private int runningVersion => int.TryParse(buildEventData?.CurrentVersion, CultureInfo.InvariantCulture, out int version) ? version : clientCurrentVersion;

    public TimeSpan TimeUntilContestEnds() => (themeEndTime ?? Clock.UtcNow) - Clock.UtcNow;

    /// <summary>Fetches the theme and the player's data. An old contest without an entry is settled at once. False if a request failed.</summary>
    private async Task<bool> ReadContest()
    {
        bool fetched = await GetBuildTheme() && await GetPlayerData();
        if (fetched && !gunSubmit && clientCurrentVersion != runningVersion) fetched = await EndContest();
        if (fetched && isContestEnded && PlayFabManager.instance.session is { } login)
            endedTheme = (await ContestThemes.GetThemes(login))?.GetPreviousTheme(buildEventData!.ThemeDescription, runningVersion, clientCurrentVersion);
        UpdateTimer();
        MainMenuManager.instance.ToggleMainMenuContestAlert(isRewardPending);
        return fetched;
    }

    /// <summary>Restarts the countdowns of the page and of the menu. They turn red in the last hours, unless a reward waits.</summary>
    private void UpdateTimer()
    {
        TimeSpan urgent = isRewardPending ? default : WarningTime;
        if (FromContestPage) Countdown.Show(contestTimer, themeEndTime, TimeLeft.Clock, "FINISHED", urgent);
        // The menu's keeps running under every page, so it is the one that triggers the refresh at the end.
        Countdown.Show(MainMenuManager.instance.contestTimerText, themeEndTime, TimeLeft.ClockMinutes, isRewardPending ? "NEW" : null, urgent,
            () => Refresh().Forget("Reading the next contest"));
    }

    /// <summary>Must run first: the backend updates the entry's vote count when the theme is requested.</summary>
    private async Task<bool> GetBuildTheme()
    {
        CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(
            FunctionNames.GetTitleDataFromServer, new() { ["ValueToGet"] = TitleKeys.BuildTheme });
        string? text = answer.Result is { ValueKind: JsonValueKind.String } result ? result.GetString() : null;
        if (PlayFabManager.ReadRecord(text, ContestJson.Default.BuildEventData) is not { } theme)
        {
            Log.Warning(answer.Succeeded ? "Failed to GetBuildTheme data from GetTitleDataFromServer."
                : "Failed to Execute Cloud Script for GetBuildTheme : " + answer.Error);
            return false;
        }
        buildEventData = theme;
        DateTime end = RecordDates.Utc(theme.ThemeEndTime);
        themeEndTime = end == DateTime.MinValue ? null : end;
        return true;
    }

    private async Task<bool> GetPlayerData()
    {
        if (PlayFabManager.instance.session is not { } login || !await GetUserContestScore(login) || !await GetUserTitleData(login)) return false;
        VoteBoosterAvailable = await PlayFabManager.instance.CheckForVoteBooster() ?? VoteBoosterAvailable;
        return true;
    }

    /// <summary>Reads the player's entry and claimed tiers. False if the request failed.</summary>
    private async Task<bool> GetUserTitleData(Session login)
    {
        const string gun = RecordKeys.BuildContestGun, name = RecordKeys.BuildContestGunName, record = RecordKeys.BuildContestClaim;
        Reply<GetUserDataResult> reply = await login.GetUserData(null, gun, name, record);
        if (login != PlayFabManager.instance.session) return false;
        if (!reply.Succeeded)
        {
            Log.Warning("Error during task execution: " + reply.Error.Report());
            return false;
        }
        claim = PlayFabManager.ReadRecord(Value(record), ContestJson.Default.BuildContestClaimData) ?? new() { CurrentVersion = -1 };
        // The leaderboard of a new contest no longer has the votes of the last one.
        if (clientCurrentVersion != runningVersion) voteCount = claim.StoredVote;
        playerOwnEntry = null;
        if (Value(gun) is { } build && Value(name) is { } title)
            playerOwnEntry = new(login.PlayFabId, title, GunStage.ParseBuild(GunSlotData.FromJson(build, out _))) { StatValue = voteCount };
        else Log.Info("player data - missing data");
        return true;

        string? Value(string key) => reply.Result!.Data.GetValueOrDefault(key)?.Value;
    }

    /// <summary>Reads the entry's votes and its place on the leaderboard. False if the request failed.</summary>
    private async Task<bool> GetUserContestScore(Session login)
    {
        Reply<GetLeaderboardResult> around = await login.GetLeaderboardAroundPlayer(buildContestLeaderboard, 1);
        if (!around.Succeeded)
        {
            Log.Warning("Failed to retrieve leaderboard for player. Error: " + around.Error.Report());
            return false;
        }
        PlayerLeaderboardEntry? own = around.Result.Leaderboard.Find(row => row.PlayFabId == login.PlayFabId);
        (playerInLeaderboard, playerPosition, voteCount) = (own is not null, own?.Position ?? 0, own?.StatValue ?? 0);
        return true;
    }

    /// <summary>Clears the player's state on logout.</summary>
    private void ForgetPlayer()
    {
        (claim, playerOwnEntry, endedTheme, voteCount, playerInLeaderboard, VoteBoosterAvailable) = (new(), null, null, 0, false, false);
        ForgetCandidates();
        recentEntries.Clear();
        submitGunCanvas.enabled = false; // it may be open over the racks
        claimButtonSelected?.interactable = true; // its claim ended with the session
    }
}
