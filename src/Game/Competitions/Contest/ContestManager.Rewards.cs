/*
 * Shows the contest's vote rewards and claims them from the backend. A tier's claim button goes
 * through ClaimRewards and GiveReward, the finish button through ClaimAllRewards; both paths end
 * in Claim, which calls the backend, rereads the contest with ReadContest and then redraws the
 * page. What is reached and claimed comes from the fetched claim record through tierUnlocked and
 * tierClaimed; nothing here marks a tier as claimed locally. Payouts must be summed before Claim
 * runs, because its refetch replaces that record.
 */
using System.Text.Json.Nodes;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Vote rewards: claimed tier by tier during the contest, and the rest when it is settled.</summary>
public sealed partial class ContestManager
{
    /// <summary>
    /// A tier is an index into this list, from 0. BindRewards reads an entry for each element of
    /// rewardsTier, so the list must be at least that long.
    /// </summary>
    private static IReadOnlyList<ContestTierEntry> contestRewards => GameTables.Shipped.Contest.ContestRewards;
    /// <summary>The votes that each tier adds to the one before.</summary>
    private static IReadOnlyList<int> segmentPoints => GameTables.Shipped.Contest.SegmentPoints;

    /// <summary>
    /// The claim button pressed last. GiveReward enables it again after the answer, and
    /// ForgetPlayer does so on logout.
    /// </summary>
    [NotCloned] private Button? claimButtonSelected;

    private void BindRewards()
    {
        for (int i = 0; i < rewardsTier.Length; i++)
        {
            // The click handlers need their own copy: they would share the loop variable, which
            // equals rewardsTier.Length by the time a button is pressed.
            int tier = i;
            rewardsTier[i].voteRequired.text = CompetitionText.NumberFormat(contestRewards[i].VotePoints);
            rewardsTier[i].lockUnlockButton.OnClick(AudioManager.instance.PlayButton1SFX, () => AssignRewards(tier));
            Button claimButton = rewardsTier[i].claimRewardButton;
            claimButton.OnClick(AudioManager.instance.PlayButton1SFX, () => { DisableClaimButton(claimButton); ClaimRewards(tier); });
        }
        closeRewardTrack.OnClick(AudioManager.instance.PlayButtonBack, () => rewardUIPanel.SetActive(false));
        claimFinishButton.OnClick(AudioManager.instance.PlayButton1SFX, () => ClaimAllRewards().Forget("Settling the contest"));
    }

    /// <summary>Shows a tier's details.</summary>
    private void AssignRewards(int tier)
    {
        ShopItemData reward = Sum([tier]);
        (rewardTextCash.text, rewardTextGold.text) = (Amount(PAYOUT.NORMAL_CURRENCY), Amount(PAYOUT.PREMIUM_CURRENCY));
        voteRequiredDisplay.text = CompetitionText.NumberFormat(contestRewards[tier].VotePoints);
        rewardUIPanel.SetActive(true);

        // A currency that the tier doesn't pay has no lines, so its sum is 0 and the text shows a
        // price of 0.
        string Amount(PAYOUT currency) =>
            Util.Price(currency, reward.payout.Where(line => line.payoutType == currency).Sum(line => line.payoutAmount));
    }

    /// <summary>Disables a claim button until its claim is answered.</summary>
    private void DisableClaimButton(Button button)
    {
        claimButtonSelected = button;
        button.interactable = false;
    }

    /// <summary>
    /// tierUnlocked is the highest tier reached, not a count, so the comparison includes it: with a
    /// value of 2, tiers 0, 1 and 2 can be claimed.
    /// </summary>
    private void ClaimRewards(int tier) { if (tierUnlocked >= tier) GiveReward(tier).Forget("Claiming a reward"); }

    /// <summary>The position of a vote count on the progress bar, from 0 to 1.</summary>
    private static float CalculateNormalizedValue(float votes)
    {
        float from = 0;
        // Each segment takes an equal share of the bar, however many votes it needs. With segments
        // of 10 and 20, 15 votes pass the first and are 5/20 into the second: (1 + 0.25) / 2 =
        // 0.625. The loop's last clause adds the segment just passed before it moves on to the
        // next index.
        for (int i = 0; i < segmentPoints.Count; from += segmentPoints[i++])
            if (votes <= from + segmentPoints[i]) return (i + (votes - from) / segmentPoints[i]) / segmentPoints.Count;
        // More votes than all segments together leave the bar full.
        return 1;
    }

    private void UpdateProgressBar()
    {
        progressBar.SetValueWithoutNotify(CalculateNormalizedValue(voteCount));
        for (int i = 0; i < rewardsTier.Length; i++)
        {
            bool reached = i <= tierUnlocked, claimed = tierClaimed.Contains(i);
            rewardsTier[i].lockUnlock.SetActive(!reached);
            rewardsTier[i].claimedObj.SetActive(claimed);
            rewardsTier[i].claimRewardButton.SetActive(reached && !claimed);
        }
    }

    /// <summary>
    /// The + 1 includes the highest tier reached, and a tierUnlocked of -1 gives an empty sequence.
    /// It is evaluated lazily against the current claim record, so enumerating it again after a
    /// refetch can give other tiers.
    /// </summary>
    private IEnumerable<int> UnclaimedTiers() => Enumerable.Range(0, tierUnlocked + 1).Where(tier => !tierClaimed.Contains(tier));

    private async Task GiveReward(int tier)
    {
        ShopItemData payout = Sum([tier]);
        (string tag, DateTime start) = ($"[GiveReward][{Guid.NewGuid().ToString()[..8]}]", Clock.UtcNow);
        Log.Info($"{tag} ===== START =====");
        Log.Info($"{tag} Reward Tier: {tier}");
        Log.Info($"{tag} Time: {start:O}");
        // Sum leaves one line per payout type, so a type that occurs in several rewards of the
        // tier doesn't add its property twice.
        var currencies = new JsonObject(payout.payout.Select(line => KeyValuePair.Create(CurrencyCodes.Of(line.payoutType), (JsonNode?)line.payoutAmount)));
        Log.Info($"{tag} Currencies to grant: {currencies.ToJsonString()}");
        bool paid = await Claim(FunctionNames.GrantMultipleCurrencies, new() { ["tier"] = tier, ["currencies"] = currencies }, payout);
        if (paid) Log.Info($"{tag} All currencies granted successfully");
        else Log.Warning($"{tag} Failed to grant rewards, aborting");
        Log.Info($"{tag} Duration: {(Clock.UtcNow - start).TotalSeconds:F2}s");
        Log.Info($"{tag} ===== END ===== {paid}");
        // Runs whether or not the claim was paid, so a failed one can be retried. After a paid
        // one, UpdateProgressBar hides the button once the fetched data lists the tier as claimed.
        claimButtonSelected?.interactable = true;
    }

    /// <summary>Shows the results of the ended contest.</summary>
    private void EventEndsCheck()
    {
        NotificationManager.instance.CancelContestEnd();
        (finishTimer.text, finishThemeDescText.text) = (endedTheme?.ThemeTitle ?? "", endedTheme?.ThemeDescription ?? "");
        // Requires an entry, which isContestEnded guarantees.
        finishVotesText.text = $"{CompetitionText.Count(voteCount, "vote")} for {playerOwnEntry!.GunName}";
        ShopItemData unclaimed = Sum(UnclaimedTiers());
        finishRewardText.text = Describe(unclaimed);
        // The button settles the contest in both cases; without a payout there is just nothing to
        // claim.
        Widgets.LabelOf(claimFinishButton).text = unclaimed.payout.Length > 0 ? "Claim" : "Continue";
    }

    /// <summary>Moves a player without an entry on to the current contest.</summary>
    private async Task<bool> EndContest() =>
        (await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.SettleContest)).Succeeded && await GetPlayerData();

    /// <summary>Pays the unclaimed tiers and moves the player to the current contest, in one step that can be repeated.</summary>
    private async Task ClaimAllRewards()
    {
        if (UnclaimedTiers().Any()) Log.Info("Rewards still unclaimed");
        // The backend gets no tiers or amounts here; the sum is for the gain animation. It is
        // computed before the call, while the old claim record still lists the unclaimed tiers.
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
            // Refetches after a failure too, since the check below needs the new state to
            // recognise a settlement that went through. A single tier's claim has no such second
            // check and counts as paid only if the call succeeded.
            bool fetched = await ReadContest();
            // If a settlement's response was lost, the refetched data shows whether it went through.
            paid = answer.Succeeded || function == FunctionNames.SettleContest && fetched && !isContestEnded;
            // A claim that was paid also shows this if the refetch failed, because the page would
            // still show the old state.
            if (!fetched || !paid) UIManager.instance.ShowTryAgain();
            // Stays inside the using block, so the waiting display remains until the balances are
            // refreshed too.
            await PlayerDataManager.instance.RefreshBalances();
        }
        if (paid && reward.payout.Length > 0) ShopManager.instance.itemGainAnimation.AssignIAPItemGain(reward);
        // The player may have left the page or opened the vote screen during the requests;
        // redrawing the page then would disturb what is showing.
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
