namespace Tolerance.Backend.Server;

/// <summary>Converts to and from the store's timestamps: Unix milliseconds.</summary>
internal static class UnixTime
{
    public static long ToStore(DateTime utc) => new DateTimeOffset(utc, TimeSpan.Zero).ToUnixTimeMilliseconds();
    public static DateTime FromStore(long value) => DateTimeOffset.FromUnixTimeMilliseconds(value).UtcDateTime;
}
