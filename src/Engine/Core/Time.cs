namespace Tolerance.Engine;

/// <summary>Game time, advanced only by <see cref="World.Frame"/>.</summary>
public static class Time
{
    /// <summary>The length of a logic frame. Rendering may run faster or slower; rules that count frames rely on this.</summary>
    public const float FrameLength = 1f / 60;
    public const float fixedDeltaTime = 0.02f;
    /// <summary>Caps the physics steps per frame, so that a hitch can't snowball.</summary>
    public const int MaxStepsPerFrame = 5;

    private static readonly List<ScaleOverride> overrides = [];
    private static float baseScale = 1;

    /// <summary>The speed of game time: the latest override, or else the base scale. Setting it changes only the base scale.</summary>
    public static float timeScale { get => overrides.Count > 0 ? overrides[^1].Scale : baseScale; set => baseScale = value; }
    public static float deltaTime { get; private set; }
    public static float unscaledDeltaTime { get; private set; }
    public static double timeAsDouble { get; private set; }
    public static double unscaledTimeAsDouble { get; private set; }
    public static float time => (float)timeAsDouble;
    /// <summary>The game time up to which the physics has been calculated.</summary>
    public static double fixedTimeAsDouble { get; private set; }
    public static int frameCount { get; private set; }
    private static double accumulator;
    /// <summary>Progress towards the next physics step, from 0 to 1, for interpolation.</summary>
    internal static float StepProgress => (float)(accumulator / fixedDeltaTime);

    /// <summary>Slows or pauses the game until the result is disposed. Overrides (console, pause menu, lost focus) may end in any order.</summary>
    public static IDisposable OverrideScale(float scale = 0)
    {
        var entry = new ScaleOverride(scale);
        overrides.Add(entry);
        return entry;
    }

    private sealed class ScaleOverride(float scale) : IDisposable
    {
        public float Scale => scale;
        public void Dispose() => overrides.Remove(this);
    }

    /// <returns>How many physics steps are due.</returns>
    internal static int Advance(float seconds)
    {
        frameCount++;
        unscaledDeltaTime = seconds;
        deltaTime = seconds * MathF.Max(timeScale, 0);
        unscaledTimeAsDouble += unscaledDeltaTime;
        timeAsDouble += deltaTime;
        accumulator += deltaTime;
        int steps = (int)((accumulator + 1e-6) / fixedDeltaTime);
        accumulator -= steps * (double)fixedDeltaTime;
        steps = Math.Min(steps, MaxStepsPerFrame);
        fixedTimeAsDouble = timeAsDouble - accumulator - steps * (double)fixedDeltaTime;
        return steps;
    }
    internal static void AdvanceStep() => fixedTimeAsDouble += fixedDeltaTime;

    internal static void Reset()
    {
        overrides.Clear();
        (timeScale, deltaTime, unscaledDeltaTime, frameCount) = (1, 0, 0, 0);
        timeAsDouble = unscaledTimeAsDouble = fixedTimeAsDouble = accumulator = 0;
    }
}

/// <summary>The wall clock. All date rules read it, so that tests can control it.</summary>
public static class Clock
{
    private static readonly TimeProvider System = TimeProvider.System;
    private static TimeSpan shift;
    private static DateTime? fixedStart;

    /// <summary>The system's UTC time, or a set date that advances with the game's frames.</summary>
    public static DateTime UtcNow =>
        (fixedStart is { } start ? start.AddSeconds(Time.unscaledTimeAsDouble) : System.GetUtcNow().UtcDateTime) + shift;

    /// <summary>Sets the date; from now on it advances only with the game's frames.</summary>
    public static void Set(DateTime utc)
    {
        fixedStart = DateTime.SpecifyKind(utc, DateTimeKind.Utc).AddSeconds(-Time.unscaledTimeAsDouble);
        shift = TimeSpan.Zero;
    }
    public static void Move(TimeSpan by) => shift += by;
    internal static void Reset() { shift = TimeSpan.Zero; fixedStart = null; }
}
