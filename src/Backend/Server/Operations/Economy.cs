/*
 * Answers catalogue, inventory and currency calls from the title's configuration and the player's
 * wallet and items. Purchase is a thin wrapper around Buy, which works from a Player alone and
 * finds the title through the player's transaction. Both spending paths check the currency code
 * first and then take the money with TryTake. A refusal is an exception that rolls the transaction
 * back, so a method may stop halfway without undoing anything itself.
 */
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>Catalogues, inventory and purchases. The catalogue price is authoritative; the client's price must match it.</summary>
internal static class Economy
{
    /// <summary>
    /// Without a CatalogVersion the title's main catalogue is returned; an unknown name is refused
    /// rather than answered with an empty list.
    /// </summary>
    public static GetCatalogItemsResult Catalog(OperationContext call, GetCatalogItemsRequest request) =>
        call.Title.Catalogs.TryGetValue(request.CatalogVersion ?? call.Title.MainCatalog, out var items)
            ? new() { Catalog = [.. items.Values] }
            : throw new RequestRefusedException(BackendErrorCode.CatalogNotConfigured, $"There is no catalogue named {request.CatalogVersion}");

    public static GetUserInventoryResult Inventory(OperationContext call, GetUserInventoryRequest request)
    {
        Wallet wallet = call.Player.Wallet;
        var result = new GetUserInventoryResult { Inventory = call.Player.Items.All() };
        // Every configured currency gets a balance, but only recharging ones get an entry in the
        // recharge times.
        foreach ((string code, CurrencyRule rule) in call.Title.Currencies)
        {
            result.VirtualCurrency[code] = wallet[code];
            if (!rule.Recharges) continue;
            int seconds = wallet.SecondsToRecharge(code);
            result.VirtualCurrencyRechargeTimes[code] = new()
            {
                SecondsToRecharge = seconds, RechargeTime = call.UtcNow.AddSeconds(seconds), RechargeMax = rule.RechargeMax,
            };
        }
        return result;
    }

    public static PurchaseItemResult Purchase(OperationContext call, PurchaseItemRequest request) =>
        new() { Items = Buy(call.Player, request, call.Server.Random) };

    /// <summary>
    /// The checks run before TryTake and the grant comes last, so the ItemGranted hook runs for a
    /// purchase that is already paid.
    /// </summary>
    public static List<ItemInstance> Buy(Player player, PurchaseItemRequest request, Random random)
    {
        Title title = player.Transaction.Title;
        CatalogItem item = title.FindItem(request.CatalogVersion ?? title.MainCatalog, request.ItemId ?? "")
            ?? throw new RequestRefusedException(BackendErrorCode.ItemNotFound, "There is no such item");
        // Must come before the price lookup: it refuses a null code, on which ContainsKey would
        // throw.
        CheckCurrency(title, request.VirtualCurrency);
        OperationContext.Require(item.VirtualCurrencyPrices?.ContainsKey(request.VirtualCurrency) == true,
            BackendErrorCode.WrongVirtualCurrency, "The item is not sold for that currency");
        uint price = item.VirtualCurrencyPrices![request.VirtualCurrency];
        // An item priced at 0 cannot be bought, even if the client also sends 0.
        OperationContext.Require(price > 0 && request.Price == price, BackendErrorCode.WrongPrice, $"The price is {price}");
        // Without a validator the call yields null, which is not false, so the item counts as on
        // sale.
        OperationContext.Require(title.PurchaseValidator?.Invoke(player, item) != false, BackendErrorCode.ItemNotFound, "The item is not on sale");
        OperationContext.Require(player.Wallet.TryTake(request.VirtualCurrency, (int)price), BackendErrorCode.InsufficientFunds, "Insufficient funds");

        List<ItemInstance> items = item.Bundle is null ? [player.Items.Grant(item)] : Bundles.Open(player, item, random);
        // Price and currency are set on the first returned instance; for a bundle the others carry
        // none from here.
        items[0].UnitPrice = price;
        items[0].UnitCurrency = request.VirtualCurrency;
        return items;
    }

    public static ModifyUserVirtualCurrencyResult Subtract(OperationContext call, ModifyUserVirtualCurrencyRequest request)
    {
        CheckCurrency(call.Title, request.VirtualCurrency);
        // Keeps BalanceChange negative: an Amount of 30 is reported as -30, next to the balance
        // read after the deduction.
        OperationContext.Require(request.Amount > 0, BackendErrorCode.InvalidParams, "Amount must be above 0");
        OperationContext.Require(call.Player.Wallet.TryTake(request.VirtualCurrency, request.Amount), BackendErrorCode.InsufficientFunds, "Insufficient funds");
        return new()
        {
            PlayFabId = call.Player.Id,
            VirtualCurrency = request.VirtualCurrency,
            BalanceChange = -request.Amount,
            Balance = call.Player.Wallet[request.VirtualCurrency],
        };
    }

    private static void CheckCurrency(Title title, string? code) =>
        OperationContext.Require(code is not null && title.Currencies.ContainsKey(code), BackendErrorCode.InvalidVirtualCurrency, "There is no such currency");
}
