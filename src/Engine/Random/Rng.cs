using System.Numerics;

namespace Tolerance.Engine;

/// <summary>The game's random numbers; reproducible when seeded.</summary>
public static class Rng
{
    private static Random gameplay = new(), cosmetic = new();
    static Rng() => World.AddModule(new ResetModule());

    public static void Seed(int seed) => (gameplay, cosmetic) = (new Random(seed), new Random(seed));

    /// <summary>A separate stream for audio and visuals, so that they never affect the gameplay sequence.</summary>
    internal static Random Cosmetic => cosmetic;

    /// <summary>From 0 to 1.</summary>
    public static float Value => gameplay.NextSingle();
    /// <summary>Both bounds are inclusive.</summary>
    public static float Range(float min, float max) => min + (max - min) * (gameplay.Next(0x1000001) / (float)0x1000000);
    /// <summary>The upper bound is exclusive. An empty range gives the lower bound.</summary>
    public static int Range(int min, int maxExclusive) => maxExclusive > min ? gameplay.Next(min, maxExclusive) : min;
    public static T Pick<T>(ReadOnlySpan<T> choices) => choices[gameplay.Next(choices.Length)];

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

    private sealed class ResetModule : IEngineModule { public void Reset() => (gameplay, cosmetic) = (new(), new()); }
}
