namespace Tolerance.Game;

/// <summary>The mission names used as keys in the table and in the player's record.</summary>
public static class MissionNames
{
    public const string LogIn = "Log In";
    public const string OneCrate = "Open 1 Gun Crate";
    public const string TwoCrates = "Open 2 Gun Crates";
    public const string Duel = "Play a PVP Battle";
    public const string WeeklyEvent = "Play a Weekly Event";
}
