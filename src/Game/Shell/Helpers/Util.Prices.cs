/*
 * Builds price texts from a sprite tag and a grouped amount, so 1500 in premium currency becomes
 * GOLD_SPRITE followed by "1,500".
 */
using System.Globalization;

namespace Tolerance.Game;

/// <summary>Price formatting.</summary>
public static partial class Util
{
    /// <summary>The currency's icon followed by the amount. Medals stand a little apart.</summary>
    public static string Price(PAYOUT currency, int amount) =>
        string.Create(CultureInfo.InvariantCulture, $"{IconOf(currency)}{(currency == PAYOUT.MEDAL ? " " : "")}{amount:N0}");

    /// <summary>
    /// Every payment other than NORMAL_CURRENCY gets the premium icon.
    /// </summary>
    public static string Price(PAYMENT currency, int amount) =>
        Price(currency == PAYMENT.NORMAL_CURRENCY ? PAYOUT.NORMAL_CURRENCY : PAYOUT.PREMIUM_CURRENCY, amount);

    /// <summary>
    /// A currency without an icon shows the bare amount.
    /// </summary>
    private static string IconOf(PAYOUT currency) => currency switch
    {
        PAYOUT.NORMAL_CURRENCY => CASH_SPRITE, PAYOUT.PREMIUM_CURRENCY => GOLD_SPRITE, PAYOUT.EVENT_TICKET => TICKET_SPRITE,
        PAYOUT.MEDAL => MEDAL_SPRITE, _ => "",
    };
}
