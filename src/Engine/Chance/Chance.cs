using System.Numerics;

namespace Tolerance.Engine;

/// <summary>The game's random numbers; reproducible when seeded.</summary>
public static class Chance
{
    private static Random dice = new(), aside = new();
    static Chance() => World.Use(new StartOver());

    public static void Seed(int seed) => (dice, aside) = (new Random(seed), new Random(seed));

    /// <summary>A separate stream for audio and visuals, so that they never affect the gameplay sequence.</summary>
    internal static Random Aside => aside;

    /// <summary>From 0 to 1.</summary>
    public static float Value => dice.NextSingle();
    /// <summary>Both bounds are inclusive.</summary>
    public static float Range(float least, float most) => least + (most - least) * (dice.Next(0x1000001) / (float)0x1000000);
    /// <summary>The upper bound is exclusive. An empty range gives the lower bound.</summary>
    public static int Range(int least, int end) => end > least ? dice.Next(least, end) : least;
    public static T Of<T>(ReadOnlySpan<T> choices) => choices[dice.Next(choices.Length)];

    public static Vector3 InsideUnitSphere
    {
        get
        {
            Vector3 point;
            do point = new(Range(-1f, 1), Range(-1f, 1), Range(-1f, 1)); while (point.LengthSquared() > 1);
            return point;
        }
    }
    public static Vector2 InsideUnitCircle
    {
        get
        {
            Vector2 point;
            do point = new(Range(-1f, 1), Range(-1f, 1)); while (point.LengthSquared() > 1);
            return point;
        }
    }

    private sealed class StartOver : IEngineModule { public void Reset() => (dice, aside) = (new(), new()); }
}
