using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>What the server remembers of a player for good.</summary>
internal static class Claims
{
    /// <summary>Marks something that happens once in a lifetime. False if it had happened.</summary>
    public static bool Once(this Player player, string claim)
    {
        if (player.Count(claim) is not null) return false;
        player.SetCount(claim, 0);
        return true;
    }

    /// <summary>A number the server keeps under a name, or null.</summary>
    public static int? Count(this Player player, string name) =>
        player.ServerData[name] is { } text ? int.Parse(text, CultureInfo.InvariantCulture) : null;

    public static void SetCount(this Player player, string name, int value) =>
        player.ServerData.Write(name, value.ToString(CultureInfo.InvariantCulture));
}
