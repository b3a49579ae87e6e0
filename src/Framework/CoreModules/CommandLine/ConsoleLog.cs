namespace VantorFPSRuntime.CoreModules.CommandLine;

/// <summary>What a line of the console is. The first five are the kinds of the engine's log.</summary>
public enum LogType { Error, Assert, Warning, Message, Exception, Input, ShellMessage }

public readonly record struct LogItem(LogType type, string message, string stackTrace);

/// <summary>The newest lines. Any thread may add one.</summary>
public sealed class ConsoleLog(int maxItems)
{
    private readonly Lock gate = new();
    private readonly Queue<LogItem> logs = [];
    private int most = maxItems;
    /// <summary>Lines that have ever come, to notice that there are new ones.</summary>
    private long added;

    public int maxItems { get { lock (gate) return most; } set { lock (gate) most = value; } }

    /// <summary>A copy, oldest first.</summary>
    public IReadOnlyList<LogItem> Logs { get { lock (gate) return [.. logs]; } }

    public void HandleLog(string message, LogType type) => HandleLog(message, "", type);
    public void HandleLog(string message, string stackTrace, LogType type)
    {
        lock (gate)
        {
            logs.Enqueue(new(type, message, stackTrace));
            if (logs.Count > most) logs.Dequeue();
            added++;
        }
    }

    public void Clear() { lock (gate) { logs.Clear(); added++; } }

    /// <summary>Copies the lines if there are others than at the last call.</summary>
    public bool Read(List<LogItem> into, ref long seen)
    {
        lock (gate)
        {
            if (seen == added) return false;
            seen = added;
            into.Clear();
            into.AddRange(logs);
            return true;
        }
    }
}
