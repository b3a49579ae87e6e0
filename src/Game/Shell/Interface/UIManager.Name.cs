/*
 * Lets the player enter a display name and has it checked. SetChangeDisplayNamePanelState opens
 * and closes the panel, and the confirm button runs ConfirmName, which tests the length, then the
 * word filter, then asks the service. Each refusal goes through EnableInvalidGO, which gives the
 * reason and unlocks the buttons; success closes the panel and, outside the profile, leads on to
 * the main menu.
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
    public const int ShortestName = 3, LongestName = 25;

    public SceneObject nameChangeBG = null!;
    public RectTransform nameChangePanel = null!;
    public InputField nameInputField = null!;
    public Text invalidNameText = null!;
    public Button nameConfirmButton = null!;
    /// <summary>Only for players who have a name already.</summary>
    public Button nameKeepButton = null!;
    public bool nameChangeBGOpened { get; private set; }

    private void BindName()
    {
        nameConfirmButton.onClick.AddListener(() => ConfirmName().Forget("Changing the name"));
        nameKeepButton.onClick.AddListener(() => { AudioManager.instance.PlayButtonBack(); SetChangeDisplayNamePanelState(false); });
    }

    public void SetChangeDisplayNamePanelState(bool state)
    {
        if (!state)
        {
            nameChangePanel.DOClosePanelAnimation(() =>
            {
                nameChangeBG.SetActive(false);
                // Cleared only when the animation has ended, so a request to open the panel while
                // it is closing is ignored.
                nameChangeBGOpened = false;
            }, NamePanelSeconds);
            return;
        }
        if (nameChangeBGOpened) return;
        nameChangeBGOpened = true;
        nameChangeBG.SetActive(true);
        invalidNameText.text = " "; // its line stays free, so that nothing jumps
        nameConfirmButton.interactable = nameKeepButton.interactable = true;
        nameKeepButton.SetActive(PlayFabManager.instance.playerCurrentDisplayName.Length > 0);
        nameInputField.SetTextWithoutNotify("");
        nameChangePanel.DoOpenPanelAnimation(null, NamePanelSeconds);
        nameInputField.Select();
    }

    /// <summary>The new name is shown only when the service has taken it.</summary>
    private async Task ConfirmName()
    {
        // Trimmed before it is measured, so " ab " counts as 2 characters and is refused.
        string name = nameInputField.text.Trim();
        if (name.Length < ShortestName) { EnableInvalidGO($"A name has {ShortestName} to {LongestName} characters."); return; }
        // Locked while the service answers, so that a second press can't send another request.
        nameConfirmButton.interactable = nameKeepButton.interactable = false;
        // The filter comes first; a name it refuses is never sent to the service.
        if (ProfanityFilter.Contains(name) || !await PlayFabManager.instance.UpdateDisplayName(name)) { EnableInvalidGO("This name can't be used. Try another one."); return; }
        SetChangeDisplayNamePanelState(false);
        // With the profile open the player is already past the login and stays there.
        if (profileCanvas.enabled) return;
        ToggleLoginScreen(false, false);
        await MainMenuManager.instance.ToggleMainMenuCanvas(true);
    }

    private void EnableInvalidGO(string reason)
    {
        invalidNameText.text = reason;
        // Ends a shake that is still running, so that two don't move the line at once.
        Tween.Kill(invalidNameText.transform);
        invalidNameText.transform.ShakePosition(0.1f, new Vector3(0, 20, 0), 20, fadeOut: false);
        nameConfirmButton.interactable = nameKeepButton.interactable = true;
        nameInputField.Select();
    }
}
