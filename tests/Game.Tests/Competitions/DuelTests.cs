/*
 * Plays a complete duel on the rooftop range and then opens a second one. Damage is dealt by
 * direct calls to the fighter and the bot, and AwaitRound holds the test until the next round
 * accepts shots. The static properties look up the current range each time, so they follow it from
 * one duel to the next.
 */
using Tolerance.Engine;
using Tolerance.Game.Guns;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game.Tests.Competitions;

/// <summary>The rounds of a duel, each decided by the first shot.</summary>
public sealed class DuelTests : MenuGame
{
    private static ShootingRangeManager Range => ShootingRangeManager.instance;
    private static FPSController Fighter => Range.fpsController;
    private static SimpleAI Bot => Range.opponent!;

    /// <summary>
    /// Opponent, round number and permission to shoot must all be right, or damage could fall into
    /// the pause between rounds.
    /// </summary>
    private void AwaitRound(int number) => Until(() => Range.opponent is not null && Range.roundCount == number && Fighter.controls.canShoot);

    private void Open()
    {
        Range.OnOpenShootingRange(SceneId.Rooftop);
        AwaitRound(1);
    }

    [Fact]
    public void Two_rounds_decide_a_duel_in_which_the_bot_learns_and_the_next_one_starts_afresh()
    {
        // The accuracy is fixed at 0.9 so that the rise after a won round can be measured.
        PVPEventManager.instance.selectedBotPreset = new("", "Rival", GunBuild.Default(GunID.TEC9), 0.9f);
        Open();
        var body = new SceneObject("Body").AddComponent<RemoteCollider>();
        float health = Fighter.pvpPlayerData.currentHealth;
        Fighter.TakeBullet(new SceneObject("Bullet").AddComponent<PhysicsBullet>(), body);
        // The bot carries the TEC9, so its bullet must cost the base damage of that gun.
        Assert.Equal(GunManager.instance.GetGunData(GunID.TEC9)!.baseStats.damage, health - Fighter.pvpPlayerData.currentHealth);
        Bot.ReceiveDamage(95, body);
        Assert.Equal(155, Bot.healthPoints);
        // This is the full health from before the bullet, so it surely ends the round as a loss.
        Fighter.TakeDamage(health);
        AwaitRound(2);
        Bot.ReceiveDamage(Bot.healthPoints, body);
        AwaitRound(3);
        Assert.True(Bot.selectedBotPreset.botAccuracy > 0.9f);
        Fighter.OnADSButton(); // the next duel must not begin zoomed in
        Bot.ReceiveDamage(Bot.healthPoints, body);
        Fighter.TakeDamage(health); // by a grenade that goes off after the last round
        Until(static () => ScriptedInput.ShowsText("Victory"));
        // Rounds two and three are the wins and round one the loss. The late damage must not add a
        // second loss.
        Assert.Equal((2, 1), (Fighter.wins, Fighter.losses));

        Range.OnQuitShootingRange(null);
        // Opening again during the transition would disturb the return to the menu, so both
        // conditions are awaited.
        Until(static () => AreaRouter.instance is { Current: GameArea.Menu, IsTransitioning: false });
        Open();
        Assert.Equal((0, 0, Fighter.defaultFOVSettings.GetValue()), (Fighter.wins, Fighter.losses, Fighter.fpsMainCam.fieldOfView));
    }
}
