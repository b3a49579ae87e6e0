using System.Globalization;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Opening locked racks.</summary>
public sealed partial class GunRackManager
{
    private bool IsDamaged(GunRack rack) => damagedRacks.Contains(rack.rackIndex);

    /// <summary>Before a locked rack stands its price.</summary>
    private void ShowOffer()
    {
        bool locked = use is RackUse.Browsing or RackUse.Saving && currentGunRack is { unlocked: false };
        buyRackPanel.SetActive(locked);
        if (opened)
        {
            UIManager.instance.SetPlayerCashGoldCanvasOrder(gunRackCanvas.sortingOrder + 1);
            UIManager.instance.TogglePlayerCashGoldCanvas(locked);
        }
        if (!locked) return;
        var rack = RackTable[currentGunRack!.rackIndex];
        bool damaged = IsDamaged(currentGunRack);
        buyRackButton.nameText.text = rack.DisplayName;
        buyRackButton.slotsText.text = damaged ? "Its record can't be read and stays as it is." : $"Room for {rack.CustomData.SlotAmt} guns";
        buyRackButton.button.SetActive(!damaged);
        buyRackButton.text.text = string.Create(CultureInfo.InvariantCulture, $"<size=35>BUY</size>  {Util.GOLD_SPRITE} {rack.PriceGD}");
    }

    private async Task BuyRack(int rackIndex)
    {
        if (!await PlayFabManager.instance.BuyRack(rackIndex)) return;
        AudioManager.instance.PlayLuckyReward();
        if (opened) Refresh();
    }
}
