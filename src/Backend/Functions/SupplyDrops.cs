/*
 * Trades one token for a fixed amount of currency, for supply drops and for rewarded ads. Redeem
 * does the exchange for both; a supply drop also leaves a flag that Double later consumes when
 * Rewards handles the doubling claim.
 */
using System.Text.Json.Nodes;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Supply drops and rewarded ads. Each costs a token that recharges over time.</summary>
internal sealed class SupplyDrops(GameTables tables)
{
    /// <summary>
    /// Only the presence of this counter matters, not its value. A new drop overwrites it, so two
    /// drops in a row leave one doubling.
    /// </summary>
    private const string NotDoubled = "SupplyDropNotDoubled";

    public void AddTo(Title title)
    {
        title.Functions[FunctionNames.PurchaseSupplyBox] = c =>
        {
            JsonNode? result = Redeem(c, CurrencyCodes.SupplyDrops, CurrencyCodes.Gold, tables.Wallet.Bonuses.SupplyDropGold);
            c.Player.SetCount(NotDoubled, 1); // rolled back if the call was refused
            VerifiedProgress.Record(c.Player, TrackedAction.ClaimSupplyDrop);
            return result;
        };
        Clip(FunctionNames.WatchAdGetCash, CurrencyCodes.CashClips, tables.Exchanges.CashItems);
        Clip(FunctionNames.WatchAdGetEventTicket, CurrencyCodes.TicketClips, tables.Exchanges.TicketItems);

        void Clip(string function, string token, IReadOnlyList<OfferEntry> offers)
        {
            // Looked up once at registration, where First throws if the tab has no offer paid by
            // ads.
            PayoutEntry pays = offers.First(offer => offer.PaymentType == PAYMENT.ADS).Payout[0];
            title.Functions[function] = c => Redeem(c, token, CurrencyCodes.Of(pays.PayoutType), pays.PayoutAmount);
        }
    }

    /// <summary>Marks the last drop as doubled. False if there is none to double.</summary>
    public static bool Double(Player player)
    {
        if (player.Count(NotDoubled) is null) return false;
        // Removing the flag makes a second claim for the same drop return false.
        player.ServerData.Remove(NotDoubled);
        return true;
    }

    private static JsonNode? Redeem(FunctionContext c, string token, string currency, int amount)
    {
        if (!c.Player.Wallet.TryTake(token, 1)) return c.Refuse(RefusalCode.NotNow, "The next one is not ready yet");
        c.Player.Wallet.Add(currency, amount);
        return new JsonObject { [currency] = amount };
    }
}
