/*
 * Compares the star amounts in the profile table with the player's level, to check a chosen
 * picture or to grant items. CanEquip takes a missing level as 1 and looks only at the level, not
 * at ownership. Unlock grants everything up to the given level that isn't owned, so skipped levels
 * are caught up.
 */
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Avatars and frames unlock by player level.</summary>
internal static class ProfilePictures
{
    /// <summary>Whether the posted avatar or frame index is unlocked. True for any other statistic.</summary>
    public static bool CanEquip(Player player, GameTables tables, string statistic, int index) => statistic switch
    {
        StatisticNames.Avatar => tables.Profile.Avatars[index].StarAmount <= (player.Statistics.Get(StatisticNames.PlayerLevel) ?? 1),
        StatisticNames.Frame => tables.Profile.Frames[index].StarAmount <= (player.Statistics.Get(StatisticNames.PlayerLevel) ?? 1),
        _ => true,
    };

    public static void Unlock(Player player, GameTables tables, int playerLevel)
    {
        // An avatar's id is its position in the table, so reordering avatars changes which item an
        // id means; a frame carries its own FrameID.
        IEnumerable<(string Catalog, string Id, int Level)> all =
        [
            .. tables.Profile.Avatars.Select((avatar, i) => (CatalogNames.Avatars, $"Avatar_{i}", avatar.StarAmount)),
            .. tables.Profile.Frames.Select(frame => (CatalogNames.Frames, frame.FrameID.ToString(), frame.StarAmount)),
        ];
        HashSet<string> owned = [.. player.Items.All().Select(item => item.ItemId)];
        foreach ((string catalog, string id, int level) in all)
            if (level <= playerLevel && !owned.Contains(id)) player.Items.Grant(player.Transaction.Title.FindItem(catalog, id)!);
    }
}
