namespace Tolerance.Game;

/// <summary>What happens one after another when the game starts. A step that fails is logged, and the rest goes on.</summary>
public sealed class StartList
{
    private readonly record struct Step(string Name, Func<Task> Run, bool Awaited);
    private readonly List<Step> steps = [];

    /// <summary>The steps that failed, by name.</summary>
    public List<string> Failed { get; } = [];

    /// <param name="awaited">Whether the next step waits for the end of this one.</param>
    public void Add(string name, Func<Task> run, bool awaited = true) => steps.Add(new(name, run, awaited));

    /// <summary>Ends with the last step that is waited for. The task it gives ends with all of them.</summary>
    public async Task<Task> Run()
    {
        var all = new List<Task>(steps.Count);
        foreach (Step step in steps)
        {
            Task work = Guard(step);
            all.Add(work);
            if (step.Awaited) await work;
        }
        return Task.WhenAll(all);
    }

    private async Task Guard(Step step)
    {
        try { await step.Run(); }
        catch (Exception e)
        {
            Failed.Add(step.Name);
            Log.Error($"Error during task '{step.Name}' execution: {e.Message} at {e.StackTrace}");
        }
    }
}
