using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Counts the player actions that the server observes. Mission and achievement claims are checked against them.</summary>
internal static class Deeds
{
    /// <summary>A run or duel started shortly before midnight ends on the next day, so it counts for that day too.</summary>
    private static readonly TimeSpan longestRun = TimeSpan.FromMinutes(15);

    public static void Note(Player player, Deed deed, int times = 1)
    {
        player.SetCount(Name(deed), Ever(player, deed) + times);
        player.AddIn(Period.Day, Name(deed), times);
    }

    public static int Ever(Player player, Deed deed) => player.Count(Name(deed)) ?? 0;

    public static int SinceMidnight(Player player, Deed deed) => player.CountIn(Period.Day, Name(deed));

    public static int Today(Player player, Deed deed)
    {
        if (deed == Deed.LogIn) return 1;       // the caller is logged in
        bool lately = player.ServerData.Find(Name(deed))?.Updated > player.Transaction.UtcNow.Date - longestRun;
        return Math.Max(SinceMidnight(player, deed), lately ? 1 : 0);
    }

    private static string Name(Deed deed) => "Done:" + deed;
}
