using System.Collections;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

/// <summary>The player's health and stamina in a duel.</summary>
public sealed class PVP_Player_Data
{
    public readonly float maxHealth = GameTables.Shipped.Duels.Player.MaxHealth, maxStamina = GameTables.Shipped.Duels.Player.MaxStamina,
        staminaReplenishRate = GameTables.Shipped.Duels.Player.StaminaReplenishRate;
    public float currentHealth, currentStamina;
    public bool isStaminaReplenishing;

    public void Restore() => (currentHealth, currentStamina, isStaminaReplenishing) = (maxHealth, maxStamina, false);
}

// In a duel the player takes damage, spends stamina to dodge, and counts the rounds.
public sealed partial class FPSController : IHitOwner
{
    public readonly PVP_Player_Data pvpPlayerData = new();
    public bool isPVPEvent { get; private set; }
    /// <summary>Rounds of the current duel.</summary>
    public int wins { get; private set; }
    public int losses { get; private set; }
    /// <summary>Whether the player takes damage, and whether looking around is allowed.</summary>
    public bool enableCollision, enablePlayer = true;

    public void PVPEventToggle(bool toggle)
    {
        Ready(toggle);
        if (!toggle) { enablePlayer = true; return; }
        ResetBestOfThree();
        ShootingRangeManager.instance.PvPRoundUIReset();
    }

    /// <summary>Unhurt and rested. Only in a duel can the player be hit.</summary>
    private void Ready(bool duels)
    {
        isPVPEvent = enableCollision = fpsCollider.enabled = headCollider.enabled = duels;
        pvpPlayerData.Restore();
    }

    public void ResetBestOfThree() => (wins, losses) = (0, 0);

    /// <summary>Counts a round, and ends the duel once a side has won enough of them.</summary>
    /// <param name="fromBot">The bot reports its own defeat and has stopped by itself.</param>
    public void CheckBestOfThree(bool win, bool fromBot)
    {
        ShootingRangeManager range = ShootingRangeManager.instance;
        enableCollision = false; // a blast after the round changes nothing
        if (!fromBot) range.opponent!.StopBot();
        if (win) wins++; else losses++;
        bool decided = Math.Max(wins, losses) == ShootingRangeManager.totalPVPLives;
        if (decided && win) range.PvPVictory();
        else if (decided) range.PvPDefeat();
        else if (win) range.PvPRoundWin();
        else range.PvPRoundLost();
        if (!decided) StopAiming();
    }

    /// <summary>Called at the start of each round.</summary>
    public void PVPEventReset()
    {
        Ready(duels: true);
        ShootingRangeManager range = ShootingRangeManager.instance;
        (range.staminaBarUI.maxValue, range.pvpPlayerHealthBar.maxValue) = (pvpPlayerData.maxStamina, pvpPlayerData.maxHealth);
        StaminaBarUpdate();
        HealthBarUpdate(flickers: false);
    }

    /// <summary>Lets the player's own shot pass through the player's hit zones, until it returns to its pool: at the ground, it starts inside them.</summary>
    private void SpareShooter(PhysicsBullet fired)
    {
        if (fired.GetCollider() is not { } hull) return;
        Ignore(true);
        fired.OnBeforePushCallback += Release;

        void Release()
        {
            fired.OnBeforePushCallback -= Release;
            Ignore(false);
        }

        void Ignore(bool ignore)
        {
            Physics.IgnoreCollision(fpsCollider, hull, ignore);
            Physics.IgnoreCollision(headCollider, hull, ignore);
        }
    }

    public void TakeBullet(PhysicsBullet bullet, RemoteCollider zone)
    {
        bullet.Push(); // or an axe that sticks in the player would hang before the camera
        if (ShootingRangeManager.instance.opponent is { isAlive: true, botGunObject: { } gun })
            TakeDamage(gun.GetDamageFallOffMultiplier(bullet.predictedDistance) * gun.liveStats.damage, zone.headShot);
    }

    public void ReceiveDamage(float damage, RemoteCollider zone) => TakeDamage(damage);

    public void TakeDamage(float damage, bool headshot = false)
    {
        if (!enableCollision) return;
        pvpPlayerData.currentHealth -= headshot ? damage * RemoteCollider.HeadshotFactor : damage;
        HealthBarUpdate(flickers: true);
        if (pvpPlayerData.currentHealth <= 0) CheckBestOfThree(win: false, fromBot: false);
        screenFlash.TriggerFlash();
        AudioManager.instance.PlayBodyHit();
    }

    private void StaminaBarUpdate() => ShootingRangeManager.instance.staminaBarUI.SetValueWithoutNotify(pvpPlayerData.currentStamina);

    private void HealthBarUpdate(bool flickers)
    {
        ShootingRangeManager range = ShootingRangeManager.instance;
        range.ShowHealth(range.pvpPlayerHealthBar, range.pvpPlayerHealthDisplay, pvpPlayerData.currentHealth);
        if (flickers) range.Flicker(range.pvpPlayerHealthBar);
    }

    /// <summary>Spends the stamina for one dodge and starts its regeneration. False if there isn't enough.</summary>
    public bool SpendStamina()
    {
        bool enough = pvpPlayerData.currentStamina >= 1;
        if (enough) pvpPlayerData.currentStamina--;
        else ShootingRangeManager.instance.Flicker(ShootingRangeManager.instance.staminaBarUI);
        StaminaBarUpdate();
        if (!pvpPlayerData.isStaminaReplenishing) StartRoutine(StaminaReplenishRoutine());
        return enough;
    }

    private IEnumerator StaminaReplenishRoutine()
    {
        pvpPlayerData.isStaminaReplenishing = true;
        while (pvpPlayerData.isStaminaReplenishing && pvpPlayerData.currentStamina < pvpPlayerData.maxStamina)
        {
            yield return null;
            pvpPlayerData.currentStamina =
                MathF.Min(pvpPlayerData.currentStamina + pvpPlayerData.staminaReplenishRate * Time.deltaTime, pvpPlayerData.maxStamina);
            StaminaBarUpdate();
        }
        pvpPlayerData.isStaminaReplenishing = false;
    }
}
