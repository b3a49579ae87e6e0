/*
 * Pins down the edge cases of the math, random, identifier and naming helpers, mostly as direct
 * calls with worked values. Only the test for names, layers and paths needs a HeadlessGame,
 * because it builds scene objects.
 */
using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.TypeExtensions;
using VantorFPSRuntime.CoreModules.ValueTypes;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace Tolerance.Framework.Tests;

public class MathTests
{
    [Fact]
    public void Angles_are_clamped_and_brought_near_zero()
    {
        // Whole turns are removed before clamping: -725 + 720 = -5 lies inside the limits, while
        // 400 - 360 = 40 is cut to 30.
        Assert.Equal(-5, FMath.ClampAngle(-725, -90, 90));
        Assert.Equal(30, FMath.ClampAngle(400, 0, 30));
        Assert.Equal(new(-10, 170, 10), FMath.NormalizeAngle(new(350, -190, 10)));
        // Exactly half a turn stays at 180 and does not become -180.
        Assert.Equal(new(180, 0, 0), FMath.NormalizeAngle(new(540, 0, 0)));
        Quaternion down = FMath.ClampRotation(Angles.ToRotation(120, 0, 0), -80, 80);
        // The clamped rotation is normalized first, so the angles are read from a unit quaternion.
        Assert.Equal(80, Angles.FromRotation(Quaternion.Normalize(down)).X, 0.01f);
        Assert.Equal(5, FMath.Clamp(1, new RangedFloat(5, 2))); // inverted range: the minimum is tested first
    }

    [Fact]
    public void Helpers_handle_their_edge_cases()
    {
        // Passing one end jumps to the opposite end: 11 becomes 0 and -1 becomes 10.
        Assert.Equal((0, 10, 5), (FMath.Loop(11, 0, 10), FMath.Loop(-1, 0, 10), FMath.Loop(5, 0, 10)));
        // Values go to the nearest 1/n, with halves to the even side: 0.5 gives 0, 1.5 gives 2,
        // and 0.26 * 4 = 1.04 gives 1/4.
        Assert.Equal((0f, 2f, 0.25f), (FMath.AllocatePart(0.5f, 1), FMath.AllocatePart(1.5f, 1), FMath.AllocatePart(0.26f, 4)));
        // Halves go to the even number here too: 12.5 becomes 12 and 37.5 becomes 38.
        Assert.Equal((12, 38, 33), (FMath.GetPersent(1, 8), FMath.GetPersent(3, 8), FMath.GetPersent(1, 3)));
        // A zero divisor gives an answer instead of an exception, and -1 is widened to 64 bits,
        // all of them set.
        Assert.Equal((true, false, 64), (FMath.IsDivisble(0, 0), FMath.IsDivisble(5, 0), FMath.GetSettedBitCount(-1)));
        // A difference equal to the tolerance does not count as close, whereas both ends of a
        // range count as inside.
        Assert.Equal((false, true, true), (FMath.Approximately(1, 1.5f, 0.5f), FMath.InRange(1, 1, 2), FMath.InRange(2f, 1, 2)));
    }

    [Fact]
    public void Positions_are_averaged_and_the_first_nearest_wins_a_tie()
    {
        Assert.Equal(new(1, 0, 2), FMath.HorizontalCenterOfVectors(new Vector3[] { new(0, 5, 0), new(2, 7, 4) }));
        // An empty list yields zero and not the NaN of a division by its count.
        Assert.Equal(Vector3.Zero, FMath.CenterOfVectors(new List<Vector3>()));
        // Both unit vectors are at distance 1, so a later point must be strictly nearer to replace
        // the earlier one.
        Assert.Equal(Vector3.UnitX, FMath.GetNearestVector(default, new Vector3[] { new(5, 0, 0), Vector3.UnitX, -Vector3.UnitX }));
        Assert.Null(FMath.GetNearestTransform(default, (Transform[]?)null));
        Assert.Equal(5, FMath.Distance2D(Vector3.Zero, new(3, 9, 4)));
    }

    [Fact]
    public void Impossible_random_constraints_do_not_hang()
    {
        Assert.Equal(5, FMath.RandomValue(5f, 0, 10, 0));
        Assert.Equal(0, FMath.RandomValue(1f, 0, 1, 5));
        // The upper bound is exclusive, so 3 is the only candidate and comes back although it is
        // the value to avoid.
        Assert.Equal(3, FMath.RandomValue(3, 3, 4));
        // Only 3 and 4 are possible and 3 is to be avoided; fifty draws make a lucky pass very
        // unlikely.
        Assert.All(Enumerable.Range(0, 50), _ => Assert.Equal(4, FMath.RandomValue(3, 3, 5)));
    }

    /// <summary>
    /// The lengths fit hyphenated GUID text that is cut first and stripped afterwards: 10
    /// characters hold one hyphen and leave 9, and 40 hold four and leave 36.
    /// </summary>
    [Theory, InlineData(0, 0), InlineData(7, 7), InlineData(8, 8), InlineData(10, 9), InlineData(40, 36)]
    public void Identifiers_are_digits_without_hyphens(int asked, int length)
    {
        string id = VantorExtension.GenerateID(asked);
        Assert.Equal(length, id.Length);
        Assert.All(id, digit => Assert.True(char.IsAsciiHexDigitLower(digit)));
    }

    /// <summary>
    /// Read through reflection for its name and parameter and never called. The expected texts
    /// depend on its lower case, underscore and digit, so renaming it breaks the test.
    /// </summary>
    private static void fire_mode2x(int count) { }

    [Fact]
    public void Names_layers_and_paths_read_well()
    {
        using var game = new HeadlessGame();
        var method = typeof(MathTests).GetMethod(nameof(fire_mode2x), System.Reflection.BindingFlags.Static | System.Reflection.BindingFlags.NonPublic);
        Assert.Equal(("FireModeX()", "FireModeX(Int32 count)"), (method.ToText(false), method.ToText(true)));
        Assert.Equal("Fire_Mode2X", "fire_mode2x".ToTitle());
        // Shifting an int uses the low five bits of the count, so layer 33 acts as 1, which mask 2
        // contains, and layer 32 acts as 0, which leaves ~1.
        Assert.Equal((true, ~1), (VantorExtension.HasLayer(2, 33), VantorExtension.ExcludeLayer(-1, 32)));
        var leaf = new SceneObject("C", new SceneObject("B", new SceneObject("A").transform).transform);
        Assert.Equal("A/B/C", leaf.transform.GetPath());
        Assert.Equal("Player: 21", LNC.LayerIndex(21, LNC.Player));
        Assert.Equal(~(1 << Layers.Find("Player")), LNC.IgnorePlayer);
    }
}
