using System.Diagnostics;

namespace Tolerance.Playthrough;

/// <summary>Plays several scripts at once, each in a process of its own, since a process holds one game.</summary>
internal static class ParallelRunner
{
    /// <summary>Software rendering keeps this many cores busy per game.</summary>
    private const int CoresPerGame = 2;

    /// <returns>The exit status of the first script in the list that failed, or 0.</returns>
    public static async Task<int> Play(IReadOnlyList<string> scripts, IReadOnlyList<string> options)
    {
        using var slots = new SemaphoreSlim(Math.Max(1, Environment.ProcessorCount / CoresPerGame));
        var all = Stopwatch.StartNew();
        int[] results = new int[scripts.Count];
        // The longest first, so that none is left to play alone at the end.
        await Task.WhenAll(Enumerable.Range(0, scripts.Count).OrderByDescending(i => new FileInfo(scripts[i]).Length).Select(async i =>
        {
            await slots.WaitAsync();
            try { results[i] = await PlayOne(scripts[i], options); }
            finally { slots.Release(); }
        }));
        string[] failed = [.. scripts.Where((_, i) => results[i] != 0)];
        string missed = failed.Length == 0 ? "" : "; failed: " + string.Join(", ", failed);
        Console.WriteLine($"{scripts.Count - failed.Length} of {scripts.Count} scripts passed in {all.Elapsed.TotalSeconds:0} s{missed}");
        return results.FirstOrDefault(static result => result != 0);
    }

    private static async Task<int> PlayOne(string script, IReadOnlyList<string> options)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!,
            [typeof(ParallelRunner).Assembly.Location, script, .. options]) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["LP_NUM_THREADS"] = $"{CoresPerGame}";
        var time = Stopwatch.StartNew();
        using Process game = Process.Start(start)!;
        // Buffer the output, so that scripts don't interleave.
        Task<string> errors = game.StandardError.ReadToEndAsync();
        string output = await game.StandardOutput.ReadToEndAsync() + await errors;
        await game.WaitForExitAsync();
        Console.WriteLine($"{output.TrimEnd()} ({time.Elapsed.TotalSeconds:0} s)");
        return game.ExitCode;
    }
}
