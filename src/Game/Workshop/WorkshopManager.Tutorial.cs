/*
 * Steps the player through the pages in gunTutorials. ToggleGunTutorial(true) resets
 * currentGunTutorialIndex and shows the first page, and each further call of ShowGunTutorialPage
 * shows the next until none is left, which closes the tutorial. CheckForAutoShowGunTutorial opens
 * it unasked when autoShowGunTutorial is set, then clears the flag so that one request opens it
 * once.
 */
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>One page of the gun tutorial.</summary>
/// <param name="imageAddress">Content address of its illustration.</param>
public sealed record GunTutorialData(string headerString, string buttonString, string imageAddress);

/// <summary>The tutorial on finding, upgrading and building guns.</summary>
public sealed partial class WorkshopManager
{
    private const float TutorialSeconds = 0.04f;

    public Button showGunTutorialButton = null!;
    public Canvas gunTutorialCanvas = null!;
    public SceneObject gunTutorialBG = null!;
    public RectTransform gunTutorialUI = null!;
    public Text gunTutorialHeader = null!, gunTutorialButtonText = null!;
    public Image gunTutorialImage = null!;
    public Button gunTutorialButton = null!, closeGunTutorialButton = null!;
    public List<GunTutorialData> gunTutorials = [];
    /// <summary>Opens the tutorial automatically on the next visit.</summary>
    public bool autoShowGunTutorial { get; private set; }
    /// <summary>
    /// Index of the page to show next, so it is one ahead of the page on screen.
    /// </summary>
    private int currentGunTutorialIndex;

    /// <summary>
    /// On closing, the background and canvas are switched off in the animation's callback, because
    /// the panel must stay visible while it shrinks.
    /// </summary>
    public void ToggleGunTutorial(bool _state)
    {
        if (_state)
        {
            gunTutorialCanvas.enabled = true;
            gunTutorialBG.SetActive(true);
            // Must precede ShowGunTutorialPage. After a full read the index equals the page count,
            // and reopening would close at once.
            currentGunTutorialIndex = 0;
            foreach (GunTutorialData page in gunTutorials) Assets.Load<Sprite>(page.imageAddress); // start rendering all images up front
            ShowGunTutorialPage();
            gunTutorialUI.DoExpandUIAnimation(TutorialSeconds, null);
        }
        else gunTutorialUI.DoExpandCloseUIAnimation(TutorialSeconds, () => { gunTutorialBG.SetActive(false); gunTutorialCanvas.enabled = false; });
    }

    /// <summary>Shows the next page, or closes the tutorial after the last.</summary>
    public void ShowGunTutorialPage()
    {
        // With three pages, the fourth call finds index 3 and closes.
        if (currentGunTutorialIndex >= gunTutorials.Count) { ToggleGunTutorial(false); return; }
        GunTutorialData page = gunTutorials[currentGunTutorialIndex++];
        (gunTutorialHeader.text, gunTutorialImage.sprite, gunTutorialButtonText.text) =
            (page.headerString, Assets.Load<Sprite>(page.imageAddress), page.buttonString);
    }

    private void CheckForAutoShowGunTutorial()
    {
        showGunTutorialButton.SetActive(!GameManager.instance.tutorialActive);
        if (autoShowGunTutorial) ToggleGunTutorial(true);
        ToggleAutoShowGunTutorial(false);
    }

    public void ToggleAutoShowGunTutorial(bool state) => autoShowGunTutorial = state;
}
