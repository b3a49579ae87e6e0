using System.Collections;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Hanging the gun from the workshop on a rack.</summary>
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
        // The newest build lies on the bench in the menu from now on.
        LayOnBench(slot);
        StoreMenuGun();
        StartRoutine(OnGunSaved(slot));
    }

    /// <summary>A moment to see the gun on the wall. Nothing can be pressed meanwhile, or the room would close twice.</summary>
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

    /// <summary>Asks before something is done. The popup's second button does it.</summary>
    private static void Ask(PopupData question, string text, Action act)
    {
        (question.popupDesc, question.popupNoButtonCallback) = (text, act);
        UIManager.instance.SetupPopup(question);
        UIManager.instance.TogglePopupUI(true);
    }
}
