using System.Numerics;
using Tolerance.Content.Reticles;

namespace Tolerance.Content.Tests.Reticles;

public class ReticleTests
{
    [Theory]
    [InlineData("dot .5,0 .1", 0.5f, 0.05f, true)]
    [InlineData("ring 0,0 .5 .1", 0, 0, false)]
    [InlineData("ring 0,0 .5 .1", 0, 0.52f, true)]
    [InlineData("arc 0,0 .5 .1 0 90", 0.35f, 0.35f, true)] // clockwise from the top: upper right
    [InlineData("arc 0,0 .5 .1 0 90", -0.35f, 0.35f, false)]
    [InlineData("line 0,.2 0,.6 .1 *4", -0.4f, 0, true)]
    [InlineData("line 0,.2 0,.6 .1 *4", 0, 0.65f, false)] // flat ends
    [InlineData("poly 0 .2,0 .6,0 .6,.4 |", -0.5f, 0.1f, true)]
    [InlineData("none", 0, 0, false)]
    public void Strokes_lie_where_the_rules_say(string text, float x, float y, bool ink) =>
        Assert.Equal(ink, ReticleShape.Parse(text).Distance(new Vector2(x, y)) < 0);

    [Fact]
    public void No_two_reticles_look_alike()
    {
        var seen = new Dictionary<string, ReticleID>();
        foreach (ReticleEntry entry in GameTables.Shipped.Reticles.Reticles)
        {
            uint[] pixels = ReticleTextures.Icon(ReticleShape.Parse(entry.Draw), 128).Pixels;
            string image = string.Concat(pixels.Select(p => p >> 24 > 70 ? '#' : '.'));
            if (!image.Contains('#')) Assert.Contains(entry.ReticleID, new[] { ReticleID.RD_BLANK, ReticleID.SS_BLANK });
            else Assert.True(seen.TryAdd(image, entry.ReticleID), $"{entry.ReticleID} looks like {seen.GetValueOrDefault(image)}");
        }
    }
}
