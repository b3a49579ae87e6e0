using Tolerance.Engine.Gpu;

namespace Tolerance.Engine.Tests.Rendering;

public class PaceTests
{
    /// <summary>Draws so many pictures on a machine that takes so many milliseconds for a whole one.</summary>
    private static int Play(Pace pace, double whole, int pictures)
    {
        int changes = 0;
        for (int i = 0; i < pictures; i++)
        {
            float size = pace.Size;
            pace.Judge(whole * (0.3 + 0.7 * size * size) / 1000);
            if (pace.Size != size) changes++;
        }
        return changes;
    }

    [Theory]
    [InlineData(25, 1)]
    [InlineData(38, 0.875)]
    [InlineData(48, 0.75)]
    [InlineData(90, 0.75)] // no smaller, however slow
    public void A_picture_shrinks_until_it_comes_in_time(double whole, double size)
    {
        var pace = new Pace();
        Assert.InRange(Play(pace, whole, 3000), 0, 8); // it hardly ever tries another size
        Assert.Equal(size, pace.Size, 3);
    }

    [Fact]
    public void It_is_whole_again_when_the_machine_has_time()
    {
        var pace = new Pace();
        Play(pace, 60, 300);
        Play(pace, 20, 300);
        Assert.Equal(1, pace.Size);
    }
}
