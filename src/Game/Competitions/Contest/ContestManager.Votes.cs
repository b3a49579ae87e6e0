using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Vote tokens. They recharge over time, and a rewarded ad adds more once a day.</summary>
public sealed partial class ContestManager
{
    /// <summary>Today's extra votes are still to be had.</summary>
    public bool VoteBoosterAvailable { get; private set; }

    private static int maxVoteCurrency =>
        PlayerDataManager.instance.rechargeTimes.GetValueOrDefault(CurrencyCodes.Votes)?.RechargeMax ?? GameTables.Shipped.Contest.MaxVoteCurrency;

    /// <summary>Fetches the balances and discards the votes above the maximum. False if the request failed.</summary>
    private static async Task<bool> ReadVoteTokens()
    {
        PlayerDataManager wallet = PlayerDataManager.instance;
        if (!await wallet.UpdateCurrencyUI()) return false;
        await wallet.MinusPlayerVoteCurrency(wallet.lastUpdatedVoteCurrencyAmt - maxVoteCurrency);
        return true;
    }

    /// <summary>Shows a rewarded ad that grants extra votes, once a day.</summary>
    private void OnVoteBoosterButton()
    {
        voteBoosterButton.interactable = false;
        AdsManager.instance.ShowRewardedAds(() => Boost().Forget("Fetching more votes"),
            fail: () => { voteBoosterButton.interactable = true; AdsManager.ShowNoAds(); }, skipped: () => voteBoosterButton.interactable = true);

        async Task Boost() => OnWatchAdBoostVoteCallback(await PlayFabManager.instance.OnVoteBoosted());
    }

    private void OnWatchAdBoostVoteCallback(bool success)
    {
        voteBoosterButton.interactable = !success;
        VoteBoosterAvailable &= !success;
        if (success && FromContestPage) EnterContestPage();
    }

    /// <summary>Also called whenever the balances change.</summary>
    public void UpdateVoteCurrencyAmountUI()
    {
        int left = PlayerDataManager.instance.lastUpdatedVoteCurrencyAmt, max = maxVoteCurrency;
        goToVoteButtonRemainedCountText.text = forceVoteRemainedCountText.text = voteNextRemainedCountText.text = $"{left}/{max}";
        goToVoteButton.interactable = voteNextButton.interactable = left > 0;
        goToVoteButtonTimerText.SetActive(gunSubmit && left < max);
        if (left < max) UpdateNextVoteTime();
        ToggleVoteBoosterButton();
    }

    /// <summary>Counts down to the next vote, and then reads the balances.</summary>
    private void UpdateNextVoteTime()
    {
        PlayerDataManager wallet = PlayerDataManager.instance;
        Countdown.Show(goToVoteButtonTimerText, wallet.rechargeTimes.GetValueOrDefault(CurrencyCodes.Votes)?.RechargeTime,
            static left => "Next vote in: " + TimeLeft.Minutes(left), ended: () => wallet.UpdateCurrencyUI().Forget("Reading the votes"));
    }

    /// <summary>Without votes left, the booster takes the place of the vote button.</summary>
    private void ToggleVoteBoosterButton()
    {
        bool boosts = gunSubmit && PlayerDataManager.instance.lastUpdatedVoteCurrencyAmt <= 0 && VoteBoosterAvailable;
        voteBoosterButton.interactable = true;
        voteBoosterButton.SetActive(boosts);
        goToVoteButton.SetActive(gunSubmit && !boosts);
    }
}
