using System.Globalization;
using System.Text.Json.Nodes;
using Tolerance.Backend;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>The outcome of a claim. A reward that was already paid is marked as claimed but not shown again.</summary>
public enum ClaimResult { Failed, Paid, AlreadyPaid }

/// <summary>
/// Claiming and spending currency. Each claim carries a reason, and sometimes details, which the service verifies. Every method returns its outcome; amounts of
/// 0 or less are not sent.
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
        CloudResult answer = await PlayFabManager.instance.ReportResult(FunctionNames.GrantCurrencies, arguments, playStreamEvent: true);
        if (answer.Succeeded) await UpdateCurrencyUI();
        return answer.Succeeded;
    }

    public Task<bool> MinusPlayerGold(int amount) => Subtract(CurrencyCodes.Gold, amount);
    public Task<bool> MinusPlayerCash(int amount) => Subtract(CurrencyCodes.Cash, amount);
    public Task<bool> MinusPlayerTicket(int amount) => Subtract(CurrencyCodes.Tickets, amount);
    public Task<bool> MinusPlayerMedal(int amount) => Subtract(CurrencyCodes.Medals, amount);
    public Task<bool> MinusPlayerPE(int amount) => Subtract(CurrencyCodes.FreeDuels, amount);
    public Task<bool> MinusPlayerVoteCurrency(int amount) => Subtract(CurrencyCodes.Votes, amount);

    /// <summary>Reports the first cards of a newly granted gun. The service has already credited them and only checks the report.</summary>
    public async Task<bool> AddCustomDataAfterRandomResult(string itemInstanceID, int amount, bool updateInventory)
    {
        const string Owner = "@@@[PlayerDataManager] ", Prefix = Owner + nameof(AddCustomDataAfterRandomResult) + " - ";
        if (itemInstanceID.Length == 0)
        {
            Log.Error($"{Owner}AddCustomDataAfterRandomResult FAILED - ItemInstanceID is null or empty");
            return false;
        }
        if (amount <= 0)
        {
            Log.Warning($"{Prefix}Amount is {amount}, nothing to add");
            return true;
        }
        Log.Info($"{Prefix}START for ItemInstanceID: {itemInstanceID}, amount: {amount}, updateInventory: {updateInventory}");
        CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.SetItemCustomData, new()
        {
            ["itemInstanceID"] = itemInstanceID, ["level"] = "1", ["itemCount"] = amount.ToString(CultureInfo.InvariantCulture),
        });
        if (!answer.Succeeded)
        {
            Log.Warning($"{Prefix}FAILED for ItemInstanceID: {itemInstanceID}\n{Owner}Error details: {answer.Error}");
            return false;
        }
        Log.Info($"{Prefix}SUCCESS for ItemInstanceID: {itemInstanceID}");
        Log.Info($"{Prefix}Custom data added: level=1, itemCount={amount}");
        if (updateInventory) Log.Info($"{Prefix}Triggering inventory update after successful custom data addition");
        else Log.Info($"{Prefix}Inventory update skipped as requested");
        if (updateInventory) await UpdatePlayerInventory();
        return true;
    }

    /// <summary>Reports further cards of a gun the player has.</summary>
    public async Task<bool> AddItemCount(string itemID, int itemCountAdding, bool updateInventory) => itemCountAdding <= 0
        || await ReportCards(FunctionNames.IncreaseGunItemCount, updateInventory, new() { ["itemID"] = itemID, ["amtAdded"] = itemCountAdding });

    private async Task<bool> ReportCards(string function, bool updateInventory, JsonObject arguments)
    {
        CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(function, arguments);
        if (!answer.Succeeded) Log.Info($"Error {answer.Error}");
        if (updateInventory) await UpdatePlayerInventory();
        return answer.Succeeded;
    }

    private async Task<ClaimResult> AddCurrency(string code, int amount, CurrencyReason reason, JsonObject? details = null)
    {
        if (amount <= 0) return ClaimResult.Failed;
        JsonObject arguments = details ?? [];
        arguments["currency"] = code;
        arguments["amount"] = amount;
        arguments["reason"] = reason.ToString();
        CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.AddCurrency, arguments);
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

    // The game does not call these: the function that sells or rewards something pays it out too. The service checks them like any request.
    public Task<ClaimResult> AddPlayerCash(int amount, CurrencyReason reason) => AddCurrency(CurrencyCodes.Cash, amount, reason);
    public Task<ClaimResult> AddPlayerTicket(int amount, CurrencyReason reason) => AddCurrency(CurrencyCodes.Tickets, amount, reason);
    public Task<ClaimResult> AddPlayerSD(int amount, CurrencyReason reason) => AddCurrency(CurrencyCodes.SupplyDrops, amount, reason);

    /// <summary>Adds any currency for a reason, or subtracts it where there is none.</summary>
    public async Task<bool> GeneralVCTool(int amount, string currencyCode, CurrencyReason? addFor) =>
        addFor is { } reason ? await AddCurrency(currencyCode, amount, reason) == ClaimResult.Paid : await Subtract(currencyCode, amount);

    public async Task<bool> AddSingleCustomDataAfterRandomResult(string itemInstanceID, bool updateInventory)
    {
        bool added = await AddCustomDataAfterRandomResult(itemInstanceID, 1, updateInventory);
        Log.Info(added ? "Custom data added" : "Error add custom data single");
        return added;
    }

    public Task<bool> AddSingleItemCount(string itemID, bool updateInventory) => AddItemCount(itemID, 1, updateInventory);

    /// <summary>Reports further cards of several guns at once: item id to count.</summary>
    public Task<bool> AddItemListCount(IReadOnlyDictionary<string, int> itemDic) =>
        ReportCards(FunctionNames.IncreaseGunListItemCount, updateInventory: true, new()
        {
            ["itemID"] = new JsonObject(itemDic.Select(gun => KeyValuePair.Create(gun.Key, (JsonNode?)gun.Value))),
        });
}
