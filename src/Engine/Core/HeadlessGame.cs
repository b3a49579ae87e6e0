namespace Tolerance.Engine;

/// <summary>The game without a window, for tests and benchmarks. Time advances only on request, and every run draws the same random numbers.</summary>
public sealed class HeadlessGame : IDisposable
{
    private readonly float frameLength;
    private readonly SynchronizationContext? outer = SynchronizationContext.Current;

    /// <param name="framesPerSecond">The simulated frame rate; the game itself runs at 60.</param>
    public HeadlessGame(int framesPerSecond = 60, DateTime? date = null)
    {
        World.Reset();
        Rng.Seed(1);
        frameLength = 1f / framesPerSecond;
        Clock.Set(date ?? new DateTime(2026, 3, 2, 12, 0, 0, DateTimeKind.Utc));
    }

    public void Frame()
    {
        Jobs.WaitAll();
        World.Frame(frameLength);
    }
    public void Advance(float seconds)
    {
        for (int frames = (int)MathF.Round(seconds / frameLength); frames > 0; frames--) Frame();
    }

    /// <summary>Advances until a condition is true. False if it times out, in game time.</summary>
    public bool AdvanceUntil(Func<bool> done, float seconds = 10)
    {
        for (float played = 0; played < seconds && !done(); played += frameLength) Frame();
        return done();
    }

    public void Dispose()
    {
        World.Reset();
        SynchronizationContext.SetSynchronizationContext(outer);
    }
}
