using Tolerance.Engine.UI;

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

    public static PAYOUT CurrencyOf(DailyRewardItem day) => day.RewardType == DAILY_REWARD_TYPE.GOLD ? PAYOUT.PREMIUM_CURRENCY : PAYOUT.NORMAL_CURRENCY;

    public void Assign(DailyRewardItem day, int index, bool claimed, bool today, Action claim)
    {
        dayText.text = $"Day {index + 1}";
        claimedGO.SetActive(claimed);
        todayObj.SetActive(today);
        claimObj.SetActive(today);
        AssignClaimButtonFunction(today, claim);
        specialObj.SetActive(day.IsSpecial);
        AssignData(day);
    }

    private void AssignClaimButtonFunction(bool today, Action claim)
    {
        (claimButton.interactable, claimButton.shortcut) = (today, today ? KeyCode.Enter : KeyCode.None);
        claimButton.SetOnClick(claim);
    }

    private void AssignData(DailyRewardItem day)
    {
        Collectable? item = Collectable.Of(day);
        bool camo = item?.Camo is not null, reticle = item?.Reticle is not null;
        camoIMG.SetActive(camo);
        amountBackground.SetActive(camo);
        dayBackground.SetActive(camo);
        lensObj.SetActive(reticle);
        itemIMG.SetActive(item is null);
        dayText.color = day.IsSpecial ? Style.Text1 : Style.Text2;
        if (item is null)
            (itemIMG.sprite, amtText.text) = (ShopSprites.Of(CurrencyOf(day), day.CurrencyAmount), Util.Price(CurrencyOf(day), day.CurrencyAmount));
        else ((camo ? camoIMG : reticleIMG).sprite, amtText.text) = (item.Icon(Aspect), $"{item.Name} {item.Kind}");
    }
}
