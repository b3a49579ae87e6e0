namespace VantorFPSRuntime.CoreModules.CommandLine;

/// <summary>The type of a console line. The first five are for engine log messages.</summary>
public enum LogType { Error, Assert, Warning, Message, Exception, Input, ShellMessage }

public readonly record struct LogItem(LogType type, string message, string stackTrace);

/// <summary>A bounded buffer of the latest log lines. Thread-safe.</summary>
public sealed class ConsoleLog(int maxItems)
{
    private readonly Lock gate = new();
    private readonly Queue<LogItem> logs = [];
    private int capacity = maxItems;
    /// <summary>Incremented on every change, so that readers can detect one.</summary>
    private long version;

    public int maxItems { get { lock (gate) return capacity; } set { lock (gate) capacity = value; } }

    /// <summary>A copy, oldest first.</summary>
    public IReadOnlyList<LogItem> Logs { get { lock (gate) return [.. logs]; } }

    public void HandleLog(string message, LogType type) => HandleLog(message, "", type);
    public void HandleLog(string message, string stackTrace, LogType type)
    {
        lock (gate)
        {
            logs.Enqueue(new(type, message, stackTrace));
            if (logs.Count > capacity) logs.Dequeue();
            version++;
        }
    }

    public void Clear() { lock (gate) { logs.Clear(); version++; } }

    /// <summary>Copies the lines if they have changed since the caller's version.</summary>
    public bool Read(List<LogItem> into, ref long knownVersion)
    {
        lock (gate)
        {
            if (knownVersion == version) return false;
            knownVersion = version;
            into.Clear();
            into.AddRange(logs);
            return true;
        }
    }
}
