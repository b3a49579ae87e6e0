using Tolerance.Engine.Gpu;

namespace Tolerance.Engine.Tests.Rendering;

public class DynamicResolutionTests
{
    /// <summary>Simulates frames on a machine that needs the given milliseconds at full scale.</summary>
    /// <returns>How often the scale changed.</returns>
    private static int Play(DynamicResolution resolution, double fullScaleMs, int frames)
    {
        int changes = 0;
        for (int i = 0; i < frames; i++)
        {
            float scale = resolution.Scale;
            resolution.Record(fullScaleMs * (0.3 + 0.7 * scale * scale) / 1000);
            if (resolution.Scale != scale) changes++;
        }
        return changes;
    }

    [Theory]
    [InlineData(25, 1)]
    [InlineData(38, 0.875)]
    [InlineData(48, 0.75)]
    [InlineData(90, 0.75)] // the minimum, however slow
    public void The_scale_drops_until_frames_meet_their_budget(double fullScaleMs, double scale)
    {
        var resolution = new DynamicResolution();
        Assert.InRange(Play(resolution, fullScaleMs, 3000), 0, 8); // it rarely probes another scale
        Assert.Equal(scale, resolution.Scale, 3);
    }

    [Fact]
    public void The_scale_recovers_when_there_is_headroom()
    {
        var resolution = new DynamicResolution();
        Play(resolution, 60, 300);
        Play(resolution, 20, 300);
        Assert.Equal(1, resolution.Scale);
    }
}
