using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Counts the player actions that the server observes. Mission and achievement claims are checked against them.</summary>
internal static class VerifiedProgress
{
    /// <summary>A run or duel started shortly before midnight ends on the next day, so it counts for that day too.</summary>
    private static readonly TimeSpan maxRunDuration = TimeSpan.FromMinutes(15);

    public static void Record(Player player, TrackedAction action, int times = 1)
    {
        player.SetCount(Key(action), Total(player, action) + times);
        player.AddIn(Period.Day, Key(action), times);
    }

    public static int Total(Player player, TrackedAction action) => player.Count(Key(action)) ?? 0;

    public static int SinceMidnight(Player player, TrackedAction action) => player.CountIn(Period.Day, Key(action));

    public static int Today(Player player, TrackedAction action)
    {
        if (action == TrackedAction.LogIn) return 1; // the caller is logged in
        bool lately = player.ServerData.Find(Key(action))?.Updated > player.Transaction.UtcNow.Date - maxRunDuration;
        return Math.Max(SinceMidnight(player, action), lately ? 1 : 0);
    }

    private static string Key(TrackedAction action) => "Done:" + action;
}
