/*
 * Checks helpers for weighted draws, angle limits, shuffling and changing the case of identifiers.
 */
namespace Tolerance.Game.Tests.Shell;

public class UtilTests
{
    /// <summary>
    /// Zero, negative and NaN weights are not drawn, an infinite one beats 5, and -1 means that
    /// nothing can be drawn.
    /// </summary>
    [Theory]
    [InlineData(new[] { 0, float.PositiveInfinity, 5 }, 1)]
    [InlineData(new float[] { 0, 0 }, -1)]
    [InlineData(new[] { -1f, 2, float.NaN }, 1)]
    [InlineData(new float[0], -1)]
    public void Weights_decide_what_is_drawn(float[] weights, int drawn) => Assert.Equal(drawn, Util.GetRandomWeightedIndex(weights));

    /// <summary>
    /// 250 is the same as -110, which is limited to -60 and returned as 300.
    /// </summary>
    [Theory]
    [InlineData(350, 350), InlineData(250, 300), InlineData(70, 60), InlineData(-10, 350)]
    public void Angles_keep_their_limits(float angle, float kept) => Assert.Equal(kept, Util.ClampAngle(angle, -60, 60));

    [Fact]
    public void Shuffling_moves_every_element()
    {
        List<int> source = [1, 2, 3, 4, 5];
        List<int> shuffled = Util.ShuffleList(source);
        Assert.Empty(source);
        Assert.Equal([1, 2, 3, 4, 5], shuffled.Order());
    }

    [Fact]
    public void Identifiers_are_converted_between_cases()
    {
        Assert.Equal("Gun Crate", Util.ToPascalCase("GUN_CRATE"));
        Assert.Equal("gunCrate", Util.ToCamelCase("Gun_crate"));
    }
}
