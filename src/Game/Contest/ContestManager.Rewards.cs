using System.Text.Json.Nodes;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>What the votes for the player's gun bring: one reward after the other while the contest runs, the rest at its end.</summary>
public sealed partial class ContestManager
{
    private static IReadOnlyList<ContestTierEntry> contestRewards => GameTables.Shipped.Contest.ContestRewards;

    private void BindRewards()
    {
        for (int i = 0; i < rewardsTier.Length; i++)
        {
            int tier = i;
            rewardsTier[i].voteRequired.text = $"{contestRewards[i].VotePoints} votes";
            rewardsTier[i].rewardText.text = Describe(Sum([i]));
            rewardsTier[i].claimRewardButton.OnClick(AudioManager.instance.PlayButton1SFX, () => GiveReward(tier).Forget("Claiming a reward"));
        }
        claimFinishButton.OnClick(AudioManager.instance.PlayButton1SFX, () => EndContest().Forget("Settling the contest"));
    }

    private void UpdateProgressBar()
    {
        progressBar.value = voteCount;
        for (int i = 0; i < rewardsTier.Length; i++)
        {
            bool reached = i <= tierUnlocked, claimed = tierClaimed.Contains(i);
            rewardsTier[i].lockUnlock.SetActive(!reached);
            rewardsTier[i].claimedObj.SetActive(claimed);
            rewardsTier[i].claimRewardButton.SetActive(reached && !claimed);
        }
    }

    private IEnumerable<int> OpenTiers() => Enumerable.Range(0, tierUnlocked + 1).Where(tier => !tierClaimed.Contains(tier));

    private async Task GiveReward(int tier)
    {
        ShopItemData pays = Sum([tier]);
        bool paid;
        using (UIManager.instance.ShowWaiting())
        {
            var currencies = new JsonObject(pays.payout.Select(line => KeyValuePair.Create(CurrencyCodes.Of(line.payoutType), (JsonNode?)line.payoutAmount)));
            CloudAnswer answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(
                FunctionNames.GrantMultipleCurrencies, new() { ["tier"] = tier, ["currencies"] = currencies }, playStreamEvent: true);
            paid = answer.Succeeded;
            if (!await ReadContest() || !paid) UIManager.instance.ShowTryAgain();
            await PlayerDataManager.instance.UpdateCurrencyUI();
        }
        if (paid) ShopManager.instance.itemGainAnimation.AssignIAPItemGain(pays);
        if (fromContestPage && !voteCanvas.enabled) ShowPage();
    }

    private void ShowFinish()
    {
        finishTimer.text = schedule.Theme(clientCurrentVersion).ThemeTitle;
        finishVotesText.text = $"{Votes(voteCount)} for {playerOwnEntry!.GunName}";
        ShopItemData open = Sum(OpenTiers());
        finishRewardText.text = Describe(open);
        Widgets.LabelOf(claimFinishButton).text = open.payout.Length > 0 ? "Claim" : "Go on";
    }

    /// <summary>Pays what is open and begins the running contest. The service does it once, however often it is asked.</summary>
    private async Task EndContest()
    {
        ShopItemData open = Sum(OpenTiers());
        bool settled;
        using (UIManager.instance.ShowWaiting())
        {
            settled = (await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.SettleContest)).Succeeded;
            if (!await ReadContest() || !settled) UIManager.instance.ShowTryAgain();
            await PlayerDataManager.instance.UpdateCurrencyUI();
        }
        if (settled && open.payout.Length > 0) ShopManager.instance.itemGainAnimation.AssignIAPItemGain(open);
        if (fromContestPage) ShowPage();
    }

    /// <summary>What several rewards bring together.</summary>
    private static ShopItemData Sum(IEnumerable<int> tiers) => new()
    {
        payout = [.. tiers.SelectMany(tier => contestRewards[tier].RewardsPayout).SelectMany(reward => reward.Payout).GroupBy(line => line.PayoutType)
            .Select(lines => new ShopItemData.PayoutData { payoutType = lines.Key, payoutAmount = lines.Sum(line => line.PayoutAmount) })],
    };

    private static string Describe(ShopItemData reward) => string.Join("   ", reward.payout.Select(line => line.Describe()));
}
