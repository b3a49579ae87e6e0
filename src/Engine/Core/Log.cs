namespace Tolerance.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>What the program tells its developers. Listeners are called on the thread that logs.</summary>
public static class Log
{
    private static readonly Lock Gate = new();
    public static event Action<LogLevel, string>? Written;
    /// <summary>What is printed. Listeners hear everything.</summary>
    public static LogLevel Least = LogLevel.Warning;

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    internal static void Failure(Component component, string call, Exception e) =>
        Error($"{component.GetType().Name}.{call} on \"{component.sceneObject?.name}\" failed: {e}");

    private static void Write(LogLevel level, string text)
    {
        if (level >= Least) lock (Gate) Console.Error.WriteLine($"[{level}] {text}");
        Written?.Invoke(level, text);
    }
}
