using System.Globalization;

namespace Tolerance.Game;

/// <summary>
/// Tiered offers, which unlock in sequence: the first when the player first sees it, each later one when the previous is bought. An expired offer never
/// returns.
/// </summary>
/// <param name="firstShown">The day the backend opened the first tier; used if the record has lost its dates.</param>
public sealed class TieredSteps(IReadOnlyList<CurrentTieredIAPData> currentTieredIAPList, List<PlayerTieredIAPData> playerTieredIAPList,
    DateTime? firstShown = null)
{
    /// <summary>The records have unsaved changes.</summary>
    public bool Changed { get; set; }
    public List<PlayerTieredIAPData> Records => playerTieredIAPList;

    /// <summary>When the offer closes, or null if it isn't open now.</summary>
    public DateTime? EndOf(ShopItemData offer, DateTime now)
    {
        if (currentTieredIAPList.FirstOrDefault(entry => entry.iapID == offer.itemId) is not { iapAvailable: true } step) return null;
        if (step.iapRelyOnDate && !(Read(step.iapStartDate) <= now && now <= Read(step.iapEndDate))) return null;
        PlayerTieredIAPData record = Of(offer.itemId);
        if (record.TieredIAPPurchased) return null;
        if (!offer.havePrevTieredIAP)
        {
            if (Read(record.TieredIAPTimerStart) is null || Read(record.TieredIAPTimerEnd) is null)
                SetWindow(record, firstShown < now.Date ? firstShown.Value : now, FeaturedTable.FirstStepDays);
        }
        else
        {
            PlayerTieredIAPData? before = playerTieredIAPList.Find(entry => entry.TieredIAPID == offer.prevTieredIAPID);
            if (before is not { TieredIAPPurchased: true } || Read(before.TieredIAPPurchaseDate) is not { } bought) return null;
            if (Read(record.TieredIAPTimerStart) != bought || Read(record.TieredIAPTimerEnd) != bought.AddDays(FeaturedTable.TIER2_DURATION_DAYS))
                SetWindow(record, bought, FeaturedTable.TIER2_DURATION_DAYS);
        }
        return Read(record.TieredIAPTimerEnd) is { } end && now < end ? end : null;
    }

    public void NoteBought(string offer, DateTime now)
    {
        PlayerTieredIAPData record = Of(offer);
        if (record.TieredIAPPurchased && Read(record.TieredIAPPurchaseDate) is not null) return;
        (record.TieredIAPPurchased, record.TieredIAPPurchaseDate, Changed) = (true, Write(now), true);
    }

    private PlayerTieredIAPData Of(string offer)
    {
        if (playerTieredIAPList.Find(entry => entry.TieredIAPID == offer) is { } known) return known;
        var made = new PlayerTieredIAPData { TieredIAPID = offer };
        playerTieredIAPList.Add(made);
        Changed = true;
        return made;
    }

    private void SetWindow(PlayerTieredIAPData record, DateTime start, int days) =>
        (record.TieredIAPTimerStart, record.TieredIAPTimerEnd, Changed) = (Write(start), Write(start.AddDays(days)), true);

    private static string Write(DateTime time) => time.ToString("o", CultureInfo.InvariantCulture);
    private static DateTime? Read(string? text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out DateTime time) ? time : null;
}
