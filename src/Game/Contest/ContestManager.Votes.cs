using Tolerance.Backend.Wire;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The votes that the player can give. They come back with time, or for a clip once a day.</summary>
public sealed partial class ContestManager
{
    private static int maxVoteCurrency =>
        PlayerDataManager.instance.rechargeTimes.GetValueOrDefault(CurrencyCodes.Votes)?.RechargeMax ?? GameTables.Shipped.Contest.MaxVoteCurrency;

    /// <summary>Reads the balances and gives up the votes above the maximum. False if they did not come.</summary>
    private static async Task<bool> ReadVoteTokens()
    {
        PlayerDataManager wallet = PlayerDataManager.instance;
        if (!await wallet.UpdateCurrencyUI()) return false;
        await wallet.MinusPlayerVoteCurrency(wallet.lastUpdatedVoteCurrencyAmt - maxVoteCurrency);
        return true;
    }

    /// <summary>A clip watched to its end pays votes, once a day.</summary>
    private void OnVoteBoosterButton()
    {
        voteBoosterButton.interactable = false;
        AdsManager.instance.ShowRewardedAds(() => Boost().Forget("Fetching more votes"),
            fail: () => { voteBoosterButton.interactable = true; AdsManager.ShowNoAds(); }, skipped: () => voteBoosterButton.interactable = true);

        async Task Boost()
        {
            await PlayFabManager.instance.OnVoteBoosted();
            voteBoosterButton.interactable = true;
            UpdateVoteCurrencyAmountUI();
        }
    }

    /// <summary>Also called whenever the balances are known anew.</summary>
    public void UpdateVoteCurrencyAmountUI()
    {
        PlayerDataManager wallet = PlayerDataManager.instance;
        VirtualCurrencyRechargeTime? recharge = wallet.rechargeTimes.GetValueOrDefault(CurrencyCodes.Votes);
        int left = wallet.lastUpdatedVoteCurrencyAmt, most = maxVoteCurrency;
        goToVoteButtonRemainedCountText.text = forceVoteRemainedCountText.text = voteNextRemainedCountText.text = $"{left}/{most}";
        goToVoteButton.interactable = forceVoteButton.interactable = voteNextButton.interactable = left > 0;
        goToVoteButtonTimerText.SetActive(gunSubmit && left < most);
        if (left < most)
            Countdown.Show(goToVoteButtonTimerText, recharge?.RechargeTime, static left => "Next vote in: " + TimeLeft.Minutes(left),
                ended: () => wallet.UpdateCurrencyUI().Forget("Reading the votes"));
        voteBoosterButton.SetActive(gunSubmit && left <= 0 && PlayFabManager.instance.hasVoteBooster);
    }
}
