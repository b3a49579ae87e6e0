namespace Tolerance.Backend.Functions;

/// <summary>Reset periods for counters and claims.</summary>
internal static class Period
{
    /// <summary>A UTC day.</summary>
    public const string Day = "Day";
    /// <summary>A round of the weekly events.</summary>
    public const string Week = "Week";
    public const string Contest = "Contest";
    public const string DuelEvent = "DuelEvent";
}
