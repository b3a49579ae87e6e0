using Tolerance.Engine;

namespace Tolerance.Game;

public sealed partial class UIManager
{
    /// <summary>Escape closes whatever is open. In the menu or at the login, with nothing left to close, it leads out of the game.</summary>
    private void LeaveByKey(KeyCode key)
    {
        bool atRest = MainMenuManager.Exists && MainMenuManager.instance.mainMenuCanvas.enabled || loginCanvas.enabled && guestButton.sceneObject.activeInHierarchy;
        bool covered = popupBG.activeSelf || universalPopUpActive || nameChangeBGOpened || waitingRing.IsShown || CheckLoadingScreenActive();
        if (key != KeyCode.Escape || !atRest || covered) return;
        Show(new()
        {
            popUpHeader = "Leave the game?", popupDesc = "Your guns and builds are saved.",
            popupYesButtonString = "Stay", popupNoButtonString = "Quit", noSprite = PopupPlate.Main, popupNoButtonCallback = World.Quit,
        });
    }
}
