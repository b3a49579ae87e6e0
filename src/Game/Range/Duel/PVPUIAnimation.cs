/*
 * Runs the screens of a duel and, through them, its flow. Showing the opponent equips the bot and
 * puts its gun on a shared stage; the end of the search starts the first round, and the end of a
 * round resets both sides and starts the next. A round begins with the player's controls held
 * back, until the range's countdown event hands control to the player and, after a random delay,
 * to the bot. The win and loss counts of the last update are kept, so that the life icons can tell
 * which life is newly lost.
 */
using System.Collections;
using System.Globalization;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>
/// Receives the events of the duel screens' animations: the search, the opponent's gun, the rounds and the result. It sits beside their animator.
/// </summary>
public sealed class PVPUIAnimation : Component
{
    private const float TurntableSpeed = 30, BlinkSeconds = 0.2f, PopScale = 1.2f, PopSeconds = 0.5f, ResultAlpha = 0.82f;
    private const int Blinks = 3;

    public ShootingRangeManager shootingRangeManager = null!;
    /// <summary>A round's result with both sides' lives, shown between the rounds.</summary>
    public SceneObject lifeIndicator = null!;
    public Image[] playerLife = [], enemyLife = [];

    /// <summary>
    /// Fetched by ShowStage when first needed, and again if it has been destroyed.
    /// </summary>
    [NotCloned] private GunStage? stage;
    /// <summary>
    /// Counts at the last UpdateLifeIndicator. They must go back to zero with a new duel, or its
    /// first lost life would not blink.
    /// </summary>
    private int previousWinStat, previousLossStat;

    private ShootingRangeManager Range => shootingRangeManager;
    private FPSController Player => shootingRangeManager.fpsController;
    private SimpleAI Bot => shootingRangeManager.opponent!;
    private static DuelTable Table => GameTables.Shipped.Duels;

    protected override void Start() => Range.OnPVPCountdownComplete += ProcessEndAnim;

    /// <summary>Shows one of the duel's screens, or the fight. The opponent's gun replaces the view of the range.</summary>
    public void ShowScreen(SceneObject? screen)
    {
        // Hiding comes first because it also turns the stage off; the versus screen turns it on
        // again below.
        HideScreens();
        screen?.SetActive(true);
        bool staged = screen == Range.versusUI;
        Player.fpsMainCam.enabled = !staged;
        // The player's own display stays up in the fight and behind the life indicator, but not
        // behind the other screens.
        Player.fpsCanvas.enabled = screen is null || screen == lifeIndicator;
        if (staged) ShowStage(true);
    }

    public void HideScreens()
    {
        foreach (SceneObject each in (SceneObject[])[Range.searchingUI, Range.versusUI, lifeIndicator, Range.duelResultUI]) each.SetActive(false);
        // A stage that was never fetched is left alone, as ShowStage would create the link just to
        // hide it.
        if (stage.IsAlive()) ShowStage(false);
    }

    private void ShowStage(bool shown)
    {
        if (!stage.IsAlive()) stage = GunStage.Shared;
        stage.sceneObject.SetActive(shown);
        stage.camera.enabled = shown;
        // Clears the stage on showing as well as on hiding, so a gun has to be placed after this
        // call.
        DestroySpawnedGuns();
    }

    private void SetInspectGun(GunBuild gun) => stage!.Show(gun, Range.inspectGunFrame, TurntableSpeed);
    private void DestroySpawnedGuns() => stage!.Clear();

    public void ShowSearching() => ShowScreen(Range.searchingUI);
    public void PlayStartMatchmaking() => AudioManager.instance.PlayStartMatchmaking();
    public void PlayOpponentFound() => AudioManager.instance.PlayOpponentFound();

    /// <summary>Presents the opponent's gun on a turntable, under the name of its owner.</summary>
    public void DisplayEnemyGun()
    {
        // The order matters: this call sets the preset that is read below, and ShowScreen fetches
        // and empties the stage before the gun is put on it.
        Bot.AssignBotPresetStats();
        ShowScreen(Range.versusUI);
        Range.inspectGunName.text = Bot.selectedBotPreset.botName;
        SetInspectGun(Bot.selectedBotPreset.Gun);
    }

    public void OnSearchingComplete()
    {
        (previousWinStat, previousLossStat) = (0, 0);
        WaitAndRunBotLogic(isReload: false);
        // StartRound increments before use, so the first round is number 1.
        Range.roundCount = 0;
        StartRound();
    }

    /// <summary>Places the player for a round: at any stand but the last.</summary>
    public void OnPVPAnimStart()
    {
        Player.PVPEventReset();
        // The upper bound is exclusive: four stands give 0 to 2. A single stand gives 0, thanks to
        // the Max.
        Range.PlacePlayer(Rng.Range(0, Math.Max(1, Range.currentShootingRange!.trailDatas.Count - 1)));
    }

    public void OnRoundComplete()
    {
        Player.ResetPvPVariables();
        WaitAndRunBotLogic(isReload: true);
        StartRound();
    }

    private void WaitAndRunBotLogic(bool isReload)
    {
        if (isReload)
        {
            // StopBot restores the health before ResetBot draws it on the health bar.
            Bot.StopBot();
            Bot.ResetBot();
        }
        else Bot.InitializeBot();
    }

    private void StartRound()
    {
        ShowScreen(null);
        Player.screenFlash.ResetFlash();
        Player.enablePlayer = true;
        // Until the countdown ends the player can do no more than change the fire mode;
        // ProcessEndAnim lifts this.
        Player.ToggleFPSControls(FPSControlsBool.Nothing with { canChangeFireMode = true });
        Range.StartRound(++Range.roundCount);
    }

    /// <summary>The countdown is over: the player may act, and a little later so does the bot.</summary>
    private void ProcessEndAnim()
    {
        Range.pvpCanvas.enabled = false;
        Range.EnablePlayer();
        Log.Info("enabled player movement");
        // Runs on the bot rather than here, so that the bot's StopAllRoutines also cancels a first
        // move that is still waiting.
        Bot.StartRoutine(InvokeMoveOrAttack());
    }

    private IEnumerator InvokeMoveOrAttack()
    {
        yield return new WaitSeconds(Rng.Range(Table.DelayRangeLow, Table.DelayRangeHigh));
        Bot.MoveOrAttack();
    }

    public void OnVictoryComplete()
    {
        AudioManager.instance.PlayTrialsFinishedAudio();
        ShowResult("Victory", Color.white, Style.Ink9);
    }

    /// <summary>The screen stays as red as the last hit has left it.</summary>
    public void OnDefeatComplete()
    {
        AudioManager.instance.PlayEndGameSFX();
        ShowResult("Defeat", Color.Hex(0xB9C0C4u), Color.Hex(0x2A0A0Cu));
    }

    private void ShowResult(string result, Color color, Color ground)
    {
        (Range.duelResultText.text, Range.duelResultText.color, Range.duelResultBG.color) = (result, color, ground.WithAlpha(ResultAlpha));
        Range.duelScoreText.text =
            string.Create(CultureInfo.InvariantCulture, $"<color=#00F7FE>{Player.wins}</color>  :  <color=#FE5459>{Player.losses}</color>");
        ShowScreen(Range.duelResultUI);
        // An open question about quitting would otherwise outlast the duel it asks about.
        UIManager.instance.WithdrawPopup(Range.quitShootingRangePopup);
    }

    public void ShowLifeIndicator()
    {
        AudioManager.instance.PlayEndGameSFX();
        ShowScreen(lifeIndicator);
    }

    public void ResetLifeIndicator()
    {
        // A blink still running would later put the dead sprite on an icon of the new duel. The
        // icons themselves are redrawn by the next UpdateLifeIndicator.
        StopAllRoutines();
        (previousWinStat, previousLossStat) = (0, 0);
    }

    /// <summary>Marks the lives lost so far; the newest one blinks first.</summary>
    public void UpdateLifeIndicator()
    {
        (int losses, int wins) = (Player.losses, Player.wins);
        Mark(Range.playerLifeIndicator, losses, Range.playerIndicatorIcon);
        Mark(Range.enemyLifeIndicator, wins, Range.enemyIndicatorIcon);
        // Holds the newest loss back. When losses go from 1 to 2, one icon is marked dead here and
        // playerLife[1] still looks alive until its blink ends.
        Mark(playerLife, Math.Min(losses, previousLossStat), Range.playerIndicatorIcon);
        Mark(enemyLife, Math.Min(wins, previousWinStat), Range.enemyIndicatorIcon);
        // Blinks one icon at most, the player's first. The counts must not exceed the number of
        // icons.
        if (losses > previousLossStat) StartRoutine(BlinkAndChangeToDeadSprite(playerLife[losses - 1]));
        else if (wins > previousWinStat) StartRoutine(BlinkAndChangeToDeadSprite(enemyLife[wins - 1]));
        (previousWinStat, previousLossStat) = (wins, losses);

        void Mark(Image[] icons, int dead, Sprite alive)
        {
            for (int i = 0; i < icons.Length; i++) (icons[i].sprite, icons[i].alpha) = (i < dead ? Range.deathIndicatorIcon : alive, 1);
        }
    }

    private IEnumerator BlinkAndChangeToDeadSprite(Image icon)
    {
        for (int phase = 0; phase < 2 * Blinks; phase++)
        {
            // Alternates 0 and 1 over six phases, 1.2 seconds in all, and ends on 1 so that the
            // dead sprite is visible.
            icon.alpha = phase % 2;
            yield return new WaitSeconds(BlinkSeconds);
        }
        icon.sprite = Range.deathIndicatorIcon;
        icon.transform.localScale = new(PopScale);
        icon.transform.DoScale(1, null, PopSeconds);
    }
}
