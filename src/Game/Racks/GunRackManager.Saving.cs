using System.Collections;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Saving a workshop build to a rack.</summary>
public sealed partial class GunRackManager
{
    private const float SavedPauseSeconds = 1;
    /// <summary>The workshop's gun, while a slot is chosen for it.</summary>
    private GunObject? gunToSave;

    /// <summary>Opens the room to find a slot for a gun.</summary>
    public void OnClickSaveToGunRack(GunObject gun)
    {
        gunToSave = gun;
        OpenIn(RackMode.Saving);
    }

    /// <summary>The newest build becomes the menu gun.</summary>
    internal void OnGunSaved(GunRackSlot slot)
    {
        AudioManager.instance.PlaySaveGun();
        SetMenuGun(slot);
        StoreMenuGun();
        StartRoutine(GunRackSaveSequence(slot));
    }

    /// <summary>Shows the saved gun briefly. Input is blocked meanwhile, or the room could close twice.</summary>
    private IEnumerator GunRackSaveSequence(GunRackSlot slot)
    {
        interactableClick = false;
        (highlightSlot, gunToSave) = (slot, null);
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
    internal static void Confirm(PopupData question, string text, Action act)
    {
        (question.popupDesc, question.popupNoButtonCallback) = (text, act);
        UIManager.instance.ShowPopup(question);
    }
}
