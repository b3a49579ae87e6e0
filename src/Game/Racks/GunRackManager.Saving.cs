using System.Collections;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Saving a workshop build to a rack.</summary>
public sealed partial class GunRackManager
{
    private const float AdmireSeconds = 1;
    private GunBuild? savedBuild;

    /// <summary>Opens the room to find a slot for a gun.</summary>
    public void OnClickSaveToGunRack(GunObject gun)
    {
        savedBuild = gun.build;
        Come(RackUse.Saving);
    }

    private void OnGunRackSave(GunRackSlot slot)
    {
        string gun = NameOf(savedBuild!.Gun);
        if (slot.build is null) Ask(saveGunPopUpData, $"Your {gun} will be saved here and shown in the main menu.", () => SaveTo(slot));
        else Ask(overwritePopUpData, $"Your {gun} will replace the {slot.gunName} saved here.", () => SaveTo(slot));
    }

    private void SaveTo(GunRackSlot slot)
    {
        pool.Release(slot.ClearGunDisplay());
        slot.build = savedBuild!.Save(slot.slotIndex);
        Hang(slot);
        AudioManager.instance.PlaySaveGun();
        GunRack rack = slot.myGunRack;
        PlayFabManager.instance.SaveGunRackData(rack.rackIndex, rack.gunRackData, slot.build!, slot.slotIndex).Forget("Saving a gun");
        // The newest build becomes the menu gun.
        LayOnBench(slot);
        StoreMenuGun();
        StartRoutine(OnGunSaved(slot));
    }

    /// <summary>Shows the saved gun briefly. Input is blocked meanwhile, or the room could close twice.</summary>
    private IEnumerator OnGunSaved(GunRackSlot slot)
    {
        interactableClick = false;
        highlightSlot = slot;
        use = RackUse.Saved;
        yield return new WaitSeconds(AdmireSeconds);
        interactableClick = true;
        highlightSlot = null;
        if (!editGun) { CloseGunRack(); yield break; }
        editGun = false;
        Roads.instance.StayHere();
        use = RackUse.Browsing;
    }

    /// <summary>Shows a confirmation popup. Its second ("no") button runs the action.</summary>
    private static void Ask(PopupData question, string text, Action act)
    {
        (question.popupDesc, question.popupNoButtonCallback) = (text, act);
        UIManager.instance.SetupPopup(question);
        UIManager.instance.TogglePopupUI(true);
    }
}
