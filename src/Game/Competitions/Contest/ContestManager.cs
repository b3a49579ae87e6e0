using System.Collections;
using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>
/// The build contest. Players enter one gun for the week's theme, vote on other entries and earn rewards for the votes they receive. The backend is
/// authoritative for votes and rewards.
/// </summary>
public sealed partial class ContestManager : Singleton<ContestManager>
{
    private const int MaxVoteIcons = 21;
    private const float VoteIconInterval = 0.25f;
    private static readonly TimeSpan WarningTime = TimeSpan.FromHours(5);

    /// <summary>Uses the test leaderboard instead of the live one.</summary>
    public bool isTester;
    /// <summary>How fast the guns turn, in degrees per second.</summary>
    public float gunRotateSpeed = 20;
    /// <summary>Incremented by each refresh, so that stale responses are ignored.</summary>
    private int refreshId;
    [NotCloned] private readonly List<AnimatedVoteUI> animatedVoteUIs = [];
    [NotCloned] private Routine? animatedVoteCorou;

    public string buildContestLeaderboard => isTester ? StatisticNames.ContestTest : StatisticNames.Contest;
    /// <summary>Whether the contest page is open.</summary>
    public bool FromContestPage => AreaRouter.instance.Current == GameArea.Contest;

    protected override void Created() => PlayFabManager.instance.loginTasks.Add(LoginStep.Contest, nameof(ContestManager), Initialize);

    /// <summary>Reads the contest at each login.</summary>
    public Task Initialize() => ReadContest();

    protected override void Start()
    {
        AreaRouter.instance.Register(GameArea.Contest, Show);
        UIManager shell = UIManager.instance;
        foreach (Canvas canvas in (Canvas[])[contestMainCanvas, submitGunCanvas, forceVoteCanvas, voteCanvas, voteNextCanvas, noGunsAvailableCanvas])
            shell.IndividualCanvasAspectHandling(canvas);
        shell.notchedUI.Add(contestMainSafeArea);
        exitContestPageButton.OnClick(AudioManager.instance.PlayButtonBack, ExitContestPage);
        goToDiscordChatButton.OnClick(AudioManager.instance.PlayButton1SFX, SettingsManager.instance.GoToDiscord);
        BindEntry();
        BindVoting();
        BindRewards();
        PlayFabManager.instance.LoggedOut += ForgetPlayer;
        PlayerDataManager.instance.BalancesChanged += UpdateVoteCurrencyAmountUI;
        Log.Info("contest initialized");
    }

    public void EnterContestPage() => AreaRouter.instance.Visit(GameArea.Contest).Forget("Opening the contest");
    public void ExitContestPage()
    {
        AudioManager.instance.PlayWoosh();
        AreaRouter.instance.Return().Forget("Leaving the contest");
    }

    private void Show(bool shown)
    {
        contestMainCanvas.enabled = shown;
        submitGunCanvas.enabled = forceVoteCanvas.enabled = false;
        rewardUIPanel.SetActive(false);
        CloseVoteScreen();
        if (!shown)
        {
            refreshId++;
            Countdown.Stop(contestTimer);
            return;
        }
        ShowPage();
        UpdateTimer();
        LoadingCover.Until(Refresh()).Forget("Reading the contest");
    }

    /// <summary>Reads the contest anew, and shows it if the page is open.</summary>
    private async Task Refresh()
    {
        int id = ++refreshId;
        bool fetched = await ReadContest() && (!FromContestPage || await ReadVoteTokens());
        if (id != refreshId || !FromContestPage) return;
        if (voteCanvas.enabled)
        {
            if (isContestEnded) StopVoting();
            return;
        }
        if (!fetched) UIManager.instance.ShowTryAgain();
        ShowPage();
        ShowNewVotes();
    }

    /// <summary>Redraws the whole page from the player's data.</summary>
    private void ShowPage()
    {
        bool ended = isContestEnded;
        runningUI.SetActive(!ended);
        finishUI.SetActive(ended);
        DestroySpawnedGuns();
        if (playerOwnEntry is { } entry) DisplayContestGun(entry, ended ? finishGunFrame : playerGunFrame);
        if (ended) EventEndsCheck();
        (themeNameText.text, contestThemeDescText.text) = (buildEventData?.ThemeTitle ?? "", buildEventData?.ThemeDescription ?? "");
        contestThemeHeader.text = voteThemeHeader.text = "Building Contest: " + (ended ? finishTimer.text : themeNameText.text);
        gunSubmittedUI.SetActive(gunSubmit);
        foreach (Component invitation in (Component[])[noGunSubmittedDescText, goToGunRackButton, submitToVoteButton]) invitation.SetActive(!gunSubmit);
        (contestPlayerGunNameText.text, contestPlayerGunVoteCountText.text) = (playerOwnEntry?.GunName ?? "", CompetitionText.NumberFormat(voteCount));
        UpdateProgressBar();
        UpdateVoteCurrencyAmountUI();
    }

    private void DisplayContestGun(PlayerEntry entry, RectTransform frame)
    {
        GunStage.Shared.Show(entry.Build, frame, gunRotateSpeed);
        Log.Info("display contest gun");
    }

    private static void DestroySpawnedGuns() => GunStage.Shared.Clear();

    /// <summary>Animates the votes received since the last visit.</summary>
    private void ShowNewVotes()
    {
        const string seen = "localVoteCount";
        if (gunSubmit && !isContestEnded) DoVoteIncreasedEffect(voteCount - Preferences.GetInt(seen));
        Preferences.SetInt(seen, voteCount);
        Preferences.Save();
    }

    /// <summary>Lets an icon rise over the player's gun for each new vote.</summary>
    private void DoVoteIncreasedEffect(int votes)
    {
        animatedVoteCorou?.Stop();
        foreach (AnimatedVoteUI icon in animatedVoteUIs) icon.SetActive(false);
        if (votes > 0) animatedVoteCorou = StartRoutine(SpawnImage(Math.Min(votes, MaxVoteIcons)));
    }

    private IEnumerator SpawnImage(int count)
    {
        for (int i = 0; i < count; i++)
        {
            if (i == animatedVoteUIs.Count) animatedVoteUIs.Add(SceneObject.Instantiate(animatedVoteUIPrefab, animatedVoteUIHolder));
            animatedVoteUIs[i].DoAnim(new Vector2(Rng.Value, Rng.Value) * animatedVoteUIHolder.size);
            yield return new WaitSeconds(VoteIconInterval);
        }
    }
}
