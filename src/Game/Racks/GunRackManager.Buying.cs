/*
 * Refresh drives the panel in front of a rack that can't be used yet. Its buttons start a purchase
 * directly, or a reset after a confirmation; both await PlayFabManager and, on success, call
 * Refresh again if the room is still open.
 */
using System.Globalization;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Buying locked racks and resetting damaged ones.</summary>
public sealed partial class GunRackManager
{
    /// <summary>The panel in front of a locked or damaged rack: its price, or a reset button.</summary>
    private void SetBuyRackPanelState(bool locked)
    {
        buyRackPanel.SetActive(locked);
        // Returning here keeps the code below from using currentGunRack while it is null; Refresh
        // passes true only when a rack is set.
        if (!locked) { buyRackButton.ResetButton(); return; }
        var rack = RackTable[currentGunRack!.rackIndex];
        bool damaged = damagedRacks.ContainsKey(currentGunRack.rackIndex);
        buyRackButton.nameText.text = rack.DisplayName;
        buyRackButton.slotsText.text = damaged ? "This rack's save data can't be read." : $"Holds {rack.CustomData.SlotAmt} guns";
        buyRackButton.button.SetActive(!damaged);
        resetRackButton.SetActive(damaged);
        // Copied so that a later click buys the rack shown here, even if currentGunRack has
        // changed.
        int rackIndex = currentGunRack.rackIndex;
        string price = Util.GOLD_SPRITE + rack.PriceGD.ToString(CultureInfo.InvariantCulture);
        buyRackButton.Initialize(() => BuyRack(rackIndex).Forget("Buying a rack"), price);
    }

    private void AskToReset(int rackIndex) => Confirm(resetRackPopUpData,
        "The rack will be emptied so that you can use it again. You keep your guns and parts, and a copy of the damaged data is kept.",
        () => ResetRack(rackIndex).Forget("Resetting a rack"));

    private async Task ResetRack(int rackIndex)
    {
        // opened is read after the await, since the player may have left meanwhile.
        if (damagedRacks.TryGetValue(rackIndex, out string? text) && await PlayFabManager.instance.ResetRack(rackIndex, text) && opened) Refresh();
    }

    private async Task BuyRack(int rackIndex)
    {
        AudioManager.instance.PlayButton1SFX();
        if (!await PlayFabManager.instance.BuyRack(rackIndex)) return;
        Log.Info($"sucess rack unlock {rackIndex}");
        AudioManager.instance.PlayLuckyReward();
        if (opened) Refresh();
    }
}
