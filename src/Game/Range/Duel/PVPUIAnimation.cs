using System.Collections;
using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The presentation of a duel: which screen is up, the guns on show, and both sides' life icons.</summary>
public sealed class PVPUIAnimation : Component
{
    private const float TurntableSpeed = 30, BlinkSeconds = 0.2f, PopScale = 1.2f, PopSeconds = 0.5f;
    private const int Blinks = 3;

    public ShootingRangeManager shootingRangeManager = null!;

    [NotCloned] private GunStage? stage;
    [NotCloned] private StagedGun? enemyGun;
    private int previousWinStat, previousLossStat;

    private GunStage Stage => stage.IsAlive() ? stage : stage = GunStage.Shared;

    protected override void Update()
    {
        if (enemyGun.IsAlive()) enemyGun.framing.eulerAngles += new Vector3(0, TurntableSpeed * Time.deltaTime, 0);
    }

    /// <summary>Shows one duel screen, or none. The versus and result screens hide the range.</summary>
    public void ShowScreen(SceneObject? screen)
    {
        ShootingRangeManager range = shootingRangeManager;
        foreach (SceneObject each in (SceneObject[])[range.searchingUI, range.versusUI, range.roundResultUI, range.duelResultUI])
            each.SetActive(each == screen);
        bool fighting = screen is null, staged = screen == range.versusUI || screen == range.duelResultUI;
        range.pvpCanvas.enabled = true;
        range.pvpEventUIHolder.SetActive(fighting || screen == range.roundResultUI);
        range.fpsController.fpsCanvas.enabled = fighting;
        range.fpsController.fpsMainCam.enabled = !staged;
        range.quitShootingRangeButton.SetActive(fighting);
        range.sceneNaviButton.SetActive(false);
        if (!staged && !stage.IsAlive()) return;
        Stage.sceneObject.SetActive(staged);
        Stage.camera.enabled = staged;
    }

    public void DisplayEnemyGun(GunObject own, GunObject enemy)
    {
        ShootingRangeManager range = shootingRangeManager;
        ShowScreen(range.versusUI);
        AudioManager.instance.PlayOpponentFound();
        (range.playerGunNameText.text, range.inspectGunName.text) = (own.displayName, enemy.displayName);
        Stage.Clear();
        Stage.Show(own.build, range.playerGunFrame);
        enemyGun = Stage.Show(enemy.build, range.inspectGunFrame);
        // Starts rotated, so that it is side-on halfway through the screen.
        enemyGun.framing.eulerAngles = StagedGun.RestAngles with { Y = -TurntableSpeed * ShootingRangeManager.VersusSeconds / 2 };
    }

    public void ShowResult(GunObject own)
    {
        ShowScreen(shootingRangeManager.duelResultUI);
        Stage.Clear();
        Stage.Show(own.build, shootingRangeManager.duelResultGunFrame);
    }

    public void ResetLifeIndicator()
    {
        StopAllRoutines();
        previousWinStat = previousLossStat = 0;
        foreach (Image icon in shootingRangeManager.playerLifeIndicator) Revive(icon, shootingRangeManager.playerIndicatorIcon);
        foreach (Image icon in shootingRangeManager.enemyLifeIndicator) Revive(icon, shootingRangeManager.enemyIndicatorIcon);

        static void Revive(Image icon, Sprite alive) => (icon.sprite, icon.alpha, icon.transform.localScale) = (alive, 1, Vector3.One);
    }

    public void UpdateLifeIndicator(int wins, int losses)
    {
        if (losses > previousLossStat) StartRoutine(BlinkAndChangeToDeadSprite(shootingRangeManager.playerLifeIndicator[losses - 1]));
        else if (wins > previousWinStat) StartRoutine(BlinkAndChangeToDeadSprite(shootingRangeManager.enemyLifeIndicator[wins - 1]));
        (previousWinStat, previousLossStat) = (wins, losses);
    }

    private IEnumerator BlinkAndChangeToDeadSprite(Image icon)
    {
        for (int phase = 0; phase < 2 * Blinks; phase++)
        {
            icon.alpha = phase % 2;
            yield return new WaitSeconds(BlinkSeconds);
        }
        icon.sprite = shootingRangeManager.deathIndicatorIcon;
        icon.transform.localScale = new(PopScale);
        icon.transform.TweenScale(1, PopSeconds).SetEase(Ease.Linear);
    }
}
