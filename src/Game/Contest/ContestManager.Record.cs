using System.Globalization;
using System.Text.Json;
using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The running contest and the player's part in it, as the service last told of them.</summary>
public sealed partial class ContestManager
{
    public BuildEventData? buildEventData { get; private set; }
    public DateTime? themeEndTime { get; private set; }
    private BuildContestClaimData claim = new();

    /// <summary>The player's own gun, also after its contest has ended.</summary>
    public PlayerEntry? playerOwnEntry { get; private set; }
    /// <summary>What the player's gun was entered for, once that contest has ended.</summary>
    private ThemeData? endedTheme;
    public bool gunSubmit => playerOwnEntry is not null;
    public int voteCount => claim.StoredVote;
    public int tierUnlocked => claim.TierUnlocked;
    public IReadOnlyList<int> tierClaimed => claim.TierClaimed;
    public int clientCurrentVersion => claim.CurrentVersion;
    /// <summary>The player's gun stood in a contest that is over and not settled yet.</summary>
    public bool isContestEnded => gunSubmit && clientCurrentVersion != runningVersion;
    public bool isRewardPending => isContestEnded || OpenTiers().Any();

    private int runningVersion => int.TryParse(buildEventData?.CurrentVersion, CultureInfo.InvariantCulture, out int version) ? version : clientCurrentVersion;

    public TimeSpan TimeUntilContestEnds() => (themeEndTime ?? Clock.UtcNow) - Clock.UtcNow;

    /// <summary>Reads theme and record. A player without a gun in an old contest begins the running one at once. False if something did not come.</summary>
    private async Task<bool> ReadContest()
    {
        bool known = await GetBuildTheme() && await GetPlayerData();
        if (known && !gunSubmit && clientCurrentVersion != runningVersion)
            known = (await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.SettleContest)).Succeeded && await GetPlayerData();
        if (known && isContestEnded && PlayFabManager.instance.session is { } login)
            endedTheme = (await ContestThemes.GetThemes(login))?.GetPreviousTheme(buildEventData!.ThemeDescription, runningVersion, clientCurrentVersion);
        // The menu counts on under every page, so its timer is the one that tells of the end.
        Countdown.Show(MainMenuManager.instance.contestTimerText, themeEndTime, TimeLeft.ClockMinutes, isRewardPending ? "NEW" : null,
            isRewardPending ? default : LastHours, () => Refresh().Forget("Reading the next contest"));
        MainMenuManager.instance.ToggleMainMenuContestAlert(isRewardPending);
        return known;
    }

    /// <summary>The service counts the votes for the player's gun when it is asked for the theme, so this comes first.</summary>
    private async Task<bool> GetBuildTheme()
    {
        CloudAnswer answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(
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
        const string gun = RecordKeys.BuildContestGun, name = RecordKeys.BuildContestGunName, record = RecordKeys.BuildContestClaim;
        if (PlayFabManager.instance.session is not { } login) return false;
        Reply<GetUserDataResult> reply = await login.GetUserData(null, gun, name, record);
        if (login != PlayFabManager.instance.session) return false;
        if (!reply.Succeeded)
        {
            Log.Warning("Error during task execution: " + reply.Error.Report());
            return false;
        }
        claim = PlayFabManager.ReadRecord(Value(record), ContestJson.Default.BuildContestClaimData) ?? new() { CurrentVersion = -1 };
        playerOwnEntry = null;
        if (Value(gun) is { } build && Value(name) is { } title)
            playerOwnEntry = new(
                login.PlayFabId, PlayFabManager.instance.playerCurrentDisplayName, title, GunStage.Read(GunSlotData.FromJson(build, out _)), voteCount);
        else Log.Info("player data - missing data");
        return true;

        string? Value(string key) => reply.Result!.Data.GetValueOrDefault(key)?.Value;
    }

    /// <summary>Nothing of one player may show for the next.</summary>
    private void Forget()
    {
        (claim, playerOwnEntry, endedTheme, candidates, pairs) = (new(), null, null, [], new());
        submitGunCanvas.enabled = false;    // it stands over the racks
    }
}
