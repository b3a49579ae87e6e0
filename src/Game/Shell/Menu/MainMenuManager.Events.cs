using System.Text.Json;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>How long the weekly event and the build contest still run.</summary>
public sealed partial class MainMenuManager
{
    /// <summary>The event closes a little earlier than its week, for the scores to be counted.</summary>
    private static readonly TimeSpan CountingTime = TimeSpan.FromMinutes(10);

    private async Task ShowEventTimes()
    {
        DateTime week = RecordDates.Utc(PlayFabManager.instance.playfabWeeklyEventData?.EndDateTime);
        Countdown.Show(eventTimerText, week == DateTime.MinValue ? null : week - CountingTime);
        CloudAnswer theme = await PlayFabManager.instance.CallFunction("GetTitleDataFromServer", new() { ["ValueToGet"] = "BuildTheme" });
        if (theme.Result is not { ValueKind: JsonValueKind.String } answer) return;
        using JsonDocument record = JsonDocument.Parse(answer.GetString()!);
        Countdown.Show(contestTimerText, RecordDates.Utc(record.RootElement.GetProperty("ThemeEndTime").GetString()));
    }
}
