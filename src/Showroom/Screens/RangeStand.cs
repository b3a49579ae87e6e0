using System.Numerics;
using Tolerance.Backend.Data;
using Tolerance.Content.Rooms;
using Tolerance.Content.Rooms.Outdoors;
using Tolerance.Content.Screens;
using Tolerance.Content.Screens.Range;
using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom.Screens;

internal static class RangeStand
{
    private static (FPSController Shooter, ShootingRangeManager Range) Make(GunID id = GunID.M4, bool duel = false)
    {
        Stand.Begin(balances: false);
        Transform place = Assets.Instantiate(duel ? RooftopDuel.Address : RangeHall.Address).transform;
        if (!duel)
            foreach ((string color, float x, float z) in ((string, float, float)[])[("Red", -1.45f, 7), ("White", 0.05f, 10), ("Red", 1.5f, 8), ("Yellow", -0.9f, 15), ("White", 1, 17), ("Red", -2, 22)])
                Assets.Instantiate(TargetKit.Popup + color).transform.position = new(x, 0, z);
        Camera eye = new SceneObject("Eye").AddComponent<Camera>();
        (eye.fieldOfView, eye.leastAspect, eye.exposure, eye.vignette) = (52, 16f / 9, 0.8f, 0.3f);
        eye.transform.localPosition = new(0, 1.62f, 0);
        if (duel)
        {
            Transform stand = place.Find("Trail 1")!;
            eye.transform.SetPositionAndRotation(stand.position + eye.transform.position, stand.rotation);
            OutdoorContent.Open(eye);
        }
        GunObject gun = Stand.Guns.SpawnNewGun(id)!;
        gun.ResetDefaultGunParts();
        gun.ToggleActiveGunPart(PART_CATEGORY.SIGHT, 1);
        gun.transform.SetParent(eye.transform, keepWorldPose: false);
        gun.transform.SetLocalPose(gun.fpsGunHingePos, Angles.ToRotation(gun.fpsGunHingeRot));

        var shooter = new SceneObject(nameof(FPSController)).AddComponent<FPSController>();
        var range = new SceneObject(nameof(ShootingRangeManager)).AddComponent<ShootingRangeManager>();
        RangeScreen.Build(shooter, range);
        EventScreen.Build(range);
        DuelScreen.Build(range, 2);
        Stand.Follow(shooter.fpsCanvas, range.eventCanvas, range.pvpCanvas);
        (range.eventCanvas.enabled, range.pvpCanvas.enabled) = (false, false);
        (shooter.ammoCountText.text, shooter.magazineText.text) = ("24", "/ 30");
        HudParts.Point(shooter.fireModeNeedle, shooter.fireModeUIList, FIRING_MODE.AUTO);
        shooter.toggleGunAccessoryButtons[1].buttonImg.sprite = Icons.Sprite("laser");
        shooter.toggleGunAccessoryButtons[2].sceneObject.SetActive(false);
        range.previousTrailPosButton.sceneObject.SetActive(false);
        range.nextTrailPosButton.sceneObject.SetActive(false);
        shooter.aimDownSightButton2.sceneObject.SetActive(false);
        shooter.openZoomSliderButton.At(Corner.BottomRight, Style.MarginSide + HudParts.Size + HudParts.Gap, Style.MarginBottom + 190, HudParts.Size, HudParts.Size);
        return (shooter, range);
    }

    public static void Practice() => Make();

    public static void Event()
    {
        (FPSController shooter, ShootingRangeManager range) = Make(GunID.AK);
        range.eventCanvas.enabled = true;
        (range.timerText.text, range.scoreText.text, range.scoreMultiplierText.text, range.scoreMultiplierBar.fillAmount) = ("00:42.18", "3,450", "x2.5", 0.62f);
        (range.eventInGameHeaderText.text, range.scoreGetText.text) = ("Headshot", "+250");
        shooter.hitCrosshairUp.parent!.sceneObject.SetActive(true);
    }

    public static void EventStart()
    {
        (_, ShootingRangeManager range) = Make(GunID.AK);
        range.eventCanvas.enabled = true;
        (range.timerText.text, range.scoreText.text, range.scoreMultiplierText.text) = ("01:00.00", "0", "x1");
        range.scoreMultiplierBar.fillAmount = 0;
        range.eventInGameHeaderUI.SetActive(false);
        range.countdownAnimObj.SetActive(true);
        (range.eventObjectiveText.text, range.countdownText.text) = ("Shoot the red targets only.", "3");
    }

    public static void EventResult()
    {
        (FPSController shooter, ShootingRangeManager range) = Make(GunID.AK);
        (shooter.fpsCanvas.enabled, range.eventCanvas.enabled) = (false, true);
        range.eventInGameHeaderUI.SetActive(false);
        range.eventResultBG.SetActive(true);
        (range.eventResultHeaderText.text, range.eventResultScoreText.text) = ("Time limit reached", "12,450");
    }

    public static void TrialsResult()
    {
        (FPSController shooter, ShootingRangeManager range) = Make();
        (shooter.fpsCanvas.enabled, range.eventCanvas.enabled) = (false, true);
        range.eventInGameHeaderUI.SetActive(false);
        range.trialsResultBG.SetActive(true);
        range.trialsResultHeaderText.text = "Trials complete";
        range.trialsRadarChartDisplay.EnableGunProfile();
        range.trialsRadarChartDisplay.ApplyGunStats(Stand.Guns.GetGunData(GunID.M4)!.baseStats, GunID.M4, animateFromZero: false);
    }

    private static ShootingRangeManager Duel(bool hud)
    {
        (FPSController shooter, ShootingRangeManager range) = Make(duel: true);
        (shooter.fpsCanvas.enabled, range.pvpCanvas.enabled) = (hud, true);
        range.pvpEventUIHolder.SetActive(hud);
        (range.playerNameDisplay.text, range.enemyNameDisplay.text, range.roundCountText.text) = ("Copper_Ridge_41", "northern_lathe_company", "Round 2");
        range.pvpPlayerHealthBar.SetValueWithoutNotify(0.72f);
        range.pvpEnemyHealthBar.SetValueWithoutNotify(0.38f);
        (range.pvpPlayerHealthDisplay.text, range.pvpEnemyHealthDisplay.text) = ("180", "95");
        range.staminaBarUI.SetValueWithoutNotify(0.66f);
        foreach (Image life in range.playerLifeIndicator) life.sprite = range.playerIndicatorIcon;
        foreach (Image life in range.enemyLifeIndicator) life.sprite = range.enemyIndicatorIcon;
        range.enemyLifeIndicator[0].sprite = range.deathIndicatorIcon;
        range.previousTrailPosButton.sceneObject.SetActive(true);
        range.nextTrailPosButton.sceneObject.SetActive(true);
        return range;
    }

    public static void DuelRound() => Duel(hud: true);
    public static void DuelSearching() => Duel(hud: false).searchingUI.SetActive(true);
    public static void DuelRoundWon()
    {
        ShootingRangeManager range = Duel(hud: true);
        range.roundResultUI.SetActive(true);
        (range.roundResultText.text, range.roundScoreText.text) = ("Round won", $"<color=#00F7FE>1</color>  :  <color=#FE5459>0</color>");
    }

    private static ShootingRangeManager Page(out Camera view)
    {
        Stand.Begin(balances: false);
        var range = new SceneObject(nameof(ShootingRangeManager)).AddComponent<ShootingRangeManager>();
        DuelScreen.Build(range, 2);
        Stand.Follow(range.pvpCanvas);
        range.pvpEventUIHolder.SetActive(false);
        view = Stand.Room();
        return range;
    }

    public static void DuelVersus()
    {
        ShootingRangeManager range = Page(out Camera view);
        range.versusUI.SetActive(true);
        (range.versusPlayerNameText.text, range.versusEnemyNameText.text, range.playerGunNameText.text, range.inspectGunName.text) = ("Copper_Ridge_41", "northern_lathe_company", "M4", "SCAR");
        Stand.Place(Builds.Display(GunID.M4, 1, CamoID.FDE), view, range.playerGunFrame);
        Stand.Place(Builds.Display(GunID.SCAR, 1, CamoID.WOODLAND), view, range.inspectGunFrame, new(0, 180, 0));
    }

    public static void DuelVictory() => End("Victory", "<color=#00F7FE>2</color>  :  <color=#FE5459>1</color>", "12 wins in this event", Color.white);
    public static void DuelDefeat() => End("Defeat", "<color=#00F7FE>0</color>  :  <color=#FE5459>2</color>", "11 wins in this event", Style.Text2);

    private static void End(string result, string score, string wins, Color color)
    {
        ShootingRangeManager range = Page(out Camera view);
        range.duelResultUI.SetActive(true);
        (range.duelResultText.text, range.duelResultText.color, range.duelScoreText.text, range.duelWinsText.text) = (result, color, score, wins);
        Stand.Place(Builds.Display(GunID.M4, 1, CamoID.FDE), view, range.duelResultGunFrame);
    }

    public static void Simulator()
    {
        Stand.Begin(balances: false);
        var simulator = new SceneObject(nameof(GunSimulatorManager)).AddComponent<GunSimulatorManager>();
        SimulatorScreen.Build(simulator);
        Stand.Follow(simulator.simCanvas);
        (simulator.gunNameText.text, simulator.ammoCountText.text, simulator.magazineText.text) = ("M1911", "5", "/ 8");
        HudParts.Point(simulator.fireModeNeedle, simulator.fireModeUIList, FIRING_MODE.SEMI);
        foreach (FiremodeUI mode in simulator.fireModeUIList) mode.sceneObject.SetActive(mode.fireMode == FIRING_MODE.SEMI);
        (simulator.targetDistText.text, simulator.targetHitsText.text) = ("25 m", "5 hits");
        foreach ((Vector2 at, int order) in ((Vector2, int)[])[(new(0.52f, 0.39f), 0), (new(0.46f, 0.42f), 1), (new(0.58f, 0.33f), 2), (new(0.49f, 0.34f), 3), (new(0.53f, 0.73f), 4)]) SimulatorScreen.Hit(simulator, at, order);
        Stand.Show(GunID.M1911, Stand.Room(), simulator.simGunFrame, new(8, -24, 0));
    }
}
