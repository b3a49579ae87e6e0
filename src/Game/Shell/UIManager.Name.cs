/*
 * Runs the panel in which the player types a display name. Opening resets the field, the button
 * and the error mark; confirming sends the trimmed name through the profanity filter and then to
 * the online service. A refusal leaves the panel open for another try, and success closes it and
 * leads on to the main menu.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Backend;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Where a player chooses the name that others see.</summary>
public sealed partial class UIManager
{
    private const float NamePanelSeconds = 0.5f;

    public SceneObject nameChangeBG = null!, invalidNameObject = null!;
    public RectTransform nameChangePanel = null!;
    public InputField nameInputField = null!;
    public Button nameConfirmButton = null!;
    public bool nameChangeBGOpened { get; private set; }

    private void BindName() => nameConfirmButton.onClick.AddListener(() => ConfirmName().Forget("Changing the name"));

    public void SetChangeDisplayNamePanelState(bool state)
    {
        if (!state)
        {
            nameChangePanel.DOClosePanelAnimation(() =>
            {
                nameChangeBG.SetActive(false);
                // Cleared when the closing animation ends; until then the panel counts as open and
                // a request to open it returns early.
                nameChangeBGOpened = false;
            }, NamePanelSeconds);
            return;
        }
        if (nameChangeBGOpened) return;
        nameChangeBGOpened = true;
        nameChangeBG.SetActive(true);
        invalidNameObject.SetActive(false);
        nameConfirmButton.interactable = true;
        nameInputField.SetTextWithoutNotify("");
        nameChangePanel.DoOpenPanelAnimation(null, NamePanelSeconds);
        nameInputField.Select();
    }

    /// <summary>The new name is shown only when the service has taken it.</summary>
    private async Task ConfirmName()
    {
        // Blocks a second click while the service is being asked. A refusal unlocks the button
        // again, as does the next opening.
        nameConfirmButton.interactable = false;
        string name = nameInputField.text.Trim();
        // The filter comes first, so a name it rejects is not sent to the service.
        if (ProfanityFilter.Contains(name) || !await PlayFabManager.instance.UpdateDisplayName(name)) { EnableInvalidGO(); return; }
        UpdatePlayerNameUI(name);
        SetChangeDisplayNamePanelState(false);
        ToggleLoginScreen(false, false);
        await MainMenuManager.instance.ToggleMainMenuCanvas(true);
    }

    private void EnableInvalidGO()
    {
        invalidNameObject.SetActive(true);
        // Ends a shake that is still running, so that repeated refusals don't pile up their
        // movements.
        Tween.Kill(invalidNameObject.transform);
        invalidNameObject.transform.ShakePosition(0.1f, new Vector3(0, 20, 0), 20, fadeOut: false);
        nameConfirmButton.interactable = true;
    }
}
