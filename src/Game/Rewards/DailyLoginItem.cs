using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A day of the calendar.</summary>
public sealed class DailyLoginItem : Component
{
    /// <summary>Width by height of a finish that fills the day.</summary>
    private const float Aspect = 1.19f;

    public Button claimButton = null!;
    public Text dayText = null!, amtText = null!;
    public SceneObject claimedGO = null!, todayObj = null!, claimObj = null!;
    /// <summary>Words over a finish need ground of their own.</summary>
    public SceneObject groundObj = null!, dayGroundObj = null!;
    public Image itemIMG = null!, camoIMG = null!;

    public static PAYOUT CurrencyOf(CalendarDay day) => day.RewardType == DAILY_REWARD_TYPE.GOLD ? PAYOUT.PREMIUM_CURRENCY : PAYOUT.NORMAL_CURRENCY;

    public void Assign(CalendarDay day, int index, bool claimed, bool today, Action claim)
    {
        dayText.text = $"Day {index + 1}";
        claimedGO.SetActive(claimed);
        todayObj.SetActive(today);
        claimObj.SetActive(today);
        (claimButton.interactable, claimButton.shortcut) = (today, today ? KeyCode.Enter : KeyCode.None);
        claimButton.OnlyDoes(claim);

        CamoData? camo = day.CamoData is { } finish ? GunManager.instance.GetCamo(finish, GunID.M4) : null;
        camoIMG.SetActive(camo is not null);
        itemIMG.SetActive(camo is null);
        groundObj.SetActive(day.IsSpecial);
        dayGroundObj.SetActive(camo is not null);
        dayText.color = camo is null ? Style.Text2 : Style.Text1;
        if (camo is not null) (camoIMG.sprite, amtText.text) = (camo.camoIconSprite.Cropped(Aspect), camo.camoName);
        else if (day.ReticleData is { } id && GunManager.instance.GetReticle(id) is { } reticle)
            (itemIMG.sprite, amtText.text) = (reticle.reticleIconSprite, reticle.reticleName);
        else (itemIMG.sprite, amtText.text) = (ShopPictures.Of(CurrencyOf(day), day.CurrencyAmount), Util.Price(CurrencyOf(day), day.CurrencyAmount));
    }
}
