/*
 * Builds the list of contest themes from the backend and works out which one an earlier contest
 * used. GetThemes joins two replies, the catalogue and the current index, and yields an instance
 * only if both requests succeed and the index parses. GetPreviousTheme then steps back from that
 * index by arithmetic alone, so it relies on theme ids being numbered from 1 without gaps.
 */
using System.Globalization;
using Tolerance.Backend;
using Tolerance.Backend.Wire;

namespace Tolerance.Game;

/// <summary>The theme rotation and the 1-based index of the current theme.</summary>
public sealed class ContestThemes(IReadOnlyList<ThemeData> themeDataList, int currentThemeIndex)
{
    private const string IdPrefix = "buildContestTheme_";

    /// <summary>Null if a request failed.</summary>
    public static async Task<ContestThemes?> GetThemes(Session login)
    {
        // Started before the title data is awaited, so that both requests run at once.
        Task<Reply<GetCatalogItemsResult>> readingCatalog = login.GetCatalogItems(CatalogNames.ContestThemes);
        Reply<GetTitleDataResult> title = await login.GetTitleData(TitleKeys.CurrentThemeIndex);
        Reply<GetCatalogItemsResult> catalog = await readingCatalog;
        if (!catalog.Succeeded || !title.Succeeded)
        {
            Log.Warning("Error retrieving catalog items: " + (catalog.Error ?? title.Error)!.Report());
            return null;
        }
        if (!int.TryParse(title.Result.Data.GetValueOrDefault(TitleKeys.CurrentThemeIndex), CultureInfo.InvariantCulture, out int index))
        {
            Log.Error("CurrentThemeIndex not found in Title Data");
            return null;
        }
        Log.Info($"Current Theme Index: {index}");
        return new([.. catalog.Result.Catalog.Where(item => item.ItemId.StartsWith(IdPrefix, StringComparison.Ordinal))
            .Select(item => new ThemeData(item.ItemId, item.DisplayName ?? "", item.Description ?? ""))], index);
    }

    /// <summary>The theme of an earlier contest. Falls back to the current theme; null if the catalogue has neither.</summary>
    public ThemeData? GetPreviousTheme(string runningDescription, int runningVersion, int version)
    {
        Log.Info("Starting GetPreviousTheme method...");
        // The remainder keeps the step within one rotation, and Math.Max avoids a division by zero
        // when the catalogue is empty. With 5 themes, index 2, running version 10 and version 7,
        // the step is 3 and number is -1, which wraps to theme 4 below.
        int count = Math.Max(1, themeDataList.Count), number = currentThemeIndex - (version < runningVersion ? runningVersion - version : version) % count;
        string id = IdPrefix + (number > 0 ? number : number + count).ToString(CultureInfo.InvariantCulture);
        if (themeDataList.FirstOrDefault(theme => theme.ThemeId == id) is { } found)
        {
            Log.Info($"Found previous theme with ThemeId: {id}");
            return found;
        }
        Log.Warning($"No matching previous theme found for ThemeId: {id}. Returning current theme instead.");
        // The running theme is matched by its description, not by currentThemeIndex.
        ThemeData? running = themeDataList.FirstOrDefault(theme => theme.ThemeDescription == runningDescription);
        if (running is null) Log.Warning("Current theme not found in the theme list.");
        return running;
    }
}
