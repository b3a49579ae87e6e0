namespace Tolerance.Backend.Server;

/// <summary>
/// Per-player counters that reset each period, for limits such as "once a day" or "three a week". Periods come from <see cref="Title.Periods"/>; a counter from
/// another period reads as 0.
/// </summary>
public static class PeriodCounters
{
    /// <summary>Sets a once-per-period flag. False if it was already set in the current period.</summary>
    public static bool OncePer(this Player player, string period, string name)
    {
        if (player.CountIn(period, name) > 0) return false;
        player.AddIn(period, name, 1);
        return true;
    }

    /// <summary>The count in the current period.</summary>
    public static int CountIn(this Player player, string period, string name) =>
        Find(player, period, name) is { } counter && counter.Number == CurrentPeriod(player, period) ? counter.Count : 0;

    public static void AddIn(this Player player, string period, string name, int amount) =>
        Write(player, period, name, CurrentPeriod(player, period), player.CountIn(period, name) + amount);

    /// <summary>The number of the period in which the counter was last written, or null.</summary>
    public static int? LastIn(this Player player, string period, string name) => Find(player, period, name)?.Number;

    /// <summary>The last count written, in whichever period.</summary>
    public static int LastCount(this Player player, string period, string name) => Find(player, period, name)?.Count ?? 0;

    /// <summary>After a clock rollback, moves counters from future periods to the current one.</summary>
    internal static void ClampToCurrentPeriod(this Player player, string period)
    {
        int running = CurrentPeriod(player, period);
        foreach (StoredRecord record in player.ServerData.All())
            if (record.Key.StartsWith(period + "/", StringComparison.Ordinal) && Read(record.Value) is var counter && counter.Number > running)
                Write(player, period, record.Key[(period.Length + 1)..], running, counter.Count);
    }

    private static int CurrentPeriod(Player player, string period) => player.Transaction.Title.Periods[period](player.Transaction.UtcNow);

    private static (int Number, int Count)? Find(Player player, string period, string name) =>
        player.ServerData[Key(period, name)] is { } text ? Read(text) : null;

    private static (int Number, int Count) Read(string text)
    {
        int space = text.IndexOf(' ');
        return (int.Parse(text.AsSpan(0, space), CultureInfo.InvariantCulture), int.Parse(text.AsSpan(space + 1), CultureInfo.InvariantCulture));
    }

    private static void Write(Player player, string period, string name, int number, int count) =>
        player.ServerData.Write(Key(period, name), string.Create(CultureInfo.InvariantCulture, $"{number} {count}"));

    private static string Key(string period, string name) => $"{period}/{name}";
}
