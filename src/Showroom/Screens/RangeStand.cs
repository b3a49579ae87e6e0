/*
 * Stages the duel screens, both during a round and around it. Make sets up the rooftop with
 * camera, gun and both displays, and Duel fills in names, health and lives for the views of a
 * round. Page builds only the duel display in front of a room, for the versus and result views,
 * which place guns into frames. The public methods choose one of these bases and then switch on
 * the panel they show.
 */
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
    /// <summary>The display of a range over the roofs where duels are fought.</summary>
    private static (FPSController Shooter, ShootingRangeManager Range) Make()
    {
        Stand.Begin(balances: false);
        Transform stand = Assets.Instantiate(RooftopDuel.Address).transform.Find("Trail 1")!;
        Camera eye = new SceneObject("Eye").AddComponent<Camera>();
        (eye.fieldOfView, eye.leastAspect, eye.vignette) = (52, 16f / 9, 0.3f);
        // Puts the eye 1.62 straight above the stand, in world space, and looks the way the stand
        // faces.
        eye.transform.SetPositionAndRotation(stand.position + new Vector3(0, 1.62f, 0), stand.rotation);
        OutdoorContent.Open(eye);
        GunObject gun = Stand.Guns.SpawnNewGun(GunID.M4)!;
        // Hung under the eye without keeping its world pose, so that the hinge position and
        // rotation set next count from the camera.
        gun.transform.SetParent(eye.transform, keepWorldPose: false);
        gun.transform.SetLocalPose(gun.fpsGunHingePos, Angles.ToRotation(gun.fpsGunHingeRot));

        var shooter = new SceneObject(nameof(FPSController)).AddComponent<FPSController>();
        // Only the controller's fields are needed to build and fill the display, so the component
        // itself is switched off.
        shooter.enabled = false;
        var range = new SceneObject(nameof(ShootingRangeManager)).AddComponent<ShootingRangeManager>();
        // Both Build calls come before the lines below, which use the canvases and texts of the
        // two displays.
        RangeScreen.Build(shooter, range);
        DuelScreen.Build(range, 2);
        Stand.Follow(shooter.fpsCanvas, range.pvpCanvas);
        (shooter.ammoCountText.text, shooter.magazineText.text) = ("24", "/ 30");
        // Sets the needle to automatic fire at once, so the dial isn't caught halfway.
        FireModeDial.Point(shooter.fireModeNeedle, shooter.fireModeUIList, FIRING_MODE.AUTO, atOnce: true);
        shooter.aimDownSightButton2.sceneObject.SetActive(false);
        return (shooter, range);
    }

    /// <summary>
    /// With hud false both the shooting display and the duel's own display are hidden, but the duel
    /// canvas stays enabled, because the search panel needs it.
    /// </summary>
    private static ShootingRangeManager Duel(bool hud)
    {
        (FPSController shooter, ShootingRangeManager range) = Make();
        (shooter.fpsCanvas.enabled, range.pvpCanvas.enabled) = (hud, true);
        range.pvpEventUIHolder.SetActive(hud);
        (range.playerNameDisplay.text, range.enemyNameDisplay.text, range.roundCountText.text) = ("Copper_Ridge_41", "northern_lathe_company", "Round 2");
        // Bars take a share from 0 to 1 and are set separately from the health numbers beside
        // them, so the two have to be changed together.
        range.pvpPlayerHealthBar.SetValueWithoutNotify(0.72f);
        range.pvpEnemyHealthBar.SetValueWithoutNotify(0.38f);
        (range.pvpPlayerHealthDisplay.text, range.pvpEnemyHealthDisplay.text) = ("180", "95");
        range.staminaBarUI.SetValueWithoutNotify(0.66f);
        foreach (Image life in range.playerLifeIndicator) life.sprite = range.playerIndicatorIcon;
        foreach (Image life in range.enemyLifeIndicator) life.sprite = range.enemyIndicatorIcon;
        // Must follow the loops, which would otherwise overwrite it. One lost enemy life agrees
        // with the 1 : 0 in DuelRoundWon.
        range.enemyLifeIndicator[0].sprite = range.deathIndicatorIcon;
        range.previousTrailPosButton.sceneObject.SetActive(true);
        range.nextTrailPosButton.sceneObject.SetActive(true);
        return range;
    }

    public static void DuelRound() => Duel(hud: true);
    /// <summary>
    /// Searching happens before there is an opponent, so the display of the round is left out.
    /// </summary>
    public static void DuelSearching() => Duel(hud: false).searchingUI.SetActive(true);
    public static void DuelRoundWon()
    {
        ShootingRangeManager range = Duel(hud: true);
        range.roundResultUI.SetActive(true);
        (range.roundResultText.text, range.roundScoreText.text) = ("Round won", $"<color=#00F7FE>1</color>  :  <color=#FE5459>0</color>");
    }

    /// <summary>
    /// Leaves out the shooter and the rooftop. The camera of the room is handed back because the
    /// callers need it to place guns in their frames.
    /// </summary>
    private static ShootingRangeManager Page(out Camera view)
    {
        Stand.Begin(balances: false);
        var range = new SceneObject(nameof(ShootingRangeManager)).AddComponent<ShootingRangeManager>();
        DuelScreen.Build(range, 2);
        Stand.Follow(range.pvpCanvas);
        // The round display would lie over the versus and result panels.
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
        // The rival's gun is given an extra half turn about the vertical axis, so that it points
        // the other way from the player's.
        Stand.Place(Builds.Display(GunID.SCAR, 1, CamoID.WOODLAND), view, range.inspectGunFrame, new(0, 180, 0));
    }

    public static void DuelVictory() => End("Victory", "<color=#00F7FE>2</color>  :  <color=#FE5459>1</color>", "12 wins in this event", Color.white);
    public static void DuelDefeat() => End("Defeat", "<color=#00F7FE>0</color>  :  <color=#FE5459>2</color>", "11 wins in this event", Style.Text2);

    /// <summary>
    /// Victory and defeat share one panel and differ only in texts and colour. The score reads
    /// player first, then enemy.
    /// </summary>
    private static void End(string result, string score, string wins, Color color)
    {
        ShootingRangeManager range = Page(out Camera view);
        range.duelResultUI.SetActive(true);
        (range.duelResultText.text, range.duelResultText.color, range.duelScoreText.text, range.duelWinsText.text) = (result, color, score, wins);
        Stand.Place(Builds.Display(GunID.M4, 1, CamoID.FDE), view, range.duelResultGunFrame);
    }
}
