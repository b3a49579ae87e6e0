/*
 * Shows a blocking message about damaged parts of the game, on a panel of its own beside the
 * shared popup. ShowCannotStart and ShowPartlyDamaged supply the words and the action, and
 * ShowUniversal fills, measures and opens the panel. universalPopUpActive guards it until
 * CloseUniversal has finished.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

public sealed partial class UIManager
{
    private const float UniversalOpenSeconds = 0.25f;

    public SceneObject universalPopupBG = null!;
    public RectTransform universalPopupPanel = null!;
    public LayoutGroup universalPopupContent = null!;
    public Text universalPopupHeaderText = null!, universalPopupDescText = null!;
    public Button universalPopupButton1 = null!, universalPopupButton2 = null!;
    /// <summary>Texts and buttons, which fade in after the panel has opened.</summary>
    public CanvasGroup universalPopupFade = null!;

    /// <summary>
    /// True from the start of ShowUniversal until the closing animation has ended. LeaveByKey reads
    /// it too, so Escape doesn't ask about leaving on top of the message.
    /// </summary>
    public bool universalPopUpActive { get; private set; }

    /// <summary>Something that the game can't do without is broken: better to say so than to open a menu that doesn't answer.</summary>
    public void ShowCannotStart(IEnumerable<string> parts) => ShowUniversal("THE GAME CAN'T START",
        $"A part of the game is damaged: {string.Join(", ", parts.Distinct())}.\nPlease install it again.", "QUIT", World.Quit);

    /// <summary>
    /// GO ON only closes the message; the game runs on without the named parts.
    /// </summary>
    public void ShowPartlyDamaged(IEnumerable<string> parts) => ShowUniversal("PART OF THE GAME IS DAMAGED",
        $"This won't work: {string.Join(", ", parts)}.\nInstalling the game again mends it.", "GO ON", CloseUniversal);

    /// <summary>Blocks the game until the player has chosen. A second one is dropped while one is open.</summary>
    private void ShowUniversal(string title, string text, string action, Action act)
    {
        if (universalPopUpActive) return;
        universalPopUpActive = true;
        (universalPopupHeaderText.text, universalPopupDescText.text) = (title, text);
        Bind(universalPopupButton1, action, act);
        Bind(universalPopupButton2, "QUIT", World.Quit);
        // The label decides: when the first button already says "QUIT", a second one would repeat
        // it and is hidden.
        universalPopupButton2.SetActive(action != "QUIT");
        AudioManager.instance.PlayPopUp();
        universalPopupBG.SetActive(true);
        // Texts and button visibility must be final by now, because the panel takes its height
        // from this layout.
        universalPopupContent.RebuildNow();
        universalPopupPanel.SetHeight(((RectTransform)universalPopupContent.transform).height);
        universalPopupFade.alpha = 0;
        universalPopupPanel.DoExpandUIAnimation(UniversalOpenSeconds, () =>
            Tweens.To(() => universalPopupFade.alpha, a => universalPopupFade.alpha = a, 1, PopupFadeSeconds, universalPopupFade, "alpha"));

        static void Bind(Button button, string label, Action call)
        {
            // The buttons are reused, so the action of an earlier message would otherwise run
            // along with the new one.
            button.onClick.RemoveAllListeners();
            button.onClick.AddListener(call);
            Widgets.LabelOf(button).text = label;
        }
    }

    private void CloseUniversal()
    {
        AudioManager.instance.PlayButtonBack();
        universalPopupPanel.DoExpandCloseUIAnimation(PopupOpenSeconds, () =>
        {
            universalPopupBG.SetActive(false);
            // Cleared only when the panel is gone, so a message that arrives during the closing is
            // still dropped.
            universalPopUpActive = false;
        });
    }
}
