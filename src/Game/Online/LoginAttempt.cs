namespace Tolerance.Game.Online;

/// <summary>
/// One login attempt, from sign-in to the main menu. A newer attempt or a logout cancels it, so check <see cref="IsCancelled"/> after every await.
/// </summary>
internal sealed class LoginAttempt
{
    /// <summary>The steps that must complete before the menu opens.</summary>
    public const string Version = "CheckGameVersionAndGetMedalSeasonInfo", Statistics = "GetPlayerStatsTask",
        Inventory = "UpdatePlayerInventory", Balances = "UpdateCurrencyUI", MenuGun = "MenuSetWait",
        Dailies = "ProcessDailiesData", WordLists = "InitializeAndCache";

    private readonly HashSet<string> missing = [Version, Statistics, Inventory, Balances, MenuGun, Dailies, WordLists];

    public bool IsCancelled { get; private set; }

    /// <summary>All steps have completed.</summary>
    public bool IsComplete => missing.Count == 0;

    public void Cancel() => IsCancelled = true;

    /// <summary>Marks a step as complete. True if it was the last one.</summary>
    public bool CompleteStep(string step) => missing.Remove(step) && missing.Count == 0 && !IsCancelled;
}
