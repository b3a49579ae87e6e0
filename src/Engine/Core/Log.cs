using System.Runtime.CompilerServices;

namespace Tolerance.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>The developers' log. Listeners are called on the thread that logs.</summary>
public static class Log
{
    private static readonly Lock Gate = new();
    public static event Action<LogLevel, string>? Written;
    /// <summary>The lowest level that is printed. Listeners get warnings and errors in any case.</summary>
    public static LogLevel MinPrinted = LogLevel.Warning;
    /// <summary>Off by default: info lines are then neither formatted nor delivered.</summary>
    public static bool InfoEnabled;

    public static void Info(string text) { if (InfoEnabled) Write(LogLevel.Info, text); }
    /// <summary>The holes of an interpolated string are evaluated only while <see cref="InfoEnabled"/> is set.</summary>
    public static void Info(ref InfoText text) { if (text.Enabled) Write(LogLevel.Info, text.ToStringAndClear()); }
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    internal static void Failure(Component component, string call, Exception e) =>
        Error($"{component.GetType().Name}.{call} on \"{component.sceneObject?.name}\" failed: {e}");

    private static void Write(LogLevel level, string text)
    {
        if (level >= MinPrinted) lock (Gate) Console.Error.WriteLine($"[{level}] {text}");
        Written?.Invoke(level, text);
    }

    [InterpolatedStringHandler]
    public ref struct InfoText
    {
        private DefaultInterpolatedStringHandler text;
        internal bool Enabled { get; }

        public InfoText(int literalLength, int formattedCount, out bool enabled)
        {
            Enabled = enabled = InfoEnabled;
            if (enabled) text = new(literalLength, formattedCount);
        }

        public void AppendLiteral(string literal) => text.AppendLiteral(literal);
        public void AppendFormatted<T>(T value, int alignment = 0, string? format = null) => text.AppendFormatted(value, alignment, format);
        internal string ToStringAndClear() => text.ToStringAndClear();
    }
}
