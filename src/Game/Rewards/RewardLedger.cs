using System.Text.Json;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>
/// What the service itself has counted, paid and sold. The player's own records are checked against it, since they may have missed a write
/// or be damaged.
/// </summary>
/// <param name="Achievements">By achievement id.</param>
/// <param name="Missions">Today's progress by mission name.</param>
/// <param name="BoughtSteps">When each tiered offer was bought, by offer id.</param>
/// <param name="FirstStepShown">The day on which the first tiered offer opened.</param>
public sealed record RewardLedger(
    Dictionary<string, AchievementLedger> Achievements, Dictionary<string, int> Missions, bool MissionsPaid,
    Dictionary<string, DateTime> BoughtSteps, DateTime? FirstStepShown)
{
    /// <summary>Null if the service did not answer.</summary>
    public static async Task<RewardLedger?> Read() =>
        await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.ReadRewardLedger) is { Succeeded: true, Result: { } ledger }
            ? ledger.Deserialize(RewardJson.Default.RewardLedger) : null;

    /// <summary>Copies an unreadable record to a key of its own, before a rebuilt one takes its place.</summary>
    public static void SetAside(string key, string damaged)
    {
        Log.Warning($"The record {key} is damaged and is being rebuilt");
        PlayFabManager.instance.SaveRecord(RecordKeys.Damaged(key, damaged), damaged).Forget("Keeping a damaged record");
    }
}

/// <param name="Count">The running value; 0 where only the client can know it.</param>
public readonly record struct AchievementLedger(int Count, int PaidTiers);
