namespace Tolerance.Game.Online;

/// <summary>
/// One way from the start of a login to the menu. A newer road or a log-out ends it, and what it still waits for then leads
/// nowhere: every wait on the road is followed by a look at <see cref="IsOver"/>.
/// </summary>
internal sealed class LoginRoad
{
    /// <summary>What must have happened before the menu opens, each by its own name.</summary>
    public const string Version = "CheckGameVersionAndGetMedalSeasonInfo", Statistics = "GetPlayerStatsTask",
        Inventory = "UpdatePlayerInventory", MenuGun = "MenuSetWait",
        Dailies = "ProcessDailiesData", WordLists = "InitializeAndCache";

    private readonly HashSet<string> missing = [Version, Statistics, Inventory, MenuGun, Dailies, WordLists];

    public bool IsOver { get; private set; }

    /// <summary>All signals have come: the menu opens.</summary>
    public bool IsComplete => missing.Count == 0;

    public void End() => IsOver = true;

    /// <summary>Notes a signal. True for the one that was last to come.</summary>
    public bool Give(string signal) => missing.Remove(signal) && missing.Count == 0 && !IsOver;
}
