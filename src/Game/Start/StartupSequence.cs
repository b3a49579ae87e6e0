namespace Tolerance.Game;

/// <summary>The startup sequence. A step that fails is logged, and the remaining steps still run.</summary>
public sealed class StartupSequence
{
    private readonly record struct Step(string Name, Func<Task> Run, bool Awaited);
    private readonly List<Step> steps = [];

    /// <summary>The steps that failed, by name.</summary>
    public List<string> Failed { get; } = [];

    /// <param name="awaited">Whether the next step waits for this one to finish.</param>
    public void Add(string name, Func<Task> run, bool awaited = true) => steps.Add(new(name, run, awaited));

    /// <summary>Completes after the last awaited step. The inner task completes after all steps.</summary>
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
