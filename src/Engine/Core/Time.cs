namespace Tolerance.Engine;

/// <summary>The game's own time, moved only by <see cref="World.Frame"/>.</summary>
public static class Time
{
    /// <summary>Length of a frame of game logic. Drawing may be faster or slower; rules that count frames rely on this.</summary>
    public const float FrameLength = 1f / 60;
    public const float fixedDeltaTime = 0.02f;
    /// <summary>Physics steps at most in one frame, so that a hitch never piles up.</summary>
    public const int MostStepsPerFrame = 5;

    private static readonly List<Hold> holds = [];
    private static float ownScale = 1;

    /// <summary>How fast the game goes: its own pace, unless somebody holds it. A change during a hold counts from its end on.</summary>
    public static float timeScale { get => holds.Count > 0 ? holds[^1].Scale : ownScale; set => ownScale = value; }
    public static float deltaTime { get; private set; }
    public static float unscaledDeltaTime { get; private set; }
    public static double timeAsDouble { get; private set; }
    public static double unscaledTimeAsDouble { get; private set; }
    public static float time => (float)timeAsDouble;
    public static float unscaledTime => (float)unscaledTimeAsDouble;
    public static int frameCount { get; private set; }
    private static double owedToPhysics;
    /// <summary>How much of the way to the next physics step is done, from 0 to 1.</summary>
    internal static float StepProgress => (float)(owedToPhysics / fixedDeltaTime);

    /// <summary>
    /// Slows the game or stops it until the answer is let go, in whatever order several let go: a console, a pause, a look at another window.
    /// </summary>
    public static IDisposable HoldPace(float scale = 0)
    {
        var hold = new Hold(scale);
        holds.Add(hold);
        return hold;
    }

    private sealed class Hold(float scale) : IDisposable
    {
        public float Scale => scale;
        public void Dispose() => holds.Remove(this);
    }

    /// <returns>How many physics steps are due.</returns>
    internal static int Advance(float seconds)
    {
        frameCount++;
        unscaledDeltaTime = seconds;
        deltaTime = seconds * MathF.Max(timeScale, 0);
        unscaledTimeAsDouble += unscaledDeltaTime;
        timeAsDouble += deltaTime;
        owedToPhysics += deltaTime;
        int steps = (int)((owedToPhysics + 1e-6) / fixedDeltaTime);
        owedToPhysics -= steps * (double)fixedDeltaTime;
        return Math.Min(steps, MostStepsPerFrame);
    }

    internal static void Reset()
    {
        holds.Clear();
        (timeScale, deltaTime, unscaledDeltaTime, frameCount) = (1, 0, 0, 0);
        timeAsDouble = unscaledTimeAsDouble = owedToPhysics = 0;
    }
}

/// <summary>The calendar. Every rule about dates asks here, so that a test can move it.</summary>
public static class Clock
{
    private static readonly TimeProvider System = TimeProvider.System;
    private static TimeSpan shift;
    private static DateTime? fixedStart;

    /// <summary>Universal time: the machine's, or a set date that goes on with the game's frames.</summary>
    public static DateTime UtcNow =>
        (fixedStart is { } start ? start.AddSeconds(Time.unscaledTimeAsDouble) : System.GetUtcNow().UtcDateTime) + shift;

    /// <summary>From now on the date follows the game's frames alone, starting here.</summary>
    public static void Set(DateTime utc)
    {
        fixedStart = DateTime.SpecifyKind(utc, DateTimeKind.Utc).AddSeconds(-Time.unscaledTimeAsDouble);
        shift = TimeSpan.Zero;
    }
    public static void Move(TimeSpan by) => shift += by;
    internal static void Reset() { shift = TimeSpan.Zero; fixedStart = null; }
}
