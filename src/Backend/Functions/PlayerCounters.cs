using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Permanent per-player flags and counters in server-only data.</summary>
internal static class PlayerCounters
{
    /// <summary>Sets a one-time flag. False if it was already set.</summary>
    public static bool Once(this Player player, string claim)
    {
        if (player.Count(claim) is not null) return false;
        player.SetCount(claim, 0);
        return true;
    }

    /// <summary>The counter's value, or null if it was never set.</summary>
    public static int? Count(this Player player, string name) =>
        player.ServerData[name] is { } text ? int.Parse(text, CultureInfo.InvariantCulture) : null;

    public static void SetCount(this Player player, string name, int value) =>
        player.ServerData.Write(name, value.ToString(CultureInfo.InvariantCulture));
}
