using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>What the server remembers about rewards already paid, so that none is paid twice.</summary>
internal static class Claims
{
    /// <summary>Marks something that happens once in a lifetime. False if it had happened.</summary>
    public static bool Once(this Player player, string claim) => player.OncePer(0, claim);

    /// <summary>Marks something that happens once in each period, such as a UTC day or a round.</summary>
    public static bool OncePer(this Player player, int period, string claim)
    {
        if (player.Count(claim) == period) return false;
        player.SetCount(claim, period);
        return true;
    }

    /// <summary>A number the server keeps under a name, or null.</summary>
    public static int? Count(this Player player, string name) =>
        player.ServerData[name] is { } text ? int.Parse(text, CultureInfo.InvariantCulture) : null;

    public static void SetCount(this Player player, string name, int value) =>
        player.ServerData.Write(name, value.ToString(CultureInfo.InvariantCulture));
}
