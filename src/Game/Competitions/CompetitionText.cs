/*
 * Builds display strings from counts, with Medals and Count relying on NumberFormat for the same
 * digit grouping.
 */
using System.Globalization;

namespace Tolerance.Game;

/// <summary>Text formatting shared by the contest, weekly event and PVP pages.</summary>
public static class CompetitionText
{
    /// <summary>
    /// The invariant culture groups with commas whatever the device's language, so 1200 gives
    /// "1,200".
    /// </summary>
    public static string NumberFormat(int value) => value.ToString("N0", CultureInfo.InvariantCulture);
    public static string Medals(int count) => $"{Util.MEDAL_SPRITE} {NumberFormat(count)}";
    /// <summary>"1 win", "1,200 wins".</summary>
    public static string Count(int count, string noun) => count == 1 ? "1 " + noun : $"{NumberFormat(count)} {noun}s";

    /// <summary>
    /// A count of zero or less takes the not-available colour.
    /// </summary>
    public static string FreeEntries(int count)
    {
        Color color = count > 0 ? UIManager.instance.freeEntryAvailableColor : UIManager.instance.freeEntryNotAvailableColor;
        return $"Remaining free entries today: <color={color.ToHex()}>{count}</color>";
    }
}
