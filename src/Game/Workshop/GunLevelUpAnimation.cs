/*
 * Runs the level-up screen, which first shows the old and new level and then steps through the
 * unlocked parts. SetupAnimation opens the canvas and starts Begin, a timed routine that ends by
 * showing the first part and the continue button. From there the player drives it: continue moves
 * partUnlockIndex on until the parts run out, and skip closes at once. Both ways end in Close,
 * which raises Done.
 */
using System.Collections;
using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Presents the parts that a new level has unlocked, one at a time.</summary>
public sealed class GunLevelUpAnimation : Component
{
    /// <summary>
    /// LevelAt and PartAt both count from the start of the routine, so the second wait lasts 0.85 -
    /// 0.35 = 0.5 seconds.
    /// </summary>
    private const float LevelAt = 0.35f, PartAt = 0.85f, PopSeconds = 0.32f, MusicSeconds = 0.25f;

    public Canvas canvas = null!;
    public Text levelFromText = null!, levelToText = null!, partCategoryName = null!, partName = null!;
    public Image partIMG = null!;
    /// <summary>The current part's image and labels.</summary>
    public CanvasGroup part = null!;
    public Button continueButton = null!, skipButton = null!;
    public string levelStringFormat = "<size=20>LEVEL</size>\n{0}";

    /// <summary>Raised when the screen closes.</summary>
    public event Action? Done;
    private GunObject.PartUnlockData[] unlockedParts = [];
    private int partUnlockIndex;

    protected override void Awake()
    {
        continueButton.onClick.AddListener(() =>
        {
            SetupNewPartAnimation();
            AudioManager.instance.FadeBGMVolume(1, MusicSeconds);
            AudioManager.instance.PlayButton1SFX();
        });
        skipButton.OnClick(static () => AudioManager.instance.PlayButtonBack(), Close);
    }

    /// <summary>
    /// The level must unlock at least one part, because SetData reads index 0 without a check.
    /// Repeated entries are dropped, so the same unlock isn't presented twice.
    /// </summary>
    public void SetupAnimation(GunObject.UnlockPartData level)
    {
        (unlockedParts, partUnlockIndex) = ([.. level.partUnlockDatas.Distinct()], 0);
        (levelFromText.text, levelToText.text) = (string.Format(levelStringFormat, level.level - 1), string.Format(levelStringFormat, level.level));
        foreach (GunObject.PartUnlockData part in unlockedParts) _ = part.part.largeThumbnail?.Value; // start rendering all thumbnails up front
        // Close ignores calls while the canvas is disabled, so this also arms it.
        canvas.enabled = true;
        StartRoutine(Begin());
    }

    /// <summary>Animates the level change, then shows the first part.</summary>
    private IEnumerator Begin()
    {
        part.alpha = 0;
        // Hidden until the first part is up; an earlier click would advance the index past part 0
        // before it was shown.
        continueButton.SetActive(false);
        levelToText.transform.localScale = Vector3.Zero;
        LevelUp1();
        yield return new WaitSeconds(LevelAt);
        LevelUp2();
        levelToText.transform.TweenScale(1, PopSeconds).SetEase(Ease.OutBack);
        yield return new WaitSeconds(PartAt - LevelAt);
        SetData();
        continueButton.SetActive(true);
    }

    private void SetData()
    {
        GunObject.PartUnlockData next = unlockedParts[partUnlockIndex];
        (partIMG.sprite, partCategoryName.text, partName.text) =
            (next.part.largeThumbnail?.Value ?? next.part.icon, next.partCategory.ToString().Replace('_', ' '), next.part.name);
        LevelUp3();
        part.alpha = 1;
        partIMG.transform.localScale = new(0.6f);
        partIMG.transform.TweenScale(1, PopSeconds).SetEase(Ease.OutBack);
    }

    private static void LevelUp1() => AudioManager.instance.PlayLevelUp1();
    private static void LevelUp2() => AudioManager.instance.PlayLevelUp2();
    private static void LevelUp3() => AudioManager.instance.PlayLevelUp3();

    private void SetupNewPartAnimation()
    {
        // Begin has already shown index 0, hence the increment first. With three parts, two clicks
        // show indices 1 and 2 and the third closes.
        if (++partUnlockIndex < unlockedParts.Length) SetData(); else Close();
    }

    public void Close()
    {
        // Keeps Done from being raised again when the screen is already closed.
        if (!canvas.enabled) return;
        // Skip can arrive while Begin is still waiting; left running, it would play its sounds and
        // show a part after closing.
        StopAllRoutines();
        canvas.enabled = false;
        AudioManager.instance.FadeBGMVolume(1, MusicSeconds);
        // Raised last, when the screen is already closed, so a handler can open it again.
        Done?.Invoke();
    }
}
