/*
 * Shows one calendar day's reward and lets the player claim it. Initialize stores the day, draws
 * its reward and wires the button; a click sends the day's number to the backend and plays the
 * gain animation only once the claim is paid. Call OverrideIndex after Initialize, which sets the
 * index anew.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>One day's tile in the calendar.</summary>
public sealed class DailyLoginItem : Component
{
    /// <summary>The aspect ratio of a finish swatch that fills the tile.</summary>
    private const float Aspect = 1.19f;

    public Button claimButton = null!;
    public Text dayText = null!, amtText = null!;
    public SceneObject claimedGO = null!, todayObj = null!, claimObj = null!, specialObj = null!, lensObj = null!;
    /// <summary>Backgrounds that keep the labels readable over a finish swatch.</summary>
    public SceneObject amountBackground = null!, dayBackground = null!;
    public Image itemIMG = null!, camoIMG = null!, reticleIMG = null!;
    [NotCloned] private DailyRewardItem itemRef = null!;
    /// <summary>The day that a claim is for, from 0.</summary>
    private int index;

    /// <summary>
    /// Any reward type other than GOLD maps to the normal currency, items included, so the result
    /// matters only for currency days.
    /// </summary>
    public static PAYOUT CurrencyOf(DailyRewardItem day) => day.RewardType == DAILY_REWARD_TYPE.GOLD ? PAYOUT.PREMIUM_CURRENCY : PAYOUT.NORMAL_CURRENCY;

    /// <summary>
    /// The label counts from 1, so index 0 reads "Day 1". Only a claimable tile takes the Enter
    /// shortcut.
    /// </summary>
    public void Initialize(bool claimed, int index, DailyRewardItem day, bool claimable)
    {
        (this.index, itemRef) = (index, day);
        AssignData();
        AssignClaimButtonFunction();
        dayText.text = $"Day {index + 1}";
        claimedGO.SetActive(claimed);
        todayObj.SetActive(claimable);
        claimObj.SetActive(claimable);
        (claimButton.interactable, claimButton.shortcut) = (claimable, claimable ? KeyCode.Enter : KeyCode.None);
    }

    /// <summary>In a repeating calendar, a claim counts from the first day ever.</summary>
    public void OverrideIndex(int index)
    {
        // Changes the claim but not the label. On a second page of 30 days, the third tile still
        // reads "Day 3", but with index 32 it claims day 33.
        this.index = index;
        Log.Info($"Overriden: {index}");
    }

    /// <summary>
    /// The handler reads itemRef and index at the click, so an index overridden after this still
    /// applies.
    /// </summary>
    private void AssignClaimButtonFunction() => claimButton.SetOnClick(() =>
    {
        AudioManager.instance.PlayButton1SFX();
        Claim(itemRef).Forget("Claiming the daily reward");
    });

    private async Task Claim(DailyRewardItem day)
    {
        // The backend's day numbers start at 1, hence the added one.
        if (await UIManager.instance.AwaitClaim(PlayFabManager.instance.OnClaimedDailies(index + 1)) != ClaimResult.Paid) return;
        ShopManager.instance.itemGainAnimation.GainDailyAnimation(day);
    }

    private void AssignData()
    {
        // Null means that the day pays currency, which selects the plain image and a price instead
        // of an item's icon and name.
        Collectable? item = Collectable.Of(itemRef);
        bool camo = item?.Camo is not null, reticle = item?.Reticle is not null;
        camoIMG.SetActive(camo);
        amountBackground.SetActive(camo);
        dayBackground.SetActive(camo);
        lensObj.SetActive(reticle);
        itemIMG.SetActive(item is null);
        specialObj.SetActive(itemRef.IsSpecial);
        dayText.color = itemRef.IsSpecial ? Style.Text1 : Style.Text2;
        PAYOUT currency = CurrencyOf(itemRef);
        if (item is null) (itemIMG.sprite, amtText.text) = (ShopSprites.Of(currency, itemRef.CurrencyAmount), Util.Price(currency, itemRef.CurrencyAmount));
        else ((camo ? camoIMG : reticleIMG).sprite, amtText.text) = (item.Icon(Aspect), $"{item.Name} {item.Kind}");
    }
}
