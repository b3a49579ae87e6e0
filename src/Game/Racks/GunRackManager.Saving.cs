using System.Collections;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Saving a workshop build to a rack.</summary>
public sealed partial class GunRackManager
{
    private const float SavedPauseSeconds = 1;
    private GunBuild? savedBuild;

    /// <summary>Opens the room to find a slot for a gun.</summary>
    public void OnClickSaveToGunRack(GunObject gun)
    {
        savedBuild = gun.build;
        OpenIn(RackMode.Saving);
    }

    private void OnGunRackSave(GunRackSlot slot)
    {
        string gun = NameOf(savedBuild!.Gun);
        if (slot.build is null) Confirm(saveGunPopUpData, $"Your {gun} will be saved here and shown in the main menu.", () => SaveTo(slot));
        else Confirm(overwritePopUpData, $"Your {gun} will replace the {slot.gunName} saved here.", () => SaveTo(slot));
    }

    private void SaveTo(GunRackSlot slot)
    {
        slot.ClearGunDisplay();
        slot.build = savedBuild!.Save(slot.slotIndex);
        Hang(slot);
        AudioManager.instance.PlaySaveGun();
        GunRack rack = slot.myGunRack;
        PlayFabManager.instance.SaveGunRackData(rack.rackIndex, rack.gunRackData, slot.build!, slot.slotIndex).Forget("Saving a gun");
        // The newest build becomes the menu gun.
        SetMenuGun(slot);
        StoreMenuGun();
        StartRoutine(OnGunSaved(slot));
    }

    /// <summary>Shows the saved gun briefly. Input is blocked meanwhile, or the room could close twice.</summary>
    private IEnumerator OnGunSaved(GunRackSlot slot)
    {
        interactableClick = false;
        highlightSlot = slot;
        mode = RackMode.Saved;
        yield return new WaitSeconds(SavedPauseSeconds);
        interactableClick = true;
        highlightSlot = null;
        if (!editGun) { CloseGunRack(); yield break; }
        editGun = false;
        AreaRouter.instance.UnwindToCurrent();
        mode = RackMode.Browsing;
    }

    /// <summary>Shows a confirmation popup. Its second ("no") button runs the action.</summary>
    private static void Confirm(PopupData question, string text, Action act)
    {
        (question.popupDesc, question.popupNoButtonCallback) = (text, act);
        UIManager.instance.SetupPopup(question);
        UIManager.instance.TogglePopupUI(true);
    }
}
