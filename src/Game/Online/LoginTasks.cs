namespace Tolerance.Game.Online;

/// <summary>The steps of a login after the sign-in, in their order.</summary>
public enum LoginStep
{
    GameVersion, UserData, Statistics, RackCatalog, Inventory, GoldBonus, EventTitleData, Achievements, DailyMissions, Push,
    PvpEvents, Contest, WeeklyEvents,
}

/// <summary>One task of the login.</summary>
public sealed record LoginTask(LoginStep Step, string Name, Func<Task> Work);

/// <summary>
/// The login's tasks in the order of their steps. Managers add theirs on creation, for example <c>PlayFabManager.instance.loginTasks.Add(LoginStep.Contest,
/// "ContestManager", Initialize)</c>.
/// </summary>
public sealed class LoginTasks
{
    private readonly List<LoginTask> tasks = [];

    public void Add(LoginStep step, string name, Func<Task> work) =>
        tasks.Insert(tasks.FindLastIndex(task => task.Step <= step) + 1, new(step, name, work));

    internal LoginTask[] ToArray() => [.. tasks];
}
