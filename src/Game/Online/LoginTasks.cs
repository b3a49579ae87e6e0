namespace Tolerance.Game.Online;

/// <summary>The steps of a login after the sign-in, in their order.</summary>
public enum LoginStep
{
    GameVersion, UserData, Statistics, RackCatalog, Inventory, GoldBonus, EventTitleData, Achievements, DailyMissions, Push,
    PvpEvents, Contest, WeeklyEvents,
}

/// <summary>
/// The login's tasks, run sequentially. Managers add theirs on creation, for example <c>PlayFabManager.instance.loginTasks.Add(LoginStep.Contest,
/// "ContestManager", Initialize)</c>; within a step, tasks run in the order added. A failed task is logged and the rest still run.
/// </summary>
public sealed class LoginTasks
{
    /// <summary>Real seconds until a task times out, so that a login can't hang.</summary>
    private const float TimeoutSeconds = 60;

    private readonly List<(LoginStep Step, string Name, Func<Task> Work)> tasks = [];

    public void Add(LoginStep step, string name, Func<Task> work)
    {
        int after = tasks.FindLastIndex(task => task.Step <= step);
        tasks.Insert(after + 1, (step, name, work));
    }

    /// <summary>Runs all tasks, stopping early if the attempt is cancelled.</summary>
    internal async Task ExecuteLoginTasks(LoginAttempt attempt, Action<float> progress)
    {
        (LoginStep, string Name, Func<Task> Work)[] all = [.. tasks];
        int completed = 0;
        for (int i = 0; i < all.Length && !attempt.IsCancelled; i++)
        {
            string label = $"[{i + 1}/{all.Length}] {all[i].Name}";
            Log.Info($"[LOGIN] START {label} | Time={Clock.UtcNow:HH:mm:ss.fff}");
            double start = Time.unscaledTimeAsDouble;
            try
            {
                Task work = all[i].Work();
                if (await Task.WhenAny(work, Wait.RealSeconds(TimeoutSeconds)) != work) throw new TimeoutException($"It took longer than {TimeoutSeconds} s");
                await work;
                completed++;
                Log.Info($"[LOGIN] COMPLETE {label} | Duration={Time.unscaledTimeAsDouble - start:F2}s");
                if (!attempt.IsCancelled) progress((float)completed / all.Length);
            }
            catch (OperationCanceledException) { return; }      // signed out
            catch (Exception exception)
            {
                Log.Error($"[LOGIN] FAILED {label}\n{exception}");
            }
        }
        if (!attempt.IsCancelled) Log.Info("[LOGIN] ALL TASKS COMPLETED");
    }
}
