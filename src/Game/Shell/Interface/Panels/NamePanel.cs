/*
 * Lets the player type a display name and submits it to the backend. Bind wires the controls, Show
 * opens an empty field, and Confirm runs OnNameChangeButtonClick. A refusal goes to
 * EnableInvalidGO, which explains it and lets the player retry; acceptance closes the dialog and
 * then runs the delegate given to Bind.
 */
using System.Numerics;
using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The dialog for choosing a display name.</summary>
public sealed class NamePanel
{
    private const float MoveSeconds = 0.5f;
    /// <summary>Keeps the line's height, so that the layout doesn't jump.</summary>
    private const string NoError = " ";

    public required SceneObject Root { get; init; }
    public required RectTransform Plate { get; init; }
    public required InputField Field { get; init; }
    public required Text ErrorText { get; init; }
    public required Button Confirm { get; init; }
    /// <summary>Only for players who have a name already.</summary>
    public required Button Keep { get; init; }

    public bool IsShown { get; private set; }
    /// <summary>The control from which the keyboard opened the dialog. It gets the focus back.</summary>
    private Selectable? opener;

    /// <param name="named">Runs once the backend has accepted the name.</param>
    public void Bind(Func<Task> named)
    {
        // The filter sees the field's raw text at the moment of the click; the request sends it
        // trimmed.
        Confirm.OnClick(AudioManager.instance.PlayButton1SFX, () => OnNameChangeButtonClick(ProfanityFilter.Contains(Field.text), named).Forget("Changing the name"));
        Keep.OnClick(AudioManager.instance.PlayButtonBack, Hide);
        Field.onValueChanged.AddListener(_ => ErrorText.text = NoError);
        Field.onRefused.AddListener(() => ErrorText.text = "The game can't show that character.");
    }

    public void Show()
    {
        // IsShown stays true until the closing animation ends, so a call during that animation
        // does nothing.
        if (IsShown) return;
        IsShown = true;
        Root.SetActive(true);
        ErrorText.text = NoError;
        Confirm.interactable = Keep.interactable = true;
        Keep.SetActive(PlayFabManager.instance.playerCurrentDisplayName.Length > 0);
        Field.SetTextWithoutNotify("");
        Plate.DoOpenPanelAnimation(null, MoveSeconds);
        // Read before Field.Select moves the focus into the dialog. Without visible focus there is
        // no opener, and Hide gives the focus to nothing.
        opener = Focus.visible ? Focus.current : null;
        Field.Select();
    }

    public void Hide()
    {
        if (Field.isFocused) Focus.Set(null);
        Plate.DOClosePanelAnimation(() =>
        {
            Root.SetActive(false);
            IsShown = false;
            if (opener.IsAlive()) Focus.Set(opener, show: true);
        }, MoveSeconds);
    }

    private async Task OnNameChangeButtonClick(bool badFilterPresent, Func<Task> named)
    {
        // Locks both buttons during the request, so that a second click can't submit again or
        // close the dialog midway.
        Confirm.interactable = Keep.interactable = false;
        ErrorText.text = NoError;
        // A filter hit becomes the same refusal code the backend could give and skips the request.
        // Null means that the name was accepted.
        BackendErrorCode? refusal = badFilterPresent ? BackendErrorCode.ProfaneDisplayName
            : await PlayFabManager.instance.UpdateDisplayName(Field.text.Trim());
        if (refusal is not null)
        {
            EnableInvalidGO(refusal switch
            {
                BackendErrorCode.NameNotAvailable => "That name is taken. Try another one.",
                BackendErrorCode.ProfaneDisplayName => "That name isn't allowed. Try another one.",
                BackendErrorCode.InvalidParams => $"Use {DisplayNames.MinLength} to {DisplayNames.MaxLength} visible characters.",
                _ => "The server didn't respond. Please try again.",
            });
            return;
        }
        // Hide only starts the closing animation, so the delegate begins while the dialog may
        // still be visible.
        Hide();
        await named();
    }

    private void EnableInvalidGO(string reason)
    {
        ErrorText.text = reason;
        // Stops a shake left from the previous refusal before starting another on the same
        // transform.
        Tween.Kill(ErrorText.transform);
        ErrorText.transform.ShakePosition(0.1f, new Vector3(0, 20, 0));
        Confirm.interactable = Keep.interactable = true;
        Field.Select();
    }
}
