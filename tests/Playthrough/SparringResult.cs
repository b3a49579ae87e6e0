/*
 * Counts a bot's shots through its gunner's event while stepping frames, infers hits from the
 * player's missing health, and formats the totals as rates.
 */
using System.Globalization;
using Tolerance.Content.Characters;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Playthrough;

/// <summary>A duel bot's shots, hits and damage against a stationary player.</summary>
internal sealed record SparringResult(float Seconds, int Shots, int Hits, float Damage)
{
    /// <summary>Measures the current bot for so many seconds, healing the player after each hit.</summary>
    public static SparringResult With(SimpleAI opponent, float seconds, Action frame)
    {
        FPSController player = ShootingRangeManager.instance.fpsController;
        Gunner body = opponent.GetComponentInChildren<Gunner>()!;
        (int shots, int hits, float damage) = (0, 0, 0);
        void Count() => shots++;
        body.Fired += Count;
        for (float until = Time.time + seconds; Time.time < until;)
        {
            frame();
            // Health is compared once a frame, so shots landing in the same frame make one hit
            // with their summed damage.
            float lost = player.pvpPlayerData.maxHealth - player.pvpPlayerData.currentHealth;
            if (lost <= 0) continue;
            (hits, damage) = (hits + 1, damage + lost);
            // Without this refill the same loss would be counted again next frame.
            player.PVPEventToggle(true);
        }
        body.Fired -= Count;
        return new(seconds, shots, hits, damage);
    }

    /// <summary>
    /// With no shots the divisor is 1, giving 0 % for no hits; 10 hits from 40 shots give 25 %.
    /// </summary>
    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"{Shots} shots, {Hits} hits ({Hits * 100f / Math.Max(1, Shots):F0} %), {Damage / Seconds:F1} damage a second");
}
