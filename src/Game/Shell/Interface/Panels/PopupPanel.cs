/*
 * Shows one popup at a time in a panel that is reused for each PopupData. Fill writes texts,
 * plates and shortcuts, and Open then makes the panel visible and clickable. A button press leads
 * to Close, which picks the callback and stores the rest of the work in a pending completion.
 * FinishClosing runs that completion once, either when the closing animation ends or earlier, when
 * Fill needs the panel again.
 */
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The popup that all pages share, with yes/no or OK buttons. It invokes one callback, after it has closed.</summary>
public sealed class PopupPanel
{
    internal const float OpenSeconds = 0.04f, FadeSeconds = 0.02f;

    public required SceneObject Root { get; init; }
    public required RectTransform Plate { get; init; }
    /// <summary>Grows with the text; the plate takes its height.</summary>
    public required LayoutGroup Content { get; init; }
    public required Text Header { get; init; }
    public required Text Body { get; init; }
    public required Button Yes { get; init; }
    public required Button No { get; init; }
    public required Button Ok { get; init; }
    /// <summary>Body and buttons, which fade in after the panel has opened.</summary>
    public required CanvasGroup Fade { get; init; }

    public PopupData? Current { get; private set; }
    /// <summary>
    /// Stays true during the closing animation, because the root is switched off only by the
    /// pending completion.
    /// </summary>
    public bool IsShown => Root.activeSelf;
    private bool pickedYes;
    /// <summary>The pending completion of a popup that is closing.</summary>
    private Action? closed;

    public void Bind()
    {
        Yes.onClick.AddListener(() => Answer(yes: true));
        No.onClick.AddListener(() => Answer(yes: false));
        Ok.onClick.AddListener(() =>
        {
            Ok.interactable = false;
            AudioManager.instance.PlayButtonBack();
            Close();
        });
    }

    public void Fill(PopupData data)
    {
        // Must come before anything is overwritten: a completion left pending would later hide the
        // new popup.
        FinishClosing();
        Log.Info("SetupPopup called.");
        Current = data;
        (Header.text, Header.color) = (data.popUpHeader ?? "", data.headerTextColor);
        Yes.SetActive(!data.okButtonType);
        No.SetActive(!data.okButtonType);
        Ok.SetActive(data.okButtonType && data.okButtonDisplay);
        if (data.okButtonType)
        {
            StyleButton(Ok, data.okSprite ?? PopupPlate.Main, data.popupOkButtonString, data.okButtonTextColor);
            // Has to follow StyleButton, which sets altShortcut itself. On a Main plate, Escape
            // thereby replaces NumpadEnter.
            Ok.altShortcut = KeyCode.Escape;
        }
        else
        {
            // Yes is the primary button unless No was given the Main plate. With no sprites set,
            // Yes gets Main and No gets Dark; with only No set to Main, Yes gets Dark.
            Sprite yes = data.yesSprite ?? (data.noSprite == PopupPlate.Main ? PopupPlate.Dark : PopupPlate.Main), no = data.noSprite ?? PopupPlate.Dark;
            // Both buttons are styled before Escape is handed out below, since StyleButton would
            // overwrite altShortcut. With a Destructive Yes and a Main No, Yes ends with no
            // shortcut, and No with Enter and Escape.
            StyleButton(Yes, yes, data.popupYesButtonString, data.yesButtonTextColor);
            StyleButton(No, no, data.popupNoButtonString, data.noButtonTextColor);
            // Next to a destructive button, the other one takes Escape.
            if (yes == PopupPlate.Destructive || no == PopupPlate.Destructive) (yes == PopupPlate.Destructive ? No : Yes).altShortcut = KeyCode.Escape;
            // A Main plate gets a flexible width of 1.3 against 1 for the other, so the primary
            // button is the wider one.
            foreach ((Button button, Sprite plate) in ((Button, Sprite)[])[(Yes, yes), (No, no)])
                button.GetComponent<LayoutElement>()!.flexible = new(plate == PopupPlate.Main ? 1.3f : 1, 0);
            // The primary button goes on the right; without one, the destructive button does.
            (yes == PopupPlate.Dark || no == PopupPlate.Main ? No : Yes).transform.SetAsLastSibling();
        }
        Log.Info("Header text and color set.");
        Write(data.popupDesc ?? "", data.descTextColor);
        Log.Info("Description text and color set.");
        Log.Info(data.okButtonType ? "OK button setup with appropriate callback and sprite." : "Yes/No buttons setup with appropriate callbacks and sprites.");
    }

    /// <summary>Changes the text of the popup that is open.</summary>
    public void Write(string text, Color color)
    {
        (Body.text, Body.color) = (text, color);
        // The layout must be rebuilt at once, or the next line would read the height that fitted
        // the previous text.
        Content.RebuildNow();
        Plate.SetHeight(((RectTransform)Content.transform).height);
    }

    public void Open()
    {
        AudioManager.instance.PlayPopUp();
        Root.SetActive(true);
        Plate.SetActive(true);
        // Body and buttons stay invisible until the plate has expanded; the callback below then
        // fades them in.
        Fade.alpha = 0;
        Log.Info("Popup UI is now active.");
        // Undoes the locking by the previous answer, which disabled the buttons it came from.
        Yes.interactable = No.interactable = Ok.interactable = true;
        Log.Info(Current is { okButtonType: true } ? "OK button set to interactable." : "Yes/No buttons set to interactable.");
        Plate.DoExpandUIAnimation(OpenSeconds, () =>
        {
            Tweens.To(() => Fade.alpha, a => Fade.alpha = a, 1, FadeSeconds, Fade, "alpha");
            Log.Info("Popup UI expanded and visible.");
        });
    }

    /// <param name="answering">Whether to invoke the chosen button's callback.</param>
    public void Close(bool answering = true)
    {
        // A completion is already pending, so a second call can neither restart the animation nor
        // invoke another callback.
        if (closed is not null) return;
        (string name, Action? callback) = Current is not { okButtonType: false } question ? ("OK", Current?.popupOkButtonCallback)
            : pickedYes ? ("Yes", question.popupYesButtonCallback) : ("No", question.popupNoButtonCallback);
        // Name and callback were picked above, so the completion doesn't depend on Current or
        // pickedYes when it finally runs.
        closed = () =>
        {
            // Hidden before the callback, which may open the next popup in this same panel.
            Plate.SetActive(false);
            Root.SetActive(false);
            Log.Info("Popup UI closed.");
            if (!answering) return;
            callback?.Invoke();
            Log.Info($"{name} button callback invoked.");
        };
        // If Fill has completed the close in the meantime, FinishClosing finds nothing pending and
        // returns.
        Plate.DoExpandCloseUIAnimation(OpenSeconds, FinishClosing);
    }

    /// <summary>Completes a pending close, including its callback, before the panel is reused.</summary>
    private void FinishClosing()
    {
        if (closed is not { } finish) return;
        // Cleared before finish runs, because the callback may call Fill and so re-enter this
        // method. With the field still set, the same completion would run again.
        closed = null;
        // Matters when Fill cuts the close short: the old size animation must not carry on over
        // the next popup.
        Plate.StopSizeTween();
        finish();
    }

    private void Answer(bool yes)
    {
        // Disables both buttons, so that a second press during the closing animation can't give
        // another answer.
        Yes.interactable = No.interactable = false;
        pickedYes = yes;
        if (yes) AudioManager.instance.PlayButton1SFX(); else AudioManager.instance.PlayButtonBack();
        Close();
    }

    /// <summary>
    /// The plate decides the keys: Main takes Enter and NumpadEnter, Destructive takes none, so
    /// that no key confirms it by accident, and other plates take Escape.
    /// </summary>
    private static void StyleButton(Button button, Sprite plate, string? text, Color color)
    {
        bool main = plate == PopupPlate.Main, destructive = plate == PopupPlate.Destructive;
        button.interactable = true;
        button.skin = main ? ButtonSkin.Main : ButtonSkin.Dark;
        (button.shortcut, button.altShortcut) = main ? (KeyCode.Enter, KeyCode.NumpadEnter) : (destructive ? KeyCode.None : KeyCode.Escape, KeyCode.None);
        Text label = Widgets.LabelOf(button);
        (label.text, label.style) = (text ?? "", label.style with { size = 28, sprites = main ? SpriteSet.OnLight : null });
        // PopupData.LabelColor counts as "no colour chosen" and lets the plate decide; a different
        // colour from the caller wins.
        label.color = color != PopupData.LabelColor ? color : main ? Style.OnBone : destructive ? Style.Loss : color;
    }
}
