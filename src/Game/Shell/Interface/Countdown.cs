using System.Runtime.CompilerServices;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Shows the time left until a deadline, updated once a second.</summary>
public sealed class Countdown : Component
{
    private const int SecondsInMinute = 60;
    private static readonly Color Urgent = new(1, 0, 0);

    private Text text = null!;
    private DateTime? end;
    private Func<TimeSpan, string> format = TimeLeft.Short;
    private string? over;
    private TimeSpan urgent;
    private Color normalColor;
    [NotCloned] private Action? ended;
    private long shown;
    /// <summary>The format shows no seconds, so the text is rebuilt only once a minute.</summary>
    private bool coarse;
    private bool isRed;

    /// <summary>Starts a countdown on a label. With no end time the label is cleared.</summary>
    /// <param name="format">The formatter, usually one from <see cref="TimeLeft"/>.</param>
    /// <param name="over">Shown after the deadline; null keeps counting.</param>
    /// <param name="urgent">Below this remaining time the text turns red.</param>
    /// <param name="ended">Called once at the deadline.</param>
    public static void Show(Text text, DateTime? end, Func<TimeSpan, string> format, string? over = "", TimeSpan urgent = default, Action? ended = null)
    {
        if (text.GetComponent<Countdown>() is not { } counting)
        {
            counting = text.sceneObject.AddComponent<Countdown>();
            counting.normalColor = text.color;
        }
        (counting.text, counting.end, counting.format, counting.over, counting.urgent, counting.shown) = (text, end, format, over, urgent, long.MinValue);
        text.text = "";
        counting.SetRed(false);
        counting.ended = end > Clock.UtcNow ? ended : null;
        counting.Update();
    }

    /// <summary>Stops the countdown and clears the label.</summary>
    public static void Stop(Text text) => Show(text, null, TimeLeft.Short);

    protected override void Update()
    {
        if (end is not { } target) return;
        TimeSpan left = target - Clock.UtcNow;
        long second = (long)Math.Ceiling(left.TotalSeconds);
        if (shown == second || coarse && second > 0 && shown / SecondsInMinute == second / SecondsInMinute) return;
        shown = second;
        bool isOver = left <= TimeSpan.Zero, isUrgent = !isOver && left < urgent;
        string formatted = isOver && over is not null ? over : format(TimeSpan.FromSeconds(second));
        coarse = text.text == formatted;
        text.text = formatted;
        SetRed(isUrgent);
        if (!isOver || ended is not { } call) return;
        ended = null;
        call();
    }

    private void SetRed(bool red)
    {
        if (red == isRed) return;
        isRed = red;
        // Pure red needs an outline to be legible on the dark background.
        (text.color, text.outline) = red ? (Urgent, 1) : (normalColor, 0);
    }
}

/// <summary>Formats for a remaining time.</summary>
public static class TimeLeft
{
    /// <summary>The two largest units.</summary>
    public static string Short(TimeSpan left) => left switch
    {
        { Days: > 0 } => Of($"{left.Days}d {left.Hours}h"),
        { Hours: > 0 } => Of($"{left.Hours}h {left.Minutes}m"),
        { Minutes: > 0 } => Of($"{left.Minutes}m {left.Seconds}s"),
        _ => Of($"{left.Seconds}s"),
    };

    /// <summary>The three largest units.</summary>
    public static string Full(TimeSpan left) => left switch
    {
        { Days: > 0 } => Of($"{left.Days}d {left.Hours}h {left.Minutes}m"),
        { Hours: > 0 } => Of($"{left.Hours}h {left.Minutes}m {left.Seconds}s"),
        _ => Short(left),
    };

    public static string Minutes(TimeSpan left) => Of($"{(int)left.TotalMinutes}m {left.Seconds}s");
    /// <summary>Hours and minutes, or minutes and seconds.</summary>
    public static string HoursOrMinutes(TimeSpan left) => left.TotalHours >= 1 ? Of($"{(int)left.TotalHours}h {left.Minutes}m") : Minutes(left);

    /// <summary>Two digits per unit, preceded by the days if there are any.</summary>
    public static string Clock(TimeSpan left) => left.Days > 0 ? Of($"{left:d'd 'hh'h 'mm'm 'ss's'}") : Of($"{left:hh'h 'mm'm 'ss's'}");
    public static string ClockMinutes(TimeSpan left) => left.Days > 0 ? Of($"{left:d'd 'hh'h 'mm'm'}") : Of($"{left:hh'h 'mm'm'}");

    private static string Of(DefaultInterpolatedStringHandler text) => text.ToStringAndClear();
}
