using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>The server's record of a player's contest entry.</summary>
/// <param name="Version">The contest it was entered in.</param>
/// <param name="Expected">Total simulated votes by the end of the contest. Fixed on entry, so rewriting the gun later has no effect.</param>
/// <param name="Arrived">Simulated votes counted so far.</param>
/// <param name="Board">The statistic that counts its votes.</param>
internal sealed record ContestEntry(int Version, DateTime Entered, int Expected, int Arrived, string Board)
{
    private const string Key = "ContestEntry";

    public static ContestEntry? Of(Player player)
    {
        if (player.ServerData[Key]?.Split('|') is not [var version, var entered, var expected, var arrived, var board]) return null;
        return new(Number(version), new DateTime(long.Parse(entered, CultureInfo.InvariantCulture), DateTimeKind.Utc),
            Number(expected), Number(arrived), board);

        static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    }

    public void Save(Player player) =>
        player.ServerData.Write(Key, string.Create(CultureInfo.InvariantCulture, $"{Version}|{Entered.Ticks}|{Expected}|{Arrived}|{Board}"));

    public static void Remove(Player player) => player.ServerData.Remove(Key);
}
