/*
 * Checks the path from marked-up text to laid-out lines: Parse turns a string and a style into
 * elements, and Fit then scales, wraps or cuts them to a given box. Read performs the first step,
 * and Shown flattens the elements to a plain string so that results can be compared by eye.
 */
using Tolerance.Engine.UI;

namespace Tolerance.Engine.Tests.UI;

public class TextTests
{
    private static TextLayout Read(string text, TextStyle style) { var layout = new TextLayout(); layout.Parse(text, style); return layout; }
    /// <summary>
    /// A sprite prints as *, so one string shows the order and number of both characters and icons.
    /// </summary>
    private static string Shown(TextLayout layout) =>
        string.Concat(layout.Elements.ToArray().Select(p => p.sprite is null ? char.ConvertFromUtf32(p.character) : "*"));

    [Theory]
    [InlineData("You need <color=yellow>335</color> more", "You need 335 more")]
    [InlineData("CLAIM\n</color><sprite=1> <color=#FFD700>100", "CLAIM\n* 100")]
    [InlineData("<sprite index=0><sprite = 1><sprite=99>", "**")]
    [InlineData("1 <3 and <i>so</i> on <", "1 <3 and <i>so</i> on <")]
    [InlineData("<color=nonsense>x", "<color=nonsense>x")]
    [InlineData("<size=30><color=red>a</size>b</color>", "ab")]
    public void Tags_are_read_and_everything_else_is_shown(string text, string shown)
    {
        // With two sprites, indices 0 and 1 resolve, while <sprite=99> is consumed and shows
        // nothing.
        var style = new TextStyle { sprites = new(new Sprite(new IconShape("c 12,12,5")), new Sprite(new IconShape("c 12,12,5"))) };
        Assert.Equal(shown, Shown(Read(text, style)));
        Assert.Equal(text, Shown(Read(text, style with { richText = false })));
    }

    [Fact]
    public void Tags_change_size_and_colour_until_they_are_closed()
    {
        TextElement[] pieces = Read("a<size=50%>b<color=red>c</size>d", new() { size = 40 }).Elements.ToArray();
        // 50% of 40 gives 20, which c inherits. Closing the size restores 40 for d but leaves the
        // colour open, so tags need not nest.
        Assert.Equal([40, 20, 20, 40], pieces.Select(p => p.size));
        Assert.Equal([null, null, Color.red, Color.red], pieces.Select(p => p.color));
    }

    [Fact]
    public void Capitals_are_only_shown() => Assert.Equal("ÖSGARD 335", Shown(Read("Ösgard <color=yellow>335</color>", new() { capitals = true })));

    [Fact]
    public void A_long_name_is_cut_to_its_column()
    {
        var layout = Read("WWWWWWWWWWWWWWWWWWWWWWWWW", Style.PlayerName);
        layout.Fit(new(320, 40));
        Assert.True(layout.Truncated);
        Assert.EndsWith("…", Shown(layout)[..(layout.Lines[0].End)]);
        Assert.InRange(layout.Lines[0].Width, 250, 320);
    }

    [Fact]
    public void A_label_shrinks_a_little_before_it_wraps()
    {
        var style = new TextStyle { size = 30, wrap = true, minScale = 0.85f };
        var layout = Read("Two whole words", style);
        float natural = layout.Natural.X;
        // At 0.9 of the natural width, shrinking suffices because the scale stays above 0.85. At
        // 0.7 it would fall below, so the text takes a second line.
        layout.Fit(new(natural * 0.9f, 100));
        Assert.Equal(1, layout.Lines.Length);
        layout.Fit(new(natural * 0.7f, 100));
        Assert.Equal(2, layout.Lines.Length);
    }

    [Fact]
    public void Digits_in_columns_are_equally_wide()
    {
        var style = new TextStyle { tabularDigits = true };
        Assert.Equal(Read("1111", style).Natural.X, Read("8888", style).Natural.X, 0.001f);
        Assert.NotEqual(Read("1111", new()).Natural.X, Read("8888", new()).Natural.X, 1f);
    }
}
