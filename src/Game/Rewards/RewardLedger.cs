using System.Text.Json;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>
/// The backend's own record of progress, payouts and purchases. Client-written records are reconciled with it, since they may be stale or corrupt.
/// </summary>
/// <param name="Achievements">By achievement id.</param>
/// <param name="Missions">Today's progress by mission name.</param>
/// <param name="BoughtSteps">When each tiered offer was bought, by offer id.</param>
/// <param name="FirstStepShown">The day on which the first tiered offer opened.</param>
public sealed record RewardLedger(
    Dictionary<string, AchievementLedger> Achievements, Dictionary<string, int> Missions, bool MissionsPaid,
    Dictionary<string, DateTime> BoughtSteps, DateTime? FirstStepShown)
{
    /// <summary>Null if the request failed.</summary>
    public static async Task<RewardLedger?> Read() =>
        await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.ReadRewardLedger) is { Succeeded: true, Result: { } ledger }
            ? ledger.Deserialize(RewardJson.Default.RewardLedger) : null;

    /// <summary>Backs up a corrupt record under a separate key before it is rebuilt.</summary>
    public static void BackUpDamaged(string key, string damaged)
    {
        Log.Warning($"The record {key} is damaged and is being rebuilt");
        PlayFabManager.instance.SaveRecord(RecordKeys.Damaged(key, damaged), damaged).Forget("Backing up a damaged record");
    }
}

/// <param name="Count">The progress counter; 0 if only the client tracks it.</param>
public readonly record struct AchievementLedger(int Count, int PaidTiers);
