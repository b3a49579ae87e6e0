using System.Numerics;

namespace Tolerance.Engine;

/// <summary>The game's dice. With a seed they fall the same way every time.</summary>
public static class Chance
{
    private static Random dice = new(), aside = new();
    static Chance() => World.Use(new StartOver());

    public static void Seed(int seed) => (dice, aside) = (new Random(seed), new Random(seed));

    /// <summary>For what is only heard or seen. It has dice of its own, so that a silent game falls the same way.</summary>
    internal static Random Aside => aside;

    /// <summary>From 0 to 1.</summary>
    public static float Value => dice.NextSingle();
    /// <summary>Both ends can come up.</summary>
    public static float Range(float least, float most) => least + (most - least) * (dice.Next(0x1000001) / (float)0x1000000);
    /// <summary>The upper end can't come up. Of an empty range it is the lower end.</summary>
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
