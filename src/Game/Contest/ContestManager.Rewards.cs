/*
 * Shows the vote reward tiers and pays them, either one tier at a time or all remaining tiers when
 * the contest is settled. BindRewards wires the buttons, and UpdateProgressBar and EventEndsCheck
 * draw the state from voteCount, tierUnlocked and tierClaimed. GiveReward and EndContest differ
 * only in the cloud function and the tiers they pass to Claim, which calls the service, rereads
 * the contest and balances, and then plays the gain animation. Sum turns tier indexes into one
 * payout, used for labels, requests and animation alike.
 */
using System.Text.Json.Nodes;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Vote rewards: claimed tier by tier during the contest, and the rest when it is settled.</summary>
public sealed partial class ContestManager
{
    /// <summary>
    /// Indexed by tier, so it needs at least as many entries as rewardsTier, or BindRewards throws.
    /// </summary>
    private static IReadOnlyList<ContestTierEntry> contestRewards => GameTables.Shipped.Contest.ContestRewards;

    private void BindRewards()
    {
        for (int i = 0; i < rewardsTier.Length; i++)
        {
            // The lambda needs its own copy: a for loop has a single i, so without this each
            // button would claim tier rewardsTier.Length when clicked.
            int tier = i;
            rewardsTier[i].voteRequired.text = $"{contestRewards[i].VotePoints} votes";
            rewardsTier[i].rewardText.text = Describe(Sum([i]));
            rewardsTier[i].claimRewardButton.OnClick(AudioManager.instance.PlayButton1SFX, () => GiveReward(tier).Forget("Claiming a reward"));
        }
        claimFinishButton.OnClick(AudioManager.instance.PlayButton1SFX, () => EndContest().Forget("Settling the contest"));
    }

    private void UpdateProgressBar()
    {
        // The bar takes raw votes, not a share from 0 to 1.
        progressBar.value = voteCount;
        for (int i = 0; i < rewardsTier.Length; i++)
        {
            // tierUnlocked is an index, not a count: at 2 the tiers 0, 1 and 2 are open, and at -1
            // none is.
            bool reached = i <= tierUnlocked, claimed = tierClaimed.Contains(i);
            rewardsTier[i].lockUnlock.SetActive(!reached);
            rewardsTier[i].claimedObj.SetActive(claimed);
            rewardsTier[i].claimRewardButton.SetActive(reached && !claimed);
        }
    }

    /// <summary>
    /// With tierUnlocked 2 and tier 0 claimed this gives 1 and 2; with -1 the range is empty. It is
    /// evaluated lazily, so each enumeration sees the tiers as they are at that moment.
    /// </summary>
    private IEnumerable<int> UnclaimedTiers() => Enumerable.Range(0, tierUnlocked + 1).Where(tier => !tierClaimed.Contains(tier));

    private async Task GiveReward(int tier)
    {
        // Taken before the call, so the request and the animation use the same amounts.
        ShopItemData payout = Sum([tier]);
        (string tag, DateTime start) = ($"[GiveReward][{Guid.NewGuid().ToString()[..8]}]", Clock.UtcNow);
        Log.Info($"{tag} ===== START =====");
        Log.Info($"{tag} Reward Tier: {tier}");
        Log.Info($"{tag} Time: {start:O}");
        // Sum has merged lines of the same payout type, so one type can't add the same key twice,
        // which a JsonObject would reject.
        var currencies = new JsonObject(payout.payout.Select(line => KeyValuePair.Create(CurrencyCodes.Of(line.payoutType), (JsonNode?)line.payoutAmount)));
        Log.Info($"{tag} Currencies to grant: {currencies.ToJsonString()}");
        bool paid = await Claim(FunctionNames.GrantMultipleCurrencies, new() { ["tier"] = tier, ["currencies"] = currencies }, payout);
        if (paid) Log.Info($"{tag} All currencies granted successfully");
        else Log.Warning($"{tag} Failed to grant rewards, aborting");
        Log.Info($"{tag} Duration: {(Clock.UtcNow - start).TotalSeconds:F2}s");
        Log.Info($"{tag} ===== END ===== {paid}");
    }

    /// <summary>Shows the results of the ended contest.</summary>
    private void EventEndsCheck()
    {
        (finishTimer.text, finishThemeDescText.text) = (endedTheme?.ThemeTitle ?? "", endedTheme?.ThemeDescription ?? "");
        // The player's own entry must be loaded before this runs; a null here throws.
        finishVotesText.text = $"{Votes(voteCount)} for {playerOwnEntry!.GunName}";
        ShopItemData unclaimed = Sum(UnclaimedTiers());
        finishRewardText.text = Describe(unclaimed);
        // The button settles the contest in both cases, since the player must move on even with
        // nothing left to claim.
        Widgets.LabelOf(claimFinishButton).text = unclaimed.payout.Length > 0 ? "Claim" : "Continue";
    }

    /// <summary>Pays the unclaimed tiers and moves the player to the current contest. The backend call is idempotent.</summary>
    private async Task EndContest()
    {
        if (UnclaimedTiers().Any()) Log.Info("Rewards still unclaimed");
        // Sum builds its array before Claim starts. Inside Claim the contest is read again, so
        // tiers summed afterwards could already be gone from the unclaimed ones.
        if (await Claim(FunctionNames.SettleContest, [], Sum(UnclaimedTiers()))) Log.Info("voteCount is set to 0");
        else Log.Warning("Failed to grant currencies: the contest was not settled");
    }

    /// <summary>Claims a reward, refetches the player's data and shows the result. False if it was not paid.</summary>
    private async Task<bool> Claim(string function, JsonObject arguments, ShopItemData reward)
    {
        bool paid;
        using (UIManager.instance.ShowWaiting())
        {
            CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(function, arguments, playStreamEvent: true);
            if (answer.Succeeded) Log.Info($"Currency grant result: {answer.Result}");
            // Read even after a failed call, because a lost answer doesn't prove that the service
            // did nothing.
            bool fetched = await ReadContest();
            // If a settlement's response was lost, the refetched data shows whether it went through.
            paid = answer.Succeeded || function == FunctionNames.SettleContest && fetched && !isContestEnded;
            // A paid reward whose reread failed also brings up this message, yet still returns
            // true and plays the animation.
            if (!fetched || !paid) UIManager.instance.ShowTryAgain();
            await PlayerDataManager.instance.RefreshBalances();
        }
        // Runs after the waiting display is disposed. A settlement with no open tiers has an empty
        // payout and shows no animation.
        if (paid && reward.payout.Length > 0) ShopManager.instance.itemGainAnimation.AssignIAPItemGain(reward);
        // Redraws the page only where it is in view, so that a late answer doesn't bring it up
        // over the voting screen.
        if (FromContestPage && !voteCanvas.enabled) ShowPage();
        return paid;
    }

    /// <summary>The combined payout of several tiers.</summary>
    private static ShopItemData Sum(IEnumerable<int> tiers) => new()
    {
        payout = [.. tiers.SelectMany(tier => contestRewards[tier].RewardsPayout).SelectMany(reward => reward.Payout).GroupBy(line => line.PayoutType)
            .Select(lines => new ShopItemData.PayoutData { payoutType = lines.Key, payoutAmount = lines.Sum(line => line.PayoutAmount) })],
    };

    private static string Describe(ShopItemData reward) => string.Join("   ", reward.payout.Select(line => Util.Price(line.payoutType, line.payoutAmount)));
}
