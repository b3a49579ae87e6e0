/*
 * Shows a line of text in a banner that expands, stays for a moment and closes by itself. Both
 * SetupUnlockInfo methods only build the text; ToggleUnlockInfoUI clears what is showing and
 * starts the UnlockInfo routine, which times the two animations. HideBanner serves as the reset
 * before a new banner and as the callback once the closing animation is done.
 */
using System.Collections;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The banner that explains how to unlock an item.</summary>
public sealed partial class WorkshopManager
{
    private const float unlockInfoPopUpTime = 0.25f, unlockInfoAlivePopUpTime = 1.5f;
    private const string unlockGunPartInfoStringFormat = "Unlocks at gun level {0}";

    /// <summary>Holds the banner and the purchase popup.</summary>
    public Canvas unlockInfoPopUpCanvas = null!;
    public RectTransform unlockInfoPopUp = null!;
    public LayoutGroup unlockInfoContent = null!;
    public Text unlockInfoText = null!;
    [NotCloned] private Routine? unlockInfoCoroutine;

    public void SetupUnlockInfo(GunPartData part) => ToggleUnlockInfoUI(Format(unlockGunPartInfoStringFormat, part.unlocksAtLevel));
    private void SetupUnlockInfo(ItemUnlockMethod method, string package, string unavailable) => ToggleUnlockInfoUI(method switch
    {
        ItemUnlockMethod.BUY_WITH_IAP => package,
        ItemUnlockMethod.NO_LONGER_AVAILABLE => unavailable,
        _ => "Unlocks from " + Util.ToPascalCase(method.ToString()),
    });

    /// <summary>Replaces any banner that is showing.</summary>
    private void ToggleUnlockInfoUI(string text)
    {
        // Has to come first, as it switches off the canvas and the banner that are switched on
        // below.
        HideBanner();
        unlockInfoText.text = text;
        unlockInfoPopUpCanvas.enabled = true;
        unlockInfoPopUp.SetActive(true);
        unlockInfoPopUp.StopSizeTween();
        unlockInfoCoroutine = StartRoutine(UnlockInfo());
    }

    private IEnumerator UnlockInfo()
    {
        var size = new System.Numerics.Vector2(unlockInfoContent.PreferredSize(0).X, unlockInfoPopUp.height);
        unlockInfoPopUp.DoExpandUIAnimation(unlockInfoPopUpTime, size, null);
        // The wait includes the opening: 0.25 + 1.5 = 1.75 seconds, so the banner stands fully
        // open for 1.5.
        yield return new WaitSeconds(unlockInfoPopUpTime + unlockInfoAlivePopUpTime);
        unlockInfoPopUp.DoExpandCloseUIAnimation(unlockInfoPopUpTime, size, HideBanner);
    }

    /// <summary>Hides the banner and the purchase popup.</summary>
    private void HideBanner()
    {
        // Without this, the routine of an earlier banner would go on and close its successor too
        // soon.
        unlockInfoCoroutine?.Stop();
        Tween.Kill(unlockInfoPopUp, "size");
        unlockInfoPopUp.SetActive(false);
        purchaseBlackBG.SetActive(false);
        unlockInfoPopUpCanvas.enabled = false;
    }
}
