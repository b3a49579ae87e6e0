/*
 * Takes the player through two panels before the account goes. ToggleDeleteAccount opens the
 * first, the handlers from BindDeletion swap it for the second, and either keep button ends the
 * dialog through CloseDeletion. Only the second panel's confirm button reaches DeleteAccount,
 * which asks the service and then logs out.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>An account is deleted only after two questions.</summary>
public sealed partial class UIManager
{
    private const float DeletionPanelSeconds = 0.25f;

    public SceneObject deleteAccountBG = null!;
    public RectTransform deleteAccountPanel = null!, deleteConfirmPanel = null!;
    public Button deleteAccountButton = null!, keepAccountButton = null!, confirmDeleteButton = null!, confirmKeepButton = null!;

    private void BindDeletion()
    {
        deleteAccountButton.onClick.AddListener(() => deleteAccountPanel.DoExpandCloseUIAnimation(DeletionPanelSeconds, () =>
        {
            // Runs when the closing animation ends, so the two questions are never expanded
            // together.
            deleteAccountPanel.SetActive(false);
            deleteConfirmPanel.SetActive(true);
            deleteConfirmPanel.DoExpandUIAnimation(DeletionPanelSeconds, null);
        }));
        keepAccountButton.onClick.AddListener(() => CloseDeletion(deleteAccountPanel));
        confirmKeepButton.onClick.AddListener(() => CloseDeletion(deleteConfirmPanel));
        confirmDeleteButton.onClick.AddListener(() => DeleteAccount().Forget("Deleting the account"));
    }

    public void ToggleDeleteAccount()
    {
        deleteAccountBG.SetActive(true);
        // DeleteAccount hides only the background and leaves this panel active, so each opening
        // has to start again from the first question.
        deleteConfirmPanel.SetActive(false);
        deleteAccountPanel.SetActive(true);
        deleteAccountPanel.DoExpandUIAnimation(DeletionPanelSeconds, null);
    }

    private void CloseDeletion(RectTransform panel) => panel.DoExpandCloseUIAnimation(DeletionPanelSeconds, () =>
    {
        panel.SetActive(false);
        deleteAccountBG.SetActive(false);
    });

    private async Task DeleteAccount()
    {
        using IDisposable waiting = ShowWaiting();
        bool deleted = await PlayFabManager.instance.DeleteMasterPlayer();
        // After a refusal the confirm panel stays open, and the player can press the button again.
        if (!deleted) { ShowTryAgain(); return; }
        deleteAccountBG.SetActive(false);
        SettingsManager.instance.CloseSettings();
        await PlayFabManager.instance.LogOut(null, false);
    }
}
