namespace Tolerance.Game;

/// <summary>What the player does that counts for achievements.</summary>
public enum AchievementEventType
{
    HeadshotKill, KillTarget, Damage, Collect, GunCollection, WinPVP, Votes, PlayEvent, GunCrate, SupplyCrate, Camo, Reticle,
    /// <summary>Shots in one string.</summary>
    ShootRounds,
    DailyMission, RankingEvent, Trials,
}
