/*
 * Plays a timed in-engine clip and reports through a task whether it was watched to the end. Show
 * sets up the canvas, stage and music and starts the Play routine, which changes the gun at equal
 * intervals. Both the end of Play and an early Leave go through End, which undoes the setup and
 * completes the task. The pending task source doubles as the sign that a clip is running.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A house ad rendered in-engine: three guns in rare finishes, each with a tip. Leaving early forfeits the reward.</summary>
public sealed class HouseClip : Component
{
    /// <summary>
    /// Also the number of guns taken from the shuffled list, which must hold at least this many.
    /// </summary>
    private const int Shots = 3;
    private const float FadeSeconds = 0.25f, DegreesPerSecond = 16, MusicVolume = 0.35f;
    private static readonly string[] Tips =
    [
        "Surplus cards from gun crates are refunded in gold.", "Supply drops never expire.", "Upgrade your guns to unlock new parts.",
        "Earn medals in events and duels to buy exclusive finishes.", "The weekly events change every Monday.",
        "Missing a day never resets your daily rewards.",
    ];

    public Canvas canvas = null!;
    public RectTransform gunFrame = null!;
    public CanvasGroup caption = null!;
    public Text titleText = null!, lineText = null!, timeText = null!;
    public Slider progress = null!;
    public Button leaveButton = null!;
    /// <summary>
    /// Not null exactly while a clip is running.
    /// </summary>
    [NotCloned] private TaskCompletionSource<bool>? showing;
    [NotCloned] private ShopStage? stage;
    [NotCloned] private HiddenPage? hiddenPage;

    public bool isReady => showing is null;

    protected override void Awake() => leaveButton.OnClick(AudioManager.instance.PlayButtonBack, Leave);

    /// <summary>True if the clip was watched to its end.</summary>
    public Task<bool> Show()
    {
        // Callers must check isReady first. A second call during a clip would replace this source,
        // and the first caller's task would never complete.
        showing = new();
        UIManager.instance.IndividualCanvasAspectHandling(canvas);
        canvas.enabled = true;
        stage = Assets.Instantiate(ShopStage.Address).GetComponent<ShopStage>()!;
        // Offset from the shop's own stage, which may be loaded too.
        stage.transform.position += new Vector3(0, -100, 0);
        hiddenPage = new(canvas.sortingOrder - 1, stage.transform);
        AudioManager.instance.FadeBGMVolume(MusicVolume, FadeSeconds);
        StartRoutine(Play());
        return showing.Task;
    }

    /// <summary>Ends a clip that is playing, without its reward.</summary>
    public void Leave() { if (showing is not null) End(watched: false); }

    private IEnumerator Play()
    {
        float seconds = GameTables.Shipped.Exchanges.Clips.Seconds;
        Collectable[] finishes = [.. Collectable.All(true, ItemUnlockMethod.BUY_WITH_GOLD, ItemUnlockMethod.MEDAL_SHOP, ItemUnlockMethod.LUCKY_BOX)
            .Where(static item => item.Rarity >= RARITY.RARE)];
        // The spread makes a new list, so shuffling leaves the manager's own order untouched.
        List<GunReferenceData> guns = Util.ShuffleList([.. GunManager.instance.allGunsData]);
        int first = Rng.Range(0, Tips.Length), shot = -1;
        for (float played = 0; played < seconds; played += Time.deltaTime)
        {
            // Splits the clip into equal parts: a 15 second clip changes guns at 0, 5 and 10
            // seconds. Starting shot at -1 makes the first frame count as a change. The tip index
            // wraps round, so a first tip of 4 is followed by 5 and 0.
            if ((int)(played / seconds * Shots) is var next && next != shot)
            {
                shot = next;
                Collectable finish = Rng.Pick<Collectable>(finishes);
                stage!.ShowGun(GunBuild.Default(guns[shot].gunID).WithFinish(finish.Camo!.camoID), gunFrame, new(4, -8, 0));
                (titleText.text, lineText.text) = ($"{guns[shot].gunRef.displayName}  <color=#ABB8C0>{finish.Name}</color>",
                    Tips[(first + shot) % Tips.Length]);
                caption.alpha = 0;
                Tweens.To(() => caption.alpha, alpha => caption.alpha = alpha, 1, FadeSeconds, caption, "alpha");
                AudioManager.instance.PlayHighlightGun();
            }
            stage!.holder.eulerAngles += new Vector3(0, DegreesPerSecond * Time.deltaTime, 0);
            progress.value = played / seconds;
            // Rounding up shows "5 s" with 4.2 seconds left and never shows 0 while the clip runs.
            timeText.text = MathF.Ceiling(seconds - played).ToString(CultureInfo.InvariantCulture) + " s";
            yield return null;
        }
        End(watched: true);
    }

    private void End(bool watched)
    {
        StopAllRoutines();
        canvas.enabled = false;
        SceneObject.Destroy(stage?.sceneObject);
        hiddenPage?.Restore();
        AudioManager.instance.FadeBGMVolume(1, FadeSeconds);
        TaskCompletionSource<bool>? done = showing;
        // Cleared before the result is set, because SetResult may run the waiting code at once,
        // and that code must find the clip ready again.
        showing = null;
        done?.SetResult(watched);
    }
}
