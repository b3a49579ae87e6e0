using System.Text.Json;
using System.Text.Json.Nodes;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>The result of a pull: the guns to reveal and the surplus cards that were refunded.</summary>
public sealed record CratePull(IReadOnlyList<GunID> Guns, IReadOnlyDictionary<GunID, int> RefundedCards);

/// <summary>The probability of each rarity in a crate.</summary>
public readonly record struct CrateOdds(float Legendary, float Epic, float Rare, float Common);

/// <summary>Gun crates. The service credits cards and refunds surplus ones as part of the purchase.</summary>
public sealed partial class PlayFabManager
{
    private const int CardReportAttempts = 4;

    /// <summary>Opens one crate, bought or free. On failure, shows a popup and returns null.</summary>
    public async Task<CratePull?> RollOne(int crateSeries, bool isFree)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        List<ItemInstance>? items = isFree ? await OpenFreeCrate() : await Buy(1, crateSeries);
        return items is null ? null : await FinishPull(items, refundable: !isFree);
    }

    /// <summary>Opens ten crates for the price of nine. The guns come ordered by rarity, common ones first.</summary>
    public async Task<CratePull?> RollTen(int crateSeries)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        if (await Buy(GunCrateData.MultiPullCount, crateSeries) is not { } items) return null;
        CratePull pull = await FinishPull(items);
        return pull with { Guns = [.. pull.Guns.OrderBy(gun => GameTables.Shipped.Gun(gun).Rarity)] };
    }

    /// <summary>Reads the odds of a drop table; null on failure.</summary>
    public async Task<CrateOdds?> ReadDropTableData(string oddsTable)
    {
        CloudResult answer = await ExecuteCloudScriptAsync(FunctionNames.ReadDropTables, new() { ["tableIds"] = new JsonArray(oddsTable) });
        if (!answer.Succeeded) return null;
        Log.Info($"Completed getting {oddsTable} drop tables");
        if (answer.Result is not { ValueKind: JsonValueKind.Object } tables || !tables.TryGetProperty(oddsTable, out JsonElement table))
        {
            Log.Error($"Drop table '{oddsTable}' not found!");
            return null;
        }
        return Odds([.. table.GetProperty("Nodes").EnumerateArray().Select(node => node.GetProperty("Weight").GetInt32())]);
    }

    /// <summary>The probability of each rarity, which is identified by its weight. Other weights only count towards the total.</summary>
    internal static CrateOdds? Odds(IReadOnlyList<int> weights)
    {
        int total = weights.Sum();
        if (total <= 0)
        {
            Log.Error("Total weight is zero, unable to calculate drop rates.");
            return null;
        }
        CrateOdds odds = new(Share(weight => weight < 10), Share(weight => weight == 20), Share(weight => weight == 30), Share(weight => weight == 50));
        Log.Info($"Legendary Rate: {odds.Legendary:P2}, Epic Rate: {odds.Epic:P2}, Rare Rate: {odds.Rare:P2}, Common Rate: {odds.Common:P2}");
        return odds;

        float Share(Func<int, bool> rarity) => MathF.Round((float)weights.Where(rarity).Sum() / total, 2, MidpointRounding.ToEven);
    }

    private async Task<List<ItemInstance>?> Buy(int pulls, int series)
    {
        GunCrateData crate = GameTables.Shipped.Crates.Crates[series];
        int price = crate.PriceOf(pulls);
        int missing = price - PlayerDataManager.instance.lastUpdatedGoldAmt;
        if (await PurchaseItemTask(crate.ItemOf(pulls), price, CurrencyCodes.Gold) is { } items) return items;
        Log.Warning($"failed to roll {(pulls == 1 ? "one" : pulls)} {crate.ItemOf(pulls)}");
        if (missing > 0) screen.ShowInsufficientGold(missing);
        else screen.ShowPurchaseError();
        return null;
    }

    private async Task<List<ItemInstance>?> OpenFreeCrate()
    {
        string gun = GameTables.Shipped.Wallet.NewAccount.FreeCrateGun.ToString();
        Log.Info("Sending CloudScript request to grant item.");
        CloudResult answer = await ExecuteCloudScriptAsync(FunctionNames.GrantItemToUser, new() { ["itemId"] = gun }, playStreamEvent: true);
        if (answer.Succeeded && answer.Result is { ValueKind: JsonValueKind.Object } result && result.TryGetProperty("result", out JsonElement list))
        {
            List<ItemInstance>? items = JsonSerializer.Deserialize(list.GetString()!, WireJson.Default.ListItemInstance);
            Log.Info("CloudScript executed successfully.");
            Log.Info($"Item grant results received. Total items granted: {items?.Count}");
            // The service has noted it, but a grant that is still being retried would offer the crate again.
            SaveRecord(RecordKeys.FreeCrate, "false").Forget("Using up the free crate");
            return items;
        }
        Log.Warning($"Error executing cloud script: {answer.Error}");
        OnFailedFunction();
        return null;
    }

    private async Task<CratePull> FinishPull(List<ItemInstance> items, bool refundable = true)
    {
        var guns = new List<GunID>();
        var refunds = new Dictionary<GunID, int>();
        var reports = new List<Task>();
        foreach (ItemInstance item in items)
        {
            // Skip the bundle's own entry.
            if (!Enum.TryParse(item.ItemId, out GunID gun) || item.UsesIncrementedBy is not { } count) continue;
            Log.Info($"Granting item: {item.ItemId}");
            Log.Info($"Item parsed to GunID: {gun}");
            guns.AddRange(Enumerable.Repeat(gun, count));
            if (refundable && SurplusCards(gun, item, count) is > 0 and var surplus) refunds[gun] = surplus;
            LogPulledGun(gun, item, refunds.GetValueOrDefault(gun));
            reports.Add(ReportPulledCards(item, count));
        }
        await Task.WhenAll(reports);
        await PlayerDataManager.instance.Refresh();
        Log.Info("Item granted and UI updated successfully!");
        return new(guns, refunds);
    }

    private static void LogPulledGun(GunID gun, ItemInstance before, int surplus)
    {
        Log.Info(before.CustomData is null ? "Item has no custom data." : "Item has custom data.");
        if (before.CustomData is null) return;
        GameTables tables = GameTables.Shipped;
        int level = PlayerDataManager.LevelOf(before);
        Log.Info($"Checked Gun Level: {gun} lvl: {level}");
        Log.Info($"{gun} card count: {PlayerDataManager.CardsOf(before)}");
        if (surplus == 0) return;
        Log.Info($"{(level >= tables.Levels(gun).Count ? "MAX LEVEL" : "HAVE EXTRA CARDS")}. ELIGIBLE FOR 50% GOLD REFUND");
        Log.Info($"Diff: {surplus}");
        Log.Info($"Refund {surplus * tables.Crates.RefundOf(tables.Gun(gun).Crate)}");
    }

    /// <summary>How many of the new cards exceed what an owned gun needs to reach its maximum level.</summary>
    internal static int SurplusCards(GunID gun, ItemInstance before, int count) => before.CustomData is null ? 0
        : GameTables.Shipped.SurplusCards(gun, PlayerDataManager.LevelOf(before), PlayerDataManager.CardsOf(before), count);

    /// <summary>The cards are already credited, so a failed report costs the player nothing.</summary>
    private static async Task ReportPulledCards(ItemInstance item, int count)
    {
        var gun = new CloudItemGrantResult(item.ItemId, item.ItemInstanceId, item.ItemClass, item.CustomData);
        for (int tries = 0; tries < CardReportAttempts; tries++)
        {
            if (tries > 0) Log.Info($"Retrying task. Attempt: {tries}");
            if (!await ReportCards(gun, count)) continue;
            if (item.CustomData is null) Log.Info($"Custom data added for item instance: {item.ItemInstanceId}");
            else Log.Info($"Item count updated for: {item.ItemId}");
            return;
        }
        Log.Warning("Max retries reached.");
    }
}
