/*
 * Publishes the event schedule and the sale tables as text records under fixed keys. AddTo
 * registers a function of the time for each key, so a record is computed from the clock and
 * nothing has to be updated when an event changes. The builders take versions and end times from
 * Schedule, which Shop also uses for flash sales and the gold bonus, so what is announced matches
 * what is sold.
 */
using System.Text.Json.Nodes;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Title data: global records that describe the current events, season and sales.</summary>
internal sealed class TitleData(GameTables tables, Schedule schedule)
{
    /// <summary>The client refuses to start below this version.</summary>
    private const string MinAppVersion = "1.0.0";

    public void AddTo(Title title)
    {
        // Passing null announces that no maintenance is planned: the flag is false and the times
        // and text are empty.
        title.Data[TitleKeys.MaintenanceStatus] = _ => Maintenance(null);
        title.Data[TitleKeys.CurrentAppVersion] = _ => MinAppVersion;
        title.Data[TitleKeys.SeasonEndInfo] = utc => Season(utc).ToJsonString();
        // Both keys share one function, so they give the same record for the same time.
        title.Data[TitleKeys.WeeklyEvent] = title.Data[TitleKeys.WeeklyEventTest] = utc => Weekly(utc).ToJsonString();
        title.Data[TitleKeys.PVPEventData] = utc => Duels(utc).ToJsonString();
        title.Data[TitleKeys.GoldBonus] = utc => GoldBonus(utc).ToJsonString();
        title.Data[TitleKeys.CurrentTieredIAP] = _ => Tiers().ToJsonString();
        // Sends only the part of the theme id between the first and second underscore, so an id
        // like "Theme_7" gives "7". An id without an underscore would throw here.
        title.Data[TitleKeys.CurrentThemeIndex] = utc => schedule.Theme(schedule.Contest.VersionAt(utc)).ThemeId.Split('_')[1];

        title.InternalData[TitleKeys.BuildTheme] = utc => Theme(utc).ToJsonString();
        title.InternalData[TitleKeys.FlashSale] = utc => FlashSale(utc).ToJsonString();
    }

    public static string Maintenance((DateTime StartUtc, DateTime EndUtc, string Text)? planned) => new JsonObject
    {
        ["IsMaintenance"] = planned != null,
        ["StartTime"] = planned is { } window ? Text(window.StartUtc) : "",
        ["EndTime"] = planned is { } until ? Text(until.EndUtc) : "",
        ["MaintenanceText"] = planned?.Text ?? "",
    }.ToJsonString();

    private JsonObject Season(DateTime utc)
    {
        int version = schedule.Season.VersionAt(utc);
        MedalSeasonEntry season = tables.MedalShop.Season;
        // Versions count from 0 but the header shows them from 1, so version 0 is formatted as 1.
        return new()
        {
            ["CurrentSeasonHeader"] = string.Format(CultureInfo.InvariantCulture, season.CurrentSeasonHeader, version + 1),
            ["CurrentSeasonTimerHeader"] = season.CurrentSeasonTimerHeader,
            ["CurrentSeasonTimerText"] = season.CurrentSeasonTimerText,
            ["CurrentSeasonEndTime"] = Text(schedule.Season.EndOf(version)),
        };
    }

    private JsonObject Weekly(DateTime utc)
    {
        int version = schedule.Weekly.VersionAt(utc);
        // Variations repeat in table order: with 4 variations, version 5 gives index 1. A
        // variation needs at least one event, because the first is also sent alone as
        // "CurrentVariation".
        IReadOnlyList<int> events = schedule.WeeklyEvents(version);
        return new()
        {
            ["CurrentVersion"] = version,
            ["StartDateTime"] = Text(schedule.Weekly.StartOf(version)),
            ["EndDateTime"] = Text(schedule.Weekly.EndOf(version)),
            ["CurrentEventVariation"] = new JsonObject
            {
                ["TotalVariation"] = tables.WeeklyEvents.Variations.Count.ToString(CultureInfo.InvariantCulture),
                ["CurrentVariation"] = events[0],
                ["CurrentVariations"] = new JsonArray([.. events.Select(e => JsonValue.Create(e))]),
            },
        };
    }

    /// <summary>
    /// The map follows the UTC day rather than the duel version, so it can change several times
    /// before "EndDateTime".
    /// </summary>
    private JsonObject Duels(DateTime utc)
    {
        int version = schedule.Duels.VersionAt(utc);
        return new()
        {
            ["CurrentVersion"] = version,
            // Clients parse this date with exactly this format.
            ["EndDateTime"] = schedule.Duels.EndOf(version).ToString("yyyy-MM-dd'T'HH:mm:ss.fff'Z'", CultureInfo.InvariantCulture),
            ["MapVariation"] = schedule.DuelMap(utc),
        };
    }

    /// <summary>
    /// Without a bonus the end time falls back to the start of the current day, which is never in
    /// the future, and the percentage is 0. Despite its name the percentage is a fraction: Shop
    /// multiplies by 1 plus this value, so 0.5 turns 100 gold into 150.
    /// </summary>
    private JsonObject GoldBonus(DateTime utc)
    {
        DateTime? end = schedule.GoldBonusEnd(utc);
        return new()
        {
            ["Available"] = end != null,
            ["EndTime"] = Text(end ?? utc.Date),
            ["BonusPercentage"] = end != null ? tables.Exchanges.GoldBonus.BonusPercentage : 0,
        };
    }

    /// <summary>
    /// Copied from the table without looking at the clock. A player's own time windows are kept by
    /// TieredOffers.
    /// </summary>
    private JsonObject Tiers() => new()
    {
        ["CurrentTieredIAPs"] = new JsonArray([.. tables.Featured.CurrentTieredIAPs.Select(tier => new JsonObject
        {
            ["iapID"] = tier.IapID,
            ["iapAvailable"] = tier.IapAvailable,
            ["iapRelyOnDate"] = tier.IapRelyOnDate,
            ["iapStartDate"] = tier.IapStartDate,
            ["iapEndDate"] = tier.IapEndDate,
        })]),
    };

    /// <summary>
    /// Uses the same contest version as the "CurrentThemeIndex" record, so title and index describe
    /// the same theme. The version is sent as a string here, but as a number in the weekly and duel
    /// records.
    /// </summary>
    private JsonObject Theme(DateTime utc)
    {
        int version = schedule.Contest.VersionAt(utc);
        ThemeEntry theme = schedule.Theme(version);
        return new()
        {
            ["ThemeTitle"] = theme.ThemeTitle,
            ["ThemeDescription"] = theme.ThemeDescription,
            ["ThemeEndTime"] = Text(schedule.Contest.EndOf(version)),
            ["CurrentVersion"] = version.ToString(CultureInfo.InvariantCulture),
        };
    }

    private JsonObject FlashSale(DateTime utc) => new()
    {
        ["SaleAvailable"] = schedule.FlashSale(utc) != null,
        ["OnSaleItem"] = schedule.FlashSale(utc)?.ItemId ?? "",
    };

    /// <summary>
    /// The round-trip format writes seven decimals of a second, and a "Z" for a UTC value. Duels
    /// needs three decimals and therefore formats its own date.
    /// </summary>
    private static string Text(DateTime utc) => utc.ToString("O", CultureInfo.InvariantCulture);
}
