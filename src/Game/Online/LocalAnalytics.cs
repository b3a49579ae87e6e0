namespace Tolerance.Game.Online;

public interface IAnalytics
{
    void LogEvent(string name);
}

/// <summary>The desktop's stand-in for an analytics service: it counts events in memory, and nothing leaves the machine.</summary>
public sealed class LocalAnalytics : IAnalytics
{
    private readonly Dictionary<string, int> counts = [];

    public int CountOf(string name) => counts.GetValueOrDefault(name);
    public void LogEvent(string name) => counts[name] = CountOf(name) + 1;
}
