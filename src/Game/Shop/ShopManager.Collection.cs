/*
 * Sells finishes and reticles along two paths that end in the same reveal animation. On the
 * customise tab a click goes to Order, which calls Buy or, for an item that comes in a pack, moves
 * the player to that pack on the featured tab. In the medal shop a click goes to
 * OnBuyMedalItemButtonClick. Both purchase methods check that the player can pay before they call
 * PlayFabManager, and reveal the item only once that call reports success.
 */
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The customise tab and the medal shop, which sell finishes and reticles.</summary>
public sealed partial class ShopManager
{
    private void BindCustomization()
    {
        // The three functions pick the items, label them and handle a click. OrderBy is stable, so
        // items of equal rarity keep the order that Collectable.All gives them. Items sold for
        // real money get no price: finishes read "PREMIUM" and reticles stay blank.
        customization.Initialize(
            static finishes => Collectable.All(finishes, ItemUnlockMethod.BUY_WITH_GOLD, ItemUnlockMethod.BUY_WITH_CASH, ItemUnlockMethod.BUY_WITH_IAP)
                .OrderBy(static item => item.Rarity),
            static item => item.Method != ItemUnlockMethod.BUY_WITH_IAP ? Util.Price(CurrencyOf(item), item.Price) : item.Camo is null ? "" : "PREMIUM",
            item => Order(item).Forget("Buying a finish or reticle"));
        // showsFinishes is read at the click, so the box follows the kind on show at that moment.
        luckyBoxButton.OnClick(Sound.PlayButton1SFX, () => luckyBoxManager.Open(customization.showsFinishes));
    }

    private void BindMedals() => medalShop.Initialize(
        finishes => finishes ? GetAvailableCamoMedalItems().Select(static camo => new Collectable(camo, null))
            : GetAvailableReticleMedalItems().Select(static reticle => new Collectable(null, reticle)),
        static item => Util.Price(PAYOUT.MEDAL, item.Price),
        item => OnBuyMedalItemButtonClick(item).Forget("Buying for medals"));

    /// <summary>The finishes that are sold for medals, in the shop's order.</summary>
    public List<CamoData> GetAvailableCamoMedalItems() => [.. MedalPrizes.Select(static prize => prize.camoData).OfType<CamoData>()];
    public List<ReticleData> GetAvailableReticleMedalItems() => [.. MedalPrizes.Select(static prize => prize.reticleData).OfType<ReticleData>()];

    /// <summary>
    /// Only the first payout of a medal offer counts. The query runs again at each use, so a change
    /// to an offer's available flag shows up the next time the shop is listed.
    /// </summary>
    private IEnumerable<ShopItemData.PayoutData> MedalPrizes =>
        offers.medalItems.Where(static offer => offer.available).Select(static offer => offer.payout[0]);

    private void ToggleLuckyTab(bool state)
    {
        if (ToggleTab(customizationTabActiveButtonObj, customizationUI, state)) customization.ChangeCustomizationType(finishes: true);
    }

    private void ToggleMedalTab(bool state)
    {
        if (!ToggleTab(medalTabActiveButtonObj, medalUI, state)) return;
        medalShop.ChangeCustomizationType(finishes: true);
        UpdatePlayerMedalAmount();
        ShowSeason().Forget("Reading the medal season");
    }

    private void UpdatePlayerMedalAmount() => medalAmountText.text = Util.Price(PAYOUT.MEDAL, Wallet.lastUpdatedMedalAmt);

    /// <summary>
    /// Everything but BUY_WITH_CASH maps to gold, BUY_WITH_IAP included, so callers have to set
    /// such items apart first, as the price label does.
    /// </summary>
    private static PAYMENT CurrencyOf(Collectable item) => item.Method == ItemUnlockMethod.BUY_WITH_CASH ? PAYMENT.NORMAL_CURRENCY : PAYMENT.PREMIUM_CURRENCY;

    private async Task Order(Collectable item)
    {
        if (item.Offer is not { } offer) { await Buy(item); return; }
        // Only sold in a pack: show that pack on the featured tab.
        Sound.PlayShopTab();
        // Opening the tab clears highlightedOffer and rebuilds the tiles. It has to come before
        // CenterItem, which searches those tiles and sets the highlight.
        OnTabButtonClick(ShopTab.Featured);
        CenterItem(offer);
    }

    /// <summary>Buys a finish or reticle for gold or cash, then shows the reward or the insufficient funds popup.</summary>
    /// <param name="inWorkshop">A player without enough money is led to the mini shop, not away from the bench.</param>
    /// <returns>Whether the purchase succeeded.</returns>
    public async Task<bool> Buy(Collectable item, bool inWorkshop = false)
    {
        PAYMENT currency = CurrencyOf(item);
        // Only a reticle bought for cash outside the workshop is traced; for other purchases the
        // Trace calls below do nothing.
        bool traced = !inWorkshop && item.Reticle is not null && currency == PAYMENT.NORMAL_CURRENCY;
        Trace("Clicked");
        Trace($"CurrentCash={Wallet.lastUpdatedCashAmt}, Price={item.Price}, ReticleID={item.ItemId}");
        if (!CanPay(currency, item.Price, inWorkshop)) { Trace("Insufficient cash"); return false; }
        Trace("Enough cash, starting purchase flow");
        Log.Info($"Trying to buy {item.Name}");
        string code = CurrencyCodes.Of(currency);
        // The block spans the wallet refresh too, and is left before the reveal starts. Its using
        // disposes the waiting screen on the early return and on an exception as well.
        using (UIManager.instance.ShowWaiting())
        {
            PlayFabManager online = PlayFabManager.instance;
            bool bought = await (item.Camo is { } camo ? online.GrantCamo(camo.camoID, item.Price, code)
                : online.GrantReticle(item.Reticle!.reticleID, item.Price, code));
            // Refresh after a failure too: only the response may have been lost.
            await Wallet.UpdatePlayerInventory();
            if (!bought) return false;
        }
        Trace("GrantReticle SUCCESS");
        Trace($"Showing reward animation for ReticleID={item.ItemId}");
        Sound.PlayLuckyReward();
        itemGainAnimation.Reveal(item);
        Trace("Applying customization");
        Trace("Flow COMPLETE");
        return true;

        void Trace(string step) { if (traced) Log.Info($"[BUY_WITH_CASH] {step}"); }
    }

    private async Task OnBuyMedalItemButtonClick(Collectable item)
    {
        if (Wallet.lastUpdatedMedalAmt < item.Price) { UIManager.instance.ShowInsufficientMedal(); return; }
        PayoutEntry wanted = item.Camo is { } camo ? new(PAYOUT.CAMO, CamoData: camo.camoID) : new(PAYOUT.RETICLE, ReticleData: item.Reticle!.reticleID);
        if (!await PlayFabManager.instance.PurchaseMedalItem(item.Price, wanted)) return;
        Sound.PlayLuckyReward();
        itemGainAnimation.Reveal(item);
    }

    /// <summary>Shows the season's countdown, refetching the season if it has ended.</summary>
    private async Task ShowSeason()
    {
        PlayFabManager online = PlayFabManager.instance;
        // The season is refetched when its end is unknown or has passed. The time left is worked
        // out after this await, so it uses the new end.
        if (online.seasonEndTime is not { } end || end <= Clock.UtcNow) await online.GetMedalSeasonInfo();
        if (online.medalSeasonData is not { } season) return;
        TimeSpan left = TimeUntilSeasonEnds();
        // Days is the whole-day part: 23 hours left gives 0 and red text, 25 hours gives 1 and the
        // normal colour.
        string time = left.Days < 1 ? $"<color=red>{TimeLeft.Full(left)}</color>" : TimeLeft.Full(left);
        (currentSeasonHeader.text, currentSeasonTimerHeader.text) = (season.CurrentSeasonHeader ?? "", season.CurrentSeasonTimerHeader ?? "");
        currentSeasonTimerText.text = left > TimeSpan.Zero ? $"{season.CurrentSeasonTimerText} {time}" : " ";
    }

    /// <summary>
    /// The result is negative once the season is over and zero if its end is unknown. ShowSeason
    /// blanks the countdown in both cases.
    /// </summary>
    private static TimeSpan TimeUntilSeasonEnds()
    {
        if (PlayFabManager.instance.seasonEndTime is { } end) return end - Clock.UtcNow;
        Log.Warning("seasonEndTime is null. Returning TimeSpan.Zero.");
        return TimeSpan.Zero;
    }
}
