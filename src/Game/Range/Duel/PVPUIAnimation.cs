using System.Collections;
using System.Numerics;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>
/// Receives the events of the duel screens' animations: the search, the opponent's gun, the rounds and the result. It sits beside their animator.
/// </summary>
public sealed class PVPUIAnimation : Component
{
    private const float TurntableSpeed = 30, BlinkSeconds = 0.2f, PopScale = 1.2f, PopSeconds = 0.5f;
    private const int Blinks = 3;
    /// <summary>Turned away, so that the gun is side-on halfway through the screen.</summary>
    private static readonly Vector3 TurntableStart = StagedGun.RestAngles with { Y = -50 };

    public ShootingRangeManager shootingRangeManager = null!;
    /// <summary>Both sides' lives, shown between the rounds.</summary>
    public SceneObject lifeIndicator = null!;
    public Image[] playerLife = [], enemyLife = [];

    [NotCloned] private GunStage? stage;
    [NotCloned] private StagedGun? enemyGun;
    private int previousWinStat, previousLossStat;

    private ShootingRangeManager Range => shootingRangeManager;
    private FPSController Player => shootingRangeManager.fpsController;
    private SimpleAI Bot => shootingRangeManager.opponent!;
    private static DuelTable Table => GameTables.Shipped.Duels;

    protected override void Start() => Range.OnPVPCountdownComplete += ProcessEndAnim;

    protected override void Update()
    {
        if (enemyGun.IsAlive()) enemyGun.framing.eulerAngles += new Vector3(0, TurntableSpeed * Time.deltaTime, 0);
    }

    /// <summary>Shows one of the duel's screens, or none. The versus and result screens replace the view of the range.</summary>
    public void ShowScreen(SceneObject? screen)
    {
        foreach (SceneObject each in (SceneObject[])[Range.searchingUI, Range.versusUI, Range.roundResultUI, Range.duelResultUI])
            each.SetActive(each == screen);
        bool staged = screen == Range.versusUI || screen == Range.duelResultUI;
        Player.fpsMainCam.enabled = !staged;
        Player.fpsCanvas.enabled = !staged && screen != Range.searchingUI;
        if (!staged && !stage.IsAlive()) return;
        if (!stage.IsAlive()) stage = GunStage.Shared;
        stage.sceneObject.SetActive(staged);
        stage.camera.enabled = staged;
        stage.Clear();
    }

    public void ShowSearching() => ShowScreen(Range.searchingUI);
    public void PlayStartMatchmaking() => AudioManager.instance.PlayStartMatchmaking();
    public void PlayOpponentFound() => AudioManager.instance.PlayOpponentFound();

    /// <summary>Presents the opponent and its gun, on a turntable, beside the player's.</summary>
    public void DisplayEnemyGun()
    {
        Bot.AssignBotPresetStats();
        ShowScreen(Range.versusUI);
        (Range.versusEnemyNameText.text, Range.inspectGunName.text) = (Bot.selectedBotPreset.botName, Bot.botGunObject!.displayName);
        (Range.versusPlayerNameText.text, Range.playerGunNameText.text) = (Range.playerNameDisplay.text, Range.currentGun!.displayName);
        stage!.Show(Range.currentGun.build, Range.playerGunFrame);
        enemyGun = stage.Show(Bot.selectedBotPreset.Gun, Range.inspectGunFrame);
        enemyGun.framing.eulerAngles = TurntableStart;
    }

    public void OnSearchingComplete()
    {
        (previousWinStat, previousLossStat) = (0, 0);
        Bot.InitializeBot();
        Range.roundCount = 0;
        StartRound();
    }

    /// <summary>Places the player for a round: at any stand but the last.</summary>
    public void OnPVPAnimStart()
    {
        Player.PVPEventReset();
        Range.PlacePlayer(Rng.Range(0, Math.Max(1, Range.currentShootingRange!.trailDatas.Count - 1)));
    }

    public void OnRoundComplete()
    {
        Player.ResetPvPVariables();
        Bot.StopBot();
        Bot.ResetBot();
        StartRound();
    }

    private void StartRound()
    {
        ShowScreen(null);
        Player.screenFlash.ResetFlash();
        Player.enablePlayer = true;
        Player.ToggleFPSControls(FPSControlsBool.Nothing with { canChangeFireMode = true });
        Range.StartRound(++Range.roundCount);
    }

    /// <summary>The countdown is over: the player may act, and a little later so does the bot.</summary>
    private void ProcessEndAnim()
    {
        Range.pvpCanvas.enabled = false;
        Range.EnablePlayer();
        Bot.StartRoutine(InvokeMoveOrAttack());
    }

    private IEnumerator InvokeMoveOrAttack()
    {
        yield return new WaitSeconds(Rng.Range(Table.DelayRangeLow, Table.DelayRangeHigh));
        Bot.MoveOrAttack();
    }

    public void OnVictoryComplete() => ShowResult();
    public void OnDefeatComplete() => ShowResult();

    private void ShowResult()
    {
        ShowScreen(Range.duelResultUI);
        stage!.Show(Range.currentGun!.build, Range.duelResultGunFrame);
    }

    public void ShowLifeIndicator() => ShowScreen(lifeIndicator);

    public void ResetLifeIndicator()
    {
        StopAllRoutines();
        (previousWinStat, previousLossStat) = (0, 0);
    }

    /// <summary>Marks the lives lost so far; the newest one blinks first.</summary>
    public void UpdateLifeIndicator()
    {
        (int losses, int wins) = (Player.losses, Player.wins);
        Mark(Range.playerLifeIndicator, losses, Range.playerIndicatorIcon);
        Mark(Range.enemyLifeIndicator, wins, Range.enemyIndicatorIcon);
        Mark(playerLife, losses - 1, Range.playerIndicatorIcon);
        Mark(enemyLife, wins - 1, Range.enemyIndicatorIcon);
        if (losses > previousLossStat) StartRoutine(BlinkAndChangeToDeadSprite(playerLife[losses - 1]));
        else if (wins > previousWinStat) StartRoutine(BlinkAndChangeToDeadSprite(enemyLife[wins - 1]));
        (previousWinStat, previousLossStat) = (wins, losses);

        void Mark(Image[] icons, int dead, Sprite alive)
        {
            for (int i = 0; i < icons.Length; i++) icons[i].sprite = i < dead ? Range.deathIndicatorIcon : alive;
        }
    }

    private IEnumerator BlinkAndChangeToDeadSprite(Image icon)
    {
        for (int phase = 0; phase < 2 * Blinks; phase++)
        {
            icon.alpha = phase % 2;
            yield return new WaitSeconds(BlinkSeconds);
        }
        icon.sprite = Range.deathIndicatorIcon;
        icon.transform.localScale = new(PopScale);
        icon.transform.TweenScale(1, PopSeconds).SetEase(Ease.Linear);
    }
}
