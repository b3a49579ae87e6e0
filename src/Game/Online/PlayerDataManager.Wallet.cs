using System.Globalization;
using System.Text.Json.Nodes;
using Tolerance.Backend;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>What came of claiming a reward. One that was paid earlier is marked as claimed, but not shown again.</summary>
public enum ClaimResult { Failed, Paid, AlreadyPaid }

/// <summary>
/// Asking for currency and spending it. The service pays only what it owes: each request names its reason, and some the details
/// that belong to it. Every operation answers whether it was done; nothing is sent for an amount of 0 or less.
/// </summary>
public sealed partial class PlayerDataManager
{
    public Task<ClaimResult> AddPlayerGold(int amount, CurrencyReason reason, JsonObject? details = null) =>
        AddCurrency(CurrencyCodes.Gold, amount, reason, details);
    public Task<ClaimResult> AddPlayerMedal(int amount, CurrencyReason reason) => AddCurrency(CurrencyCodes.Medals, amount, reason);
    public Task<ClaimResult> AddPlayerVoteCurrency(int amount, CurrencyReason reason) => AddCurrency(CurrencyCodes.Votes, amount, reason);

    /// <summary>Free duel entries: the service grants them once a day, up to their maximum.</summary>
    public async Task<bool> AddPlayerPE(int amount)
    {
        if (amount <= 0) return false;
        var arguments = new JsonObject { ["currencies"] = new JsonObject { [CurrencyCodes.FreeDuels] = amount } };
        CloudAnswer answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.GrantCurrencies, arguments, playStreamEvent: true);
        if (answer.Succeeded) await UpdateCurrencyUI();
        return answer.Succeeded;
    }

    public Task<bool> MinusPlayerGold(int amount) => Subtract(CurrencyCodes.Gold, amount);
    public Task<bool> MinusPlayerCash(int amount) => Subtract(CurrencyCodes.Cash, amount);
    public Task<bool> MinusPlayerTicket(int amount) => Subtract(CurrencyCodes.Tickets, amount);
    public Task<bool> MinusPlayerMedal(int amount) => Subtract(CurrencyCodes.Medals, amount);
    public Task<bool> MinusPlayerPE(int amount) => Subtract(CurrencyCodes.FreeDuels, amount);
    public Task<bool> MinusPlayerVoteCurrency(int amount) => Subtract(CurrencyCodes.Votes, amount);

    /// <summary>Reports the first cards of a gun that was just granted. The service has booked them already and checks the report.</summary>
    public Task<bool> AddCustomDataAfterRandomResult(string itemInstanceID, int amount, bool updateInventory)
    {
        if (itemInstanceID.Length == 0)
        {
            Log.Error("@@@[PlayerDataManager] AddCustomDataAfterRandomResult FAILED - ItemInstanceID is null or empty");
            return Task.FromResult(false);
        }
        return ReportCards(FunctionNames.SetItemCustomData, amount, updateInventory, new()
        {
            ["itemInstanceID"] = itemInstanceID, ["level"] = "1", ["itemCount"] = amount.ToString(CultureInfo.InvariantCulture),
        });
    }

    /// <summary>Reports further cards of a gun the player has.</summary>
    public Task<bool> AddItemCount(string itemID, int itemCountAdding, bool updateInventory) =>
        ReportCards(FunctionNames.IncreaseGunItemCount, itemCountAdding, updateInventory, new() { ["itemID"] = itemID, ["amtAdded"] = itemCountAdding });

    private async Task<bool> ReportCards(string function, int amount, bool updateInventory, JsonObject arguments)
    {
        if (amount <= 0) return true;
        bool done = (await PlayFabManager.instance.ExecuteCloudScriptAsync(function, arguments)).Succeeded;
        if (updateInventory) await UpdatePlayerInventory();
        return done;
    }

    private async Task<ClaimResult> AddCurrency(string code, int amount, CurrencyReason reason, JsonObject? details = null)
    {
        if (amount <= 0) return ClaimResult.Failed;
        JsonObject arguments = details ?? [];
        arguments["currency"] = code;
        arguments["amount"] = amount;
        arguments["reason"] = reason.ToString();
        CloudAnswer answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.AddCurrency, arguments);
        if (!answer.Succeeded && answer.Refusal != RefusalCode.AlreadyPaid) return ClaimResult.Failed;
        await RefreshBalances();
        return answer.Succeeded ? ClaimResult.Paid : ClaimResult.AlreadyPaid;
    }

    private async Task<bool> Subtract(string code, int amount)
    {
        if (amount <= 0 || PlayFabManager.instance.session is not { } login) return false;
        Reply<ModifyUserVirtualCurrencyResult> reply = await login.SubtractUserVirtualCurrency(code, amount);
        if (reply.Succeeded) await RefreshBalances();
        else Log.Error(reply.Error.Report());
        return reply.Succeeded;
    }
}
