/*
 * Runs one shared popup, with either a single OK button or a Yes/No pair. A caller fills it with
 * SetupPopup and then shows it with TogglePopupUI(true). A click goes through TogglePopupUI(false)
 * to ClosePopup, which picks the callback and leaves the remaining work in popupClosed while the
 * panel shrinks. FinishClosing does that work once, when the animation ends or as soon as
 * SetupPopup needs the panel again.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

public sealed partial class UIManager
{
    private const float PopupOpenSeconds = 0.04f, PopupFadeSeconds = 0.02f;

    public SceneObject popupBG = null!;
    public RectTransform popupPanel = null!;
    /// <summary>What grows with the text; the panel takes its height.</summary>
    public LayoutGroup popupContent = null!;
    public Text popupHeaderText = null!, popupDescText = null!;
    public Button popupYesButton = null!, popupNoButton = null!, popupOkButton = null!;
    /// <summary>Body and buttons, which fade in after the panel has opened.</summary>
    public CanvasGroup popupFade = null!;

    /// <summary>
    /// Stays set after the popup has closed, so a value here doesn't mean that one is showing.
    /// </summary>
    public PopupData? currentPopupData { get; private set; }
    private bool popupPickedYes;
    /// <summary>What is left to do for a popup that is closing.</summary>
    private Action? popupClosed;
    private Action? currentPopupYesCallback, currentPopupNoCallback, currentPopupOKCallback;

    /// <summary>
    /// The listeners are added once and the callback is looked up at closing, so SetupPopup needn't
    /// rebind the buttons.
    /// </summary>
    private void BindPopup()
    {
        popupYesButton.onClick.AddListener(() => Answer(yes: true));
        popupNoButton.onClick.AddListener(() => Answer(yes: false));
        popupOkButton.onClick.AddListener(() =>
        {
            popupOkButton.interactable = false;
            AudioManager.instance.PlayButtonBack();
            TogglePopupUI(false);
        });
    }

    /// <summary>Fills the shared popup; <see cref="TogglePopupUI"/> shows it.</summary>
    public void SetupPopup(PopupData data)
    {
        // Must come before the fields are overwritten: the callback of a closing popup runs here
        // and still finds its own data in place.
        FinishClosing();
        Log.Info("SetupPopup called.");
        currentPopupData = data;
        (popupHeaderText.text, popupHeaderText.color) = (data.popUpHeader ?? "", data.headerTextColor);
        Log.Info("Header text and color set.");
        (popupDescText.text, popupDescText.color) = (data.popupDesc ?? "", data.descTextColor);
        Log.Info("Description text and color set.");
        currentPopupOKCallback = data.popupOkButtonCallback;
        (currentPopupYesCallback, currentPopupNoCallback) = (data.popupYesButtonCallback, data.popupNoButtonCallback);
        popupYesButton.SetActive(!data.okButtonType);
        popupNoButton.SetActive(!data.okButtonType);
        // With okButtonType set and okButtonDisplay false no button shows, and the popup stays
        // until code closes it.
        popupOkButton.SetActive(data.okButtonType && data.okButtonDisplay);
        if (data.okButtonType)
        {
            Dress(popupOkButton, data.okSprite ?? PopupPlate.Main, data.popupOkButtonString, data.okButtonTextColor);
            popupOkButton.interactable = true;
            Log.Info("OK button setup with appropriate callback and sprite.");
        }
        else
        {
            popupOkButton.interactable = false;
            // A missing yesSprite becomes the counterpart of noSprite. With only noSprite = Main,
            // Yes turns Dark, gets weight 1 against 1.3 and leaves the last place to No; with
            // neither set, Yes is Main, No is Dark and Yes comes last.
            Sprite yes = data.yesSprite ?? (data.noSprite == PopupPlate.Main ? PopupPlate.Dark : PopupPlate.Main), no = data.noSprite ?? PopupPlate.Dark;
            Dress(popupYesButton, yes, data.popupYesButtonString, data.yesButtonTextColor);
            Dress(popupNoButton, no, data.popupNoButtonString, data.noButtonTextColor);
            foreach ((Button button, Sprite plate) in ((Button, Sprite)[])[(popupYesButton, yes), (popupNoButton, no)])
                button.GetComponent<LayoutElement>()!.flexible = new(plate == PopupPlate.Main ? 1.3f : 1, 0);
            // What the player most likely wants stands at the right, and so does what can't be undone.
            (yes == PopupPlate.Dark ? popupNoButton : popupYesButton).transform.SetAsLastSibling();
            Log.Info("Yes/No buttons setup with appropriate callbacks and sprites.");
        }
        // Comes last because the height depends on the new texts and on which buttons are shown.
        FitPopup();
    }

    public void TogglePopupUI(bool state)
    {
        Log.Info($"TogglePopupUI called with state: {state}");
        if (state) OpenPopup(); else ClosePopup(runCallback: true);
    }

    private void OpenPopup()
    {
        AudioManager.instance.PlayPopUp();
        popupBG.SetActive(true);
        popupPanel.SetActive(true);
        // Body and buttons stay invisible for the 0.04 s in which the panel opens, then fade in
        // over 0.02 s.
        popupFade.alpha = 0;
        Log.Info("Popup UI is now active.");
        if (currentPopupData is { okButtonType: true })
        {
            popupOkButton.interactable = true;
            Log.Info("OK button set to interactable.");
        }
        else
        {
            popupYesButton.interactable = popupNoButton.interactable = true;
            Log.Info("Yes/No buttons set to interactable.");
        }
        popupPanel.DoExpandUIAnimation(PopupOpenSeconds, () =>
        {
            Tweens.To(() => popupFade.alpha, a => popupFade.alpha = a, 1, PopupFadeSeconds, popupFade, "alpha");
            Log.Info("Popup UI expanded and visible.");
        });
    }

    private void ClosePopup(bool runCallback)
    {
        // popupClosed is set while the closing animation runs, so a second call in that time can't
        // run a second answer.
        if (popupClosed is not null) return;
        (string name, Action? callback) = currentPopupData is not { okButtonType: false } ? ("OK", currentPopupOKCallback)
            : popupPickedYes ? ("Yes", currentPopupYesCallback) : ("No", currentPopupNoCallback);
        popupClosed = () =>
        {
            // Hidden before the callback, which may open the next popup in this same panel.
            popupPanel.SetActive(false);
            popupBG.SetActive(false);
            Log.Info("Popup UI closed.");
            if (!runCallback) return;
            callback?.Invoke();
            Log.Info($"{name} button callback invoked.");
        };
        popupPanel.DoExpandCloseUIAnimation(PopupOpenSeconds, FinishClosing);
    }

    /// <summary>A popup that is closing answers before another one takes its place.</summary>
    private void FinishClosing()
    {
        if (popupClosed is not { } finish) return;
        // Emptied before finish runs, because the callback may call SetupPopup, which comes back
        // here and would otherwise run the same answer again.
        popupClosed = null;
        popupPanel.StopPanelMotion();
        finish();
    }

    private void Answer(bool yes)
    {
        popupYesButton.interactable = popupNoButton.interactable = false;
        // Must be set before the closing starts, since ClosePopup reads it to choose between the
        // two callbacks.
        popupPickedYes = yes;
        if (yes) AudioManager.instance.PlayButton1SFX(); else AudioManager.instance.PlayButtonBack();
        TogglePopupUI(false);
    }

    private void FitPopup()
    {
        popupContent.RebuildNow();
        popupPanel.SetHeight(((RectTransform)popupContent.transform).height);
    }

    private static void Dress(Button button, Sprite plate, string? text, Color color)
    {
        // The plate decides look, shortcuts and label together. Main answers to Enter on both key
        // blocks, Grave to no shortcut, so that a key can't trigger it by accident, and other
        // plates to Escape.
        bool main = plate == PopupPlate.Main, grave = plate == PopupPlate.Grave;
        button.interactable = true;
        button.look = main ? ButtonLook.Main : ButtonLook.Dark;
        (button.shortcut, button.otherShortcut) = main ? (KeyCode.Enter, KeyCode.NumpadEnter) : (grave ? KeyCode.None : KeyCode.Escape, KeyCode.None);
        Text label = Widgets.LabelOf(button);
        (label.text, label.style) = (text ?? "", label.style with { size = 28, sprites = main ? SpriteSet.OnLight : null });
        // LabelColor counts as "not set": another colour is used as given, while with LabelColor a
        // Main plate takes OnBone and a Grave one Loss.
        label.color = color != PopupData.LabelColor ? color : main ? Style.OnBone : grave ? Style.Loss : color;
    }
}
